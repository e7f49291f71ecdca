/*
 * Picks a small drawing for a match event: a ball for a goal, a filled card for yellow or red,
 * line drawings for the rest. Both cards have the same shape, so only the caller's colour tells
 * them apart.
 */
import type { EventKind } from '@/data/sports/matchEvents';
import { Path, Rect, Svg } from '@/native/Svg';
import { type IconProps, LineIcon } from './LineIcon';
import { SportIcon } from './SportIcon';

/** What happened in a match. */
export function EventGlyph({ kind, size = 14, color }: IconProps & { kind: EventKind }) {
  if (kind === 'goal') return <SportIcon sport="football" size={size} color={color} />;
  if (kind === 'yellow' || kind === 'red')
    return (
      <Svg width={size} height={size} viewBox="0 0 24 24">
        <Rect x="5" y="2" width="14" height="20" rx="2.5" fill={color} />
      </Svg>
    );
  // Any kind but "sub" that gets this far is drawn as the clock.
  return (
    <LineIcon size={size} color={color} weight={2.2}>
      <Path d={kind === 'sub' ? ARROWS : CLOCK} />
    </LineIcon>
  );
}

const ARROWS = 'M4 8h15M15 4l4 4-4 4M20 16H5M9 12l-4 4 4 4';
const CLOCK = 'M21 12a9 9 0 1 1-18 0 9 9 0 0 1 18 0ZM12 7v5l3 2';
