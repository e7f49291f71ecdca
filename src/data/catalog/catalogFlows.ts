import { api } from '@/api/api';
import type { PlaylistDto } from '@/api/contracts/playlists';
import { ApiRequestError } from '@/api/http';
import {
  activePlaylistOf,
  getActivePlaylistId,
  hydrateActivePlaylist,
  isNotedChoice,
  noteChoice,
  readyPlaylistOf,
  setActivePlaylistId,
} from '@/app/activePlaylist';
import { messageKeyOf } from '@/app/messageKeyOf';
import { type OwnerScope, queryOwnerScope } from '@/app/ownerScope';
import { isPlaybackActive, waitForPlaybackEnd } from '@/app/playbackActivity';
import { queryClient } from '@/app/queryClient';
import { keys } from '@/app/queryKeys';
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
 * Shows the stored catalog, or downloads one; once for the process. One flow runs at a time: a switch, a
 * refresh or a change of owner begins another, whose signal ends the former without a trace.
 */
export function hydrateCatalog() {
  if (useCatalogStore.getState().status !== 'empty') return;
  useCatalogStore.setState({ status: 'hydrating', error: null });
  followOwner();
  void boot(beginFlow());
}

/** Prepares anew, after a failure or when the active playlist is gone. */
export function retryCatalogPrepare() {
  void prepareFromNetwork(beginFlow());
}

/** The user, who is still told of the failure, needn't do it. */
export function prepareAfterFailure() {
  const { status, error } = useCatalogStore.getState();
  if (status === 'preparing' && error !== null) retryCatalogPrepare();
}

/**
 * For a playlist that was added elsewhere, when there was none so far, or that the user has gone on without. Whoever
 * watches something isn't interrupted.
 */
export function prepareFirstPlaylist() {
  const { status, playlistId, error } = useCatalogStore.getState();
  if (status !== 'ready' || playlistId) return;
  if (error === null && !isPlaybackActive()) return retryCatalogPrepare();
  if (behind && !behind.aborted) return;
  behind = beginFlow();
  void prepareFromNetwork(behind);
}

/** The service's lists have changed, perhaps by another device: the one that shows may be newer, or gone. */
export function followShownPlaylist() {
  const shown = shownSnapshot();
  if (shown && shown.playlistId === getActivePlaylistId()) void refreshIfChanged(shown, beginFlow());
}

/** The user has added it. It shows at once where there is nothing else, nor anything on its way. */
export function showAddedPlaylist(addedId: string) {
  const { status, playlistId, error } = useCatalogStore.getState();
  if (error !== null || (status === 'ready' && !playlistId)) switchActivePlaylist(addedId);
}

/** The user has removed it. Another one takes its place, if it was the one that shows. */
export async function forgetPlaylist(playlistId: string) {
  const isInUse = [getActivePlaylistId(), useCatalogStore.getState().playlistId].includes(playlistId);
  await clearPersistedPlaylist(playlistId);
  if (!isInUse) return;
  setActivePlaylistId(null);
  if (holdsCatalog()) retryCatalogPrepare();
}

/**
 * The library can't be had, or not soon: the user gets at the settings. The list that showed before is there again;
 * without one, the library comes when it can.
 */
export function goOnWithoutCatalog() {
  if (formerId) {
    setActivePlaylistId(formerId);
    useCatalogStore.setState({ ...READY, playlistId: formerId });
    formerId = null; // it may be removed next
    return followShownPlaylist();
  }
  const { error } = useCatalogStore.getState();
  if (error === null) behind = flow.signal;
  showNoPlaylist();
  useCatalogStore.setState({ error: error ?? 'errors.network' });
}

/** Also back to the one that still shows while another is on its way, or about to take its place. */
export function switchActivePlaylist(playlistId: string) {
  noteChoice(playlistId);
  const shownId = shownSnapshot()?.playlistId;
  const isShown = playlistId === shownId;
  setActivePlaylistId(playlistId);
  formerId = isShown ? null : (shownId ?? formerId);
  if (isShown) followShownPlaylist();
  else if (holdsCatalog()) void activatePlaylist(playlistId, beginFlow());
}

/** Showed when the user chose another. The store has its catalog until the other one is there. */
let formerId: string | null = null;

/** A phone never hydrates one: its lists follow the choice by themselves. */
const holdsCatalog = () => useCatalogStore.getState().status !== 'empty';

/** A TV's catalog belongs to its session: another token or user starts without it. */
function followOwner() {
  const identityOf = ({ session }: ReturnType<typeof useAuthStore.getState>) =>
    session?.token ? `${session.token}#${session.userId ?? ''}` : null;
  let identity = identityOf(useAuthStore.getState());
  useAuthStore.subscribe((state) => {
    const former = identity;
    identity = identityOf(state);
    if (identity === former) return;
    if (former === null) return prepareFirstPlaylist();
    const signal = beginFlow();
    setActivePlaylistId(null);
    showNoPlaylist();
    const cleared = clearPersistedCatalog();
    if (identity !== null) void cleared.then(() => signal.aborted || retryCatalogPrepare());
  });
}

let flow = new AbortController();
/** A flow that the user doesn't wait for: it shows nothing but the library, once that is there. */
let behind: AbortSignal | null = null;

function beginFlow(): AbortSignal {
  flow.abort();
  flow = new AbortController();
  return flow.signal;
}

async function boot(signal: AbortSignal) {
  const stored = await loadForBoot().catch(() => null);
  if (signal.aborted) return;
  if (!stored) {
    setTimeout(leaveSplash, SPLASH_MS);
    return prepareFromNetwork(signal);
  }
  setActivePlaylistId(stored.playlistId);
  await showStored(stored, signal);
}

const SPLASH_MS = 5000;

/** The lists keep one waiting. The screen with the progress has a way out. */
function leaveSplash() {
  if (useCatalogStore.getState().status === 'hydrating') showPreparing(null);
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

async function activatePlaylist(playlistId: string, signal: AbortSignal) {
  const stored = await loadPersistedSnapshot(playlistId).catch(() => null);
  if (signal.aborted) return;
  if (stored) return showStored(stored, signal);
  showPreparing(playlistId);
  await prepareFromNetwork(signal);
}

async function showStored(stored: CatalogSnapshot, signal: AbortSignal) {
  if (!(await showSnapshot(stored, signal))) return;
  const owner = currentOwner();
  if (owner) void promoteInRegistry(stored.playlistId, owner);
  await refreshIfChanged(stored, signal);
}

async function prepareFromNetwork(signal: AbortSignal): Promise<void> {
  try {
    await prepare(signal);
  } catch (error) {
    if (signal === behind) behind = null;
    else if (!signal.aborted) showFailure(error);
  }
}

async function prepare(signal: AbortSignal) {
  const playlists = await api.playlists.list();
  if (signal.aborted) return;
  const playlist = activePlaylistOf(playlists, getActivePlaylistId());
  setActivePlaylistId(playlist?.id ?? null);
  if (!playlist) return showNoPlaylist();
  if (signal !== behind) showPreparing(playlist.id);
  const snapshot = await downloadSnapshot(playlist, signal, undefined, (pct) => {
    if (!signal.aborted) showProgress({ step: 'download', pct });
  });
  if (signal.aborted) return;
  if (!snapshot) throw new ApiRequestError(0, 'SNAPSHOT_EMPTY', 'errors.network');
  showProgress({ step: 'parse', pct: 85 });
  await nextTurn();
  showProgress({ step: 'index', pct: 95 });
  // Meanwhile it may have changed, or a sample should make room. It is stored there.
  if (await showSnapshot(snapshot, signal)) await refreshIfChanged(snapshot, signal);
}

/** In the background: a newer catalog replaces the shown one only while the remote rests. */
async function refreshIfChanged(shown: CatalogSnapshot, signal: AbortSignal) {
  try {
    const playlists = await api.playlists.list();
    if (signal.aborted) return;
    const playlist = playlists.find(({ id }) => id === shown.playlistId);
    if (!playlist) return leaveVanished(shown.playlistId, activePlaylistOf(playlists, null)?.id);
    const own = playlist.isSample && readyPlaylistOf(playlists);
    if (own && !(await isChosen(playlist, playlists))) return await leaveSample(own, signal);
    const newer = await downloadIfChanged(playlist, shown, signal);
    if (signal.aborted) return;
    if (newer) {
      await waitForCatalogIdle();
      if (await showSnapshot(newer, signal)) store(newer, signal);
    } else if (!(await isPersisted(shown)) && !signal.aborted) {
      // A switch can have cancelled the first storing; without this the next start would prepare again.
      store(shown, signal);
    }
  } catch {
    // The catalog at hand stays; the next start asks again.
  }
}

/** Earlier versions didn't note it: there, whoever has seen a list of their own has gone back to the sample. */
async function isChosen(sample: PlaylistDto, playlists: readonly PlaylistDto[]): Promise<boolean> {
  const owner = currentOwner();
  const seenIds = owner ? await readRegistry(owner) : [];
  return playlists.some(({ id, isSample }) => !isSample && seenIds.includes(id)) || isNotedChoice(sample.id);
}

/** For the first list of the user's own, which shows once nothing is disturbed. */
async function leaveSample(own: PlaylistDto, signal: AbortSignal) {
  await waitForCalm();
  if (signal.aborted) return;
  const snapshot = await downloadSnapshot(own, signal);
  await waitForCalm();
  if (!snapshot || !(await showSnapshot(snapshot, signal))) return;
  setActivePlaylistId(own.id);
  store(snapshot, signal);
}

async function waitForCalm() {
  do {
    await waitForPlaybackEnd();
    await waitForCatalogIdle();
  } while (isPlaybackActive());
}

async function downloadIfChanged(playlist: PlaylistDto, shown: CatalogSnapshot, signal: AbortSignal) {
  const languageEnd = `@${catalogLocale()}`;
  if (`${playlist.contentHash}${languageEnd}` === shown.version) return null;
  await waitForCatalogIdle();
  if (signal.aborted) return null;
  const since = shown.version.endsWith(languageEnd) ? shown.version.slice(0, -languageEnd.length) : undefined;
  const answer = await downloadSnapshot(playlist, signal, since);
  return answer?.version === shown.version ? null : answer;
}

/** The service doesn't list the shown playlist any more. */
function leaveVanished(playlistId: string, firstId: string | undefined) {
  if (firstId) {
    void clearPersistedPlaylist(playlistId);
    setActivePlaylistId(firstId);
    if (!isPlaybackActive()) return void activatePlaylist(firstId, beginFlow());
    showNoPlaylist();
    prepareFirstPlaylist();
  } else if (useAuthStore.getState().status === 'ready') {
    setActivePlaylistId(null);
    showNoPlaylist();
    void clearPersistedCatalog();
  }
}

function store(snapshot: CatalogSnapshot, signal: AbortSignal) {
  const owner = currentOwner();
  if (owner) void persistSnapshot(snapshot, owner, () => !signal.aborted);
}

const currentOwner = (): OwnerScope | null => queryOwnerScope(useAuthStore.getState().session);

function shownSnapshot(): CatalogSnapshot | null {
  const { status, playlistId, version, categories, channels, movies, series } = useCatalogStore.getState();
  if (status !== 'ready' || !playlistId || !version) return null;
  return { playlistId, version, categories, channels, movies, series };
}

let cancelWarming = () => {};

/** False when something newer began while the indexes were made. */
async function showSnapshot(snapshot: CatalogSnapshot, signal: AbortSignal): Promise<boolean> {
  const indexes = await buildIndexes(snapshot);
  if (signal.aborted) return false;
  formerId = null;
  useCatalogStore.setState({ ...snapshot, indexes, ...READY });
  void queryClient.invalidateQueries({ queryKey: keys.home }); // asked before, it knows nothing of this list
  cancelWarming();
  cancelWarming = warmCatalogImages(artOf(snapshot));
  return true;
}

const READY = { status: 'ready', prepareProgress: null, error: null } as const;

function showNoPlaylist() {
  formerId = null;
  cancelWarming();
  cancelWarming = () => {};
  useCatalogStore.setState({ ...NO_CATALOG, status: 'ready' });
}

const showProgress = (prepareProgress: CatalogPrepareProgress) =>
  useCatalogStore.setState({ prepareProgress });

const showPreparing = (playlistId: string | null) =>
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
