import { rmSync } from 'node:fs';
import { mkdir, readdir, rm, stat } from 'node:fs/promises';
import { join } from 'node:path';
import { Failure } from '../failure';
import { newId } from '../ids';
import { preferencesOf } from '../preferences';
import type { Service } from '../service';
import { workersBeside } from './beside';
import { MAX_LIST_BYTES } from './catalog';
import { packedIds } from './catalogFiles';
import { downloadLists } from './download';
import { whenFree } from './library';
import { createListOrder, type ListTicket } from './listOrder';
import { guidesOfLink } from './mailedLink';
import type { PlaylistRow } from './playlists';
import { createQueue } from './queue';
import { tooLarge } from './refusals';
import { createRestList } from './restList';
import { saveBeside } from './saveBeside';
import type { StoreJob } from './store';
import type { BesideJob, BesideReport } from './takeIn';
import { MAX_GUIDE_BYTES } from './xmltv';

const HOUR_MS = 3_600_000;
const CHECK_MS = HOUR_MS / 4;
const AWAY_MS = 60 * 24 * HOUR_MS;
/** The lists of guests who have been away for longer stay as they are, and are taken in anew when they return. */
const IS_HERE = `owner not in (select 'device:' || id from devices where lastSeenAt < ?)`;
/** A list that takes longer, with all its guides, is given up. */
const TAKE_IN_MS = 2 * HOUR_MS;
/** Others wait while one is read. */
const READING_MS = 5 * 60_000;
const RETRY_WRITING_MS = 5000;
/** Providers are asked for their guides by everybody at once, and don't always manage. */
const GUIDE_TRIES = 4;
const GUIDE_REST_MS = 10 * 60_000;
/** Refreshed at once, so that a slow provider doesn't hold up the others, nor all of them somebody's new list. */
const REFRESHED_AT_ONCE = 4;
/** Reading a list in vain that is too large takes more than any other. */
const TOO_LARGE_REST_MS = 6 * HOUR_MS;

type TakeIn = {
  service: Service;
  /** Null once the catalog can be answered from; its guide may still be on its way. */
  list: Promise<void> | null;
  ending: AbortController;
  ticket: ListTicket;
};

/** By playlist. */
const takeIns = new Map<string, TakeIn>();

/** Those of guests who were away at the last look. */
const outdatedOnes = new Set<string>();

/** Whether a list has been left for so long that nobody is shown it before it has been tried anew. */
export const isOutdated = (id: string) => outdatedOnes.has(id);

const tooLargeOnes = createRestList();

/** Whether a list is left alone until somebody asks for it to be taken in. */
export const isResting = ({ now }: Service, id: string) => tooLargeOnes.isResting(id, now());

/** Two large lists at once would take the machine's memory. Guides are long, but need little of it. */
const listsInTurn = createQueue(1, createListOrder());
const guidesInTurn = createQueue();

const workers = workersBeside<BesideJob, BesideReport>('takeInProcess', READING_MS);

/**
 * Takes the playlist in anew. Done when the catalog can be answered from; one that fails keeps what it had
 * and says why in its status.
 */
export function refreshPlaylist(service: Service, id: string, isAwaited = false): Promise<void> {
  const before = takeIns.get(id);
  if (before?.list && !before.ending.signal.aborted) {
    before.ticket.isAwaited ||= isAwaited;
    return before.list;
  }
  before?.ending.abort();
  const ending = new AbortController();
  const takeIn: TakeIn = { service, ending, list: null, ticket: { owner: '', bytes: 0, isAwaited } };
  takeIns.set(id, takeIn);
  const tooLong = setTimeout(() => ending.abort(), TAKE_IN_MS);
  const taken = takeInList(service, id, takeIn);
  takeIn.list = taken.then(() => {
    takeIn.list = null;
    outdatedOnes.delete(id);
  });
  void taken
    .then((guides) => guides && takeInGuides(service, guides, ending.signal))
    .catch(() => {}) // the guide that was there stays
    .finally(() => {
      clearTimeout(tooLong);
      if (takeIns.get(id) === takeIn) takeIns.delete(id);
    });
  return takeIn.list;
}

/** The same for one that has changed: what is under way still asks with its old address and password. */
export function refreshChanged(service: Service, id: string): Promise<void> {
  takeIns.get(id)?.ending.abort(NOT_WANTED);
  return refreshPlaylist(service, id);
}

/** Gives the app what has been found since the playlist was stored, as a new version of its catalog. */
export async function publishFinds(service: Service, id: string): Promise<void> {
  const find = service.db.prepare<[string], PlaylistRow>('select * from playlists where id = ?');
  const ticket = { owner: find.get(id)?.owner ?? '', bytes: MAX_LIST_BYTES, isAwaited: false };
  await listsInTurn(async () => {
    const playlist = find.get(id);
    if (playlist) await runBeside({ type: 'finds', ...storeJob(service, playlist) }, service.closing);
  }, ticket);
  service.onStored?.(id);
}

const storeJob = (service: Service, { id, owner }: PlaylistRow): StoreJob => ({
  dataDir: service.dataDir,
  publicUrl: service.publicUrl,
  playlistId: id,
  now: service.now(),
  locale: preferencesOf(service, owner).locale,
});

const CLEARING: ListTicket = { owner: '', bytes: 0, isAwaited: true };

/**
 * Clears what removed playlists held, and ends those that are being taken in. Guests who are away lose only a sample:
 * what they have saved finds its way by comparing their next list with the one that is stored.
 */
export async function clearRemoved(service: Service): Promise<void> {
  const { db, library, dataDir, now, closing } = service;
  const wantedOnes = db
    .prepare<[number], string>(`select id from playlists where not isSample or ${IS_HERE}`)
    .pluck();
  const kept = () => new Set(wantedOnes.all(now() - AWAY_MS));
  try {
    await null; // what removed them may still be undone with its transaction
    const wanted = kept();
    for (const [id, takeIn] of takeIns)
      if (takeIn.service === service && !wanted.has(id)) takeIn.ending.abort(NOT_WANTED);
    const clearSome = async () => {
      const keptIds = kept();
      const stored = library.prepare<[], string>('select playlistId from catalogs').pluck().all();
      const isLeft = (id: string) => !keptIds.has(id);
      if (!stored.some(isLeft) && !packedIds(dataDir).some(isLeft)) return true;
      const { isCutShort } = await runBeside({ type: 'clear', dataDir, keptIds: [...keptIds] }, closing);
      return !isCutShort;
    };
    let isCleared = false;
    while (!isCleared) isCleared = await listsInTurn(clearSome, CLEARING); // others' lists come between
  } catch {
    // The next start clears what is left.
  }
}

/** Takes every playlist in again after the time that its owner has set, and what was cut off. */
export function keepFresh(service: Service) {
  const { db, library, now, dataDir } = service;
  const hasGuide = library
    .prepare<[string], 0 | 1>('select hasGuide from catalogs where playlistId = ?')
    .pluck();
  const here = db.prepare<[number], PlaylistRow>(`select * from playlists where ${IS_HERE}`);
  const away = db.prepare<[number], string>(`select id from playlists where not (${IS_HERE})`).pluck();
  const isDue = ({ owner, lastSyncAt }: PlaylistRow) => {
    try {
      return now() - (lastSyncAt ?? 0) >= Math.max(1, preferencesOf(service, owner).epgUpdateHours) * HOUR_MS;
    } catch {
      return false; // preferences that can't be read stop only their owner's lists
    }
  };
  const isCutOff = ({ id, status }: PlaylistRow) =>
    status === 'pending' || status === 'syncing' || hasGuide.get(id) !== 1;
  const isWanted = (playlist: PlaylistRow) =>
    (isDue(playlist) || isCutOff(playlist)) && !isResting(service, playlist.id) && !takeIns.has(playlist.id);
  const refreshAll = async () => {
    for (const id of away.all(now() - AWAY_MS)) outdatedOnes.add(id);
    const waiting = here
      .all(now() - AWAY_MS)
      .filter(isWanted)
      .values();
    const refreshNext = async () => {
      for (const { id } of waiting) await refreshPlaylist(service, id);
    };
    await Promise.all(Array.from({ length: REFRESHED_AT_ONCE }, refreshNext));
  };
  const look = () => {
    void clearRemoved(service);
    refreshAll().catch(console.error);
  };
  const timer = setInterval(look, CHECK_MS);
  service.onClose(() => {
    clearInterval(timer);
    for (const takeIn of takeIns.values()) if (takeIn.service === service) takeIn.ending.abort(NOT_WANTED);
  });
  rmSync(join(dataDir, INCOMING), { recursive: true, force: true });
  look();
}

const INCOMING = 'incoming';
/** The service closes, or the list was removed, and may have been added again. */
const NOT_WANTED = 'not wanted';

type Guides = { playlistId: string; urls: string[]; missing: string[] };

/** Returns what guides are to be asked for. Others' lists are fetched meanwhile, and read when it's their turn. */
async function takeInList(service: Service, id: string, { ending, ticket }: TakeIn): Promise<Guides | null> {
  const { db, dataDir } = service;
  const { signal } = ending;
  try {
    const playlist = db
      .prepare<[string], PlaylistRow>(`update playlists set status = 'syncing' where id = ? returning *`)
      .get(id);
    if (!playlist) return null;
    const { facts, report } = await inFolder(dataDir, async (folder) => {
      const facts = await downloadLists(dataDir, playlist, folder, signal, (expiresAt) =>
        db.prepare('update playlists set providerExpiresAt = ? where id = ?').run(expiresAt, id),
      );
      const isXtream = playlist.type === 'xtream';
      Object.assign(ticket, { owner: playlist.owner, bytes: await sizeOf(folder) });
      const report = await listsInTurn(
        () => runBeside({ type: 'list', ...storeJob(service, playlist), isXtream, folder }, signal),
        ticket,
      );
      return { facts, report };
    });
    if (isOutdated(id)) await noteGuide(service, id, 0); // all of it is over
    db.prepare(
      `update playlists set status = 'ready', syncError = null, lastSyncAt = ?, utcOffsetMinutes = ?, containerExtLive = ? where id = ?`,
    ).run(service.now(), facts.utcOffsetMinutes, facts.containerExtLive, id);
    service.onStored?.(id);
    if (report.lacksPart) setTimeout(() => void refreshPlaylist(service, id), HOUR_MS).unref();
    const ownGuide = playlist.epgUrl ? [playlist.epgUrl] : [];
    const named = [...ownGuide, ...facts.guideUrls, ...report.guideUrls];
    const urls = named.length > 0 ? named : guidesOfLink(playlist.url);
    return { playlistId: id, urls, missing: report.missing };
  } catch (error) {
    const messageKey = error instanceof Failure ? error.messageKey : 'errors.playlist_sync_failed';
    if (messageKey === tooLarge().messageKey) tooLargeOnes.rest(id, service.now() + TOO_LARGE_REST_MS);
    if (signal.reason !== NOT_WANTED) noteFailure(service, id, messageKey); // the next start takes it in
    return null;
  }
}

/** What keeps a list from being taken in, like a full disk, can keep this from being written too. */
function noteFailure(service: Service, id: string, messageKey: string) {
  if (!service.db.open) return;
  try {
    service.db
      .prepare(`update playlists set status = 'error', syncError = ? where id = ?`)
      .run(messageKey, id);
  } catch {
    const again = () => takeIns.has(id) || noteFailure(service, id, messageKey);
    setTimeout(again, RETRY_WRITING_MS).unref();
  }
}

async function takeInGuides(service: Service, guides: Guides, signal: AbortSignal, triesLeft = GUIDE_TRIES) {
  const { dataDir, now } = service;
  const { playlistId, urls } = guides;
  let { missing } = guides;
  const failed: string[] = [];
  for (const url of urls) {
    if (missing.length === 0) break;
    await inFolder(dataDir, async (folder) => {
      const file = join(folder, 'guide');
      await saveBeside(url, file, { signal, maxBytes: MAX_GUIDE_BYTES });
      const job = { type: 'guide', dataDir, playlistId, now: now(), file, missing } as const;
      ({ missing } = await guidesInTurn(() => runBeside(job, signal)));
    }).catch(() => failed.push(url)); // the next guide may do better, and the old one stays
    if (signal.aborted) return;
  }
  await noteGuide(service, playlistId, 1);
  if (failed.length === 0 || missing.length === 0 || triesLeft === 1) return;
  await new Promise((resolve) => setTimeout(resolve, GUIDE_REST_MS).unref());
  if (signal.aborted) return;
  await takeInGuides(service, { playlistId, urls: failed, missing }, signal, triesLeft - 1);
}

/** Until it is there, channels have a guide that is on its way. */
const noteGuide = ({ library }: Service, playlistId: string, hasGuide: 0 | 1) =>
  whenFree(library, () =>
    library.prepare('update catalogs set hasGuide = ? where playlistId = ?').run(hasGuide, playlistId),
  );

/** A place for what is on its way, gone when the work is done. */
async function inFolder<Result>(dataDir: string, work: (folder: string) => Promise<Result>): Promise<Result> {
  const folder = join(dataDir, INCOMING, newId());
  await mkdir(folder, { recursive: true });
  return work(folder).finally(() => rm(folder, { recursive: true, force: true }));
}

async function sizeOf(folder: string): Promise<number> {
  const files = await Promise.all((await readdir(folder)).map((name) => stat(join(folder, name))));
  return files.reduce((sum, { size }) => sum + size, 0);
}

async function runBeside(job: BesideJob, signal: AbortSignal) {
  const report = await workers(job, signal);
  if (report.type === 'done') return report;
  throw new Failure(502, 'playlist_sync_failed', report.messageKey);
}
