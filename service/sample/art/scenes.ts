/*
 * Paints a landscape from back to front: sky, stars, halo and sun, clouds, then the land that the
 * look asks for, and last a tint of the land's colour around the edges. `drawScene` gathers look,
 * seed, size and sun in one stage, which the helpers read and never change; where the sea needs
 * something different, it passes a changed copy. Distance is shown by colour, as far things are
 * mixed towards the lowest sky colour. The result is a run of elements that the caller has to wrap
 * in an SVG.
 */
import { between, chance, pick } from '../random';
import { brightness, circle, fade, glow, mix, path, placed, rect } from './drawing';
import { FIGURES } from './figures';
import type { Look, Scene } from './looks';

/**
 * Everything here is in pixels, unlike the shares in `Frame`.
 */
type Stage = Look & {
  seed: string;
  width: number;
  height: number;
  sun: { x: number; y: number; size: number };
  /** Where balloons and rockets fly. */
  flight: number;
};

/** `horizon` is where the land begins, `top` where the sky is free of lettering, both as shares of the height. */
type Frame = { width: number; height: number; horizon?: number; top?: number };

/** A landscape with its weather. */
export function drawScene(
  look: Look,
  seed: string,
  { width, height, horizon = 0.6, top = 0.1 }: Frame,
): string {
  const { sky, light, land } = look.palette;
  const small = Math.min(width, height);
  // Share 0 is the upper end of the free sky and 1 the horizon. With height 900, `top` 0.1 and
  // `horizon` 0.6, a share of 0.75 is y = 427.5.
  const freeSky = (share: number) => height * (top + (horizon - top) * share);
  const sun = {
    x: width * (0.2 + 0.6 * chance(seed, 'sun')),
    y: freeSky(0.3 + 0.6 * chance(seed, 'sun height')),
    size: small * pick([0.05, 0.08, 0.12, 0.2, 0.3], seed, 'sun size'),
  };
  const stage: Stage = { ...look, seed, width, height, sun, flight: freeSky(0.75) };
  // Wide, flat ellipses with soft edges, between a fifth of the way down to the horizon and just
  // above it.
  const clouds = [0, 1, 2, 3, 4].map((i) => {
    const y = height * horizon * (0.2 + 0.75 * chance(seed, 'cloud', i));
    const size = width * (0.25 + 0.5 * chance(seed, 'cloud size', i));
    return `<ellipse cx="${Math.round(width * chance(seed, 'cloud x', i))}" cy="${Math.round(y)}" rx="${Math.round(size)}" ry="${Math.round(size * 0.06)}" fill="url(#cloud)"/>`;
  });
  // The sky reaches its third colour exactly at the horizon, the one that distant land is mixed
  // with, so the two blend. Stars need space or a dark upper sky. In space the disc of the sun is
  // left out, since the planet takes its place, but the halo stays.
  return `<defs>${fade('sky', [0, sky[0]], [horizon * 0.55, sky[1]], [horizon, sky[2]])}${glow('halo', [0, light, 0.7], [0.25, light, 0.3], [1, light, 0])}${glow('cloud', [0, mix(light, sky[2], 0.4), 0.4], [1, sky[2], 0])}${glow('edge', [0.55, land, 0], [1, land, 0.55])}</defs>
    ${rect(0, 0, width, height, 'url(#sky)')}
    ${look.scene === 'space' || brightness(sky[0]) < 0.3 ? stars(stage, horizon) : ''}
    ${circle(sun.x, sun.y, sun.size * 2.4 + small * 0.2, 'url(#halo)')}
    ${look.scene === 'space' ? '' : circle(sun.x, sun.y, sun.size, light, 'opacity="0.94"')}
    ${clouds.join('')}
    ${SCENES[look.scene](stage, height * horizon)}
    <ellipse cx="${width / 2}" cy="${height / 2}" rx="${width * 0.9}" ry="${height * 0.85}" fill="url(#edge)"/>`;
}

/**
 * The powers shape the spread: 1.5 crowds the stars towards the top, and 3 keeps most of them
 * small, so that a chance of 0.5 gives a radius of about 0.9 out of 2.2.
 */
const stars = ({ seed, width, palette: { light } }: Stage, horizon: number) =>
  Array.from({ length: 60 }, (_, i) =>
    circle(
      width * chance(seed, 'star x', i),
      width * 1.4 * horizon * chance(seed, 'star y', i) ** 1.5,
      0.7 + 1.5 * chance(seed, 'star', i) ** 3,
      light,
      `opacity="${0.4 + 0.5 * chance(seed, 'shine', i)}"`,
    ),
  ).join('');

/** Heights that wander like a skyline: slow waves with faster ones on them. */
function heights(seed: string, layer: number, count: number, waves: number): number[] {
  // A fixed height between -0.5 and 0.5 at each whole position; the points between two knots are
  // blended from both.
  const knot = (octave: number, at: number) => chance(seed, 'ridge', layer, octave, at) - 0.5;
  return Array.from({ length: count + 1 }, (_, i) =>
    [0, 1, 2, 3].reduce((sum, octave) => {
      // Each octave has twice as many waves as the one before and counts 1.9 times less. Halfway
      // along, with `waves` 2.5, the first octave is at 1.25, a quarter of the way from knot 1 to
      // knot 2. The sum stays within about 0.97 either way.
      const at = (i / count) * waves * 2 ** octave;
      const share = at % 1;
      // Levels out at both knots, so the outline has no kinks there.
      const smooth = share * share * (3 - 2 * share);
      const value = knot(octave, Math.floor(at)) * (1 - smooth) + knot(octave, Math.floor(at) + 1) * smooth;
      return sum + value / 1.9 ** octave;
    }, 0),
  );
}

/**
 * `top` is the middle height, around which `rough` scales the waves. The outline closes along the
 * bottom of the stage, so the land is filled down to there.
 */
function skyline({ seed, width, height }: Stage, layer: number, top: number, rough: number, waves: number) {
  const points = heights(seed, layer, 70, waves).map(
    (value, i) => `${((width * i) / 70).toFixed(0)},${(top + rough * value).toFixed(1)}`,
  );
  return `M0,${height}L${points.join(' ')}L${width},${height}Z`;
}

/** Land as far as the eye reaches: what is far takes the colour of the air, and haze lies at its feet. */
function ridges(stage: Stage, tops: readonly number[], rough: number, waves: number): string {
  const { palette: colours } = stage;
  return tops
    .map((top, layer) => {
      // Runs up to 1 for the last ridge: five tops give 0.2, 0.4 and so on. The farthest then has
      // 0.4 of the land's colour and the roughest outline, the nearest the full colour and no
      // haze.
      const near = (layer + 1) / tops.length;
      const colour = mix(colours.sky[2], colours.land, 0.25 + 0.75 * near);
      const outline = skyline(stage, layer, top, rough * (1.3 - 0.7 * near), waves);
      const haze = mix(colour, colours.sky[2], near < 1 ? 0.45 : 0);
      // The gradient is named after the height, not the layer, because `sea` may call this twice
      // in one picture, and both calls have a layer 0. Tops within a picture must therefore differ
      // once rounded.
      return `<defs>${fade(`land${Math.round(top)}`, [0, colour], [0.5, haze])}</defs>${path(outline, `url(#land${Math.round(top)})`)}`;
    })
    .join('');
}

/**
 * Evenly spaced with both ends included: 0 to 1 in 4 steps gives 0, 1/3, 2/3, 1. The `Math.max`
 * keeps a count of 1 from dividing by zero, and it yields `from`.
 */
const spread = (from: number, to: number, count: number) =>
  Array.from({ length: count }, (_, i) => from + ((to - from) * i) / Math.max(1, count - 1));

/** Something stands in the picture, where it doesn't hide the sun. */
function figureOn(stage: Stage, foot: number, share: number): string {
  const { seed, width, height, sun, figure, palette: colours } = stage;
  // The half away from the sun. In about four of ten pictures the figure stands right in line with
  // the sun instead.
  const side = sun.x > width / 2 ? 0.3 : 0.7;
  const x =
    width *
    (chance(seed, 'in the light') < 0.4 ? sun.x / width : side + 0.12 * (chance(seed, 'figure x') - 0.5));
  // Balloons and rockets ignore `foot` and `share`: they hang at the flight height with a size of
  // their own.
  const isFlying = figure === 'balloon' || figure === 'rocket';
  const size = Math.min(width, height) * (isFlying ? 0.32 : share * FIGURES[figure].size);
  const y = isFlying ? stage.flight : foot;
  return placed(
    x,
    y,
    size,
    FIGURES[figure].draw(colours.land, colours.light, colours.sky[1]),
    chance(seed, 'turned') < 0.5,
  );
}

/**
 * Here `horizon` is in pixels, already multiplied by the height. Figures come last within a scene,
 * so that no land covers them.
 */
const SCENES: Record<Scene, (stage: Stage, horizon: number) => string> = {
  hills: (stage, horizon) => {
    const { height } = stage;
    const near = height * 0.9;
    return ridges(stage, spread(horizon, near, 5), height * 0.13, 2.5) + figureOn(stage, near * 0.985, 0.24);
  },

  peaks: (stage, horizon) => {
    const { height } = stage;
    const far = ridges(stage, spread(horizon - height * 0.08, height * 0.93, 4), height * 0.42, 4);
    return far + figureOn(stage, height * 0.92, 0.15);
  },

  sea: (stage, horizon) => {
    const { palette: colours, seed, width, height, sun } = stage;
    const depth = height - horizon;
    // A path of light below the sun. Towards the viewer the strips grow longer, thicker and
    // fainter and stray further sideways; the power of 1.5 packs them closer near the horizon.
    const glints = Array.from({ length: 34 }, (_, i) => {
      const near = (i / 34) ** 1.5;
      const length = width * (0.03 + 0.16 * near) * (0.4 + chance(seed, 'glint', i));
      const x = sun.x - length / 2 + width * 0.12 * (0.3 + near) * (chance(seed, 'drift', i) - 0.5);
      return rect(
        x,
        horizon + 3 + depth * near,
        length,
        1.5 + 3 * near,
        colours.light,
        `opacity="${0.7 - 0.5 * near}" rx="1"`,
      );
    });
    // The copied stage ends just below the horizon, so this land closes there instead of at the
    // bottom, and the water painted next covers the extra pixel.
    const coast = ridges(
      { ...stage, height: horizon + 1 },
      [horizon - height * 0.015, horizon],
      height * 0.05,
      3,
    );
    return `<defs>${fade('sea', [0, mix(colours.sky[2], colours.land, 0.35)], [1, colours.land])}</defs>${coast}${rect(0, horizon, width, depth, 'url(#sea)')}${glints.join('')}${
      chance(seed, 'sail') < 0.5
        ? figureOn({ ...stage, figure: 'sail' }, horizon + depth * 0.22, 0.26)
        : `${ridges(stage, [height * 0.9], height * 0.1, 2)}${figureOn(stage, height * 0.9, 0.26)}`
    }`;
  },

  fields: (stage, horizon) => {
    const { palette: colours, width, height, seed } = stage;
    const far = ridges(stage, [horizon - height * 0.03, horizon + height * 0.01], height * 0.07, 3);
    const from = width * (0.35 + 0.3 * chance(seed, 'vanishing'));
    const ground = mix(colours.sky[2], colours.land, 0.62);
    // Wedges from one vanishing point, dark and light in turn. Their feet reach far past both
    // sides, from -2.4 to 3.4 widths, so that the flat outer ones fill the corners.
    const furrows = spread(-2.4, 3.4, 15).map((end, i) =>
      path(
        `M${from},${horizon + 8}L${end * width},${height}L${(end + 0.2) * width},${height}Z`,
        i % 2 ? colours.land : colours.light,
        `opacity="${i % 2 ? 0.35 : 0.1}"`,
      ),
    );
    return `${far}${rect(0, horizon + 8, width, height, ground)}${furrows.join('')}${figureOn(stage, horizon + (height - horizon) * 0.3, 0.34)}`;
  },

  forest: (stage, horizon) => {
    const { palette: colours, seed, width, height } = stage;
    const rows = spread(0, 1, 4).map((near, layer) => {
      const colour = mix(colours.sky[2], colours.land, 0.25 + 0.75 * near);
      // With the horizon at 540 of 900, the farthest row stands at about 597 and the nearest at
      // 918, its feet out of sight.
      const foot = horizon + (height * 1.02 - horizon) * (0.15 + 0.85 * near);
      // Nearer rows have fewer but larger trees: 26, 21, 16 and 11.
      const trees = spread(-0.05, 1.05, 26 - 5 * layer).map((place, i) => {
        const size = height * (0.16 + 0.3 * near) * (0.65 + 0.6 * chance(seed, 'tree', layer, i));
        const x = width * (place + 0.05 * chance(seed, 'tree x', layer, i));
        // The nearest trees leave a clearing in the middle.
        return near === 1 && Math.abs(place - 0.5) < 0.22 ? '' : spruce(x, foot, size);
      });
      const ground = skyline(stage, layer, foot - height * 0.03, height * 0.08, 3);
      const haze = mix(colour, colours.sky[2], near < 1 ? 0.6 : 0);
      return `<defs>${fade(`row${layer}`, [0.35, colour], [0.9, haze])}</defs>${path(trees.join('') + ground, `url(#row${layer})`)}`;
    });
    return rows.join('') + figureOn(stage, height * 0.995, 0.2);
  },

  city: (stage, horizon) => {
    const { palette: colours, seed, width, height } = stage;
    const rows = spread(0, 1, 3).map((near, layer) => {
      const colour = mix(colours.sky[2], colours.land, 0.3 + 0.68 * near);
      const base = horizon + (height - horizon) * (0.1 + 0.75 * near);
      let towers = '';
      let windows = '';
      // Starts left of the picture and moves on by each tower's width, so the number of towers
      // depends on their sizes.
      for (let x = -10, i = 0; x < width; i++) {
        const size = width * (0.05 + 0.07 * chance(seed, 'tower', layer, i)) * (0.8 + 0.5 * near);
        // The power makes low towers more frequent than high ones.
        const top = base - height * (0.08 + 0.32 * chance(seed, 'tall', layer, i) ** 1.6);
        // Flat, gabled or with a mast. The steps are relative to the upper left corner, and the
        // absolute `H` that follows finishes the roof wherever it stopped.
        const roof = pick(
          [
            '',
            `l${size / 2},${-size * 0.5}l${size / 2},${size * 0.5}`,
            `h${size * 0.45}v${-size * 0.9}h${size * 0.08}v${size * 0.9}`,
          ],
          seed,
          'roof',
          layer,
          i,
        );
        towers += `M${x.toFixed(0)},${height}V${top.toFixed(0)}${roof}H${(x + size).toFixed(0)}V${height}Z`;
        // The farthest row has `near` 0 and gets no windows. Elsewhere about one place in five of
        // the grid is lit.
        for (let y = top + 12; near > 0 && y < height * 0.9; y += 15) {
          for (let at = x + 6; at < x + size - 8; at += 11) {
            if (chance(seed, layer, i, at, y) < 0.2) windows += `M${at.toFixed(0)},${y.toFixed(0)}h5v7h-5z`;
          }
        }
        x += size + (chance(seed, 'gap', layer, i) < 0.2 ? 8 : 0);
      }
      const street = mix(colour, colours.sky[2], 0.5);
      return `<defs>${fade(`row${layer}`, [0.5, colour], [1, street])}</defs>${path(towers, `url(#row${layer})`)}${path(windows, colours.light, `opacity="${0.35 + 0.5 * near}"`)}`;
    });
    const street = height * 0.955;
    return `${rows.join('')}${rect(0, street, width, height, colours.land)}${figureOn(stage, street + 2, 0.2)}`;
  },

  space: (stage, horizon) => {
    const { palette: colours, seed, width, height } = stage;
    const { x, y } = stage.sun;
    const size = Math.min(width, height) * 0.24;
    const tilt = between(-30, 30, seed, 'tilt');
    // The ring comes in two halves, with the planet painted between them: '1' bends over the top
    // and is hidden behind it, '0' passes in front. Both need the same tilt to meet at the ends.
    const ring = (half: string) =>
      `<path d="M${x - size * 1.9},${y}A${size * 1.9},${size * 0.42} 0 0 ${half} ${x + size * 1.9},${y}" fill="none" stroke="${colours.light}" stroke-width="${size * 0.09}" opacity="0.55" transform="rotate(${tilt} ${x} ${y})"/>`;
    const planet = `<defs><linearGradient id="planet" x1="0" y1="0" x2="1" y2="1"><stop offset="0" stop-color="${colours.light}"/><stop offset="0.45" stop-color="${colours.sky[2]}"/><stop offset="1" stop-color="${colours.sky[0]}"/></linearGradient></defs>${circle(x, y, size, 'url(#planet)')}`;
    const ground = ridges(stage, spread(horizon + height * 0.08, height * 0.9, 3), height * 0.12, 3);
    return `${ring('1')}${planet}${ring('0')}${ground}${figureOn(stage, height * 0.89, 0.22)}`;
  },
};

/**
 * Three triangles that overlap, each lower one wider. At size 100 the tip is 100 above the foot,
 * and the lowest tier is 60 high and 40 wide.
 */
function spruce(x: number, foot: number, size: number): string {
  const tier = (top: number, low: number, wide: number) =>
    `M${x.toFixed(0)},${(foot - size * top).toFixed(0)}l${(size * wide).toFixed(0)},${(size * (top - low)).toFixed(0)}h${(-2 * size * wide).toFixed(0)}Z`;
  return tier(1, 0.62, 0.1) + tier(0.82, 0.36, 0.15) + tier(0.6, 0, 0.2);
}
