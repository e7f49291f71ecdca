import { existsSync } from 'node:fs';
import type { PlaylistCreateReq, PlaylistDto, StreamAccess } from '../../src/api/contracts/playlists';
import { Failure, notFound } from '../failure';
import { hashOf, newId } from '../ids';
import type { Owner, Service } from '../service';
import { type CatalogFile, catalogFile } from './catalogFiles';
import { accountInLink } from './mailedLink';
import { openOutside } from './outside';
import { clearRemoved, isOutdated, isResting, refreshChanged, refreshPlaylist } from './refresh';
import { refuseFailed } from './refusals';
import { accountOf, seal } from './secrets';
import { loginToXtream, soundExpiry } from './xtream';

const MAX_PLAYLISTS = 20;
const PATIENCE_MS = 15_000;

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
  containerExtLive: string;
  createdAt: number;
  isSample: 0 | 1;
};

type CatalogRow = {
  version: string;
  channels: number;
  movies: number;
  series: number;
  hasGuide: 0 | 1;
  askedIn: string | null;
};

/** Samples come last: the first one shows until somebody chooses. */
export const playlistsOf = ({ db }: Service, owner: Owner) =>
  db
    .prepare<[string], PlaylistRow>(
      'select * from playlists where owner = ? order by isSample, createdAt, id',
    )
    .all(owner);

export const playlistIdsOf = ({ db }: Service, owner: Owner) =>
  db
    .prepare<[string], string>('select id from playlists where owner = ? order by isSample, createdAt, id')
    .pluck()
    .all(owner);

/** Somebody else's playlist looks like none at all. */
export function ownPlaylist({ db }: Service, owner: Owner, id: string): PlaylistRow {
  const row = db
    .prepare<[string, string], PlaylistRow>('select * from playlists where id = ? and owner = ?')
    .get(id, owner);
  if (!row) throw notFound();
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
    contentHash: (!isOutdated(playlist.id) && catalog?.version) || null,
    providerExpiresAt: iso(soundExpiry(playlist.providerExpiresAt)),
    createdAt: new Date(playlist.createdAt).toISOString(),
    isSample: playlist.isSample === 1,
  };
}

/** The one answer that holds an account's password. */
export function streamAccessOf({ dataDir }: Service, playlist: PlaylistRow): StreamAccess {
  if (playlist.type !== 'xtream') return { playlistId: playlist.id, kind: 'direct', containerExtLive: 'ts' };
  const { url: base, username, password } = accountOf(dataDir, playlist);
  return {
    playlistId: playlist.id,
    kind: 'xtream',
    base,
    username,
    password,
    containerExtLive: playlist.containerExtLive,
    timeshiftUtcOffsetMinutes: playlist.utcOffsetMinutes,
  };
}

/**
 * Adds what a user has typed, and tells a wrong address or password at once. Some providers take minutes
 * to write a large list; those get their chance when it is taken in.
 */
export async function addPlaylist(service: Service, owner: Owner, typed: PlaylistCreateReq) {
  const request = withNamedAccount(typed);
  const { type, username, password } = request;
  if (type === 'stalker') throw new Failure(422, 'playlist_missing_mac', 'errors.playlist_missing_mac');
  if (type === 'xtream' && !(username && password)) {
    throw new Failure(422, 'playlist_missing_credentials', 'errors.playlist_missing_credentials');
  }
  if (playlistsOf(service, owner).length >= MAX_PLAYLISTS) {
    throw new Failure(409, 'playlist_limit_reached', 'errors.playlist_limit_reached');
  }
  const answer = askProvider(request);
  answer.catch(() => {}); // a late refusal shows in the playlist's status
  await Promise.race([answer, new Promise((resolve) => setTimeout(resolve, PATIENCE_MS))]);
  return createPlaylist(service, owner, request);
}

/** In the place of a server, the address of a plain list stands for the account that it names. */
const withNamedAccount = (request: PlaylistCreateReq): PlaylistCreateReq =>
  request.type === 'xtream' ? { ...request, ...accountInLink(request.url) } : request;

async function askProvider({ type, url, username = '', password = '' }: PlaylistCreateReq) {
  if (!/^https?:/i.test(url)) throw noEndpoint(); // often just without "http://"
  if (type === 'xtream') return void (await loginToXtream({ url, username, password }));
  const { response } = await openOutside(url, AbortSignal.timeout(2 * PATIENCE_MS), {});
  const reader = response.body?.getReader();
  const beginning = response.ok ? await reader?.read() : undefined;
  await reader?.cancel();
  refuseFailed(response);
  if (isWebPage(beginning?.value)) throw noEndpoint();
}

const noEndpoint = () => new Failure(422, 'invalid_endpoint', 'errors.invalid_endpoint');

const isWebPage = (start = new Uint8Array()) =>
  new TextDecoder().decode(start.subarray(0, 100)).trimStart().startsWith('<');

/** Added once more, for instance with a new password, a list has the id that all saved things know it by. */
export function createPlaylist(service: Service, owner: Owner, request: PlaylistCreateReq): string {
  const { db, dataDir, publicUrl, now } = service;
  const { name, type, url, username = null, password, epgUrl = null } = request;
  const removedId = db
    .prepare<[string, string], string>('select id from removedPlaylists where owner = ? and list = ?')
    .pluck();
  const playlists = playlistsOf(service, owner);
  const idOf = (list: string) =>
    playlists.find((playlist) => listOf(playlist) === list)?.id ?? removedId.get(owner, list);
  const id = formsOf({ type, url, username }).map(idOf).find(Boolean) ?? newId();
  db.prepare(
    `insert into playlists (id, owner, name, type, url, username, password, epgUrl, createdAt, isSample) values (?, ?, ?, ?, ?, ?, ?, ?, ?, ?)
     on conflict (id) do update set name = excluded.name, url = excluded.url, password = excluded.password, epgUrl = excluded.epgUrl`,
  ).run(
    id,
    owner,
    name,
    type,
    url,
    username,
    password ? seal(dataDir, password) : null,
    epgUrl,
    now(),
    url.startsWith(`${publicUrl}/provider`) ? 1 : 0,
  );
  void refreshChanged(service, id);
  return id;
}

type Named = Pick<PlaylistRow, 'type' | 'url' | 'username'>;

/** Tells lists apart, whatever their password is. */
export const listOf = ({ type, url, username }: Named) =>
  hashOf([type, url.replace(/(?<=[?&]password=)[^&]*/i, ''), username].join('\n'));

/** All that a list can be known as, its own form first: the address of an account may end in a slash or not. */
export function formsOf(list: Named): string[] {
  if (list.type !== 'xtream') return [listOf(list)];
  const bare = list.url.replace(/\/+$/, '');
  return [list.url, bare, `${bare}/`].map((url) => listOf({ ...list, url }));
}

export function removePlaylist(service: Service, playlist: PlaylistRow) {
  const { id, owner } = playlist;
  service.db.transaction(() => {
    service.db
      .prepare('insert or replace into removedPlaylists (owner, list, id) values (?, ?, ?)')
      .run(owner, listOf(playlist), id);
    service.db.prepare('delete from playlists where id = ?').run(id);
  })();
  void clearRemoved(service);
}

/** Waits for a list that is being taken in for the first time, and says why if that failed. */
export async function waitForCatalog(service: Service, playlist: PlaylistRow): Promise<CatalogRow> {
  const isMissing = !catalogRow(service, playlist.id) || isOutdated(playlist.id);
  if (isMissing && !isResting(service, playlist.id)) await refreshPlaylist(service, playlist.id, true);
  const catalog = catalogRow(service, playlist.id);
  if (catalog) return catalog;
  throw notTakenIn(service, playlist);
}

/** The file with the packed answer. One that was lost is made again by taking the list in anew. */
export async function packedCatalog(
  service: Service,
  playlist: PlaylistRow,
  catalog: CatalogRow,
  file: CatalogFile,
): Promise<string> {
  const pathOf = ({ version }: CatalogRow) => catalogFile(service.dataDir, playlist.id, version, file);
  if (existsSync(pathOf(catalog))) return pathOf(catalog);
  await refreshPlaylist(service, playlist.id);
  const path = pathOf(await waitForCatalog(service, playlist));
  if (existsSync(path)) return path;
  throw notTakenIn(service, playlist);
}

function notTakenIn(service: Service, { owner, id }: PlaylistRow): Failure {
  const { syncError } = ownPlaylist(service, owner, id);
  const messageKey = (syncError ?? 'errors.playlist_sync_failed') as `errors.${string}`;
  return new Failure(502, 'playlist_sync_failed', messageKey);
}
