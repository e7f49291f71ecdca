import type { CategoryDto, ChannelDto, MovieCardDto, SeriesCardDto } from '@/api/contracts/catalog';
import { nextTurn } from '@/native/turns';

/** One playlist's catalog as it is shown, stored and indexed. `version` ends in "@" and the language. */
export type CatalogSnapshot = {
  playlistId: string;
  version: string;
  categories: CategoryDto[];
  channels: ChannelDto[];
  movies: MovieCardDto[];
  series: SeriesCardDto[];
};

export type CategoryKind = CategoryDto['kind'];

/** Look-ups of the loaded catalog. Made once for each catalog, then shared by all: never change them. */
export type CatalogIndexes = {
  categoryNameById: ReadonlyMap<string, string>;
  adultCategoryIds: ReadonlySet<string>;
  categoriesByKind: Readonly<Record<CategoryKind, readonly CategoryDto[]>>;
  /** In the provider's order. */
  channelsByCategory: ReadonlyMap<string, ChannelDto[]>;
  /** By number, those without one last, then by name. */
  sortedChannels: ChannelDto[];
  sortedChannelsByCategory: ReadonlyMap<string, ChannelDto[]>;
  moviesByCategory: ReadonlyMap<string, MovieCardDto[]>;
  seriesByCategory: ReadonlyMap<string, SeriesCardDto[]>;
};

/** What rules look things up in. */
export type Library = { playlistId: string | null; indexes: CatalogIndexes };

export const EMPTY_INDEXES: CatalogIndexes = {
  categoryNameById: new Map(),
  adultCategoryIds: new Set(),
  categoriesByKind: { live: [], vod: [], series: [] },
  channelsByCategory: new Map(),
  sortedChannels: [],
  sortedChannelsByCategory: new Map(),
  moviesByCategory: new Map(),
  seriesByCategory: new Map(),
};

/** Gives the thread back between steps: 50,000 channels take longer than a frame. */
export async function buildIndexes(snapshot: CatalogSnapshot): Promise<CatalogIndexes> {
  const { categories } = snapshot;
  const ofKind = (kind: CategoryKind) =>
    categories
      .filter((category) => category.kind === kind)
      .sort((a, b) => (a.sortOrder ?? 0) - (b.sortOrder ?? 0));
  const sortedChannels = await sortInTurns(snapshot.channels, byNumberThenName);
  const channelsByCategory = byCategory(snapshot.channels);
  const sortedChannelsByCategory = byCategory(sortedChannels);
  await nextTurn();
  const moviesByCategory = byCategory(snapshot.movies);
  await nextTurn();
  return {
    categoryNameById: new Map(categories.map(({ id, name }) => [id, name])),
    adultCategoryIds: new Set(categories.filter(({ adult }) => adult).map(({ id }) => id)),
    categoriesByKind: { live: ofKind('live'), vod: ofKind('vod'), series: ofKind('series') },
    channelsByCategory,
    sortedChannels,
    sortedChannelsByCategory,
    moviesByCategory,
    seriesByCategory: byCategory(snapshot.series),
  };
}

const SLICE = 4000;

const { compare: compareNames } = new Intl.Collator();

function byNumberThenName(a: ChannelDto, b: ChannelDto): number {
  const byNumber = (a.number ?? Number.MAX_SAFE_INTEGER) - (b.number ?? Number.MAX_SAFE_INTEGER);
  return byNumber || compareNames(a.name, b.name);
}

export function byCategory<Item extends { categoryExtId?: string | null }>(
  items: readonly Item[],
): Map<string, Item[]> {
  const lists = new Map<string, Item[]>();
  for (const item of items) {
    if (!item.categoryExtId) continue;
    const list = lists.get(item.categoryExtId);
    if (list) list.push(item);
    else lists.set(item.categoryExtId, [item]);
  }
  return lists;
}

/** A stable sort of a copy, like `toSorted`, in steps that each leave room for a frame. */
async function sortInTurns<Item>(
  items: readonly Item[],
  compare: (a: Item, b: Item) => number,
): Promise<Item[]> {
  let runs: Item[][] = [];
  for (let from = 0; from < items.length; from += SLICE) {
    runs.push(items.slice(from, from + SLICE).sort(compare));
    await nextTurn();
  }
  while (runs.length > 1) {
    const merged: Item[][] = [];
    for (let i = 0; i < runs.length; i += 2) {
      merged.push(merge(runs[i]!, runs[i + 1] ?? [], compare));
      await nextTurn();
    }
    runs = merged;
  }
  return runs[0] ?? [];
}

function merge<Item>(left: Item[], right: Item[], compare: (a: Item, b: Item) => number): Item[] {
  // Most providers send them in their order.
  if (right.length === 0 || compare(left.at(-1)!, right[0]!) <= 0) return [...left, ...right];
  const merged: Item[] = [];
  let l = 0;
  let r = 0;
  while (l < left.length && r < right.length) {
    merged.push(compare(left[l]!, right[r]!) <= 0 ? left[l++]! : right[r++]!);
  }
  while (l < left.length) merged.push(left[l++]!);
  while (r < right.length) merged.push(right[r++]!);
  return merged;
}
