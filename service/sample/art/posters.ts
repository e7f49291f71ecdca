/*
 * Draws the poster and the wide backdrop of a title as SVG, or gives null for an id that is
 * neither a movie nor a series here. An id first becomes a title with two seeds: `family` settles
 * what the parts of a saga share, such as look, layout and lettering, and `seed` settles the
 * details of the scene. A layout sets its title before the scene, because the height of the
 * lettering decides how much room the picture gets or where its sky is free.
 */
import { chance, pick } from '../random';
import { personName, sagaOf, type Title, titleIdOf, titleNumberOf, titleOf } from '../titleFacts';
import { brightness, fade, mix, path, rect, svg } from './drawing';
import { type Align, type FontName, letter, setInLines } from './lettering';
import { type Look, lookOf } from './looks';
import { drawScene } from './scenes';

const [WIDTH, HEIGHT] = [600, 900];
const MARGIN = 50;

/** The parts of a saga have one `family`, by which one knows them from afar. */
function knownBy(tmdbId: number): { known: Title; seed: string; family: string } | null {
  // Movies come first, so an id known to both kinds counts as a movie.
  for (const kind of ['movie', 'series'] as const) {
    const number = titleNumberOf(kind, tmdbId);
    if (number === null) continue;
    // Only movies are asked for a saga. Without one the list is empty, `first` falls back to the
    // title's own number, and the title is a family by itself.
    const [first = number] = (kind === 'movie' && sagaOf(number)) || [];
    return { known: titleOf(kind, number), seed: `art${tmdbId}`, family: `art${titleIdOf(kind, first)}` };
  }
  return null;
}

/**
 * The look follows the family and the scene's details the seed: parts of a saga share palette and
 * kind of landscape, while sun, clouds and ridges are drawn for each.
 */
export function drawBackdrop(tmdbId: number): string | null {
  const found = knownBy(tmdbId);
  if (!found) return null;
  const { known, seed, family } = found;
  return svg(1280, 720, drawScene(lookOf(known.genres[0]!, family), seed, { width: 1280, height: 720 }));
}

export function drawPoster(tmdbId: number): string | null {
  const found = knownBy(tmdbId);
  if (!found) return null;
  const { known, seed, family } = found;
  const { title, genres, cast, directors, year } = known;
  const [first, second] = cast.map(personName);
  const sheet: Sheet = {
    title,
    credits: [`${first}   ${second}`, `A film by ${personName(directors[0]!)}  ·  ${year}`],
    look: lookOf(genres[0]!, family),
    seed,
    family,
  };
  return svg(WIDTH, HEIGHT, pick(LAYOUTS, family, 'layout')(sheet));
}

type Sheet = { title: string; credits: [string, string]; look: Look; seed: string; family: string };

const FONTS: FontName[] = ['tall', 'serif', 'display', 'roman', 'heavy', 'light', 'text'];
const LIGHT_INK = '#fffaf0';

const placeAt = (align: Align) => (align === 'left' ? MARGIN : WIDTH / 2);

/**
 * Pixels from the top of the poster. If both are given, `top` wins.
 */
type Setting = { top?: number; bottom?: number; ink: string; maxSize: number; align?: Align };

/** The title as large as it fits, hanging from `top` or standing on `bottom`. */
function drawTitle({ title, family }: Sheet, { top, bottom = 0, ink, maxSize, align = 'middle' }: Setting) {
  const font = pick(FONTS, family, 'font');
  const isTall = font === 'tall';
  // Two fonts are set in capitals at all times, the others in about a third of the families.
  const isCapital = isTall || font === 'roman' || chance(family, 'capitals') < 0.35;
  const text = isCapital ? title.toLocaleUpperCase('en') : title;
  const { lines, size } = setInLines(font, text, WIDTH - 2 * MARGIN, isTall ? maxSize * 1.4 : maxSize, 4);
  const lineHeight = size * (isTall ? 0.9 : 1.02);
  const last = (lines.length - 1) * lineHeight;
  // The baseline of the first line. With `bottom` 800 and two lines of size 100 the line height is
  // 102, so it lies at 698; with `top` 130 it lies at 206.
  const first = top === undefined ? bottom - last : top + size * 0.76;
  const outlines = lines.map((line, i) =>
    letter(font, line, { x: placeAt(align), y: first + i * lineHeight, size, align }),
  );
  // `top` is an estimate, 0.8 of the size above the first baseline, and `bottom` is the last
  // baseline. The layouts fit the scene to them.
  return { drawn: path(outlines.join(''), ink), top: first - size * 0.8, bottom: first + last };
}

const drawCredit = (text: string, y: number, ink: string, size: number, align: Align = 'middle') =>
  path(
    letter('light', text.toLocaleUpperCase('en'), { x: placeAt(align), y, size, spacing: 2.5, align }),
    ink,
    'opacity="0.85"',
  );

/**
 * The layouts are function declarations further down, which exist before this line runs; as
 * constants they would not.
 */
const LAYOUTS: ((sheet: Sheet) => string)[] = [overNight, inTheSky, onPaper, inAFace];

/** The scene fades into the dark, where the title stands. */
function overNight(sheet: Sheet): string {
  const { look, seed, family, credits } = sheet;
  const align = chance(family, 'align') < 0.35 ? 'left' : 'middle';
  const title = drawTitle(sheet, { bottom: 800, ink: LIGHT_INK, maxSize: 112, align });
  const dark = mix(look.palette.land, '#000000', 0.3);
  // The scene reaches 30 below the top of the title, and the shade is solid by then, which hides
  // the scene's lower edge. A title top of 618 gives 648, with the fade starting at 498. Below its
  // last stop the gradient keeps its colour and so makes the ground for the credits.
  const end = title.top + 30;
  const shade = fade('shade', [(end - 150) / HEIGHT, dark, 0], [end / HEIGHT, dark]);
  return `${drawScene(look, seed, { width: WIDTH, height: end, horizon: 0.64 })}
    <defs>${shade}</defs>${rect(0, 0, WIDTH, HEIGHT, 'url(#shade)')}
    ${title.drawn}${drawCredit(credits[0], 842, LIGHT_INK, 17, align)}${drawCredit(credits[1], 868, LIGHT_INK, 14, align)}`;
}

function inTheSky(sheet: Sheet): string {
  const { look, seed, credits } = sheet;
  const [sky] = look.palette.sky;
  // A bright sky gets dark lettering and a lighter shade, a dark sky the reverse, so that ink and
  // ground move apart.
  const isBright = brightness(sky) > 0.5;
  const ink = isBright ? look.palette.land : LIGHT_INK;
  const title = drawTitle(sheet, { top: 130, ink, maxSize: 112 });
  const top = title.bottom / HEIGHT;
  const shade = mix(sky, isBright ? '#ffffff' : '#000000', 0.3);
  // The horizon stays at least 0.16 below the title. A title ending at 308 leaves it at 0.72; one
  // ending at 612 has `top` 0.68 and pushes it to 0.84.
  return `${drawScene(look, seed, { width: WIDTH, height: HEIGHT, horizon: Math.max(0.72, top + 0.16), top })}
    <defs>${fade('shade', [0, shade, 0.9], [top, shade, 0.6], [top + 0.1, shade, 0])}${fade('foot', [0, '#000000', 0], [1, '#000000', 0.6])}</defs>
    ${rect(0, 0, WIDTH, HEIGHT, 'url(#shade)')}${rect(0, HEIGHT - 110, WIDTH, 110, 'url(#foot)')}
    ${title.drawn}${drawCredit(credits[0], 96, ink, 17)}${drawCredit(credits[1], 868, LIGHT_INK, 14)}`;
}

/** A print: the scene in a window, the title below it. */
function onPaper(sheet: Sheet): string {
  const { look, seed, family, credits } = sheet;
  const { sky, land } = look.palette;
  // The last paper is dark, which is why the ink is chosen by brightness.
  const papers = ['#f4ecdd', '#ece7df', mix(sky[2], '#ffffff', 0.72), mix(land, '#101216', 0.4)];
  const paper = pick(papers, family, 'paper');
  const ink = brightness(paper) > 0.5 ? mix(land, '#000000', 0.25) : LIGHT_INK;
  const title = drawTitle(sheet, { bottom: 808, ink, maxSize: 84 });
  const end = title.top - 26;
  // The circle has to fit between the margin and the title: with `end` at 450 the radius is 200,
  // and 250 already fills the width.
  const radius = Math.min(250, (end - MARGIN) / 2);
  const frames = [
    `<rect x="50" y="50" width="500" height="${end - MARGIN}"/>`,
    `<path d="M50,${end}V300A250,250 0 0 1 550,300V${end}Z"/>`,
    `<circle cx="300" cy="${MARGIN + radius}" r="${radius}"/>`,
  ];
  return `<defs><clipPath id="window">${pick(frames, family, 'frame')}</clipPath></defs>${rect(0, 0, WIDTH, HEIGHT, paper)}
    <g clip-path="url(#window)">${drawScene(look, seed, { width: WIDTH, height: end, top: 0.2 })}</g>
    ${title.drawn}${drawCredit(credits[0], 846, ink, 17)}${drawCredit(credits[1], 870, ink, 13)}`;
}

/**
 * Looks to the right, in small units of its own that `turn` enlarges.
 */
const FACE =
  'M48,300C56,250 66,222 54,196C16,164 8,96 42,50C72,10 136,6 160,46C171,64 169,80 167,92C167,101 174,111 186,129C190,135 186,140 176,141C174,147 178,150 179,155L172,159C179,163 177,170 172,173C174,183 173,195 160,200C146,204 130,202 122,209C116,226 122,262 150,300Z';

/** Somebody from the side, and what goes on in there. */
function inAFace(sheet: Sheet): string {
  const { look, seed, family, credits } = sheet;
  const { sky, land } = look.palette;
  const isDark = chance(family, 'dark') < 0.5;
  const ground = isDark ? mix(land, '#000000', 0.2) : mix(sky[2], '#ffffff', 0.6);
  const ink = isDark ? LIGHT_INK : mix(land, '#000000', 0.2);
  const title = drawTitle(sheet, { bottom: 806, ink, maxSize: 92 });
  // Mirrored or not, the nose stays about 49 from the edge: 588 - 186 * 2.9 or 12 + 186 * 2.9. The
  // neck ends at y = 930, below the poster.
  const turn =
    chance(family, 'face') < 0.5 ? 'translate(588 60) scale(-2.9 2.9)' : 'translate(12 60) scale(2.9)';
  const shade = fade('shade', [(title.top - 130) / HEIGHT, ground, 0], [(title.top - 10) / HEIGHT, ground]);
  return `<defs><clipPath id="face"><path transform="${turn}" d="${FACE}"/></clipPath>${shade}</defs>${rect(0, 0, WIDTH, HEIGHT, ground)}
    <g clip-path="url(#face)">${drawScene(look, seed, { width: WIDTH, height: title.top, top: 0.2 })}</g>
    ${rect(0, 0, WIDTH, HEIGHT, 'url(#shade)')}
    ${title.drawn}${drawCredit(credits[0], 846, ink, 17)}${drawCredit(credits[1], 870, ink, 13)}`;
}
