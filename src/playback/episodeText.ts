import type { PlaybackQueueItem } from './request';

/** Like "S1 · E2 — The Long Way Round"; empty for what is no episode. */
export const episodeText = ({ epLabel, epTitle }: Pick<PlaybackQueueItem, 'epLabel' | 'epTitle'>) =>
  [epLabel, epTitle].filter(Boolean).join(' — ');
