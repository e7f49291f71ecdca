import { type ComponentProps, type ReactNode, useState } from 'react';
import { Picture } from '@/native/Picture';

type ArtworkProps = Pick<ComponentProps<typeof Picture>, 'fit' | 'style'> & {
  url: string | null | undefined;
  /** Where there is no picture, or none can be had. */
  instead?: ReactNode;
};

/** A picture that can be missing. */
export function Artwork({ url, instead = null, ...look }: ArtworkProps) {
  const [failedUrl, setFailedUrl] = useState<string | null>(null);
  return url && url !== failedUrl ? (
    <Picture {...look} url={url} onError={() => setFailedUrl(url)} />
  ) : (
    instead
  );
}
