/** The same number for the same seeds, for ever: the sample world is computed, never stored. */
export function chance(...seeds: (number | string)[]): number {
  let hash = 0x811c9dc5;
  for (const char of seeds.join('/')) hash = Math.imul(hash ^ char.charCodeAt(0), 0x01000193);
  hash ^= hash >>> 15;
  hash = Math.imul(hash, 0x2c1b3c6d);
  hash ^= hash >>> 12;
  hash = Math.imul(hash, 0x297a2d39);
  return ((hash ^ (hash >>> 15)) >>> 0) / 2 ** 32;
}

export const between = (from: number, to: number, ...seeds: (number | string)[]) =>
  from + Math.floor(chance(...seeds) * (to - from + 1));

export const pick = <Item>(items: readonly Item[], ...seeds: (number | string)[]): Item =>
  items[Math.floor(chance(...seeds) * items.length)]!;
