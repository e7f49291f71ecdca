/*
 * Turns text into SVG path data with fonts read from installed packages, and fits titles into a
 * given width. Measuring and drawing choose the font for each character in the same way, so a
 * width that was measured is the width that is drawn. Fonts are read when first needed and then
 * kept.
 */
import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { dirname, join } from 'node:path';
import opentype from 'opentype.js';

/**
 * Family and weight make up the package and the file name, as in
 * `bebas-neue-latin-400-normal.woff`.
 */
const FONTS = {
  tall: ['bebas-neue', 400],
  serif: ['playfair-display', 900],
  display: ['abril-fatface', 400],
  roman: ['cinzel', 700],
  heavy: ['archivo-black', 400],
  light: ['josefin-sans', 400],
  text: ['dm-serif-display', 400],
} as const;

export type FontName = keyof typeof FONTS;

/** Draws text as outlines, so that pictures look the same wherever they are rendered. */
export function letter(
  font: FontName,
  text: string,
  { x, y, size, spacing = 0, align = 'middle' }: Place,
): string {
  // `y` is the baseline, and `x` is the middle or the left edge.
  let at = align === 'middle' ? x - widthOf(font, text, size, spacing) / 2 : x;
  let path = '';
  for (const char of text) {
    const holder = holderOf(font, char);
    path += pathData(holder.getPath(char, at, y, size));
    at += holder.getAdvanceWidth(char, size) + spacing;
  }
  return path;
}

export type Align = 'left' | 'middle';
type Place = { x: number; y: number; size: number; spacing?: number; align?: Align };

/**
 * It starts at -spacing because the last character has no gap after it: three characters with a
 * spacing of 4 get -4 + 12 = 8, which is two gaps.
 */
export const widthOf = (font: FontName, text: string, size: number, spacing = 0) =>
  [...text].reduce((sum, char) => sum + holderOf(font, char).getAdvanceWidth(char, size) + spacing, -spacing);

function holderOf(font: FontName, char: string): opentype.Font {
  const [latin, extended] = fontsOf(font);
  // Glyph 0 stands for a missing character.
  return latin.charToGlyphIndex(char) > 0 ? latin : extended;
}

/** Breaks a title into lines that fill a width, and says how large they can be set. */
export function setInLines(font: FontName, title: string, width: number, maxSize: number, maxLines: number) {
  const words = title.split(' ');
  let best = { lines: [title], size: 0 };
  for (let count = 1; count <= Math.min(maxLines, words.length); count++) {
    const lines = balanced(words, count);
    const widest = Math.max(...lines.map((line) => widthOf(font, line, 100)));
    // Widths grow in step with the size, so measuring at 100 is enough: a widest line of 400 in a
    // width of 312 gives 78.
    const size = Math.min(maxSize, (100 * width) / widest);
    // Another line must bring over 8% more: after 50, a size of 54 isn't enough.
    if (size > best.size * 1.08) best = { lines, size };
  }
  return best;
}

function balanced(words: readonly string[], count: number): string[] {
  const total = words.join(' ').length;
  const lines: string[] = [];
  let line = '';
  for (const [i, word] of words.entries()) {
    const linesLeft = count - lines.length;
    const isFull = line.length + word.length / 2 > total / count;
    // 'The Long Way Home' in two lines has a share of 17 / 2 = 8.5. At 'Way', 8 + 1.5 exceeds it,
    // so a new line begins. The second condition breaks early when the words left would otherwise
    // be too few to give each line one.
    if (line && linesLeft > 1 && (isFull || words.length - i < linesLeft)) {
      lines.push(line);
      line = word;
    } else {
      line = line ? `${line} ${word}` : word;
    }
  }
  return [...lines, line];
}

/** The package's own writer turns numbers very close to 0 into none. */
const pathData = ({ commands }: opentype.Path) =>
  commands
    .map(
      ({ type, ...points }) =>
        type +
        Object.entries({ x1: 0, y1: 0, x2: 0, y2: 0, x: 0, y: 0, ...points })
          .filter(([name]) => name in points)
          .map(([, value]) => value.toFixed(1))
          .join(' '),
    )
    .join('');

const loaded = new Map<FontName, [opentype.Font, opentype.Font]>();

function fontsOf(name: FontName): [opentype.Font, opentype.Font] {
  const known = loaded.get(name);
  if (known) return known;
  const [family, weight] = FONTS[name];
  const folder = join(
    dirname(createRequire(import.meta.url).resolve(`@fontsource/${family}/package.json`)),
    'files',
  );
  const load = (subset: string) => {
    const file = readFileSync(join(folder, `${family}-${subset}-${weight}-normal.woff`));
    // A Buffer can be a view into a larger shared block, so only its own bytes are cut out for the
    // parser.
    return opentype.parse(file.buffer.slice(file.byteOffset, file.byteOffset + file.byteLength));
  };
  const fonts: [opentype.Font, opentype.Font] = [load('latin'), load('latin-ext')];
  loaded.set(name, fonts);
  return fonts;
}
