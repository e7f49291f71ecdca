import { type CSSProperties, useEffect, useInsertionEffect, useRef } from 'react';
import { whenCalm } from './calmPictures';
import { platform } from './device';

type PictureProps = {
  url: string;
  fit?: 'cover' | 'contain';
  style?: CSSProperties;
  onLoad?: () => void;
  onError?: () => void;
};

/** Fills its parent with an image. Decoded beside the thread that draws, so that it never holds up a key. */
export function Picture({ url, fit = 'cover', style, onLoad, onError }: PictureProps) {
  const image = useRef<HTMLImageElement>(null);
  // Else a long list that runs past would queue thousands, and those in sight would come last. It has to be
  // before the image leaves the page: Chromium keeps one for good, and its page, that changes afterwards.
  useInsertionEffect(() => () => image.current?.removeAttribute('src'), []);
  // A finger flings a list past far more of them than anybody sees.
  useEffect(() => {
    if (platform.isTV) return;
    const shown = image.current!; // a page that is frozen meanwhile lets go of it
    return whenCalm(() => {
      shown.src = url;
      shown.style.visibility = 'visible';
    });
  }, [url]);
  return (
    <img
      ref={image}
      alt=""
      src={platform.isTV ? url : undefined}
      decoding="async"
      draggable={false}
      onLoad={onLoad}
      onError={onError}
      style={{
        position: 'absolute',
        top: 0,
        left: 0,
        width: '100%',
        height: '100%',
        objectFit: fit,
        visibility: platform.isTV ? undefined : 'hidden', // browsers frame an image that has no address yet
        ...style,
      }}
    />
  );
}
