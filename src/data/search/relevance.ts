type Named = { id: string; name: string };

/** Names and queries are compared in small letters. Accents count here; the service overlooks them too. */
export const fold = (text: string) => text.toLocaleLowerCase().replaceAll('ß', 'ss').replaceAll('’', "'");

/** 0 for a name that begins with the query, 1 for a word that does, 2 within a word, 3 without it. */
export function relevanceRank(name: string, query: string): 0 | 1 | 2 | 3 {
  const folded = fold(name);
  const at = folded.indexOf(query);
  if (at < 0) return 3;
  if (at === 0) return 0;
  return folded[at - 1] === ' ' ? 1 : 2;
}

/** The first items whose folded names hold the query, without those that may not be seen. */
export function firstMatches<Item>(
  items: readonly Item[],
  names: readonly string[],
  query: string,
  { limit, isOpen }: { limit: number; isOpen: (item: Item) => boolean },
): Item[] {
  const found: Item[] = [];
  for (let i = 0; i < names.length && found.length < limit; i++)
    if (names[i]!.includes(query) && isOpen(items[i]!)) found.push(items[i]!);
  return found;
}

/** What was found here and by the service, each once, the best first. The service's record counts. */
export function mergeById<Item extends Named>(
  local: readonly Item[],
  served: readonly Item[],
  query: string,
): Item[] {
  const byId = new Map([...local, ...served].map((item) => [item.id, item]));
  return [...byId.values()]
    .map((item) => ({ item, rank: relevanceRank(item.name, query) }))
    .sort((a, b) => a.rank - b.rank || compare(a.item.name, b.item.name))
    .map(({ item }) => item);
}

const { compare } = new Intl.Collator();
