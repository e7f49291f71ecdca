import type { HomeRes, ShelfDto, ShelfItem } from '../../src/api/contracts/home';
import { playlistIdsOf } from '../library/playlists';
import { cardsByTmdb, recentlyAdded } from '../library/reading';
import { preferencesOf } from '../preferences';
import type { Owner, Routes, Service } from '../service';
import { teamDetail, todaysFixtures } from '../world/sports';
import { trending } from '../world/titles';
import { traktWatchlist } from '../world/trakt';
import { cardOfFollow, followsOf } from './follows';
import { resumeEntries } from './progress';

const SHELF_SIZE = 24;

export const routes: Routes = (app, service) => {
  app.get('/home', ({ owner }): HomeRes => {
    const { homeLayout, adultMode } = preferencesOf(service, owner);
    const places = new Map(homeLayout?.map(({ shelfId }, i) => [shelfId, i]));
    const hidden = new Set(homeLayout?.filter((entry) => entry.hidden).map(({ shelfId }) => shelfId));
    const isShown = ({ data }: ShelfItem) => adultMode !== 'hidden' || !('adult' in data && data.adult);
    const shelves = SHELVES.filter(({ id }) => !hidden.has(id))
      // The user's order first; what is new since then keeps its place at the end.
      .sort((a, b) => (places.get(a.id) ?? places.size) - (places.get(b.id) ?? places.size))
      .map(({ id, titleKey, layout, fill }) => ({
        id,
        titleKey,
        layout,
        ttlSec: 60,
        items: fill(service, owner).filter(isShown).slice(0, SHELF_SIZE),
      }));
    return { shelves: shelves.filter(({ items }) => items.length > 0) };
  });
};

type Shelf = Pick<ShelfDto, 'id' | 'titleKey' | 'layout'> & {
  fill: (service: Service, owner: Owner) => ShelfItem[];
};

const resumed =
  (live: boolean): Shelf['fill'] =>
  (service, owner) =>
    resumeEntries(service, owner)
      .filter(({ kind }) => (kind === 'live') === live)
      .map((data) => ({ type: 'resume', data }));

const followed =
  (types: readonly string[]): Shelf['fill'] =>
  (service, owner) =>
    followsOf(service, owner)
      .filter(({ entityType }) => types.includes(entityType))
      .flatMap((follow) => cardOfFollow(service, owner, follow) ?? []);

const popular =
  (kind: 'movie' | 'series'): Shelf['fill'] =>
  (service, owner) => {
    const playlistIds = playlistIdsOf(service, owner);
    return trending(service, kind, SHELF_SIZE).map((title) => {
      const copies = cardsByTmdb(service, playlistIds, kind, title.tmdbId);
      const data = { ...title, inPlaylist: copies.length > 0 };
      return kind === 'movie' ? { type: 'tmdbMovie', data } : { type: 'tmdbSeries', data };
    });
  };

/** Today's matches, those of the user's teams and leagues first. */
const matchDay: Shelf['fill'] = (service, owner) => {
  const followed = new Set(
    followsOf(service, owner).flatMap(({ entityType, entityRef }) =>
      entityType === 'team' ? (teamDetail(service, entityRef)?.name ?? []) : entityRef,
    ),
  );
  const isFollowed = ({ data }: ShelfItem) =>
    'homeTeam' in data &&
    [data.homeTeam, data.awayTeam, data.leagueId ?? ''].some((name) => followed.has(name));
  const fixtures = todaysFixtures(service);
  return [...fixtures.filter(isFollowed), ...fixtures.filter((fixture) => !isFollowed(fixture))];
};

/** In the order in which they are shown until the user arranges them. */
const SHELVES: readonly Shelf[] = [
  { id: 'sports_now', titleKey: 'matchday.home_rail_title', layout: 'fixture', fill: matchDay },
  { id: 'trending_movies', titleKey: 'home.shelf_trending_movies', layout: 'poster', fill: popular('movie') },
  {
    id: 'trending_series',
    titleKey: 'home.shelf_trending_series',
    layout: 'poster',
    fill: popular('series'),
  },
  { id: 'continue_watching', titleKey: 'home.shelf_continue', layout: 'landscape', fill: resumed(false) },
  { id: 'live_recent', titleKey: 'home.shelf_live_recent', layout: 'landscape', fill: resumed(true) },
  {
    id: 'recently_added',
    titleKey: 'home.shelf_recent',
    layout: 'poster',
    // The list that came last is the newest thing in the library.
    fill: (service, owner) => recentlyAdded(service, playlistIdsOf(service, owner).toReversed(), SHELF_SIZE),
  },
  {
    id: 'trakt_watchlist',
    titleKey: 'home.shelf_trakt_watchlist',
    layout: 'poster',
    fill: (service, owner) => traktWatchlist(service, owner).items.flatMap(({ card }) => card ?? []),
  },
  { id: 'my_list', titleKey: 'home.shelf_my_list', layout: 'poster', fill: followed(['movie', 'series']) },
  { id: 'my_channels', titleKey: 'home.shelf_my_channels', layout: 'channel', fill: followed(['channel']) },
];
