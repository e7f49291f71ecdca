import { createStore, type StoreApi } from 'zustand';
import { api } from '@/api/api';
import type { SubtitleResultDto, SubtitleSearchReq } from '@/api/contracts/integrations';
import { parseRef } from '@/api/contracts/refs';
import { recordAction } from '@/app/diagnostics';
import { messageKeyOf } from '@/app/messageKeyOf';
import { queryClient } from '@/app/queryClient';
import { useAuthStore } from '@/app/session';
import { subtitlesStatusOptions } from '@/data/links/useOpenSubtitlesConnection';
import type { PickedFile } from '@/native/pickFile';
import type { Cue } from '@/native/video/cueLists';
import { readSubtitles } from '@/native/video/subtitleFile';
import { plainText } from './plainText';
import type { Replay } from './request';

export type OnlineSubtitles = {
  /** What subtitles are looked for; null for what has none. */
  media: SubtitleSearchReq | null;
  /** The user has an account that they come from. */
  isOffered: boolean;
  isSearching: boolean;
  results: readonly SubtitleResultDto[];
  loadingId: number | null;
  /** The one that shows. */
  chosen: SubtitleResultDto | null;
  /** Or the name of the device's own file that does. */
  fileName: string | null;
  lines: readonly Cue[] | null;
  errorKey: string | null;
  /** Grows with each wish: what is on its way counts only while nothing newer is wanted. */
  wishes: number;
};

const NOTHING: OnlineSubtitles = {
  media: null,
  isOffered: false,
  isSearching: false,
  results: [],
  loadingId: null,
  chosen: null,
  fileName: null,
  lines: null,
  errorKey: null,
  wishes: 0,
};

type Store = StoreApi<OnlineSubtitles>;

/** Subtitles for the film or the episode that plays, from outside its stream. */
export const createSubtitles = (): Store => createStore(() => NOTHING);

/** For each new film or episode, and with null for all else. */
export function openSubtitles(store: Store, media: SubtitleSearchReq | null) {
  store.setState({ ...NOTHING, media, wishes: newWish(store) });
  if (media) void checkSubtitleAccount(store);
}

/** Whether they can be offered; the user may have connected an account meanwhile, or given it up. */
export async function checkSubtitleAccount(store: Store) {
  const { media } = store.getState();
  const userId = useAuthStore.getState().session?.userId;
  if (!media || !userId) return;
  const status = await queryClient.fetchQuery(subtitlesStatusOptions(userId)).catch(() => null); // not offered
  if (store.getState().media !== media) return;
  store.setState({ isOffered: !!status?.available && status.connected });
}

export async function searchSubtitles(store: Store) {
  const { media, isOffered } = store.getState();
  if (!media || !isOffered || isSubtitleBusy(store)) return;
  const ours = newWish(store);
  store.setState({ isSearching: true, errorKey: null });
  const answer = await api.integrations.subtitles.search(media).then(
    (results) => ({ results }),
    (error) => ({ errorKey: messageKeyOf(error) }),
  );
  if (ours === store.getState().wishes) store.setState({ ...answer, isSearching: false });
}

/** The lines of one of the results. Null when they can't be had, or when something else is wanted by now. */
export async function loadSubtitle(store: Store, result: SubtitleResultDto): Promise<Cue[] | null> {
  const ours = newWish(store);
  const log = (phase: 'press' | 'sent' | 'ok' | 'err', detail?: string) =>
    recordAction(`subtitle:${result.fileId}`, phase, detail);
  log('press');
  store.setState({ loadingId: result.fileId, errorKey: null });
  try {
    const { url } = await api.integrations.subtitles.download({ fileId: result.fileId });
    const cues = await fetchLines(url).catch((error: Error) => {
      throw new FileError(error.message);
    });
    if (ours !== store.getState().wishes) return null;
    log('ok');
    store.setState({ loadingId: null, chosen: result, fileName: null, lines: cues });
    return cues;
  } catch (error) {
    if (ours !== store.getState().wishes) return null;
    log('err', (error as Error).message);
    const errorKey = error instanceof FileError ? NO_SUBTITLE : messageKeyOf(error);
    store.setState({ loadingId: null, errorKey });
    return null;
  }
}

/** The lines of a file that the device has. Null when it is no subtitle, or when something else is wanted by now. */
export async function readSubtitleFile(store: Store, { name, bytes }: PickedFile): Promise<Cue[] | null> {
  const ours = newWish(store);
  const cues = await readSubtitles(await plainText(bytes));
  if (ours !== store.getState().wishes) return null;
  const isRead = cues.length > 0;
  store.setState(
    isRead ? { chosen: null, fileName: name, lines: cues, errorKey: null } : { errorKey: NO_SUBTITLE },
  );
  return isRead ? cues : null;
}

/** The user has chosen one of the stream's own, or none. */
export function dropSubtitle(store: Store) {
  newWish(store);
  store.setState({ chosen: null, fileName: null, lines: null });
}

export function isSubtitleBusy(store: Store): boolean {
  const { isSearching, loadingId } = store.getState();
  return isSearching || loadingId !== null;
}

/**
 * What to search for a film or an episode by: its number where TMDB knows it, else its name. A replay would find a
 * film that is called like its programme.
 */
export function subtitleMediaOf(item: {
  title: string;
  seriesName?: string;
  canonicalRef?: string;
  replay?: Replay;
}): SubtitleSearchReq | null {
  if (item.replay) return null;
  const ref = parseRef(item.canonicalRef ?? '');
  const name = (item.seriesName ?? item.title).trim().slice(0, MAX_QUERY);
  const byName = name ? { query: name } : null;
  if (ref?.type === 'episode') {
    const found = 'tmdbId' in ref.series ? { tmdbId: ref.series.tmdbId } : byName;
    return (
      found && { kind: 'episode', ...found, seasonNum: ref.season, episodeNum: ref.episode || undefined }
    );
  }
  const found = ref?.type === 'title' && 'tmdbId' in ref.title ? { tmdbId: ref.title.tmdbId } : byName;
  return found && { kind: 'movie', ...found };
}

const MAX_QUERY = 200;
const NO_SUBTITLE = 'errors.subtitle_file';

/** Nobody waits for what is on its way. */
function newWish(store: Store): number {
  const wishes = store.getState().wishes + 1;
  store.setState({ wishes, isSearching: false, loadingId: null });
  return wishes;
}

/** The file itself is missing or no subtitle. */
class FileError extends Error {}

async function fetchLines(url: string): Promise<Cue[]> {
  const response = await fetch(url, { headers: { Accept: 'text/vtt,text/plain' } });
  if (!response.ok) throw new Error(`online_subtitle_http_${response.status}`);
  const cues = await readSubtitles(await response.text());
  if (cues.length === 0) throw new Error('online_subtitle_empty');
  return cues;
}
