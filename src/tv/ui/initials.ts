/** Of the first two words, or the beginning of the only one. By whole characters: names can begin with an emoji. */
export function initialsOf(name: string): string {
  const [first = [], second = []] = name
    .trim()
    .split(/\s+/)
    .map((word) => [...word]);
  const letters = second.length > 0 ? [first[0], second[0]] : first.slice(0, 2);
  return letters.join('').toUpperCase() || '?';
}
