/*
 * Picks the watched mark that fits where the marks are kept: Trakt's own or a plain check.
 */
import type { TraktLook } from '@/data/links/traktLook';
import { TraktWatchedMark } from '@/drawings/traktMarks';
import { CheckIcon } from '@/phone/ui/icons';
import { colors } from '@/phone/ui/theme';

/**
 * `color` reaches only the plain check; the Trakt mark takes just the size.
 */
type WatchedMarkProps = { look: TraktLook; size: number; color?: string };

/** None until it is known whose mark it is. */
export function WatchedMark({ look, size, color = colors.accent }: WatchedMarkProps) {
  if (look === 'pending') return null;
  return look === 'trakt' ? <TraktWatchedMark size={size} /> : <CheckIcon size={size} color={color} />;
}
