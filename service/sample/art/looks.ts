/*
 * Decides the mood of a title's pictures: colours, landscape and the figure in it. The colour
 * lists are parsed once at load and shared out among the genres, and `lookOf` then picks one entry
 * from each of the genre's three lists. Each pick adds its own word to the seed, so that the three
 * choices don't share one.
 */
import { pick } from '../random';
import type { Genre } from '../words';
import type { Figure } from './figures';

/** A sky from top to horizon, the dark of what stands before it, and a light. */
export type Palette = { sky: [string, string, string]; land: string; light: string };

/**
 * The order of the five colours is fixed: three of the sky from the top down, then land, then
 * light. The cast checks nothing, so a missing colour would become undefined.
 */
const palette = (colours: string): Palette => {
  const [top, middle, low, land, light] = colours.split(' ') as [string, string, string, string, string];
  return { sky: [top, middle, low], land, light };
};

/**
 * The genres below refer to these by position, as in `NIGHTS[5]`, so a new one belongs at the end.
 */
const NIGHTS = [
  '#0a1630 #1d3a66 #5f86ad #060d1c #f3e4c0',
  '#140c24 #43265c #c4567b #0c0716 #ffc9a3',
  '#04191d #0f474d #5fae9b #03100f #f0f3cf',
  '#0d0f18 #2c3344 #8793a8 #07080d #f4f6fb',
  '#1a0808 #641c17 #d9683a #100505 #ffd99a',
  '#07071c #23206b #5aa6e6 #04040f #e2f4ff',
].map(palette);
/**
 * Used by position too. Whatever is added here also reaches Drama and Adventure, which spread the
 * whole list.
 */
const DUSKS = [
  '#16324f #4f6f8f #f0a868 #0d1b2a #ffe2ae',
  '#2b1a3d #a1456b #f6a15b #1b0f26 #ffe7b8',
  '#0f2b24 #3f7257 #e2c878 #081712 #fdf3c6',
  '#3a1413 #b04a2c #f6c06c #220b0b #ffedc2',
  '#1c2b3a #6c7a86 #e9b7a1 #10181f #fff1e2',
].map(palette);
/**
 * Their light is white throughout, unlike that of the nights and dusks.
 */
const DAYS = [
  '#8ec5d6 #cfe6e4 #fbeccb #1f4a52 #ffffff',
  '#f3b9a2 #f9d9bd #fdf1dd #5a2a3c #ffffff',
  '#a9d3a8 #dcebc4 #fbf6dc #24502f #ffffff',
  '#7fa9de #bcd4f0 #f6ecdf #1e3358 #ffffff',
  '#f2c14e #f7dc95 #fdf3d7 #56321c #ffffff',
].map(palette);

/**
 * The type demands an entry for every genre. Drama, for example, has 5 + 5 + 2 = 12 palettes, 3
 * scenes and 5 figures, which makes 180 possible looks.
 */
const LOOKS: Record<Genre, { palettes: Palette[]; scenes: Scene[]; figures: Figure[] }> = {
  Drama: {
    palettes: [...DUSKS, ...DAYS, ...NIGHTS.slice(0, 2)],
    scenes: ['sea', 'fields', 'hills'],
    figures: ['walker', 'couple', 'house', 'tree', 'umbrella'],
  },
  Thriller: {
    palettes: NIGHTS,
    scenes: ['city', 'forest', 'hills'],
    figures: ['walker', 'umbrella', 'car', 'house'],
  },
  Comedy: {
    palettes: DAYS,
    scenes: ['fields', 'city', 'sea'],
    figures: ['couple', 'car', 'balloon', 'umbrella'],
  },
  Adventure: {
    palettes: [...DUSKS, ...DAYS.slice(2, 4)],
    scenes: ['peaks', 'sea', 'hills', 'forest'],
    figures: ['walker', 'balloon', 'tent'],
  },
  'Science Fiction': {
    palettes: [NIGHTS[0]!, NIGHTS[1]!, NIGHTS[2]!, NIGHTS[5]!, DUSKS[1]!],
    scenes: ['space', 'city', 'peaks'],
    figures: ['walker', 'rocket', 'dish'],
  },
  Crime: {
    palettes: [...NIGHTS, DUSKS[3]!],
    scenes: ['city', 'hills', 'sea'],
    figures: ['car', 'walker', 'umbrella'],
  },
  Romance: {
    palettes: [...DUSKS.slice(0, 2), DUSKS[4]!, ...DAYS.slice(0, 2), NIGHTS[1]!],
    scenes: ['sea', 'fields', 'city'],
    figures: ['couple', 'umbrella', 'tree'],
  },
  Family: {
    palettes: [...DAYS, NIGHTS[5]!, DUSKS[2]!],
    scenes: ['hills', 'forest', 'space'],
    figures: ['balloon', 'house', 'tent', 'rocket'],
  },
  Documentary: {
    palettes: [...DAYS, DUSKS[0]!, DUSKS[4]!, NIGHTS[3]!],
    scenes: ['peaks', 'sea', 'forest', 'fields'],
    figures: ['tent', 'tree', 'walker'],
  },
};

export type Scene = 'sea' | 'fields' | 'hills' | 'peaks' | 'forest' | 'city' | 'space';
/**
 * One choice from each list, handed on together so that different pictures can share it.
 */
export type Look = { palette: Palette; scene: Scene; figure: Figure };

/** What a title's pictures have in common. */
export const lookOf = (genre: Genre, seed: string): Look => ({
  palette: pick(LOOKS[genre].palettes, seed, 'palette'),
  scene: pick(LOOKS[genre].scenes, seed, 'scene'),
  figure: pick(LOOKS[genre].figures, seed, 'figure'),
});
