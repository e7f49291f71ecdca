import type { ShelfDto } from '@/api/contracts/home';
import type { PreferencesDto } from '@/api/contracts/userData';

export type LayoutEntry = NonNullable<PreferencesDto['homeLayout']>[number];

/** The shelves that home can have, in their order, with their names. */
export const DEFAULT_SHELVES: Record<string, string> = {
  sports_now: 'matchday.home_rail_title',
  trending_movies: 'home.shelf_trending_movies',
  trending_series: 'home.shelf_trending_series',
  continue_watching: 'home.shelf_continue',
  live_recent: 'home.shelf_live_recent',
  recently_added: 'home.shelf_recent',
  trakt_watchlist: 'home.shelf_trakt_watchlist',
  my_list: 'home.shelf_my_list',
  my_channels: 'home.shelf_my_channels',
};

/** On a phone, what was begun and the user's channels come first until the shelves are arranged. */
export const AT_HAND: readonly string[] = ['continue_watching', 'live_recent', 'my_channels'];

/**
 * Every shelf once: as the user has arranged them, then those that this device puts first, and the rest. Today's home
 * comes last, since it still has the order that is being given up.
 */
export function layoutRows(
  layout: readonly LayoutEntry[] | null,
  shelves: readonly Pick<ShelfDto, 'id'>[],
  first: readonly string[] = [],
): LayoutEntry[] {
  const hidden = new Map((layout ?? []).map((entry) => [entry.shelfId, entry.hidden]));
  const ids = [...hidden.keys(), ...first, ...Object.keys(DEFAULT_SHELVES), ...shelves.map(({ id }) => id)];
  return [...new Set(ids)].map((shelfId) => ({ shelfId, hidden: hidden.get(shelfId) ?? false }));
}

/** Null at the ends, where it can't move on. */
export function moved<Row>(rows: readonly Row[], index: number, by: -1 | 1): Row[] | null {
  const other = rows[index + by];
  if (other === undefined) return null;
  return rows.with(index, other).with(index + by, rows[index]!);
}
