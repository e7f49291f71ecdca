/*
 * Draws the mark of something watched, either Trakt's own or a plain check; a colour reaches only
 * the check.
 */
import type { TraktLook } from '@/data/links/traktLook';
import { TraktWatchedMark } from '@/drawings/traktMarks';
import { CheckIcon } from '@/tv/ui/icons';
import { theme } from '@/tv/ui/theme';

type WatchedMarkProps = { look: TraktLook; size: number; color?: string };

/** None until it is known whose mark it is. */
export function WatchedMark({ look, size, color = theme.colors.accent }: WatchedMarkProps) {
  // Has to come first, as the choice below gives a check to whatever isn't 'trakt'.
  if (look === 'pending') return null;
  return look === 'trakt' ? <TraktWatchedMark size={size} /> : <CheckIcon size={size} color={color} />;
}
