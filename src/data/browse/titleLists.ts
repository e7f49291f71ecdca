import type { MovieCardDto, SeriesCardDto } from '@/api/contracts/catalog';
import type { ShelfItem } from '@/api/contracts/home';
import { parseRef } from '@/api/contracts/refs';
import type { TitleKind } from '@/api/contracts/titles';
import type { FollowRowDto } from '@/api/contracts/userData';
import { isAdult } from '@/data/adult';
import { byCategory, type Library } from '@/data/catalog/catalogIndexes';
import { historyVodIds, pickInOrder } from '@/data/home/continueWatching';
import type { ShownGroup } from '@/data/shownGroups';

/** A film or a series; what only films have may be missing. */
export type BrowsedTitle = SeriesCardDto &
  Partial<Pick<MovieCardDto, 'qualityTag' | 'containerExt' | 'runtime'>>;

/** One of the three below, or the id of a category. */
export type ListId = string;

export const ALL: ListId = '';
export const FAVORITES: ListId = '__favorites__';
export const CONTINUE: ListId = '__history__';

export type TitleLists = ReadonlyMap<ListId, readonly BrowsedTitle[]>;

/** The same array while nothing is locked. */
export const unlockedTitles = (
  titles: readonly BrowsedTitle[],
  library: Library,
  showsAdult: boolean,
): readonly BrowsedTitle[] => (showsAdult ? titles : titles.filter((title) => !isAdult(title, library)));

/** All titles, and those of each category, without the groups that the user has hidden. */
export function listsToBrowse(titles: readonly BrowsedTitle[], hidden: ReadonlySet<string>): TitleLists {
  const isHidden = ({ categoryExtId }: BrowsedTitle) => !!categoryExtId && hidden.has(categoryExtId);
  const shown = hidden.size > 0 ? titles.filter((title) => !isHidden(title)) : titles;
  return new Map<ListId, readonly BrowsedTitle[]>([[ALL, shown], ...byCategory(shown)]);
}

/** In one walk without a text for each title: a new favorite mustn't be felt among 100,000. */
export function savedTitles(
  titles: readonly BrowsedTitle[],
  follows: readonly FollowRowDto[] = [],
  kind: TitleKind,
): readonly BrowsedTitle[] {
  const saved = new Set<string | number | null>();
  /** By the provider's own numbers, as the player saves what TMDB doesn't know. */
  const savedHere = new Set<string>();
  for (const { entityType, entityRef } of follows) {
    // TMDB numbers films and series separately.
    const ref = entityType === kind ? parseRef(entityRef) : null;
    if (ref?.type !== 'title') continue;
    if ('tmdbId' in ref.title) saved.add(ref.title.tmdbId);
    else if ('itemId' in ref.title) saved.add(ref.title.itemId);
    else if (ref.title.playlistId === titles[0]?.playlistId) savedHere.add(ref.title.extId);
  }
  if (saved.size + savedHere.size === 0) return NONE;
  return titles.filter(({ id, extId, tmdbId }) => saved.has(tmdbId) || saved.has(id) || savedHere.has(extId));
}

/** What the user has begun, the latest first. */
export function begunTitles(
  titles: readonly BrowsedTitle[],
  watched: readonly ShelfItem[] | undefined,
  kind: TitleKind,
): readonly BrowsedTitle[] {
  const ids = historyVodIds(watched, kind);
  const wanted = new Set(ids);
  if (wanted.size === 0) return NONE;
  const begun = titles.filter(({ id }) => wanted.has(id));
  return pickInOrder(begun, ids, ({ id }) => id);
}

const NONE: readonly BrowsedTitle[] = [];

export type TitleCategory = {
  id: ListId;
  /** Null for the lists that every library has. */
  name: string | null;
  count: number;
  isAdult: boolean;
  isLocked: boolean;
  /** A line stands over it. */
  startsSection: boolean;
};

/** The lists that every library has, then the provider's categories. */
export function titleCategories(groups: readonly ShownGroup[], lists: TitleLists): TitleCategory[] {
  const countOf = (id: ListId) => lists.get(id)?.length ?? 0;
  const fixed = [ALL, FAVORITES, CONTINUE].map((id) => ({
    id,
    name: null,
    count: countOf(id),
    isAdult: false,
    isLocked: false,
    startsSection: false,
  }));
  const named = groups.map(({ category, isLocked, startsSection }) => {
    const { id, name, adult, count = 0 } = category;
    return { id, name, count: isLocked ? count : countOf(id), isAdult: adult, isLocked, startsSection };
  });
  return [...fixed, ...named];
}

/** Where a first visit begins: at what was begun, else at what there is to begin. */
export function firstList(categories: readonly TitleCategory[]): ListId {
  const begun = [CONTINUE, FAVORITES].find((list) =>
    categories.some(({ id, count }) => id === list && count > 0),
  );
  return begun ?? categories.find(({ name, isAdult }) => name !== null && !isAdult)?.id ?? ALL;
}
