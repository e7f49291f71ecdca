import type { ResumeEntry } from '@/api/contracts/home';
import { parseRef } from '@/api/contracts/refs';
import type { Library } from '@/data/catalog/catalogIndexes';
import { fetchHistory } from '@/data/home/continueWatching';
import { fetchStreamAccess } from '@/data/streams/streamAccess';
import { composeStream } from '@/data/streams/streams';
import { resumeEntries } from '@/data/titles/progress';
import { episodePlayback, type SeriesRef } from './episodeQueue';
import { livePlayback } from './livePlayback';
import type { TvPlaybackRequest, VodPlayback } from './request';

const REWIND_SEC = 8;
const DEADLINE_MS = 4000;

/** A little before the place where it was left. */
export const resumeStart = (positionSec: number) => Math.max(0, Math.floor(positionSec) - REWIND_SEC);

/** Where the user left off; null when it can't be played any more. */
export async function resumePlayback(
  entry: ResumeEntry,
  library: Library,
  showsAdult: boolean,
): Promise<TvPlaybackRequest | null> {
  if (entry.kind === 'live') {
    const channel = library.indexes.channelById.get(entry.playRef?.itemId ?? '');
    return channel ? livePlayback(channel, library, showsAdult) : null;
  }
  const latest = resumeEntries(await fetchHistory()).find(
    ({ canonicalRef }) => canonicalRef === entry.canonicalRef,
  );
  const startPositionSec = resumeStart((latest ?? entry).positionSec);
  const inSeries = entry.kind === 'episode' ? await withinSeries(entry, startPositionSec) : null;
  if (inSeries) return inSeries;
  const url = await addressOf(entry);
  const { title, canonicalRef } = entry;
  return url === null ? null : { type: 'vod', title, url, canonicalRef, startPositionSec };
}

/** The episodes around it are welcome, but not worth a long wait. */
async function withinSeries(entry: ResumeEntry, startPositionSec: number): Promise<VodPlayback | null> {
  const place = episodePlaceOf(entry);
  if (!place) return null;
  const { series, season, episode } = place;
  const extId = entry.playRef?.extId ?? null;
  const playback = episodePlayback(
    series,
    (other) =>
      (extId !== null && other.extId === extId) || (other.season === season && other.episode === episode),
    startPositionSec,
  );
  return Promise.race([
    playback.catch(() => null), // the episode plays alone
    new Promise<null>((resolve) => setTimeout(resolve, DEADLINE_MS, null)),
  ]);
}

type EpisodePlace = { series: SeriesRef; season: number | null; episode: number | null };

/** What an entry knows of its place in a series, from its reference where its play data don't say. */
export function episodePlaceOf({ canonicalRef, playRef, title }: ResumeEntry): EpisodePlace | null {
  const ref = parseRef(canonicalRef);
  const named = ref?.type === 'episode' ? ref : null;
  const seriesId = playRef?.seriesItemId ?? (named && 'itemId' in named.series ? named.series.itemId : null);
  if (!playRef?.playlistId || !seriesId) return null;
  return {
    series: {
      playlistId: playRef.playlistId,
      seriesId,
      tmdbId: named && 'tmdbId' in named.series ? named.series.tmdbId : null,
      name: title,
    },
    season: playRef.seasonNum ?? named?.season ?? null,
    episode: playRef.episodeNum ?? named?.episode ?? null,
  };
}

async function addressOf({ kind, playRef }: ResumeEntry): Promise<string | null> {
  if (playRef?.streamUrl) return playRef.streamUrl;
  if (!playRef?.playlistId || !playRef.extId) return null;
  const access = await fetchStreamAccess(playRef.playlistId);
  const streamKind = kind === 'movie' ? 'movie' : 'series';
  return composeStream(access, streamKind, { ...playRef, extId: playRef.extId })?.url ?? null;
}
