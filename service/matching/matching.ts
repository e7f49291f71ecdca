import { parseRef } from '../../src/api/contracts/refs';
import {
  type Answer,
  answersBefore,
  hasNews,
  localeOfCatalog,
  MOST_MS,
  newestWanted,
  type Question,
  saveAnswers,
  type WantedTitle,
  wantedItem,
  wantedLocale,
} from '../library/finds';
import { whenFree } from '../library/library';
import type { PlaylistRow } from '../library/playlists';
import { publishFinds } from '../library/refresh';
import { moveToNamesNow, savedWithoutId } from '../person/namesNow';
import { portionsOf } from '../portions';
import { preferencesOf } from '../preferences';
import type { Service } from '../service';
import { askTmdb } from '../titles/tmdb';
import { findTitle } from './findTitle';

/** Asked about at once: nearly as many as TMDB allows in a second, and too few for anybody to notice. */
const PORTION = 4;
const CHECK_MS = 1000;
/** After a trouble, and to look for what has been left. */
const REST_MS = 15 * 60_000;
/** By then the first screens are filled. The app loads the whole catalog anew for each version. */
const FIRST_NEWS_MS = 3 * 60_000;

type Run = { portions: Iterator<WantedTitle[]>; newsAt: number };

/**
 * Finds out which films and series the entries of lists are, so that they get posters and facts, and all
 * copies of a title are one. Lists take turns. What is still to be asked stands in the library, so a restart
 * goes on.
 */
export function keepMatching(service: Service) {
  const { db, library, now } = service;
  const runs = new Map<string, Run>();
  let isAtWork = false;
  let nextLookAt = 0;

  async function take(playlist: PlaylistRow) {
    const { id, owner, isSample } = playlist;
    await moveToNamesNow(service, playlist);
    const locale = localeOfCatalog(library, id);
    if (isSample || !locale || !service.sources.titles) return;
    // Another language has other questions. Stored anew, the list comes here again.
    if (locale !== wantedLocale(library, id, preferencesOf(service, owner).locale))
      return publishFinds(service, id);
    const newsAt = runs.get(id)?.newsAt ?? now() + FIRST_NEWS_MS;
    runs.set(id, { portions: wantedPortions(service, playlist), newsAt });
    await work();
  }

  async function work() {
    if (isAtWork) return;
    isAtWork = true;
    try {
      while (runs.size > 0) {
        for (const [id, run] of runs) {
          const { value: titles, done } = run.portions.next();
          if (done) runs.delete(id);
          else if (!(await askAbout(service, id, titles))) return;
          await new Promise(setImmediate); // what is known already is no wait
          if (!done && now() < run.newsAt) continue;
          run.newsAt = Number.POSITIVE_INFINITY;
          if (hasNews(library, id)) publishFinds(service, id).catch(atNextLook);
        }
      }
    } finally {
      isAtWork = false;
    }
  }

  async function look() {
    const playlists = db.prepare<[], PlaylistRow>('select * from playlists').all();
    for (const playlist of playlists) take(playlist).catch(atNextLook);
    const isTooOld = library.prepare('select 1 from finds where at < ?').pluck();
    if (!isTooOld.get(now() - MOST_MS)) return;
    const before = now() - MOST_MS;
    for (const { id, isSample } of playlists) if (!isSample) await publishFinds(service, id);
    await whenFree(library, () => library.prepare('delete from finds where at < ?').run(before));
  }

  service.onStored = (id) => {
    const playlist = db.prepare<[string], PlaylistRow>('select * from playlists where id = ?').get(id);
    if (playlist) take(playlist).catch(atNextLook);
  };
  const timer = setInterval(() => {
    if (now() < nextLookAt) return;
    nextLookAt = now() + REST_MS;
    look().catch(atNextLook);
  }, CHECK_MS);
  service.onClose(() => clearInterval(timer));
}

/** A full disk, for one, keeps things from being written for a while. */
const atNextLook = () => {};

/** First what its owner has begun or saved, then what came last. */
function* wantedPortions(service: Service, playlist: PlaylistRow): Generator<WantedTitle[], undefined> {
  const { library } = service;
  const saved = savedWithoutId(service, playlist).flatMap(({ ref }) => itemOf(ref) ?? []);
  const first = [...new Set(saved)].flatMap((itemId) => wantedItem(library, itemId) ?? []);
  yield* portionsOf(first, PORTION);
  for (;;) {
    const newest = newestWanted(library, playlist.id, PORTION);
    if (newest.length === 0) return;
    yield newest;
  }
}

function itemOf(ref: string): string | null {
  const parsed = parseRef(ref);
  if (!parsed || parsed.type === 'channel') return null;
  const title = parsed.type === 'title' ? parsed.title : parsed.series;
  return 'itemId' in title ? title.itemId : null;
}

/** False when there is no use in going on for now. */
async function askAbout(service: Service, playlistId: string, titles: WantedTitle[]): Promise<boolean> {
  const { library, now } = service;
  const locale = localeOfCatalog(library, playlistId);
  if (!locale) return true; // removed meanwhile
  const answerBefore = answersBefore(library, { locale, now: now() });
  const answers = await Promise.all(
    [...new Set(titles.map(({ wanted }) => wanted))].map(async (question): Promise<Answer> => {
      const before = answerBefore(question);
      if (before.isFresh) return { question, found: before.found, isKnown: true };
      const parsed: Question = JSON.parse(question);
      // What it was found to be it stays, whatever else has that name by now.
      const tmdbId = parsed.tmdbId ?? before.found?.tmdbId ?? null;
      const found = await findTitle(service, { ...parsed, tmdbId }, locale).catch(() => undefined);
      return { question, found };
    }),
  );
  const answered = answers.filter(({ found }) => found !== undefined);
  // A question that is never answered must not keep all others waiting.
  const isThere = answered.length === answers.length || (await isAnswering(service));
  const settled = isThere ? answers : answered;
  await whenFree(library, () => saveAnswers(library, { playlistId, locale, now: now(), titles }, settled));
  return isThere;
}

const isAnswering = (service: Service) =>
  askTmdb(service, '/authentication', 'en', { isUrgent: false }).then(
    (answer) => answer !== null,
    () => false,
  );
