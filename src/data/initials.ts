/**
 * Of the first two words, or the beginning of the only one. The country that many lists put before a channel's name
 * doesn't count. By whole characters: names can begin with an emoji.
 */
export function initialsOf(name: string): string {
  const [first = [], second = []] = name
    .trim()
    .replace(COUNTRY, '')
    .split(/\s+/)
    .map((word) => [...word]);
  const letters = second.length > 0 ? [first[0], second[0]] : first.slice(0, 2);
  return letters.join('').toUpperCase() || '?';
}

/** "UK: ", "|DE| " */
const COUNTRY = /^\|?\p{Lu}{2,3}\s*[:|]\s*(?=\S)/u;
