import { fork } from 'node:child_process';
import { fileURLToPath } from 'node:url';
import { preferencesOf } from '../preferences';
import type { Service } from '../service';
import type { PlaylistRow } from './playlists';
import { unseal } from './secrets';
import type { ClearJob, TakeInJob, TakeInReport } from './takeIn';

const HOUR_MS = 3_600_000;

const running = new Map<string, Promise<void>>();

/**
 * Takes the playlist in anew, beside the service. One that fails keeps what it had. Done when the catalog
 * can be answered from; its guide may still be on its way.
 */
export function refreshPlaylist(service: Service, id: string): Promise<void> {
  const refresh = running.get(id) ?? inTurn(() => takeIn(service, id)).finally(() => running.delete(id));
  running.set(id, refresh);
  return refresh;
}

/** Clears what removed playlists held. */
export function clearRemoved(service: Service) {
  const { db, library, dataDir } = service;
  void inTurn(async () => {
    if (!db.open) return;
    const kept = new Set(db.prepare<[], string>('select id from playlists').pluck().all());
    const stored = library.prepare<[], string>('select playlistId from catalogs').pluck().all();
    const removedIds = stored.filter((id) => !kept.has(id));
    if (removedIds.length > 0) await runBeside(service, { dataDir, removedIds });
  });
}

/** Takes every playlist in again after the time that its owner has set, and at the start what was cut off. */
export function keepFresh(service: Service) {
  const { db, library, now } = service;
  const hasGuide = library
    .prepare<[string], 0 | 1>('select hasGuide from catalogs where playlistId = ?')
    .pluck();
  const isDue = ({ owner, lastSyncAt }: PlaylistRow) =>
    now() - (lastSyncAt ?? 0) >= Math.max(1, preferencesOf(service, owner).epgUpdateHours) * HOUR_MS;
  const isCutOff = ({ id, status }: PlaylistRow) =>
    status === 'pending' || status === 'syncing' || hasGuide.get(id) === 0;
  const refreshAll = async (isWanted: (playlist: PlaylistRow) => boolean) => {
    const playlists = db.prepare<[], PlaylistRow>('select * from playlists').all();
    // One after another, so that somebody's new list never waits for all of them.
    for (const { id } of playlists.filter(isWanted)) await refreshPlaylist(service, id);
  };
  const timer = setInterval(() => refreshAll(isDue), HOUR_MS / 4);
  service.onClose(() => clearInterval(timer));
  clearRemoved(service);
  void refreshAll((playlist) => isDue(playlist) || isCutOff(playlist));
}

/** One at a time: two large lists at once would take the machine's memory. */
let lastJob: Promise<unknown> = Promise.resolve();

function inTurn(job: () => Promise<void>): Promise<void> {
  const done = lastJob.then(job);
  lastJob = done.catch(() => {});
  return done;
}

async function takeIn(service: Service, id: string): Promise<void> {
  const { db, dataDir, publicUrl, now } = service;
  if (!db.open) return;
  const playlist = db
    .prepare<[string], PlaylistRow>(`update playlists set status = 'syncing' where id = ? returning *`)
    .get(id);
  if (!playlist) return;
  const report = await runBeside(service, {
    dataDir,
    publicUrl,
    now: now(),
    playlistId: id,
    type: playlist.type === 'xtream' ? 'xtream' : 'm3u',
    url: playlist.url,
    username: playlist.username ?? '',
    password: playlist.password ? unseal(dataDir, playlist.password) : '',
    epgUrl: playlist.epgUrl,
  });
  if (!db.open) return;
  if (report.type === 'failed') {
    db.prepare(`update playlists set status = 'error', syncError = ? where id = ?`).run(
      report.messageKey,
      id,
    );
    return;
  }
  const { expiresAt, utcOffsetMinutes } = report.account;
  const { changes } = db
    .prepare(
      `update playlists set status = 'ready', syncError = null, lastSyncAt = ?, providerExpiresAt = ?, utcOffsetMinutes = ? where id = ?`,
    )
    .run(now(), expiresAt, utcOffsetMinutes, id);
  if (changes === 0) clearRemoved(service); // it was removed while it was taken in
}

/** The first that the process says, or that it ended without a word. */
function runBeside(service: Service, job: TakeInJob | ClearJob): Promise<TakeInReport> {
  const beside = fork(fileURLToPath(new URL('./takeInProcess.ts', import.meta.url)), {
    execArgv: ['--import', 'tsx'],
  });
  service.onClose(() => beside.kill());
  beside.send(job);
  return new Promise((resolve) => {
    beside.once('message', (report: TakeInReport) => resolve(report));
    beside.once('disconnect', () => resolve({ type: 'failed', messageKey: 'errors.playlist_sync_failed' }));
  });
}
