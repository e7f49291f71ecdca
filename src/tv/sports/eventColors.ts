/*
 * Maps each kind of match event to a colour for normal rows and another for focused ones; the
 * Record type makes a new EventKind a compile error until both tables have it.
 */
import type { EventKind } from '@/data/sports/matchEvents';
import { theme } from '@/tv/ui/theme';

const { accent, live, textSecondary, focusInk } = theme.colors;
const FAINT_INK = 'rgba(17,17,19,0.62)';

export const EVENT_COLORS: Record<EventKind, string> = {
  goal: accent,
  yellow: accent,
  red: live,
  sub: textSecondary,
  nogoal: textSecondary,
  other: textSecondary,
};

/** On the white of what has the focus. */
export const FOCUSED_EVENT_COLORS: Record<EventKind, string> = {
  goal: focusInk,
  yellow: focusInk,
  red: '#A3272A',
  sub: FAINT_INK,
  nogoal: FAINT_INK,
  other: FAINT_INK,
};
