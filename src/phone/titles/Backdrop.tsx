import { type Ref, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { cardArtUrl, GRID_ART_WIDTH, upgradeTmdbSize } from '@/data/images/images';
import { linearGradient } from '@/native/motion';
import { Picture } from '@/native/Picture';
import { colors } from '@/phone/ui/theme';

type BackdropProps = {
  ref: Ref<View>;
  /** As wide as a frame of the film. */
  wideUrl?: string | null;
  /** Shows as colours only, until the wide one is there or in its place. */
  posterUrl: string | null | undefined;
};

/** In landscape, the poster still begins below the way back. */
const MIN_HEIGHT = 172;

/** The head of a title's or a person's page stands on its lower part. */
export function Backdrop({ ref, wideUrl, posterUrl }: BackdropProps) {
  const { width, height } = useWindowDimensions();
  const wide = upgradeTmdbSize(wideUrl);
  const poster = cardArtUrl(posterUrl, GRID_ART_WIDTH);
  const frameHeight = Math.max(MIN_HEIGHT, Math.round(Math.min(0.7 * width, 0.4 * height)));
  return (
    <View ref={ref} style={[styles.frame, { height: frameHeight }]}>
      <View style={styles.art}>
        {poster && <Picture key={poster} url={poster} style={BLURRED} />}
        {wide && <WidePicture key={wide} url={wide} />}
      </View>
      <View style={styles.shade} />
    </View>
  );
}

function WidePicture({ url }: { url: string }) {
  const [isLoaded, setLoaded] = useState(false);
  return (
    <Picture
      url={url}
      onLoad={() => setLoaded(true)}
      style={{ opacity: isLoaded ? 1 : 0, transition: 'opacity 250ms' }}
    />
  );
}

/** Larger than its frame, where the blur would let the page shine through. */
const BLURRED = { filter: 'blur(32px) brightness(0.7)', transform: 'scale(1.4)' };

const styles = StyleSheet.create({
  frame: { width: '100%', pointerEvents: 'none' },
  art: {
    ...StyleSheet.absoluteFill,
    bottom: 1, // where a pixel of the screen is shared, its edge would shine through the shade
    backgroundColor: colors.surface,
    ...linearGradient('150deg, rgba(232,180,74,0.22), rgba(232,180,74,0) 70%'), // where there is no art
    overflow: 'hidden',
  },
  shade: {
    ...StyleSheet.absoluteFill,
    ...linearGradient(
      '180deg, rgba(0,0,0,0.35) 0%, rgba(0,0,0,0) 30%, rgba(0,0,0,0.1) 50%, rgba(0,0,0,0.75) 82%, #000 100%',
    ),
  },
});
