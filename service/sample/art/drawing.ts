/** The service draws pictures twice as wide as they say, and sends none that is wider than 780. */
const STATED_WIDTH = 400;

/** A picture as an SVG file, in units of `width` by `height`. */
export const svg = (width: number, height: number, content: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${STATED_WIDTH}" height="${Math.round((STATED_WIDTH * height) / width)}" viewBox="0 0 ${width} ${height}">${content}</svg>`;

export type Stop = [offset: number, colour: string, opacity?: number];

const stops = (list: readonly Stop[]) =>
  list.map(
    ([at, colour, opacity = 1]) => `<stop offset="${at}" stop-color="${colour}" stop-opacity="${opacity}"/>`,
  );

/** From top to bottom of what it fills. */
export const fade = (id: string, ...list: Stop[]) =>
  `<linearGradient id="${id}" x1="0" y1="0" x2="0" y2="1">${stops(list).join('')}</linearGradient>`;

export const glow = (id: string, ...list: Stop[]) =>
  `<radialGradient id="${id}">${stops(list).join('')}</radialGradient>`;

export const rect = (x: number, y: number, width: number, height: number, fill: string, more = '') =>
  `<rect x="${short(x)}" y="${short(y)}" width="${short(width)}" height="${short(height)}" fill="${fill}" ${more}/>`;

export const circle = (x: number, y: number, radius: number, fill: string, more = '') =>
  `<circle cx="${short(x)}" cy="${short(y)}" r="${short(radius)}" fill="${fill}" ${more}/>`;

export const path = (d: string, fill: string, more = '') => `<path d="${d}" fill="${fill}" ${more}/>`;

/** A drawing made for a box of 100 by 100, put somewhere else. */
export const placed = (x: number, y: number, size: number, content: string, isMirrored = false) =>
  `<g transform="translate(${short(x)} ${short(y)}) scale(${(isMirrored ? -size : size) / 100} ${size / 100})">${content}</g>`;

const short = (value: number) => Math.round(value * 10) / 10;

const channels = (hex: string) => [1, 3, 5].map((at) => Number.parseInt(hex.slice(at, at + 2), 16));

export function mix(a: string, b: string, share: number): string {
  const [from, to] = [channels(a), channels(b)];
  const mixed = from.map((value, i) => Math.round(value * (1 - share) + to[i]! * share));
  return `#${mixed.map((value) => value.toString(16).padStart(2, '0')).join('')}`;
}

export function brightness(hex: string): number {
  const [red, green, blue] = channels(hex) as [number, number, number];
  return (0.299 * red + 0.587 * green + 0.114 * blue) / 255;
}
