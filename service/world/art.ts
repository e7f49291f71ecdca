/*
 * Draws posters, backdrops, stills, portraits, logos and crests as SVG text. drawArt chooses the
 * drawer by kind; the drawer makes a seed from the id or name and passes it, mostly with a label
 * per decision, to pick, chance and between, which settle palette, scene, font and form. Pictures
 * are painted from back to front, so the order of the strings is the order of depth. Lettering
 * goes in as path outlines from letter, measured first where it has to be centred.
 */
import { type FontName, letter, setInLines } from './lettering';
import { between, chance, pick } from './random';
import { personName, titleNumberOf, titleOf } from './titleFacts';
import type { Genre } from './words';

/** A sky from top to bottom, what stands before it, a light and the lettering. */
type Palette = { sky: [string, string, string]; land: string; light: string; ink: string };

/**
 * An ink must begin with e or f if it is light and with another digit if it is dark, since
 * drawTitling chooses the shade by that digit.
 */
const PALETTES: Palette[] = [
  { sky: ['#0b1d3a', '#27496d', '#f0a35e'], land: '#081425', light: '#ffd9a0', ink: '#fff3e0' },
  { sky: ['#1b0f2b', '#5a2a5c', '#e0607e'], land: '#12081d', light: '#ffc1a1', ink: '#ffeef2' },
  { sky: ['#06262b', '#12565a', '#8fd6b4'], land: '#041a1e', light: '#f4f6d2', ink: '#f1fff8' },
  { sky: ['#2a0d0d', '#8a2b1e', '#f2b05e'], land: '#1a0707', light: '#ffe3a8', ink: '#fff4df' },
  { sky: ['#11131c', '#3a4256', '#b9c4d6'], land: '#0a0c13', light: '#ffffff', ink: '#f5f8ff' },
  { sky: ['#f2e6cf', '#e8b87d', '#c8553d'], land: '#2b1a17', light: '#fff8e6', ink: '#2b1a17' },
  { sky: ['#dfe9e6', '#9cc4bd', '#f4efe4'], land: '#20413f', light: '#ffffff', ink: '#16302e' },
  { sky: ['#0f2419', '#2f5d3a', '#d9c76b'], land: '#08150e', light: '#fbf3c0', ink: '#fbfbea' },
  { sky: ['#0a0a23', '#2b2a7a', '#6ec3f4'], land: '#05051a', light: '#e6f7ff', ink: '#eef6ff' },
  { sky: ['#f6d9d5', '#ef8f88', '#7a3b69'], land: '#331a33', light: '#fff5ef', ink: '#fff8f4' },
];

const SCENES_OF: Record<Genre, Scene[]> = {
  Drama: ['sea', 'house', 'ridges'],
  Thriller: ['city', 'forest', 'road'],
  Comedy: ['shapes', 'house'],
  Adventure: ['ridges', 'sea', 'road'],
  'Science Fiction': ['planet', 'city'],
  Crime: ['city', 'stripes', 'road'],
  Romance: ['sea', 'shapes', 'house'],
  Documentary: ['ridges', 'forest', 'sea'],
};

type Scene = 'ridges' | 'sea' | 'city' | 'forest' | 'planet' | 'house' | 'road' | 'shapes' | 'stripes';

/**
 * The view box equals the size, so drawers can count in pixels from the top left corner.
 */
const svg = (width: number, height: number, content: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">${content}</svg>`;

/** Null when nothing of that name exists. */
export function drawArt(kind: string, id: string): string | null {
  const number = Number(id);
  if (kind === 'poster' || kind === 'backdrop') return drawTitle(kind, number);
  if (kind === 'still') return drawStill(id);
  // An id that is no number has become NaN, which fails this check and gives null.
  if (kind === 'person') return Number.isInteger(number) ? drawPerson(number) : null;
  // The decoded name serves as both seed and lettering, so the mark shows the name and not its
  // escapes.
  if (kind === 'logo') return drawLogo(decodeURIComponent(id));
  if (kind === 'crest') return drawCrest(decodeURIComponent(id));
  return null;
}

function drawTitle(kind: 'poster' | 'backdrop', tmdbId: number): string | null {
  // Films are asked first: an id known to both kinds is drawn as the film.
  const found = (['movie', 'series'] as const)
    .map((titleKind) => ({ titleKind, number: titleNumberOf(titleKind, tmdbId) }))
    .find(({ number }) => number !== null);
  if (!found) return null;
  const { title, genres, cast, year } = titleOf(found.titleKind, found.number!);
  // The kind of picture is left out of the seed, so a title's poster and backdrop share palette
  // and scene.
  const seed = `art${tmdbId}`;
  const palette = pick(PALETTES, seed, 'palette');
  // The first genre limits the choice: a Crime title gets city, stripes or road.
  const scene = pick(SCENES_OF[genres[0]!], seed, 'scene');
  if (kind === 'backdrop') return svg(1280, 720, drawScene(scene, palette, seed, 1280, 720));
  const [width, height] = [600, 900];
  return svg(
    width,
    height,
    drawScene(scene, palette, seed, width, height) +
      drawTitling(title, `${personName(cast[0]!)}   ·   ${year}`, palette, seed, width, height),
  );
}

function drawStill(id: string): string {
  const seed = `still${id}`;
  // No title is looked up here, so any id gives a picture, from the scenes that show a place on
  // the ground.
  const scene = pick<Scene>(['ridges', 'sea', 'city', 'forest', 'house', 'road'], seed, 'scene');
  return svg(640, 360, drawScene(scene, pick(PALETTES, seed), seed, 640, 360));
}

function drawTitling(
  title: string,
  credit: string,
  palette: Palette,
  seed: string,
  width: number,
  height: number,
): string {
  const font = pick<FontName>(['tall', 'serif', 'display', 'roman', 'heavy', 'light', 'text'], seed, 'font');
  // The tall and roman fonts are set in capitals whatever the chance says; the others keep the
  // title's own case unless it falls below 0.35.
  const text =
    font === 'tall' || font === 'roman' || chance(seed, 'capitals') < 0.35
      ? title.toLocaleUpperCase('en')
      : title;
  const { lines, size } = setInLines(font, text, width - 96, font === 'tall' ? 150 : 104, 4);
  const lineHeight = size * (font === 'tall' ? 0.92 : 1.04);
  const atTop = chance(seed, 'place') < 0.3;
  const isLeft = chance(seed, 'align') < 0.35;
  // At the bottom the count runs backwards from the last line, which stays at height - 92 above
  // the credit. Three lines with a line height of 104 on a poster 900 high stand at 600, 704 and
  // 808.
  const first = atTop ? 70 + size * 0.8 : height - 92 - lineHeight * (lines.length - 1);
  const set = (line: string, y: number, lineSize: number, spacing = 0, lineFont = font) => {
    // Measured at 0 first, because centring needs the width before the line can be placed.
    const { width: lineWidth } = letter(lineFont, line, 0, 0, lineSize, spacing);
    return letter(lineFont, line, isLeft ? 48 : (width - lineWidth) / 2, y, lineSize, spacing).path;
  };
  // The lettering stands on a shade of its own: dark under light ink, light under dark.
  const shade = /^#[ef]/.test(palette.ink) ? palette.land : palette.light;
  // The shade is strong at the edge where the title stands and fades out towards the middle, so
  // that the rest of the scene keeps its colours.
  return `
    <linearGradient id="shade" x1="0" y1="0" x2="0" y2="1">
      <stop offset="${atTop ? 0 : 0.45}" stop-color="${shade}" stop-opacity="${atTop ? 0.7 : 0}"/>
      <stop offset="${atTop ? 0.5 : 0.85}" stop-color="${shade}" stop-opacity="${atTop ? 0 : 0.75}"/>
    </linearGradient>
    <rect width="${width}" height="${height}" fill="url(#shade)"/>
    <path fill="${palette.ink}" d="${lines.map((line, i) => set(line, first + i * lineHeight, size)).join('')}"/>
    <path fill="${palette.ink}" opacity="0.8" d="${set(credit.toLocaleUpperCase('en'), atTop ? height - 44 : height - 40, 19, 2.5, 'light')}"/>`;
}

function drawScene(scene: Scene, palette: Palette, seed: string, width: number, height: number): string {
  const { sky, light } = palette;
  // The sun keeps to the upper middle. With each chance at 0.5, a poster of 600 by 900 has it at
  // 300, 306 with a radius of 93.
  const sunX = width * (0.25 + 0.5 * chance(seed, 'sun'));
  const sunY = height * (0.24 + 0.2 * chance(seed, 'height'));
  const sunSize = Math.min(width, height) * (0.09 + 0.13 * chance(seed, 'size'));
  // Sky, glow and sun come first, so a scene can cover them with its land. Shapes and stripes keep
  // the glow but get no disc. The gradient ids must differ from those in drawTitling, as both end
  // up in one SVG.
  return `
    <linearGradient id="sky" x1="0" y1="0" x2="0" y2="1">
      <stop offset="0" stop-color="${sky[0]}"/><stop offset="0.5" stop-color="${sky[1]}"/><stop offset="0.85" stop-color="${sky[2]}"/>
    </linearGradient>
    <radialGradient id="glow"><stop offset="0" stop-color="${light}" stop-opacity="0.55"/><stop offset="1" stop-color="${light}" stop-opacity="0"/></radialGradient>
    <rect width="${width}" height="${height}" fill="url(#sky)"/>
    <circle cx="${sunX}" cy="${sunY}" r="${sunSize * 3.4}" fill="url(#glow)"/>
    ${scene === 'shapes' || scene === 'stripes' ? '' : `<circle cx="${sunX}" cy="${sunY}" r="${sunSize}" fill="${light}"/>`}
    ${SCENES[scene]({ palette, seed, width, height, sunX, sunY, sunSize })}`;
}

/**
 * What a scene gets to draw with. The sun is handed on so that glints, road and ring can line up
 * with the disc already painted.
 */
type Stage = {
  palette: Palette;
  seed: string;
  width: number;
  height: number;
  sunX: number;
  sunY: number;
  sunSize: number;
};

/**
 * Blends two colours channel by channel: share 0 gives a, share 1 gives b. Both must be written
 * with six hex digits. White mixed with 0.14 of black has channels of 255 * 0.86, rounded to 219,
 * which gives '#dbdbdb'.
 */
const mix = (a: string, b: string, share: number) => {
  const channel = (hex: string, i: number) => Number.parseInt(hex.slice(1 + 2 * i, 3 + 2 * i), 16);
  const mixed = [0, 1, 2].map((i) => Math.round(channel(a, i) * (1 - share) + channel(b, i) * share));
  // Without the padding a channel below 16 would yield one digit and shorten the colour.
  return `#${mixed.map((value) => value.toString(16).padStart(2, '0')).join('')}`;
};

/** A skyline of hills: the nearer, the darker. */
const ridge = ({ seed, width, height }: Stage, layer: number, top: number, rough: number, colour: string) => {
  // 22 steps need 23 points, so the line reaches from the left edge to the right one.
  const steps = 22;
  const points = Array.from({ length: steps + 1 }, (_, i) => {
    // The sine gives slow hills of up to 0.5 and the second part jags of up to 0.45 for chances
    // from 0 to 1. With top 0.52 and rough 0.12 on a height of 900, the points stay within about
    // 103 of 468.
    const wave =
      Math.sin(i * 0.55 + 9 * chance(seed, 'phase', layer)) * 0.5 + (chance(seed, layer, i) - 0.5) * 0.9;
    return `${((width * i) / steps).toFixed(0)},${(height * (top + rough * wave)).toFixed(0)}`;
  });
  // Running through both lower corners fills everything below the line, so a nearer ridge hides
  // the foot of a farther one.
  return `<path fill="${colour}" d="M0,${height} L${points.join(' L')} L${width},${height} Z"/>`;
};

/**
 * Keyed by Scene, so a new scene name does not compile until it has a drawer here.
 */
const SCENES: Record<Scene, (stage: Stage) => string> = {
  ridges: (stage) => {
    const { sky, land } = stage.palette;
    // From far to near the ridges stand lower, get flatter and move from the sky colour to the
    // land: the shares are 0.35, 0.56, 0.77 and 0.98.
    return [0.52, 0.62, 0.74, 0.88]
      .map((top, i) => ridge(stage, i, top, 0.12 - 0.02 * i, mix(sky[2], land, 0.35 + 0.21 * i)))
      .join('');
  },

  sea: (stage) => {
    const { palette, width, height, sunX, seed } = stage;
    const horizon = height * 0.6;
    // The glints are centred below the sun. Down the picture they tend to get longer, and they
    // grow thicker and fainter, the opacity going from 0.65 to 0.2.
    const glints = Array.from({ length: 16 }, (_, i) => {
      const y = horizon + 8 + (height * 0.36 * i) / 16;
      const length = width * (0.06 + 0.02 * i) * (0.5 + chance(seed, 'glint', i));
      return `<rect x="${sunX - length / 2}" y="${y}" width="${length}" height="${2 + i * 0.35}" rx="2" fill="${palette.light}" opacity="${0.65 - i * 0.03}"/>`;
    });
    const boatX = width * (0.2 + 0.55 * chance(seed, 'boat'));
    const size = Math.min(width, height) * 0.07;
    // The hull's upper edge lies 6 below the horizon and the sail starts on it, so the boat sits
    // in the water and not on its edge.
    const boat = `<path fill="${palette.land}" d="M${boatX - size},${horizon + 6} h${2 * size} l${-size * 0.4},${size * 0.4} h${-size * 1.3} Z M${boatX},${horizon} v${-size * 2} l${size},${size * 1.8} Z"/>`;
    return `<rect y="${horizon}" width="${width}" height="${height - horizon}" fill="${mix(palette.sky[1], palette.land, 0.55)}"/>${glints.join('')}${boat}`;
  },

  city: (stage) => {
    const { palette, seed, width, height } = stage;
    const row = (layer: number, base: number, colour: string, lit: boolean) => {
      // Starting left of the picture lets the edge cut the first house. As a house takes at least
      // 0.06 of the width, x is sure to pass the right edge and end the loop.
      let x = -10;
      let out = '';
      for (let i = 0; x < width; i++) {
        const houseWidth = width * (0.06 + 0.09 * chance(seed, layer, 'w', i));
        const top = height * (base - 0.3 * chance(seed, layer, 'h', i));
        // Drawn 4 narrower than its place, which leaves a gap to the next house.
        out += `<rect x="${x}" y="${top}" width="${houseWidth - 4}" height="${height - top}" fill="${colour}"/>`;
        for (let y = top + 16; lit && y < height * 0.94; y += 22) {
          // The bound keeps windows off the right wall. A house at 100 with a place of 60 gets
          // them at 109, 126 and 143; the last ends at 150, the wall at 156.
          for (let wx = x + 9; wx < x + houseWidth - 16; wx += 17) {
            if (chance(seed, i, y, wx) < 0.28)
              out += `<rect x="${wx}" y="${y}" width="7" height="10" fill="${palette.light}" opacity="0.85"/>`;
          }
        }
        x += houseWidth;
      }
      return out;
    };
    // The far row is paler, reaches higher and has no lit windows; the near one is painted over
    // it.
    return row(0, 0.66, mix(palette.sky[1], palette.land, 0.45), false) + row(1, 0.86, palette.land, true);
  },

  forest: (stage) => {
    const { palette, seed, width, height } = stage;
    // Three layers of trees, the nearer ones larger, lower and darker. The pale strip is the
    // joiner, so it lies twice between layers as haze and never over the nearest trees, whose feet
    // are below the lower edge at 1.02 of the height.
    return [0, 1, 2]
      .map((layer) => {
        const colour = mix(palette.sky[2], palette.land, 0.35 + 0.3 * layer);
        return Array.from({ length: 13 }, (_, i) => {
          // Each tree moves within its own thirteenth of the width, so the trees cannot crowd at
          // one side.
          const x = width * ((i + chance(seed, layer, i)) / 13);
          const size = height * (0.22 + 0.12 * layer) * (0.7 + 0.6 * chance(seed, 'tree', layer, i));
          const foot = height * (0.74 + 0.14 * layer);
          // One triangle from the shared tip down to a base at the given share of the height. The
          // three calls widen towards the ground and overlap into a fir.
          const tier = (share: number, spread: number) =>
            `M${x},${foot - size} L${x + size * spread},${foot - size * share} H${x - size * spread} Z `;
          return `<path fill="${colour}" d="${tier(0.6, 0.13)}${tier(0.3, 0.19)}${tier(0, 0.25)}"/>`;
        }).join('');
      })
      .join(
        `<rect y="${height * 0.7}" width="${width}" height="${height * 0.3}" fill="${palette.sky[2]}" opacity="0.18"/>`,
      )
      .concat(
        `<rect y="${height * 0.99}" width="${width}" height="${height * 0.02}" fill="${palette.land}"/>`,
      );
  },

  planet: (stage) => {
    const { palette, seed, width, height, sunX, sunY, sunSize } = stage;
    // The stars keep to the upper three quarters; the ridge painted later hides those that fall
    // behind it.
    const stars = Array.from({ length: 90 }, (_, i) => {
      const [x, y] = [width * chance(seed, 'x', i), height * 0.75 * chance(seed, 'y', i)];
      return `<circle cx="${x.toFixed(0)}" cy="${y.toFixed(0)}" r="${(0.6 + 1.6 * chance(seed, 'r', i)).toFixed(1)}" fill="${palette.light}" opacity="0.8"/>`;
    });
    // The sun painted by drawScene serves as the planet, so the ring takes its centre and size.
    const ring = `<ellipse cx="${sunX}" cy="${sunY}" rx="${sunSize * 2}" ry="${sunSize * 0.5}" fill="none" stroke="${palette.light}" stroke-width="5" opacity="0.7" transform="rotate(-18 ${sunX} ${sunY})"/>`;
    // The 7 given to ridge is a seed label and not a depth: it gives this scene a hill line of its
    // own. The mast follows the ridge, or the hill would cover its foot.
    return `${stars.join('')}${ring}${ridge(stage, 7, 0.78, 0.05, palette.land)}<rect x="${width * 0.62}" y="${height * 0.62}" width="5" height="${height * 0.18}" fill="${palette.land}"/><circle cx="${width * 0.62 + 2}" cy="${height * 0.62}" r="7" fill="${palette.sky[2]}"/>`;
  },

  house: (stage) => {
    const { palette, seed, width, height } = stage;
    const [x, foot] = [width * (0.3 + 0.35 * chance(seed, 'house')), height * 0.74];
    // Walls and roof take 1.5 times this to the right of x. On a poster 600 wide that is 153, so
    // even from the farthest x, 390, the house ends at 543.
    const size = Math.min(width, height) * 0.17;
    // Two ridges lie behind the house and the third, painted last, is the ground in front of it.
    return `${ridge(stage, 1, 0.6, 0.07, mix(palette.sky[2], palette.land, 0.4))}${ridge(stage, 2, 0.74, 0.03, mix(palette.sky[1], palette.land, 0.75))}
      <path fill="${palette.land}" d="M${x},${foot} v${-size * 0.8} l${size * 0.75},${-size * 0.6} l${size * 0.75},${size * 0.6} v${size * 0.8} Z M${x + size * 1.1},${foot - size} v${-size * 0.55} h${size * 0.18} v${size * 0.7} Z"/>
      <rect x="${x + size * 0.3}" y="${foot - size * 0.6}" width="${size * 0.28}" height="${size * 0.34}" fill="${palette.light}"/>
      <rect x="${x + size * 0.9}" y="${foot - size * 0.6}" width="${size * 0.28}" height="${size * 0.34}" fill="${palette.light}"/>
      ${ridge(stage, 3, 0.86, 0.03, palette.land)}`;
  },

  road: (stage) => {
    const { palette, width, height, sunX } = stage;
    const horizon = height * 0.62;
    const dashes = [0, 1, 2, 3, 4].map((i) => {
      // The power draws the dashes together towards the horizon, as distance would. On a height of
      // 900 they stand at about 564, 590, 637, 715 and 803.
      const y = horizon + (height - horizon) * (i / 5) ** 1.6 + 6;
      // Half the width is taken off the sun's x, so the dashes widen about the middle of the road,
      // which itself runs out below the sun.
      return `<rect x="${sunX - 1 - i * 1.6}" y="${y}" width="${2 + i * 3.2}" height="${5 + i * 9}" fill="${palette.light}" opacity="0.9"/>`;
    });
    return `${ridge(stage, 4, 0.58, 0.07, mix(palette.sky[2], palette.land, 0.5))}
      <rect y="${horizon}" width="${width}" height="${height - horizon}" fill="${mix(palette.sky[1], palette.land, 0.7)}"/>
      <path fill="${palette.land}" d="M${sunX - 5},${horizon} h10 L${sunX + width * 0.42},${height} H${sunX - width * 0.42} Z"/>${dashes.join('')}`;
  },

  shapes: (stage) => {
    const { palette, seed, width, height } = stage;
    const colours = [palette.light, palette.sky[2], palette.land, palette.sky[0]];
    return Array.from({ length: 7 }, (_, i) => {
      const size = Math.min(width, height) * (0.16 + 0.3 * chance(seed, 'size', i));
      // Centres stay in the upper 0.72 of the height, which leaves the foot of a poster calmer for
      // its lettering.
      const [x, y] = [width * chance(seed, 'left', i), height * 0.72 * chance(seed, 'top', i)];
      const fill = `fill="${pick(colours, seed, 'colour', i)}" opacity="0.88"`;
      // Either a full circle or a half one standing on its flat side, with y as the base line.
      return chance(seed, 'form', i) < 0.5
        ? `<circle cx="${x}" cy="${y}" r="${size / 2}" ${fill}/>`
        : `<path d="M${x - size / 2},${y} a${size / 2},${size / 2} 0 0 1 ${size},0 Z" ${fill}/>`;
    }).join('');
  },

  stripes: (stage) => {
    const { palette, seed, width, height } = stage;
    return Array.from({ length: 9 }, (_, i) => {
      const thickness = height * (0.03 + 0.07 * chance(seed, 'stripe', i));
      const y = (height * i) / 9;
      // The bars begin 0.3 of the width outside the picture and are 1.6 widths long, so that their
      // ends stay out of sight once turned. The label 'turn' has no index, which keeps the nine
      // parallel. Bars 0, 3 and 6 are light, the rest land.
      return `<rect x="${-width * 0.3}" y="${y}" width="${width * 1.6}" height="${thickness}" fill="${i % 3 ? palette.land : palette.light}" opacity="${i % 3 ? 0.8 : 0.95}" transform="rotate(${-24 + 6 * chance(seed, 'turn')} ${width / 2} ${height / 2})"/>`;
    }).join('');
  },
};

const SKINS = ['#f2cdb0', '#e3a983', '#c98a5e', '#9a6240', '#6d4430', '#f6dcc6'];
const HAIRS = ['#1e1613', '#4a2c1a', '#8a5a2b', '#c79a4b', '#7c7c80', '#a63d2a'];

/**
 * The portrait is laid out in fixed coordinates for 600 by 900, so another size would need the
 * paths redrawn. The seed varies the colours, the hair length and the parting.
 */
function drawPerson(number: number): string {
  const seed = `person${number}`;
  const { sky, land } = pick(PALETTES, seed, 'palette');
  const [skin, hair, coat] = [
    pick(SKINS, seed, 'skin'),
    pick(HAIRS, seed, 'hair'),
    pick([land, sky[1], '#2f3a4a', '#7a2f2f', '#355e4a'], seed, 'coat'),
  ];
  const isLong = chance(seed, 'length') < 0.5;
  // Long hair is a shape of its own, painted before coat, neck and face so that it falls behind
  // them.
  const back = isLong
    ? `<path d="M190,300 C170,480 190,560 220,600 H380 C410,560 430,480 410,300 Z" fill="${hair}"/>`
    : '';
  // Shifts the point where the two halves of the fringe meet, up to 40 to either side of the
  // middle at 300.
  const parting = between(-40, 40, seed, 'parting');
  // The order matters here: the face covers the top of the neck, the hair the top of the face, and
  // mouth and eyes come last.
  return svg(
    600,
    900,
    `<linearGradient id="wall" x1="0" y1="0" x2="1" y2="1"><stop offset="0" stop-color="${sky[1]}"/><stop offset="1" stop-color="${sky[2]}"/></linearGradient>
    <rect width="600" height="900" fill="url(#wall)"/>${back}
    <path d="M60,900 C70,690 170,640 300,640 C430,640 530,690 540,900 Z" fill="${coat}"/>
    <path d="M255,520 h90 v110 c0,50 -90,50 -90,0 Z" fill="${mix(skin, '#000000', 0.14)}"/>
    <ellipse cx="300" cy="405" rx="112" ry="146" fill="${skin}"/>
    <path d="M184,400 C170,220 250,205 300,205 C350,205 430,220 416,400 C400,330 ${360 + parting},300 ${300 + parting},300 C240,305 200,330 184,400 Z" fill="${hair}"/>
    <path d="M250,470 q50,38 100,0" stroke="${mix(skin, '#7a1f1f', 0.5)}" stroke-width="9" fill="none" stroke-linecap="round"/>
    <circle cx="258" cy="400" r="9" fill="#1a1a1a"/><circle cx="342" cy="400" r="9" fill="#1a1a1a"/>`,
  );
}

const BRANDS = [
  '#e8484a',
  '#f08a24',
  '#f2c230',
  '#3fbf7f',
  '#26a6a0',
  '#4aa3e8',
  '#5b6ee1',
  '#a35be0',
  '#e0559a',
  '#d9dde6',
];

/** A station's mark, for dark and for light walls. */
function drawLogo(name: string): string {
  const seed = `logo${name}`;
  const colour = pick(BRANDS, seed, 'colour');
  const second = pick(BRANDS, seed, 'second');
  // A number at the end moves from the word to the badge: "Nova 2" gives NOVA with a 2 in the
  // corner. Digits elsewhere stay in the word, and without a number there is no badge.
  const number = /\d+$/.exec(name)?.[0] ?? '';
  const word = name.replace(/\s*\d+$/, '').toLocaleUpperCase('en');
  const font = pick<FontName>(['tall', 'heavy', 'display', 'text'], seed, 'font');
  // The place in marks below. The bounds, the order of that list and the tests for 0 and 1 have to
  // change together.
  const form = between(0, 3, seed, 'form');
  const [width, height] = [400, 240];
  const box = form === 0 ? 330 : 300;
  const { lines, size } = setInLines(font, word, box, 92, 2);
  // Moves the first line up by half a line for each further one, so the block stays centred. At
  // size 80 one line stands at 148, two at 108 and about 186.
  const top = height / 2 + size * 0.35 - (lines.length - 1) * size * 0.5;
  // The fill is left open because the pale plate needs dark letters and the coloured ones white.
  const set = (fill: string) => {
    const path = lines
      .map(
        (line, i) =>
          letter(font, line, (width - letter(font, line, 0, 0, size).width) / 2, top + i * size * 0.98, size)
            .path,
      )
      .join('');
    return `<path d="${path}" fill="${fill}"/>`;
  };
  // On form 1 the badge swaps its colours, white with a coloured number. The number is measured
  // first and moved left by half its width, to centre it on the circle at 352.
  const badge = number
    ? `<circle cx="352" cy="48" r="34" fill="${form === 1 ? '#ffffff' : colour}"/><path fill="${form === 1 ? colour : '#ffffff'}" d="${letter('heavy', number, 352 - letter('heavy', number, 0, 0, 36).width / 2, 61, 36).path}"/>`
    : '';
  const marks = [
    `<rect x="18" y="30" width="364" height="180" rx="26" fill="${colour}"/>${set('#ffffff')}`,
    `<rect x="18" y="30" width="364" height="180" rx="90" fill="${colour}"/>${set('#ffffff')}`,
    `<rect x="18" y="30" width="364" height="180" rx="10" fill="#f6f7fa"/><rect x="18" y="196" width="364" height="14" fill="${colour}"/>${set('#171a22')}`,
    `<path d="M18,210 L58,30 H382 L342,210 Z" fill="${colour}"/><path d="M18,210 L25,180 H349 L342,210 Z" fill="${second}"/>${set('#ffffff')}`,
  ];
  return svg(width, height, marks[form]! + badge);
}

function drawCrest(name: string): string {
  const seed = `crest${name}`;
  const [main, other] = [
    pick(['#c8102e', '#1d428a', '#0b6e4f', '#f2b705', '#111827', '#7b1fa2', '#0077b6', '#e85d04'], seed),
    pick(['#ffffff', '#f2c230', '#111827', '#9fd3f2'], seed, 'other'),
  ];
  // An empty piece from a leading space has no first letter, and join turns that into nothing.
  // Four words give three letters.
  const initials = name
    .split(/\s+/)
    .map((word) => word[0])
    .join('')
    .slice(0, 3)
    .toLocaleUpperCase('en');
  const shield = 'M100,12 L184,40 V112 C184,160 148,190 100,208 C52,190 16,160 16,112 V40 Z';
  // These patterns may run past the shield, as the clip path below cuts them to its outline.
  const fields = [
    `<path d="M100,0 H200 V220 H100 Z" fill="${other}" opacity="0.9"/>`,
    [0, 1, 2]
      .map((i) => `<rect x="${30 + i * 56}" width="28" height="220" fill="${other}" opacity="0.9"/>`)
      .join(''),
    `<rect y="82" width="200" height="52" fill="${other}" opacity="0.95"/>`,
    `<path d="M0,0 L200,150 V220 L0,70 Z" fill="${other}" opacity="0.9"/>`,
  ];
  // Three letters are set smaller than one or two, so that they fit between the sides of the
  // shield.
  const size = initials.length > 2 ? 58 : 72;
  const { width } = letter('heavy', initials, 0, 0, size);
  // The rim is stroked outside the clipped group, or its outer half would be cut off. The stroke
  // of 3 over the white one of 7 leaves a white line of 2 on either side. The initials paint their
  // stroke first, so it does not eat into the letters.
  return svg(
    200,
    220,
    `<clipPath id="shield"><path d="${shield}"/></clipPath>
    <g clip-path="url(#shield)"><rect width="200" height="220" fill="${main}"/>${pick(fields, seed, 'field')}</g>
    <path d="${shield}" fill="none" stroke="#ffffff" stroke-width="7"/><path d="${shield}" fill="none" stroke="${main}" stroke-width="3"/>
    <path d="${letter('heavy', initials, 100 - width / 2, 108 + size * 0.36, size).path}" fill="#ffffff" stroke="#11182799" stroke-width="5" paint-order="stroke"/>`,
  );
}
