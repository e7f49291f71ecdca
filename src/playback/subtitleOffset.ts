import type { TFunction } from 'i18next';
import { numberText } from '@/data/numberText';

const STEP_MS = 100;
const MOST_MS = 60_000;

/** How much later the subtitles come than they were made for, one step on. */
export const steppedOffset = (ms: number, by: -1 | 1) =>
  Math.min(Math.max(-MOST_MS, ms + by * STEP_MS), MOST_MS);

/** The number is marked as reading from left to right: in Arabic its sign would go to the other end. */
export function offsetText(ms: number, t: TFunction): string {
  const seconds = numberText((Math.abs(ms) / 1000).toFixed(1), t);
  return t('player.seconds', { value: `\u2066${ms < 0 ? '−' : '+'}${seconds}\u2069` });
}
