import type { ResumeEntry } from '@/api/contracts/home';
import { channelById } from '@/data/catalog/catalogStore';
import { fetchStreamAccess } from '@/data/streams/streamAccess';
import { composeStream } from '@/data/streams/streams';
import { fetchEpisodeQueue, type SeriesRef } from './episodeQueue';
import { livePlayback } from './livePlayback';
import type { TvPlaybackRequest, VodPlayback } from './request';

const REWIND_SEC = 8;
const QUEUE_DEADLINE_MS = 4000;

/** A little before the place where it was left. */
export const resumeStart = (positionSec: number) => Math.max(0, Math.floor(positionSec) - REWIND_SEC);

/** Where the user left off; null when it can't be played any more. */
export async function resumePlayback(
  entry: ResumeEntry,
  showsAdult: boolean,
): Promise<TvPlaybackRequest | null> {
  if (entry.kind === 'live') {
    const channel = channelById().get(entry.playRef?.itemId ?? '');
    return channel ? livePlayback(channel, showsAdult) : null;
  }
  const startPositionSec = resumeStart(entry.positionSec);
  const found = entry.kind === 'episode' ? await queueWithin(entry, QUEUE_DEADLINE_MS) : null;
  const current = found?.queue[found.queueIndex];
  if (current) return { type: 'vod', ...current, ...found, startPositionSec };
  const url = await addressOf(entry);
  return url === null ? null : singlePlayback(entry, url, startPositionSec);
}

const singlePlayback = (
  { title, canonicalRef }: ResumeEntry,
  url: string,
  startPositionSec: number,
): VodPlayback => ({ type: 'vod', title, url, canonicalRef, startPositionSec });

/** The episodes around it are welcome, but not worth a long wait. */
async function queueWithin(entry: ResumeEntry, deadlineMs: number) {
  const place = episodePlaceOf(entry);
  if (!place) return null;
  const { series, season, episode } = place;
  const extId = entry.playRef?.extId ?? null;
  const queue = fetchEpisodeQueue(
    series,
    (other) =>
      (extId !== null && other.extId === extId) || (other.season === season && other.episode === episode),
  );
  return Promise.race([
    queue.catch(() => null), // the episode plays alone
    new Promise<null>((resolve) => setTimeout(resolve, deadlineMs, null)),
  ]);
}

type EpisodePlace = { series: SeriesRef; season: number | null; episode: number | null };

/** What an entry knows of its place in a series, from its reference where its play data don't say. */
export function episodePlaceOf({ canonicalRef, playRef, title }: ResumeEntry): EpisodePlace | null {
  const [, scheme, id, season, episode] = /^(tmdbep|item):([^:]+):(\d+):(\d+)$/.exec(canonicalRef) ?? [];
  const seriesId = playRef?.seriesItemId ?? (scheme === 'item' ? id : null);
  if (!playRef?.playlistId || !seriesId) return null;
  const numberOf = (text: string | undefined) => (text === undefined ? null : Number(text));
  return {
    series: {
      playlistId: playRef.playlistId,
      seriesId,
      tmdbId: scheme === 'tmdbep' ? Number(id) : null,
      name: title,
    },
    season: playRef.seasonNum ?? numberOf(season),
    episode: playRef.episodeNum ?? numberOf(episode),
  };
}

async function addressOf({ kind, playRef }: ResumeEntry): Promise<string | null> {
  if (playRef?.streamUrl) return playRef.streamUrl;
  if (!playRef?.playlistId || !playRef.extId) return null;
  const access = await fetchStreamAccess(playRef.playlistId);
  const streamKind = kind === 'movie' ? 'movie' : 'series';
  return composeStream(access, streamKind, playRef.extId, playRef.containerExt)?.url ?? null;
}
