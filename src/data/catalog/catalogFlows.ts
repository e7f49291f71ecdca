import { api } from '@/api/api';
import type { PlaylistDto } from '@/api/contracts/playlists';
import { ApiRequestError } from '@/api/http';
import { getActivePlaylistId, hydrateActivePlaylist, setActivePlaylistId } from '@/app/activePlaylist';
import { messageKeyOf } from '@/app/messageKeyOf';
import { type OwnerScope, queryOwnerScope } from '@/app/ownerScope';
import { useAuthStore } from '@/app/session';
import { hydrateHeroArtCache } from '@/data/images/heroFacts';
import { warmCatalogImages } from '@/data/images/imageWarming';
import { nextTurn } from '@/native/turns';
import { catalogLocale, downloadSnapshot } from './catalogDownload';
import { buildIndexes, type CatalogSnapshot } from './catalogIndexes';
import {
  clearPersistedCatalog,
  clearPersistedPlaylist,
  isPersisted,
  loadPersistedSnapshot,
  persistSnapshot,
  promoteInRegistry,
  readRegistry,
  sweepLegacyKeys,
  waitForCatalogIdle,
  wipeOtherOwners,
} from './catalogStorage';
import { type CatalogPrepareProgress, NO_CATALOG, useCatalogStore } from './catalogStore';

/**
 * Shows the stored catalog, or downloads one; once for the process. Every flow below notes the epoch at
 * its start and ends without a trace when a switch, a refresh or a change of owner has begun another.
 */
export function hydrateCatalog() {
  if (useCatalogStore.getState().status !== 'empty') return;
  useCatalogStore.setState({ status: 'hydrating', error: null });
  followOwner();
  void boot(epoch);
}

/** Prepares anew, after a failure or when the active playlist is gone. */
export function retryCatalogPrepare() {
  void prepareFromNetwork(beginEpoch());
}

/** Looks for a newer catalog now, for instance because a playlist was added. */
export function requestCatalogRefresh() {
  const activeId = getActivePlaylistId();
  const shown = shownSnapshot();
  if (!activeId) retryCatalogPrepare();
  else if (shown?.playlistId === activeId) void refreshIfChanged(shown, beginEpoch());
  else void activatePlaylist(activeId, beginEpoch());
}

/** Also back to the one that still shows while another is on its way. */
export function switchActivePlaylist(playlistId: string) {
  if (playlistId === getActivePlaylistId() && playlistId === shownSnapshot()?.playlistId) return;
  setActivePlaylistId(playlistId);
  requestCatalogRefresh();
}

/** A TV's catalog belongs to its session: another token or user starts without it. */
function followOwner() {
  const identityOf = ({ session }: ReturnType<typeof useAuthStore.getState>) =>
    session?.token ? `${session.token}#${session.userId ?? ''}` : null;
  let identity = identityOf(useAuthStore.getState());
  useAuthStore.subscribe((state) => {
    const former = identity;
    identity = identityOf(state);
    if (identity === former) return;
    if (former === null) {
      const { status, playlistId } = useCatalogStore.getState();
      if (status === 'ready' && !playlistId) retryCatalogPrepare();
      return;
    }
    const started = beginEpoch();
    setActivePlaylistId(null);
    showNoPlaylist();
    const cleared = clearPersistedCatalog();
    if (identity !== null) void cleared.then(() => epoch === started && retryCatalogPrepare());
  });
}

let epoch = 0;

function beginEpoch(): number {
  epoch += 1;
  queuedPrepare = null;
  return epoch;
}

async function boot(started: number) {
  const stored = await loadForBoot().catch(() => null);
  if (epoch !== started) return;
  if (!stored) return prepareFromNetwork(started);
  setActivePlaylistId(stored.playlistId);
  await showStored(stored, started);
}

async function loadForBoot(): Promise<CatalogSnapshot | null> {
  const owner = currentOwner();
  if (!owner) return null;
  await wipeOtherOwners(owner);
  await sweepLegacyKeys().catch(() => {}); // old keys only take room
  await Promise.all([hydrateActivePlaylist(), hydrateHeroArtCache()]);
  const storedIds = await readRegistry(owner);
  const playlistId = getActivePlaylistId() ?? storedIds[0];
  return playlistId && storedIds.includes(playlistId) ? loadPersistedSnapshot(playlistId) : null;
}

async function activatePlaylist(playlistId: string, started: number) {
  const stored = await loadPersistedSnapshot(playlistId).catch(() => null);
  if (epoch !== started) return;
  if (stored) return showStored(stored, started);
  showPreparing(playlistId);
  await prepareFromNetwork(started, playlistId);
}

async function showStored(stored: CatalogSnapshot, started: number) {
  if (!(await showSnapshot(stored, started))) return;
  const owner = currentOwner();
  if (owner) void promoteInRegistry(stored.playlistId, owner);
  await refreshIfChanged(stored, started);
}

let preparing = false;
let queuedPrepare: { playlistId?: string } | null = null;

/** One at a time: a later call waits for the running one and then prepares what it asked for. */
async function prepareFromNetwork(started: number, playlistId?: string): Promise<void> {
  if (preparing) {
    queuedPrepare = { playlistId: playlistId ?? queuedPrepare?.playlistId };
    return;
  }
  preparing = true;
  try {
    await prepare(started, playlistId);
  } catch (error) {
    if (epoch === started) showFailure(error);
  } finally {
    preparing = false;
    const queued = queuedPrepare;
    queuedPrepare = null;
    if (queued) void prepareFromNetwork(epoch, queued.playlistId);
  }
}

async function prepare(started: number, wantedId?: string) {
  const playlists = await api.playlists.list();
  if (epoch !== started) return;
  const playlist =
    playlists.find(({ id }) => id === wantedId) ??
    playlists.find(({ id }) => id === getActivePlaylistId()) ??
    playlists[0];
  setActivePlaylistId(playlist?.id ?? null);
  if (!playlist) return showNoPlaylist();
  showPreparing(playlist.id);
  const snapshot = await downloadSnapshot(playlist, undefined, (pct) => {
    if (epoch === started) showProgress({ step: 'download', pct });
  });
  if (epoch !== started) return;
  if (!snapshot) throw new ApiRequestError(0, 'SNAPSHOT_EMPTY', 'errors.network');
  showProgress({ step: 'parse', pct: 85 });
  await nextTurn();
  showProgress({ step: 'index', pct: 95 });
  if (await showSnapshot(snapshot, started)) store(snapshot, started);
}

/** In the background: a newer catalog replaces the shown one only while the remote rests. */
async function refreshIfChanged(shown: CatalogSnapshot, started: number) {
  try {
    const playlists = await api.playlists.list();
    if (epoch !== started) return;
    const playlist = playlists.find(({ id }) => id === shown.playlistId);
    if (!playlist) return leaveVanished(shown.playlistId, playlists[0]?.id);
    const newer = await downloadIfChanged(playlist, shown, started);
    if (epoch !== started) return;
    if (newer) {
      await waitForCatalogIdle();
      if (await showSnapshot(newer, started)) store(newer, started);
    } else if (!(await isPersisted(shown)) && epoch === started) {
      // A switch can have cancelled the first storing; without this the next start would prepare again.
      store(shown, started);
    }
  } catch {
    // The catalog at hand stays; the next start asks again.
  }
}

async function downloadIfChanged(playlist: PlaylistDto, shown: CatalogSnapshot, started: number) {
  const languageEnd = `@${catalogLocale()}`;
  if (`${playlist.contentHash}${languageEnd}` === shown.version) return null;
  await waitForCatalogIdle();
  if (epoch !== started) return null;
  const since = shown.version.endsWith(languageEnd) ? shown.version.slice(0, -languageEnd.length) : undefined;
  const answer = await downloadSnapshot(playlist, since);
  return answer?.version === shown.version ? null : answer;
}

/** The service doesn't list the shown playlist any more. */
function leaveVanished(playlistId: string, firstId: string | undefined) {
  if (firstId) {
    void clearPersistedPlaylist(playlistId);
    setActivePlaylistId(firstId);
    void activatePlaylist(firstId, beginEpoch());
  } else if (useAuthStore.getState().status === 'ready') {
    setActivePlaylistId(null);
    showNoPlaylist();
    void clearPersistedCatalog();
  }
}

function store(snapshot: CatalogSnapshot, started: number) {
  const owner = currentOwner();
  if (owner) void persistSnapshot(snapshot, owner, () => epoch === started);
}

const currentOwner = (): OwnerScope | null => queryOwnerScope(useAuthStore.getState().session);

function shownSnapshot(): CatalogSnapshot | null {
  const { status, playlistId, version, categories, channels, movies, series } = useCatalogStore.getState();
  if (status !== 'ready' || !playlistId || !version) return null;
  return { playlistId, version, categories, channels, movies, series };
}

let cancelWarming = () => {};

/** False when something newer began while the indexes were made. */
async function showSnapshot(snapshot: CatalogSnapshot, started: number): Promise<boolean> {
  const indexes = await buildIndexes(snapshot);
  if (epoch !== started) return false;
  useCatalogStore.setState({ ...snapshot, indexes, status: 'ready', prepareProgress: null, error: null });
  cancelWarming();
  cancelWarming = warmCatalogImages(artOf(snapshot));
  return true;
}

function showNoPlaylist() {
  cancelWarming();
  cancelWarming = () => {};
  useCatalogStore.setState({ ...NO_CATALOG, status: 'ready' });
}

const showProgress = (prepareProgress: CatalogPrepareProgress) =>
  useCatalogStore.setState({ prepareProgress });

const showPreparing = (playlistId: string) =>
  useCatalogStore.setState({
    status: 'preparing',
    playlistId,
    prepareProgress: { step: 'download', pct: 0 },
    error: null,
  });

function showFailure(error: unknown) {
  const refused = error instanceof ApiRequestError && (error.status === 401 || error.status === 403);
  if (refused) return showNoPlaylist(); // the next session prepares
  useCatalogStore.setState({ status: 'preparing', prepareProgress: null, error: messageKeyOf(error) });
}

const CATEGORIES_WARMED = 4;
const POSTERS_WARMED = 24;

/** What the first screens will show: logos, and the beginning of the first categories. */
function artOf({ channels }: CatalogSnapshot) {
  const { indexes } = useCatalogStore.getState();
  const isAdult = (categoryId?: string | null) => !!categoryId && indexes.adultCategoryIds.has(categoryId);
  const firstOf = (kind: 'vod' | 'series') =>
    indexes.categoriesByKind[kind]
      .map(({ id }) =>
        isAdult(id)
          ? []
          : ((kind === 'vod' ? indexes.moviesByCategory : indexes.seriesByCategory).get(id) ?? []),
      )
      .filter((items) => items.length > 0)
      .slice(0, CATEGORIES_WARMED);
  const lists = [...firstOf('vod'), ...firstOf('series')];
  return {
    logos: channels.filter(({ categoryExtId }) => !isAdult(categoryExtId)).map(({ logoUrl }) => logoUrl),
    posters: lists.flatMap((items) => items.slice(0, POSTERS_WARMED).map(({ posterUrl }) => posterUrl)),
    backdrops: lists.map(([first]) => first?.backdropUrl),
  };
}
