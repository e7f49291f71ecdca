import { fork } from 'node:child_process';
import { fileURLToPath } from 'node:url';
import type { z } from 'zod';
import type { PlaylistCreateReq, PlaylistDto, StreamAccess } from '../../src/api/contracts/playlists';
import { Failure } from '../failure';
import { newId } from '../ids';
import type { Owner, Service } from '../service';
import { seal, unseal } from './secrets';
import { removeFiles } from './store';
import type { TakeInJob, TakeInReport } from './takeIn';

const MAX_PLAYLISTS = 20;

export type PlaylistRow = {
  id: string;
  owner: Owner;
  name: string;
  type: PlaylistDto['type'];
  url: string;
  username: string | null;
  password: string | null;
  epgUrl: string | null;
  status: PlaylistDto['status'];
  syncError: string | null;
  lastSyncAt: number | null;
  providerExpiresAt: number | null;
  utcOffsetMinutes: number;
  createdAt: number;
};

type CatalogRow = { version: string; channels: number; movies: number; series: number; hasGuide: 0 | 1 };

export const playlistsOf = ({ db }: Service, owner: Owner) =>
  db
    .prepare<[string], PlaylistRow>('select * from playlists where owner = ? order by createdAt, id')
    .all(owner);

export const playlistIdsOf = (service: Service, owner: Owner) =>
  playlistsOf(service, owner).map(({ id }) => id);

/** Somebody else's playlist looks like none at all. */
export function ownPlaylist({ db }: Service, owner: Owner, id: string): PlaylistRow {
  const row = db
    .prepare<[string, string], PlaylistRow>('select * from playlists where id = ? and owner = ?')
    .get(id, owner);
  if (!row) throw new Failure(404, 'not_found', 'errors.not_found');
  return row;
}

export const catalogRow = ({ library }: Service, playlistId: string) =>
  library.prepare<[string], CatalogRow>('select * from catalogs where playlistId = ?').get(playlistId);

export function describePlaylist(service: Service, playlist: PlaylistRow): PlaylistDto {
  const catalog = catalogRow(service, playlist.id);
  const iso = (ms: number | null) => (ms === null ? null : new Date(ms).toISOString());
  const { channels = 0, movies = 0, series = 0 } = catalog ?? {};
  return {
    id: playlist.id,
    name: playlist.name,
    type: playlist.type,
    status: playlist.status,
    syncError: playlist.syncError,
    lastSyncAt: iso(playlist.lastSyncAt),
    counts: { channels, movies, series },
    contentHash: catalog?.version ?? null,
    providerExpiresAt: iso(playlist.providerExpiresAt),
    createdAt: new Date(playlist.createdAt).toISOString(),
  };
}

/** The one answer that holds an account's password. */
export function streamAccessOf({ dataDir }: Service, playlist: PlaylistRow): StreamAccess {
  if (playlist.type !== 'xtream') return { playlistId: playlist.id, kind: 'direct', containerExtLive: 'ts' };
  return {
    playlistId: playlist.id,
    kind: 'xtream',
    base: playlist.url,
    username: playlist.username ?? '',
    password: playlist.password ? unseal(dataDir, playlist.password) : '',
    containerExtLive: 'ts',
    timeshiftUtcOffsetMinutes: playlist.utcOffsetMinutes,
  };
}

export function createPlaylist(
  service: Service,
  owner: Owner,
  request: z.infer<typeof PlaylistCreateReq>,
): string {
  const { name, type, url, username, password, epgUrl = null } = request;
  if (type === 'stalker') throw new Failure(422, 'playlist_missing_mac', 'errors.playlist_missing_mac');
  if (type === 'xtream' && !(username && password)) {
    throw new Failure(422, 'playlist_missing_credentials', 'errors.playlist_missing_credentials');
  }
  if (playlistsOf(service, owner).length >= MAX_PLAYLISTS) {
    throw new Failure(409, 'playlist_limit_reached', 'errors.playlist_limit_reached');
  }
  const id = newId();
  service.db
    .prepare(
      `insert into playlists (id, owner, name, type, url, username, password, epgUrl, createdAt) values (?, ?, ?, ?, ?, ?, ?, ?, ?)`,
    )
    .run(
      id,
      owner,
      name,
      type,
      url,
      username ?? null,
      password ? seal(service.dataDir, password) : null,
      epgUrl,
      service.now(),
    );
  void refreshPlaylist(service, id);
  return id;
}

export function removePlaylist(service: Service, id: string) {
  service.db.prepare('delete from playlists where id = ?').run(id);
  service.library.transaction(() => {
    for (const table of ['catalogs', 'items', 'adultCategories', 'episodes', 'programmes', 'art']) {
      service.library.prepare(`delete from ${table} where playlistId = ?`).run(id);
    }
  })();
  removeFiles(service.dataDir, id);
}

/** Done when the catalog can be answered from; its guide may still be on its way. */
const running = new Map<string, Promise<void>>();

/** Waits for a list that is being taken in for the first time, and says why if that failed. */
export async function waitForCatalog(service: Service, playlist: PlaylistRow): Promise<CatalogRow> {
  if (!catalogRow(service, playlist.id))
    await (running.get(playlist.id) ?? refreshPlaylist(service, playlist.id));
  const catalog = catalogRow(service, playlist.id);
  if (catalog) return catalog;
  const { syncError } = ownPlaylist(service, playlist.owner, playlist.id);
  throw new Failure(
    502,
    'playlist_sync_failed',
    (syncError ?? 'errors.playlist_sync_failed') as `errors.${string}`,
  );
}

/** Takes the playlist in anew, beside the service. One that fails keeps what it had. */
export function refreshPlaylist(service: Service, id: string): Promise<void> {
  const refresh =
    running.get(id) ?? queued(() => takeInBeside(service, id)).finally(() => running.delete(id));
  running.set(id, refresh);
  return refresh;
}

/** One at a time: two large lists at once would take the machine's memory. */
let lastJob: Promise<unknown> = Promise.resolve();

function queued(job: () => Promise<void>): Promise<void> {
  const done = lastJob.then(job);
  lastJob = done.catch(() => {});
  return done;
}

function takeInBeside(service: Service, id: string): Promise<void> {
  const { db, dataDir, now } = service;
  const playlist = db
    .prepare<[string], PlaylistRow>(`update playlists set status = 'syncing' where id = ? returning *`)
    .get(id);
  if (!playlist) return Promise.resolve();
  const job: TakeInJob = {
    dataDir,
    publicUrl: service.publicUrl,
    now: now(),
    playlistId: id,
    type: playlist.type === 'xtream' ? 'xtream' : 'm3u',
    url: playlist.url,
    username: playlist.username ?? '',
    password: playlist.password ? unseal(dataDir, playlist.password) : '',
    epgUrl: playlist.epgUrl,
  };
  const beside = fork(fileURLToPath(new URL('./takeInProcess.ts', import.meta.url)), {
    execArgv: ['--import', 'tsx'],
  });
  service.onClose(() => beside.kill());
  return new Promise((resolve) => {
    const fail = (messageKey: string) => {
      db.prepare(
        `update playlists set status = 'error', syncError = ? where id = ? and status = 'syncing'`,
      ).run(messageKey, id);
      resolve();
    };
    beside.on('message', (report: TakeInReport) => {
      if (report.type === 'failed') return fail(report.messageKey);
      if (report.type === 'guide') return;
      const { expiresAt, utcOffsetMinutes } = report.account;
      db.prepare(
        `update playlists set status = 'ready', syncError = null, lastSyncAt = ?, providerExpiresAt = ?, utcOffsetMinutes = ? where id = ?`,
      ).run(now(), expiresAt, utcOffsetMinutes, id);
      resolve();
    });
    beside.on('exit', () => service.db.open && fail('errors.playlist_sync_failed'));
    beside.send(job);
  });
}
