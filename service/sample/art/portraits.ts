/*
 * Builds a 600 by 900 SVG portrait from nothing but a number. The number becomes a seed, and each
 * trait is drawn from that seed together with a label of its own. Coordinates hang on the centre
 * line x = 300 and on `half`, half the width of the face, which the hair styles receive too. A
 * style returns two outlines, because hair lies both behind the head and over the forehead, and
 * the order of painting in the final template puts them in their places.
 */
import { between, chance, pick } from '../random';
import { circle, glow, mix, path, rect, svg } from './drawing';

/**
 * Sorted from light to dark, and the order counts: `drawPortrait` compares the index with 3 to
 * choose the hair colours.
 */
const SKINS = ['#f3d3bb', '#e8b996', '#d39c74', '#b67a52', '#8d5a3b', '#633f2b'];
const HAIRS = ['#17120f', '#2e1d14', '#5b3a22', '#8c6239', '#c9a063', '#9c9a98', '#8f3d22'];
/**
 * Takes the first three of `HAIRS` by position and adds the grey, so a new order there changes
 * this list as well.
 */
const DARK_HAIRS = [...HAIRS.slice(0, 3), '#9c9a98'];
const WALLS = ['#2f4858', '#5b4b49', '#7d8f86', '#b3927a', '#41506b', '#8a5a56', '#c2b59f', '#24303a'];
const CLOTHES = ['#14181f', '#2d3a4a', '#e9e4da', '#7a2f2f', '#3f5b4b', '#c08a4e', '#5a4a68'];

/** Names of women and men take turns, and so do the faces. */
export function drawPortrait(number: number): string {
  const seed = `person${number}`;
  const isWoman = number % 2 === 0;
  const skin = pick(SKINS, seed, 'skin');
  // The two darkest skins, at index 4 and 5, choose from `DARK_HAIRS`, the other four from all of
  // `HAIRS`.
  const [hair, wall, cloth] = [
    pick(SKINS.indexOf(skin) > 3 ? DARK_HAIRS : HAIRS, seed, 'hair'),
    pick(WALLS, seed, 'wall'),
    pick(CLOTHES, seed, 'cloth'),
  ];
  const shadow = mix(skin, '#3a1410', 0.28);
  const line = mix(skin, '#1c0c08', 0.62);
  // Measured from x = 300 at the height of the ears: with 100 the face reaches from 200 to 400.
  const half = between(98, 112, seed, 'face');
  // Not the width of the jaw itself but how far the curve's handles stand from the chin: the
  // smaller, the more pointed the face.
  const jaw = isWoman ? between(44, 58, seed, 'jaw') : between(62, 80, seed, 'jaw');
  // Runs from the left temple over the forehead, down to the chin at y = 576 and back. It serves
  // twice, as the painted face and as the clip that keeps shading and cheeks inside it.
  const face = `M${300 - half},390C${300 - half},250 ${300 + half},250 ${300 + half},390C${300 + half},480 ${300 + jaw},572 300,576C${300 - jaw},572 ${300 - half},480 ${300 - half},390Z`;
  // Lifts the corners of the mouth and lowers the lower lip: 9 puts the corners at y = 495, -2 at
  // 506, which is a slight frown.
  const smile = between(-2, 9, seed, 'smile');
  const hasBeard = !isWoman && chance(seed, 'beard') < 0.4;
  // Layers from the bottom up: white, iris, pupil, glint, lid, brow. The glint sits 3 to the right
  // in both eyes, since the light falls on them from one side.
  const eye = (x: number) =>
    path(`M${x - 21},398Q${x},380 ${x + 21},398Q${x},410 ${x - 21},398Z`, '#fbf7f2') +
    circle(x, 396, 9.5, mix(hair, '#2f4a3a', 0.4)) +
    circle(x, 396, 4.5, '#0d0a09') +
    circle(x + 3, 392.5, 2, '#ffffff') +
    path(`M${x - 23},398Q${x},376 ${x + 23},397Q${x},383 ${x - 23},398Z`, line) +
    path(
      `M${x - 27},366Q${x},${isWoman ? 350 : 354} ${x + 27},364L${x + 26},${isWoman ? 370 : 374}Q${x},${isWoman ? 357 : 364} ${x - 26},373Z`,
      mix(hair, line, 0.35),
    );
  // Spreads a little beyond the jaw and ends 16 below the chin. It also covers the place of the
  // mouth, which therefore has to be painted after it.
  const beard = `M${300 - half + 2},430Q${300 - half + 14},470 250,478Q300,462 350,478Q${300 + half - 14},470 ${300 + half - 2},430C${300 + half - 4},510 ${300 + jaw + 4},588 300,592C${300 - jaw - 4},588 ${300 - half + 4},510 ${300 - half + 2},430Z`;
  // The lenses have their middles at x = 253 and 347, just where `eye` is called below; move them
  // together.
  const glasses = `<g fill="none" stroke="#1b1b1f" stroke-width="6"><rect x="222" y="372" width="62" height="48" rx="20"/><rect x="316" y="372" width="62" height="48" rx="20"/><path d="M284,390q16,-10 32,0M222,390L196,382M378,390L404,382"/></g>`;
  const style = pick(isWoman ? WOMENS_HAIR : MENS_HAIR, seed, 'style')(half);
  const collar = pick(
    [
      path('M222,650L300,742L378,650L420,676L330,800H270L180,676Z', mix(cloth, '#ffffff', 0.16)),
      path('M226,622Q300,676 374,622L386,700Q300,742 214,700Z', mix(cloth, '#000000', 0.18)),
      path('M214,664Q300,760 386,664L372,650Q300,724 228,650Z', mix(cloth, '#ffffff', 0.12)),
    ],
    seed,
    'collar',
  );
  // The order is the depth: back hair, shoulders, neck, collar, ears, face, beard, features, front
  // hair, glasses. The group is enlarged about the centre line, as 300 * 1.3 - 90 is 300 again,
  // and the shoulders, from 40 to 560, then run from -38 to 638, past both edges.
  return svg(
    600,
    900,
    `<defs>${glow('lamp', [0, mix(wall, '#ffffff', 0.45)], [1, wall])}<clipPath id="face"><path d="${face}"/></clipPath></defs>
    ${rect(0, 0, 600, 900, wall)}<ellipse cx="${pick([120, 480], seed, 'lamp')}" cy="300" rx="520" ry="620" fill="url(#lamp)"/>
    <g transform="translate(-90 -92) scale(1.3)">
    ${path(style.back, mix(hair, '#000000', 0.25))}
    ${path('M40,900C50,742 150,690 236,656L300,690L364,656C450,690 550,742 560,900Z', cloth)}
    ${path('M244,520H356V640Q360,664 384,668Q300,752 216,668Q240,664 244,640Z', shadow)}${collar}
    ${circle(300 - half, 412, 19, shadow)}${circle(300 + half, 412, 19, shadow)}
    ${path(face, skin)}<g clip-path="url(#face)">${path('M300,230Q344,420 318,600H460V230Z', shadow, 'opacity="0.36"')}${circle(244, 452, 30, '#e06a55', 'opacity="0.12"')}${circle(356, 452, 30, '#e06a55', 'opacity="0.12"')}</g>
    ${hasBeard ? path(beard, hair, 'opacity="0.92"') : ''}
    ${eye(253)}${eye(347)}
    ${path('M302,392Q318,440 322,452Q312,466 290,460Q306,456 306,448Z', shadow)}
    ${path(`M258,${504 - smile}Q284,498 300,503Q316,498 342,${504 - smile}Q300,${530 + smile} 258,${504 - smile}Z`, isWoman ? mix(skin, '#a81f32', 0.55) : mix(skin, '#8a3a32', 0.42))}
    ${path(`M258,${504 - smile}Q300,${512 + smile / 2} 342,${504 - smile}Q300,${517 + smile / 2} 258,${504 - smile}Z`, line)}
    ${path(style.front, hair)}
    ${chance(seed, 'glasses') < 0.22 ? glasses : ''}</g>`,
  );
}

/**
 * Path data, not finished elements; `drawPortrait` adds the colours, a darker one for `back`.
 */
type Hair = { back: string; front: string };

/**
 * Each triple is a centre and a radius. A circle takes two arcs, since an arc that ends where it
 * starts draws nothing: [300, 196, 52] goes from x = 248 to 352 and back.
 */
const curls = (points: [number, number, number][]) =>
  points
    .map(
      ([x, y, size]) =>
        `M${x - size},${y}a${size},${size} 0 1 0 ${2 * size},0a${size},${size} 0 1 0 ${-2 * size},0Z`,
    )
    .join('');

/**
 * Side edges are written relative to `half`, so that hair keeps its distance from a narrow or a
 * wide face. The third style has a bun, a single curl above the crown.
 */
const WOMENS_HAIR: ((half: number) => Hair)[] = [
  (half) => ({
    back: `M300,222C150,222 ${300 - half - 40},360 ${300 - half - 34},520Q${300 - half - 50},640 ${300 - half - 20},700H${300 + half + 20}Q${300 + half + 50},640 ${300 + half + 34},520C${300 + half + 40},360 450,222 300,222Z`,
    front: `M${300 - half - 14},470C${300 - half - 30},300 220,226 306,226C400,226 ${300 + half + 30},300 ${300 + half + 14},470Q${300 + half - 4},350 330,276Q${300 - half + 20},330 ${300 - half - 14},470Z`,
  }),
  (half) => ({
    back: `M300,224C160,224 ${300 - half - 38},330 ${300 - half - 30},470Q${300 - half - 30},560 ${300 - half + 10},580H${300 + half - 10}Q${300 + half + 30},560 ${300 + half + 30},470C${300 + half + 38},330 440,224 300,224Z`,
    front: `M${300 - half - 16},500C${300 - half - 28},290 210,222 300,222C392,222 ${300 + half + 28},290 ${300 + half + 16},500Q${300 + half + 2},380 ${300 + half - 16},340Q300,352 ${300 - half + 12},344Q${300 - half},400 ${300 - half - 16},500Z`,
  }),
  (half) => ({
    back: `${curls([[300, 196, 52]])}M300,226C190,226 ${300 - half - 16},310 ${300 - half - 10},420H${300 + half + 10}C${300 + half + 16},310 410,226 300,226Z`,
    front: `M${300 - half - 8},410C${300 - half - 18},290 220,230 300,230C380,230 ${300 + half + 18},290 ${300 + half + 8},410Q${300 + half - 10},316 300,284Q${300 - half + 10},316 ${300 - half - 8},410Z`,
  }),
  (half) => ({
    back: curls([
      [300 - half - 22, 380, 58],
      [300 + half + 22, 380, 58],
      [300 - half - 26, 470, 52],
      [300 + half + 26, 470, 52],
      [300 - half, 540, 40],
      [300 + half, 540, 40],
    ]),
    front: curls([
      [220, 280, 46],
      [264, 246, 48],
      [318, 240, 50],
      [368, 264, 46],
      [400, 310, 38],
      [196, 326, 38],
    ]),
  }),
];

/**
 * A cap 3 wider than the face on either side. Its top comes to about y = 242, the forehead's to
 * 285, so a rim shows above the face.
 */
const skull = (half: number) =>
  `M${300 - half - 3},400C${300 - half - 3},190 ${300 + half + 3},190 ${300 + half + 3},400Z`;

/**
 * The fourth style takes no `half` and has no outlines: a bald head.
 */
const MENS_HAIR: ((half: number) => Hair)[] = [
  (half) => ({
    back: skull(half),
    front: `M${300 - half - 6},400C${300 - half - 26},270 214,216 310,214C420,214 ${300 + half + 22},290 ${300 + half + 6},400Q${300 + half - 4},338 ${300 + half - 22},318Q300,330 236,290Q${300 - half + 14},320 ${300 - half - 6},400Z`,
  }),
  (half) => ({
    back: skull(half),
    front: `M${300 - half - 4},392C${300 - half - 10},280 220,244 300,244C380,244 ${300 + half + 10},280 ${300 + half + 4},392Q${300 + half - 8},320 ${300 + half - 26},304Q300,286 ${300 - half + 26},304Q${300 - half + 8},320 ${300 - half - 4},392Z`,
  }),
  (half) => ({
    back: skull(half),
    front: curls([
      [216, 290, 36],
      [250, 256, 40],
      [300, 240, 44],
      [350, 254, 40],
      [386, 290, 36],
      [200, 330, 24],
      [400, 330, 24],
    ]),
  }),
  () => ({ back: '', front: '' }),
  (half) => ({
    back: `M300,226C190,226 ${300 - half - 34},320 ${300 - half - 26},470Q${300 - half - 20},540 ${300 - half + 20},560H${300 + half - 20}Q${300 + half + 20},540 ${300 + half + 26},470C${300 + half + 34},320 410,226 300,226Z`,
    front: `M${300 - half - 14},450C${300 - half - 28},290 220,224 300,224C380,224 ${300 + half + 28},290 ${300 + half + 14},450Q${300 + half + 2},350 306,270Q${300 - half - 2},350 ${300 - half - 14},450Z`,
  }),
];
