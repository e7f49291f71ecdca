import type { TFunction } from 'i18next';
import type { HomeRes, ShelfDto, ShelfItem } from '@/api/contracts/home';
import type { FixtureCardDto } from '@/api/contracts/sports';
import { isAdultItem } from '@/data/adult';
import type { Library } from '@/data/catalog/catalogIndexes';

const MAX_ITEMS = 24;

export type HomeItem = Exclude<ShelfItem, { type: 'fixture' }>;
export type HomeShelf = Omit<ShelfDto, 'items'> & { items: readonly HomeItem[] };

export type HomeModel = {
  /** Of all shelves of matches: they stand in a strip of their own. */
  fixtures: readonly FixtureCardDto[];
  shelves: readonly HomeShelf[];
};

/** What may be seen of the service's answer. `library` tells what is adult. */
export const openShelves = (
  home: HomeRes | undefined,
  showsAdult: boolean,
  library: Library,
): readonly ShelfDto[] =>
  (home?.shelves ?? []).map((shelf) => ({
    ...shelf,
    items: showsAdult ? shelf.items : shelf.items.filter((item) => !isAdultItem(item, library)),
  }));

export function homeModel(home: HomeRes | undefined, showsAdult: boolean, library: Library): HomeModel {
  const shelves = openShelves(home, showsAdult, library);
  return {
    fixtures: shelves
      .filter(isFixtureShelf)
      .flatMap(({ items }) => items.flatMap((item) => (item.type === 'fixture' ? [item.data] : []))),
    shelves: shelves
      .filter((shelf) => !isFixtureShelf(shelf))
      .map((shelf) => ({ ...shelf, items: shelf.items.filter(isHomeItem).slice(0, MAX_ITEMS) }))
      .filter(({ items }) => items.length > 0),
  };
}

export const isHomeItem = (item: ShelfItem): item is HomeItem => item.type !== 'fixture';

export const isFixtureShelf = ({ layout, items }: Pick<ShelfDto, 'layout' | 'items'>) =>
  layout === 'fixture' || items[0]?.type === 'fixture';

/** A shelf that this release doesn't know yet is called by the end of its key. */
export function shelfTitle(
  { titleKey, titleParams }: Pick<ShelfDto, 'titleKey' | 'titleParams'>,
  t: TFunction,
): string {
  return t(titleKey, { ...titleParams, defaultValue: titleKey.slice(titleKey.lastIndexOf('.') + 1) });
}

/** What a card is on its shelf: its rank, or that it is new. */
export function kickerOf(shelf: HomeShelf, index: number, t: TFunction): string {
  if (shelf.id === 'trending_movies' || shelf.id === 'trending_series')
    return t('home.kickerTrendRank', { rank: index + 1 });
  if (shelf.id === 'continue_watching') return shelfTitle(shelf, t);
  return shelf.id === 'recently_added' ? t('home.kickerNew') : '';
}
