/*
 * Puts the home screen together: it takes the shelves that the user hasn't hidden, in the user's
 * order, fills them side by side and drops the empty ones. Each shelf brings its own function that
 * finds its cards, and null stands for a row with nothing to show. Where the cards come from a
 * generator, they are made one at a time while the route reads, which stops once the shelf is
 * full.
 */
import type { HomeRes, ShelfDto, ShelfItem } from '../../src/api/contracts/home';
import { followedId } from '../../src/api/contracts/refs';
import type { FixtureCardDto } from '../../src/api/contracts/sports';
import type { TitleKind } from '../../src/api/contracts/titles';
import type { FollowTarget } from '../../src/api/contracts/userData';
import { readAtOnce } from '../db';
import { recentlyAdded } from '../library/reading';
import { localeOf, preferencesOf } from '../preferences';
import type { Owner, Routes, Service } from '../service';
import { fixturesOf } from '../sports/sports';
import { type Asking, trendingTitles } from '../titles/titles';
import { traktWatchlist } from '../trakt/trakt';
import { cardOfFollow, followsOf } from './follows';
import { channelRows, type ProgressRow, resumeEntry, seriesOf, titleRows } from './progress';

/**
 * The most cards that a shelf shows; nulls and hidden adult cards don't count towards it.
 */
const SHELF_SIZE = 24;

export const routes: Routes = (app, service) => {
  app.get('/home', async ({ owner, query }): Promise<HomeRes> => {
    const asking = { owner, locale: localeOf(query) };
    const { homeLayout, adultMode } = preferencesOf(service, owner);
    // With two shelves arranged, these get places 0 and 1 and every other one sorts as 2, so the
    // stable sort leaves the others as they stand in SHELVES. Without a layout all are equal and
    // nothing moves.
    const places = new Map(homeLayout?.map(({ shelfId }, i) => [shelfId, i]));
    const hidden = new Set(homeLayout?.filter((entry) => entry.hidden).map(({ shelfId }) => shelfId));
    // Not every kind of card has an adult field, hence the test for its presence first.
    const isShown = ({ data }: ShelfItem) => adultMode !== 'hidden' || !('adult' in data && data.adult);
    // The user's order first; what is new since then keeps its place at the end.
    const wanted = SHELVES.filter(({ id }) => !hidden.has(id)).sort(
      (a, b) => (places.get(a.id) ?? places.size) - (places.get(b.id) ?? places.size),
    );
    // The results keep the order of the wanted shelves, whichever is filled first.
    const shelves = await Promise.all(
      wanted.map(async ({ id, titleKey, layout, fill }) => {
        // A source in trouble leaves its own shelf out, and no other.
        const items = await fill(service, asking)
          .then((found) => readAtOnce(service, () => firstOf(found, isShown)))
          .catch(() => []);
        return { id, titleKey, layout, ttlSec: 60, items };
      }),
    );
    return { shelves: shelves.filter(({ items }) => items.length > 0) };
  });
};

/** Somebody may follow thousands, and no more is read of them than is shown. */
function firstOf(items: Iterable<ShelfItem | null>, isShown: (item: ShelfItem) => boolean): ShelfItem[] {
  const shown: ShelfItem[] = [];
  // Leaving the loop ends a generator too, so no card is built beyond the last one shown.
  for (const item of items) {
    if (item && isShown(item)) shown.push(item);
    if (shown.length === SHELF_SIZE) break;
  }
  return shown;
}

type Shelf = Pick<ShelfDto, 'id' | 'titleKey' | 'layout'> & {
  /**
   * Has to report trouble as a rejected promise: an error thrown directly would bypass the catch
   * in the route and fail the whole screen.
   */
  fill: (service: Service, asking: Asking) => Promise<Iterable<ShelfItem | null>>;
};

function* cards<Row>(rows: Iterable<Row>, cardOf: (row: Row) => ShelfItem | null) {
  for (const row of rows) yield cardOf(row);
}

const resumed =
  (rowsOf: (service: Service, owner: Owner) => Iterable<ProgressRow>): Shelf['fill'] =>
  async (service, { owner }) =>
    cards(rowsOf(service, owner), (row) => {
      const data = resumeEntry(service, owner, row);
      return data && { type: 'resume', data };
    });

/** A series stands on the shelf once, with the episode to go on with. */
function* oneOfEachSeries(service: Service, owner: Owner) {
  // The first row of a series wins, so the order of titleRows decides which episode stands for it.
  const seen = new Set<string>();
  for (const row of titleRows(service, owner)) {
    if (!seen.has(seriesOf(row.ref))) yield row;
    seen.add(seriesOf(row.ref));
  }
}

const followed =
  (...types: FollowTarget['entityType'][]): Shelf['fill'] =>
  async (service, asking) =>
    cards(followsOf(service, asking.owner, types), (follow) => cardOfFollow(service, asking, follow));

const popular =
  (kind: TitleKind): Shelf['fill'] =>
  async (service, asking) =>
    (await trendingTitles(service, asking, kind, SHELF_SIZE)).map((data) =>
      kind === 'movie' ? { type: 'tmdbMovie', data } : { type: 'tmdbSeries', data },
    );

/** What is on, what comes next, then what is over, the latest first; and before all those that are followed. */
const matchDay: Shelf['fill'] = async (service, { owner }) => {
  // The day is the UTC one by the service's clock: at 01:00 in a zone two hours ahead, it is still
  // the day before.
  const date = new Date(service.now()).toISOString().slice(0, 10);
  const fixtures = await fixturesOf(service, owner, { date });
  // A fixture in any other state is left out.
  const inOrder = [
    ...fixtures.filter(({ state }) => state === 'LIVE' || state === 'HT'),
    ...fixtures.filter(({ state }) => state === 'NS'),
    ...fixtures.filter(({ state }) => state === 'FT').reverse(),
  ];
  // Teams are matched by name, because that is what a fixture card carries; the follow's ref
  // stands in when it has no label. Leagues are matched by id.
  const followed = new Set(
    followsOf(service, owner, ['team', 'league']).map(({ entityType, entityRef, label }) =>
      entityType === 'team' ? (label ?? entityRef) : followedId(entityRef),
    ),
  );
  const isFollowed = ({ homeTeam, awayTeam, leagueId }: FixtureCardDto) =>
    [homeTeam, awayTeam, leagueId ?? ''].some((name) => followed.has(name));
  // Both halves keep the order from above, so a followed match that is over still comes before one
  // that is live but not followed.
  return [...inOrder.filter(isFollowed), ...inOrder.filter((fixture) => !isFollowed(fixture))].map(
    (data) => ({ type: 'fixture', data }),
  );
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
  {
    id: 'continue_watching',
    titleKey: 'home.shelf_continue',
    layout: 'landscape',
    fill: resumed(oneOfEachSeries),
  },
  { id: 'live_recent', titleKey: 'home.shelf_live_recent', layout: 'landscape', fill: resumed(channelRows) },
  {
    id: 'recently_added',
    titleKey: 'home.shelf_recent',
    layout: 'poster',
    fill: async (service, { owner }) => recentlyAdded(service, owner, SHELF_SIZE),
  },
  {
    id: 'trakt_watchlist',
    titleKey: 'home.shelf_trakt_watchlist',
    layout: 'poster',
    // An entry needs both a copy to play and a card; an empty array makes flatMap drop the others.
    fill: async (service, { owner }) =>
      traktWatchlist(service, owner).items.flatMap(({ playable, card }) => (playable && card ? card : [])),
  },
  { id: 'my_list', titleKey: 'home.shelf_my_list', layout: 'poster', fill: followed('movie', 'series') },
  { id: 'my_channels', titleKey: 'home.shelf_my_channels', layout: 'channel', fill: followed('channel') },
];
