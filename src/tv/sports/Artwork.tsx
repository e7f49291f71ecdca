import { type CSSProperties, useState } from 'react';
import { Picture } from '@/native/Picture';

/** A picture over a ground that does without it as well. */
export function Artwork({ url, style }: { url: string; style?: CSSProperties }) {
  const [failedUrl, setFailedUrl] = useState<string | null>(null);
  return url === failedUrl ? null : <Picture url={url} style={style} onError={() => setFailedUrl(url)} />;
}
