/*
 * Turns the rows that a user follows into favorites: films, series and channels, each with a
 * title, a picture and the card it opens. favoritesOf first drops other kinds and locked cards;
 * favoriteOf then takes the card that came with the row, or has one built from the row's
 * reference. The hook repeats this when the rows, the adult setting or the library change.
 * Sections and lines are made from the result, where a null item reads as unavailable.
 */
import type { TFunction } from 'i18next';
import { useMemo } from 'react';
import type { ChannelDto, SeriesCardDto } from '@/api/contracts/catalog';
import type { ShelfItem } from '@/api/contracts/home';
import { parseRef } from '@/api/contracts/refs';
import type { FollowRowDto } from '@/api/contracts/userData';
import { isAdultItem } from '@/data/adult';
import type { Library } from '@/data/catalog/catalogIndexes';
import { useFollowsQuery } from '@/data/follows';
import { titleNameOf } from '@/data/titles/titleName';
import { worldItem } from './worldItem';

export type FavoriteItem = Extract<
  ShelfItem,
  { type: 'movie' | 'series' | 'tmdbMovie' | 'tmdbSeries' | 'channel' }
>;

export type Favorite = {
  follow: FollowRowDto;
  title: string;
  imageUrl: string | null;
  /** What it opens; null once no list of the user has it any more. */
  item: FavoriteItem | null;
};

/** The saved films, series and channels, and the query that brings them. */
export function useFavorites(library: Library, showsAdult: boolean) {
  const query = useFollowsQuery();
  const { data } = query;
  // The empty fallback is made inside the memo. Outside, it would be a new array at each render,
  // and the list would be rebuilt each time until data arrives.
  const favorites = useMemo(() => favoritesOf(data ?? [], showsAdult, library), [data, showsAdult, library]);
  return { favorites, query };
}

/** Without those that are locked. */
export const favoritesOf = (
  follows: readonly FollowRowDto[],
  showsAdult: boolean,
  library: Library,
): Favorite[] =>
  follows
    .filter(isFavorite)
    .filter(({ card }) => showsAdult || !card || !isAdultItem(card, library))
    .map(favoriteOf);

/** Each is called by its text key; one without entries is left out. */
export function favoriteSections(favorites: readonly Favorite[]) {
  const isChannel = ({ follow }: Favorite) => follow.entityType === 'channel';
  return [
    { id: 'content', titleKey: 'watchlist.content', items: favorites.filter((each) => !isChannel(each)) },
    { id: 'channels', titleKey: 'watchlist.channels', items: favorites.filter(isChannel) },
  ].filter(({ items }) => items.length > 0);
}

/** What it is, and whether a list still has it. */
export const favoriteLine = ({ follow, item }: Favorite, t: TFunction) =>
  [t(`watchlist.kind_${follow.entityType}`), !item && t('watchlist.unavailable')].filter(Boolean).join(' · ');

const isFavorite = ({ entityType }: FollowRowDto) =>
  entityType === 'movie' || entityType === 'series' || entityType === 'channel';

function favoriteOf(follow: FollowRowDto): Favorite {
  const { label, entityRef, card } = follow;
  const item = card && isFavoriteItem(card) ? card : stubOf(follow);
  const name = item && ('name' in item.data ? nameOf(item.data) : item.data.title);
  const imageUrl = item && ('logoUrl' in item.data ? item.data.logoUrl : item.data.posterUrl);
  // An empty name falls through like a missing one, to the saved label and then to the reference:
  // a channel "list:91" with neither card nor label is called "91".
  return { follow, title: name || label || lastPart(entityRef), imageUrl, item };
}

const nameOf = (data: ChannelDto | SeriesCardDto) => ('tmdbId' in data ? titleNameOf(data) : data.name);

const isFavoriteItem = (item: ShelfItem): item is FavoriteItem =>
  item.type !== 'fixture' && item.type !== 'resume';

/**
 * The kind comes from the row, because a film and a series can have the same number at TMDB. A
 * channel, or a reference without a tmdbId, gives null.
 */
function stubOf({ entityType, entityRef, label }: FollowRowDto): FavoriteItem | null {
  const ref = parseRef(entityRef);
  if (entityType === 'channel' || ref?.type !== 'title' || !('tmdbId' in ref.title)) return null;
  const { tmdbId } = ref.title;
  return worldItem(entityType === 'series' ? 'series' : 'movie', { tmdbId, title: label ?? `${tmdbId}` });
}

/**
 * Without a colon lastIndexOf gives -1, so the slice starts at 0 and the whole reference stays. It
 * stays too when only blanks follow the colon.
 */
const lastPart = (ref: string) => ref.slice(ref.lastIndexOf(':') + 1).trim() || ref;
