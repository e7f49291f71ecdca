/*
 * Turns a sport's name into a line drawing. The name goes through canonicalSport, picks a function
 * from a table, and what that returns is drawn inside LineIcon, which supplies the stroke. The
 * functions are handed the colour because filled parts have to name it themselves.
 */
import type { ReactNode } from 'react';
import { canonicalSport } from '@/data/sports/sports';
import { Path, Rect } from '@/native/Svg';
import { type IconProps, LineIcon } from './LineIcon';

/** The glyph of a sport, wherever it has no crest; a trophy for those without one. */
export const SportIcon = ({ sport, size = 18, color }: IconProps & { sport: string }) => (
  <LineIcon size={size} color={color} weight={2.1}>
    {(GLYPHS[canonicalSport(sport)] ?? trophy)(color)}
  </LineIcon>
);

/**
 * A circle of radius 9 around 12,12, made of two half arcs. It ends closed, so more subpaths can
 * be joined on behind it.
 */
const BALL = 'M21 12a9 9 0 1 1-18 0 9 9 0 0 1 18 0Z';
/**
 * Drops the colour it is called with, since a bare path inherits its stroke.
 */
const line = (d: string) => () => <Path d={d} />;

/** Stands for sports of all kinds, too. */
export const FOOTBALL = `${BALL}M12 8.3l3.5 2.6-1.3 4.1H9.8l-1.3-4.1ZM12 8.3V3M15.5 10.9l5-1.8M14.2 15l3.1 4.3M9.8 15l-3.1 4.3M8.5 10.9l-5-1.8`;

const trophy = line(
  'M7.5 4h9v5.5a4.5 4.5 0 0 1-9 0V4ZM7.5 5.5H4.4c0 3.2 1 4.9 3.4 5.1M16.5 5.5h3.1c0 3.2-1 4.9-3.4 5.1M12 14v4M8.5 20h7',
);

/**
 * Keys have to be spelled as canonicalSport returns them, or the lookup misses them.
 */
const GLYPHS: Record<string, (color: string) => ReactNode> = {
  football: line(FOOTBALL),
  basketball: line(`${BALL}M3 12h18M12 3v18M5.7 5.7c3.7 3.6 3.7 9 0 12.6M18.3 5.7c-3.7 3.6-3.7 9 0 12.6`),
  tennis: line(`${BALL}M5.2 6.1c3.6 3.2 3.6 8.6 0 11.8M18.8 6.1c-3.6 3.2-3.6 8.6 0 11.8`),
  volleyball: line(
    `${BALL}M12 12c-.4-4 1-7.2 3.8-8.1M12 12c-3.6 1.7-7 1.3-8.9-1M12 12c3.2 2.4 4.4 5.6 3.3 8.3`,
  ),
  icehockey: line(
    'M4 3l8.5 12.5M20 3l-8.5 12.5M16.6 19.4c0 1-2 1.9-4.6 1.9s-4.6-.9-4.6-1.9 2-1.9 4.6-1.9 4.6.9 4.6 1.9Z',
  ),
  handball: line(
    'M20.3 9.3a5.8 5.8 0 1 1-11.6 0 5.8 5.8 0 0 1 11.6 0ZM10.5 5.2c3 1.6 4.5 5.2 3.6 9.7M18.7 5.3c-2.6 1-4.1 3.6-4 6.9M3.5 17h5M3 20.5h8',
  ),
  // The squares switch the inherited stroke off, which would make each 2.1 units wider and higher.
  // Their x values serve as React keys and so have to differ.
  f1: (color) => (
    <>
      <Path d="M5 21V3.6c4.8-2.1 9 2.4 14 .2v9.6c-5 2.2-9.2-2.3-14-.2" />
      {[
        [7.4, 5.2],
        [13.2, 6.2],
        [10.2, 8.6],
        [15.8, 9.2],
      ].map(([x, y]) => (
        <Rect key={x} x={x} y={y} width="2.6" height="2.6" fill={color} stroke="none" />
      ))}
    </>
  ),
  mma: line(
    'M6.5 15.5V8.2A4.7 4.7 0 0 1 11.2 3.5h2.3a4.7 4.7 0 0 1 4.7 4.7v3.6l-1.4 3.7ZM7 15.5V18a2.6 2.6 0 0 0 2.6 2.6h4.6a2.6 2.6 0 0 0 2.6-2.6v-2.5M6.5 11.4h5.1',
  ),
  baseball: line(
    'M13.4 8a5.4 5.4 0 1 1-10.8 0 5.4 5.4 0 0 1 10.8 0ZM5.6 4c1.3 2.6 1.3 5.4 0 8M10.4 4c-1.3 2.6-1.3 5.4 0 8M13.5 13.5l6.3 6.3M18.6 21l2.4-2.4',
  ),
  americanfootball: line(
    'M19.5 12a7.5 7.5 0 1 1-15 0 7.5 7.5 0 0 1 15 0ZM6.8 17.2 17.2 6.8M10.3 11.2l2.5 2.5M12 9.5l2.5 2.5',
  ),
  rugby: line(
    'M20.2 3.8c.9 4.9-.4 9.4-3.4 12.4s-7.5 4.3-13 4c-.9-4.9.4-9.4 3.4-12.4s7.5-4.3 13-4ZM9 15l6-6M10.5 11.5l2 2M12.5 9.5l2 2',
  ),
  // The second path is a filled dot of radius 2 around 6.5,19, again without the stroke.
  cricket: (color) => (
    <>
      <Path d="M5 14.5 9.4 10M9.4 10l6.4-6.4 3 3L12.4 13ZM16 14v7M19.5 14v7" />
      <Path fill={color} stroke="none" d="M8.5 19a2 2 0 1 1-4 0 2 2 0 0 1 4 0Z" />
    </>
  ),
};
