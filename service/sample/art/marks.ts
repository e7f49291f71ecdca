/*
 * Draws the marks of stations, clubs and leagues, and the stadiums of clubs, each as a complete
 * SVG. Colours, shapes and fonts are picked with seeds made from the name or the id, while
 * lettering comes as outlines from the font module. A club's crest and its stadium ask for the
 * main colour with the same seed, which ties the two together.
 */
import type { League, Team } from '../leagues';
import { pick } from '../random';
import { brightness, circle, fade, glow, mix, path, rect, svg } from './drawing';
import { type FontName, letter, setInLines, widthOf } from './lettering';

const BRANDS = [
  '#d7263d',
  '#f46036',
  '#f2b134',
  '#2e9e6b',
  '#1b998b',
  '#2a7de1',
  '#3f4fd8',
  '#8a3ffc',
  '#d6336c',
  '#dfe4ec',
];
/**
 * Dark ink goes on light colours: '#f2b134' has a brightness of about 0.71 and gets it, '#2e9e6b'
 * with about 0.47 gets white.
 */
const inkOn = (colour: string) => (brightness(colour) > 0.62 ? '#14171f' : '#ffffff');

/** A station's mark, for dark and for light walls. */
export function drawLogo(name: string): string {
  const seed = `logo${name}`;
  // The second colour leaves out the pale last brand, which would hardly show against the light
  // plate '#f5f6f9'.
  const [colour, second] = [pick(BRANDS, seed, 'colour'), pick(BRANDS.slice(0, 9), seed, 'second')];
  const font = pick<FontName>(['tall', 'heavy', 'display', 'text', 'light'], seed, 'font');
  // These two fonts keep the name as it is written; the others set it in capitals.
  const word = font === 'text' || font === 'light' ? name : name.toLocaleUpperCase('en');
  const set = (ink: string, from: number, to: number, maxSize = 72) => {
    const { lines, size } = setInLines(font, word, to - from, maxSize, 2);
    // Centres the block around y = 120, and 0.36 of the size brings a baseline down from the
    // middle of its letters. One line at size 60 has its baseline at 141.6, two have theirs at
    // 111.6 and 171.6.
    const top = 120 + size * 0.36 - (lines.length - 1) * size * 0.5;
    const x = (from + to) / 2;
    return path(lines.map((line, i) => letter(font, line, { x, y: top + i * size, size })).join(''), ink);
  };
  const symbol = pick(SYMBOLS, seed, 'symbol');
  // These are functions so that only the chosen form is built, lettering included.
  const marks = [
    () => rect(10, 36, 380, 168, colour, 'rx="30"') + set(inkOn(colour), 44, 356),
    () => rect(10, 36, 380, 168, colour, 'rx="84"') + set(inkOn(colour), 60, 340),
    () =>
      rect(10, 36, 380, 168, '#f5f6f9', 'rx="14"') + rect(10, 36, 16, 168, second) + set('#171a22', 46, 374),
    () =>
      path('M6,204L50,36H394L350,204Z', colour) +
      path('M6,204L13,178H357L350,204Z', mix(colour, '#000000', 0.28)) +
      set(inkOn(colour), 64, 338),
    () =>
      `<g transform="translate(72 120)">${symbol(second)}</g>${rect(138, 56, 254, 128, '#f5f6f9', 'rx="20"')}${set('#171a22', 152, 378, 50)}`,
    () =>
      circle(88, 120, 84, colour) +
      `<g transform="translate(88 120) scale(0.72)">${symbol(inkOn(colour))}</g>` +
      rect(158, 62, 236, 116, mix(colour, '#0c0e14', 0.72), 'rx="16"') +
      set('#ffffff', 176, 380, 46),
  ];
  return svg(400, 240, pick(marks, seed, 'form')());
}

/**
 * All are drawn around 0,0, so a caller moves and scales them with a transform. The emblem takes
 * the star by its position, so that must stay second.
 */
const SYMBOLS = [
  (ink: string) => path('M-50,-56L58,0L-50,56Z', ink),
  (ink: string) => path('M0,-62L15,-20L60,-20L24,7L37,50L0,25L-37,50L-24,7L-60,-20L-15,-20Z', ink),
  (ink: string) => `<circle r="46" fill="none" stroke="${ink}" stroke-width="20"/>${circle(0, 0, 14, ink)}`,
  (ink: string) =>
    rect(-54, -54, 48, 108, ink, 'rx="8"') +
    rect(6, -54, 48, 48, ink, 'rx="8"') +
    rect(6, 6, 48, 48, ink, 'rx="24"'),
  (ink: string) => path('M-58,30Q-30,-50 0,10T58,-30V4Q30,66 0,26T-58,58Z', ink),
  (ink: string) => path('M0,-58A58,58 0 1 0 58,0A44,44 0 0 1 0,-58Z', ink),
];

/**
 * Outlines for a picture of 200 by 220, used both to clip the field and to draw the border.
 */
const SHIELDS = [
  'M100,12L184,40V112C184,160 148,190 100,208C52,190 16,160 16,112V40Z',
  'M100,14A96,96 0 0 1 100,206A96,96 0 0 1 100,14Z',
  'M18,22H182V120Q182,176 100,208Q18,176 18,120Z',
  'M100,10Q140,34 186,28Q190,150 100,210Q10,150 14,28Q60,34 100,10Z',
];
const CLUB_COLOURS = ['#b3122a', '#1d428a', '#0b6e4f', '#e0a100', '#15181f', '#6a1b9a', '#0077b6', '#d4520a'];

/**
 * Words that don't begin with a letter are dropped and at most three initials stay: '1. FC
 * Nord-West' becomes 'FNW'. A name without such words gives an empty text.
 */
const initialsOf = (name: string) =>
  name
    .split(/[\s-]+/)
    .filter((word) => /^\p{L}/u.test(word))
    .map((word) => word[0])
    .join('')
    .slice(0, 3)
    .toLocaleUpperCase('en');

export function drawCrest({ id, name }: Team): string {
  const [main, second] = [
    pick(CLUB_COLOURS, 'club', id),
    pick(['#ffffff', '#f2c230', '#9fd3f2', '#15181f'], 'club', id, 'second'),
  ];
  // '#15181f' is in both lists. If it were picked twice, the pattern would vanish into the shield,
  // so white steps in.
  const other = main === second ? '#ffffff' : second;
  const shield = pick(SHIELDS, 'club', id, 'shield');
  // Patterns that lie over the main colour; the empty one leaves the shield plain. They may run
  // past the edge, as the clip path cuts them.
  const field = pick(
    [
      rect(100, 0, 100, 220, other),
      [0, 1, 2].map((i) => rect(36 + i * 50, 0, 25, 220, other)).join(''),
      path('M0,20L200,170V230L0,80Z', other),
      path('M0,0H200L100,130Z', other),
      circle(100, 110, 78, other) + circle(100, 110, 66, main),
      '',
    ],
    'club',
    id,
    'field',
  );
  const initials = initialsOf(name);
  const size = initials.length > 2 ? 44 : 56;
  const width = widthOf('heavy', initials, size);
  // The plate has the main colour, so the initials stay readable on any pattern. At size 44 it is
  // 51.04 high and starts at 84.48, which puts its middle at 110.
  const plate = `<rect x="${100 - width / 2 - 12}" y="${110 - size * 0.58}" width="${width + 24}" height="${size * 1.16}" rx="9" fill="${main}"/>`;
  // Order matters: colour, pattern, plate and shine are clipped together, then a white border of 8
  // gets a darker line of 3 on top, and the letters come last.
  return svg(
    200,
    220,
    `<defs><clipPath id="shield"><path d="${shield}"/></clipPath>${fade('shine', [0, '#ffffff', 0.22], [0.5, '#ffffff', 0], [1, '#000000', 0.2])}</defs>
    <g clip-path="url(#shield)">${rect(0, 0, 200, 220, main)}${field}${plate}${rect(0, 0, 200, 220, 'url(#shine)')}</g>
    <path d="${shield}" fill="none" stroke="#ffffff" stroke-width="8"/><path d="${shield}" fill="none" stroke="${mix(main, '#000000', 0.3)}" stroke-width="3"/>
    ${path(letter('heavy', initials, { x: 100, y: 110 + size * 0.36, size }), inkOn(main))}`,
  );
}

/** A league's badge: round, with its letters under a cup, a ball or a star. */
export function drawEmblem({ id, name }: League): string {
  // The seed starts with 'league', not 'club', so a league and a club with the same id don't share
  // one.
  const colour = pick(CLUB_COLOURS, 'league', id);
  const initials = initialsOf(name);
  return svg(
    200,
    220,
    `<defs>${glow('light', [0, mix(colour, '#ffffff', 0.25)], [1, mix(colour, '#000000', 0.25)])}</defs>
    ${circle(100, 110, 98, '#ffffff')}${circle(100, 110, 90, 'url(#light)')}<circle cx="100" cy="110" r="80" fill="none" stroke="#ffffff" stroke-width="2.5" opacity="0.7"/>
    <g transform="translate(100 62) scale(0.36)">${SYMBOLS[1]!('#ffffff')}</g>
    ${path(letter('tall', initials, { x: 100, y: 164, size: 84 }), '#ffffff')}`,
  );
}

/** Two tones and the lines on them. */
const FLOORS: Record<string, [string, string, string]> = {
  football: ['#2f8f4e', '#277a43', '#ffffff'],
  icehockey: ['#e4eef5', '#d3e2ec', '#c2364a'],
};

/** A full house in the evening, in the colours of those at home. */
export function drawStadium({ id }: Team, { sport }: League): string {
  const colour = pick(CLUB_COLOURS, 'club', id);
  // A sport without an entry gets a brown floor with white lines.
  const [light, dark, lines] = FLOORS[sport] ?? ['#c98a4b', '#bb7c3e', '#ffffff'];
  // Fifteen rows of 60 guests, with odd rows moved by half a seat, 11 units. The square bends each
  // row: the first is at y = 250 in the middle and at 276 at x = 0.
  const people = Array.from({ length: 900 }, (_, i) => {
    const row = Math.floor(i / 60);
    const x = ((i % 60) + 0.5 * (row % 2)) * 22;
    const y = 250 + row * 13 + 26 * ((x - 640) / 640) ** 2;
    const tone = pick([colour, colour, mix(colour, '#ffffff', 0.5), '#e9d7c4', '#2a2e38'], id, 'guest', i);
    return circle(x, y, 4.5, tone, 'opacity="0.8"');
  });
  // Stripes widen from 96 at the far edge to 250 at the near one, which gives the floor its depth:
  // the seventh runs from 640–736 above to 640–890 below. The outer ones leave the picture at the
  // bottom, where the view box ends.
  const stripes = Array.from({ length: 12 }, (_, i) =>
    path(
      `M${640 + (i - 6) * 96},450L${640 + (i - 5) * 96},450L${640 + (i - 5) * 250},720L${640 + (i - 6) * 250},720Z`,
      i % 2 ? light : dark,
    ),
  );
  const lamps = [110, 400, 880, 1170].map(
    (x) =>
      circle(x, 110, 210, 'url(#lamp)') +
      rect(x - 44, 96, 88, 26, '#ffffff', 'rx="4"') +
      rect(x - 3, 122, 6, 120, '#0a0d14'),
  );
  // Painted from back to front: sky, stand, guests, floor, lines, lamps. The dusk comes last
  // because it has to darken the lower edge of everything.
  return svg(
    1280,
    720,
    `<defs>${fade('sky', [0, '#060a14'], [0.4, mix(colour, '#0b1222', 0.72)])}${glow('lamp', [0, '#ffffff', 0.75], [0.3, '#dfeaff', 0.22], [1, '#dfeaff', 0])}${fade('dusk', [0, '#04060c', 0], [0.7, '#04060c', 0], [1, '#04060c', 0.55])}</defs>
    ${rect(0, 0, 1280, 720, 'url(#sky)')}${path('M0,270Q640,170 1280,270V460H0Z', '#10141f')}${people.join('')}
    ${rect(0, 440, 1280, 14, mix(colour, '#ffffff', 0.15))}${stripes.join('')}
    <g fill="none" stroke="${lines}" stroke-width="5" opacity="0.8"><path d="M0,470H1280M640,470V720"/><ellipse cx="640" cy="640" rx="250" ry="84"/></g>
    ${lamps.join('')}${rect(0, 0, 1280, 720, 'url(#dusk)')}`,
  );
}
