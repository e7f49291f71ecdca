/*
 * Brings what a person did at Trakt into the data kept here. `receive` compares the activity times
 * there with those of the last sync, reads just the lists that moved, and hands them to
 * `takeMarks` and `takePlaces`. Every step asks over the network or lets others in between, so the
 * account is looked up again before anything is written.
 */
import { setImmediate as others } from 'node:timers/promises';
import { tmdbRef } from '../../src/api/contracts/refs';
import { findTitle } from '../library/reading';
import { addToHistory } from '../person/history';
import { savePlace } from '../person/progress';
import { markWatched } from '../person/watched';
import { portionsOf } from '../portions';
import { preferencesOf } from '../preferences';
import type { Owner, Service } from '../service';
import { titleOf } from '../titles/titles';
import { askAs, needAccount } from './account';
import { traktOf } from './askTrakt';
import { activitiesOf, episodeMarks, filmMarks, type Mark, type Place, placesOf } from './entries';
import { saveWatchlist } from './watchlist';

const PAGE_SIZE = 100;
/** Thousands of episodes must not keep everybody waiting. */
const MARKS_AT_ONCE = 25;
/** A place that Trakt has from here comes back rounded. */
const SAME_PLACE_SHARE = 0.01;

type Received = { activities: Record<string, string>; watchedImported: number; progressImported: number };

/** Takes in what has changed there since the last time, and what it was that is new here. */
export async function receive(service: Service, owner: Owner): Promise<Received> {
  // The new times are only returned. The caller stores them once all of this has succeeded, so
  // after a failure the same lists are read again.
  const { activities: known } = needAccount(service, owner);
  const answer = await askAs(service, owner, '/sync/last_activities');
  const activities = activitiesOf(answer.body);
  if (!activities) throw traktOf(service).trouble(answer);
  // A name that Trakt doesn't mention counts as changed: better to read a list for nothing than to
  // miss it.
  const hasChanged = (...names: string[]) =>
    names.some((name) => activities[name] === undefined || activities[name] !== known[name]);
  const listOf = (path: string) => readList(service, owner, path);

  if (hasChanged('watchlist/updated_at')) {
    const [movies, shows] = [
      await listOf('/sync/watchlist/movies/rank/asc'),
      await listOf('/sync/watchlist/shows/rank/asc'),
    ];
    needAccount(service, owner); // nothing is left of a link that ends meanwhile
    saveWatchlist(service, owner, [...movies, ...shows]);
  }
  // Films and episodes have times of their own, so a new film doesn't cause all the shows to be
  // read.
  const marks = [
    ...(hasChanged('movies/watched_at') ? (await listOf('/sync/watched/movies')).flatMap(filmMarks) : []),
    ...(hasChanged('episodes/watched_at')
      ? (await listOf('/sync/watched/shows?extended=progress&specials=true')).flatMap(episodeMarks)
      : []),
  ];
  const places = hasChanged('movies/paused_at', 'episodes/paused_at')
    ? [...(await listOf('/sync/playback/movies')), ...(await listOf('/sync/playback/episodes'))]
    : [];
  // Marks go first, because `takePlaces` looks into the history to see what has been finished
  // since it was paused.
  const watchedImported = await takeMarks(service, owner, marks);
  const progressImported = await takePlaces(service, owner, places.flatMap(placesOf));
  return { activities, watchedImported, progressImported };
}

async function readList(service: Service, owner: Owner, path: string): Promise<unknown[]> {
  const entries: unknown[] = [];
  for (let page = 1; ; page++) {
    // The path for shows has a query already, so the page is joined to it with `&`.
    const query = `${path.includes('?') ? '&' : '?'}page=${page}&limit=${PAGE_SIZE}`;
    const answer = await askAs(service, owner, path + query);
    const { body, headers } = answer;
    if (!Array.isArray(body)) throw traktOf(service).trouble(answer);
    entries.push(...body);
    const pages = Number(headers.get('x-pagination-page-count'));
    // Without a readable page count the comparison is false and the first page is taken for the
    // whole. An empty page ends the list too, whatever the count says.
    if (body.length === 0 || !(page < pages)) return entries;
  }
}

/** What was marked there is marked here, once: whoever takes a mark away here doesn't get it back. */
async function takeMarks(service: Service, owner: Owner, marks: readonly Mark[]): Promise<number> {
  const { db } = service;
  const note = db.prepare(
    `insert into traktMarks (owner, ref, state) values (?, ?, 'both')
     on conflict do update set state = 'both' where state = 'add'`,
  );
  const isMarked = db.prepare('select 1 from watched where owner = ? and ref = ?');
  let taken = 0;
  const take = db.transaction((portion: readonly Mark[]) => {
    // Checked within the transaction, for the link may have ended between two portions.
    needAccount(service, owner);
    for (const { kind, ref, watchedAt, ...elsewhere } of portion) {
      // No change means that the ref is noted as `both` or `remove`: it was taken in before, or
      // its removal is still to be told. The second check spares a mark that exists here already a
      // second entry in the history, though it is now noted as `both`.
      if (note.run(owner, ref).changes === 0 || isMarked.get(owner, ref)) continue;
      markWatched(service, owner, ref, watchedAt);
      addToHistory(service, owner, { kind, ref, watchedAt }, elsewhere);
      taken += 1;
    }
  });
  for (const portion of portionsOf(marks, MARKS_AT_ONCE)) {
    take(portion);
    // Lets waiting requests run before the next portion.
    await others();
  }
  return taken;
}

async function takePlaces(service: Service, owner: Owner, places: readonly Place[]): Promise<number> {
  const find = service.db.prepare<
    [string, string],
    { positionSec: number; durationSec: number; updatedAt: number }
  >('select positionSec, durationSec, updatedAt from progress where owner = ? and ref = ?');
  const isSeenSince = service.db.prepare(
    'select 1 from history where owner = ? and ref = ? and watchedAt >= ?',
  );
  let taken = 0;
  for (const { kind, ref, tmdbId, share, pausedAt } of places) {
    const known = find.get(owner, ref);
    // Whatever happened here at the same time or later wins, be it a newer place or a finished
    // viewing.
    if ((known && known.updatedAt >= pausedAt) || isSeenSince.get(owner, ref, pausedAt)) continue;
    const durationSec = known?.durationSec || (await lengthOf(service, owner, kind, tmdbId));
    if (!durationSec) continue; // it tells only how much of it was seen
    const positionSec = share * durationSec;
    // Without a known place the distance is infinite, so it is always taken. With 3000 of 6000
    // seconds known, 50.4 percent gives 3024: that is 24 away, within the 60 allowed, and is
    // skipped.
    const moved = Math.abs(positionSec - (known?.positionSec ?? Number.NEGATIVE_INFINITY));
    if (moved <= durationSec * SAME_PLACE_SHARE) continue;
    needAccount(service, owner);
    if (savePlace(service, owner, ref, { kind, positionSec, durationSec, updatedAt: pausedAt })) taken += 1;
  }
  return taken;
}

async function lengthOf(service: Service, owner: Owner, kind: Place['kind'], tmdbId: number) {
  const titleKind = kind === 'movie' ? 'movie' : 'series';
  const listed = kind === 'movie' && findTitle(service, owner, 'movie', tmdbRef(tmdbId))?.runtime;
  const asking = { owner, locale: preferencesOf(service, owner).locale };
  // Asked for only when the library has no runtime for the film. For episodes it is the runtime
  // given for the whole series.
  const minutes =
    listed ||
    (await titleOf(service, asking, titleKind, tmdbId).then(
      ({ runtime }) => runtime,
      () => null, // nobody knows
    ));
  // Minutes become seconds; a missing runtime or 0 passes through, and the caller skips the place.
  return minutes && minutes * 60;
}
