import type { TitleDetailDto } from '@/api/contracts/titles';

export type Trailer = { key: string; name: string | null };

/** The title's videos that can be watched; the list's one key stands in where there are none. */
export function trailersOf(detail: Pick<TitleDetailDto, 'trailers' | 'trailerKey'> | undefined): Trailer[] {
  const videos = (detail?.trailers ?? []).filter(({ key, site }) => key && site.toLowerCase() === 'youtube');
  if (videos.length > 0) return videos.map(({ key, name }) => ({ key, name }));
  return detail?.trailerKey ? [{ key: detail.trailerKey, name: null }] : [];
}

export const trailerThumb = (key: string) =>
  `https://i.ytimg.com/vi/${encodeURIComponent(key)}/hqdefault.jpg`;
export const trailerShortUrl = (key: string) => `https://youtu.be/${encodeURIComponent(key)}`;
export const trailerWatchUrl = (key: string) => `https://www.youtube.com/watch?v=${encodeURIComponent(key)}`;

/** Plays at once, inside another page. */
export const trailerFrameUrl = (key: string) =>
  `https://www.youtube.com/embed/${encodeURIComponent(key)}?autoplay=1&playsinline=1&rel=0&modestbranding=1`;
