/*
 * Holds small silhouettes as functions that return SVG fragments. A caller picks one by name,
 * passes the colours of its scene and places the result itself, as `size` is only stated here and
 * not applied. The ground is at y = 0 and everything above it has a negative y.
 */
import { circle, mix, path } from './drawing';

export type Figure =
  | 'walker'
  | 'couple'
  | 'umbrella'
  | 'house'
  | 'tree'
  | 'sail'
  | 'car'
  | 'balloon'
  | 'rocket'
  | 'dish'
  | 'tent';

/**
 * Scaling happens around the feet, so a smaller person still stands on the ground. `coat` is half
 * the width of the hem: 13 makes it reach from -13 to 13.
 */
const person = (x: number, size: number, colour: string, coat = 13) =>
  `<g transform="translate(${x} 0) scale(${size})">${circle(0, -90, 7.5, colour)}${path(`M-9,-80Q0,-86 9,-80L${coat},-30H5L6,0H1L0,-28L-3,0H-8L-6,-30H-${coat}Z`, colour)}</g>`;

/**
 * `draw` gets three colours, and a figure takes as many as it needs.
 */
type Silhouette = { size: number; draw: (dark: string, light: string, sky: string) => string };

/** Each stands in a box of 100, on the middle of its lower edge. */
export const FIGURES: Record<Figure, Silhouette> = {
  walker: {
    size: 0.9,
    draw: (dark) => person(0, 1, dark) + path('M-13,-46h-3l-2,14h-6v16h17v-16h-6z', dark),
  },
  couple: { size: 0.9, draw: (dark) => person(-12, 1, dark) + person(10, 0.92, dark, 17) },
  umbrella: {
    size: 1,
    // At 0.9 the top of the head is at -97.5 * 0.9 = -87.75, just under the canopy's edge at -88.
    draw: (dark) =>
      person(0, 0.9, dark) +
      path(
        'M-38,-88A38,34 0 0 1 38,-88Q31,-95 25,-88Q19,-95 12.5,-88Q6,-95 0,-88Q-6,-95 -12.5,-88Q-19,-95 -25,-88Q-31,-95 -38,-88ZM-1,-90h2v50h-2z',
        dark,
      ),
  },
  house: {
    size: 1.3,
    // The windows come second because SVG paints later shapes over earlier ones.
    draw: (dark, light) =>
      path('M-34,0V-34L0,-62L34,-34V0ZM14,-58h8v14h-8z', dark) +
      path('M-20,-30h11v13h-11zM8,-30h11v13h-11z', light),
  },
  tree: {
    size: 1.8,
    draw: (dark) =>
      path(
        'M-4,0Q-1,-22 -3,-40L-22,-62L-20,-64L-3,-50L-4,-74L-1,-75L1,-52L17,-70L19,-68L3,-42Q2,-20 5,0Z',
        dark,
      ) +
      [
        [-20, -66, 15],
        [-4, -80, 19],
        [17, -72, 16],
        [-30, -54, 10],
        [28, -58, 11],
        [4, -62, 16],
      ]
        .map(([x, y, size]) => circle(x!, y!, size!, dark))
        .join(''),
  },
  sail: {
    size: 1.3,
    // The rear sail is a quarter of the way to the dark colour, which sets it apart from the front
    // one.
    draw: (dark, light) =>
      path('M-26,-10H26L16,0H-18Z', dark) +
      path('M2,-92L32,-16H2Z', light) +
      path('M-2,-84L-22,-16H-2Z', mix(light, dark, 0.25)),
  },
  car: {
    size: 0.9,
    // The beam of the headlight runs to x = 150, far outside the box, so a caller must leave room
    // or let it be cut off.
    draw: (dark, light) =>
      path('M-48,-8V-20Q-46,-25 -30,-27L-16,-41H14L30,-27Q48,-25 48,-18V-8Z', dark) +
      circle(-27, -7, 8, dark) +
      circle(27, -7, 8, dark) +
      path('M47,-21L150,-34V4L47,-14Z', light, 'opacity="0.22"') +
      path('M-12,-37H-1V-28H-20ZM3,-37H12L22,-28H3Z', light, 'opacity="0.6"'),
  },
  balloon: {
    size: 1,
    draw: (dark, light, sky) =>
      path('M0,-100C34,-100 40,-62 26,-44L8,-22H-8L-26,-44C-40,-62 -34,-100 0,-100Z', light) +
      path('M0,-100C14,-100 18,-62 11,-44L4,-22H-4L-11,-44C-18,-62 -14,-100 0,-100Z', mix(sky, dark, 0.4)) +
      path('M-7,-12H7L5,0H-5ZM-8,-22l2,10h1l-2,-10zM8,-22l-2,10h-1l2,-10z', dark),
  },
  rocket: {
    size: 1,
    // The flame ends at y = 26, below the ground line.
    draw: (dark, light) =>
      path('M0,-100Q17,-78 14,-34H-14Q-17,-78 0,-100Z', light) +
      path('M-14,-52L-26,-24L-13,-34ZM14,-52L26,-24L13,-34ZM-8,-34H8L6,-28H-6Z', dark) +
      circle(0, -66, 6, dark) +
      path('M-6,-28H6L0,26Z', light, 'opacity="0.6"'),
  },
  dish: {
    size: 1.4,
    draw: (dark, light) =>
      path('M-3,0L-1,-44H5L9,0Z', dark) +
      path('M-34,-76A42,42 0 0 0 30,-34Z', dark) +
      path('M-3,-54L22,-80L24,-78L-1,-52Z', dark) +
      circle(23, -79, 3.5, light),
  },
  tent: {
    size: 0.8,
    draw: (dark, light) =>
      path('M-46,0L0,-54L46,0Z', dark) + path('M-14,0L0,-38L14,0Z', light) + path('M-2,-58h4v6h-4z', dark),
  },
};
