import type { ResumeEntry } from '@/api/contracts/home';
import { parseRef } from '@/api/contracts/refs';
import type { Library } from '@/data/catalog/catalogIndexes';
import { fetchHistory } from '@/data/home/continueWatching';
import { buildLiveRing } from '@/data/live/liveRing';
import { channelOf, type MatchChannel } from '@/data/sports/fixtureChannels';
import { fetchStreamAccess } from '@/data/streams/streamAccess';
import { composeStream } from '@/data/streams/streams';
import { resumeFrom } from '@/data/titles/nextUp';
import { resumeEntries } from '@/data/titles/progress';
import { episodePlayback } from './episodeQueue';
import type { PlaybackRequest, SeriesRef, VodPlayback } from './request';

const DEADLINE_MS = 4000;

/** Where the user left off; null when it can't be played any more. */
export async function resumePlayback(
  entry: ResumeEntry,
  library: Library,
  showsAdult: boolean,
): Promise<PlaybackRequest | null> {
  if (entry.kind === 'live') {
    const channel = watchedChannel(entry);
    return channel && { type: 'live', ...buildLiveRing(channelOf(channel, library), library, showsAdult) };
  }
  // Somebody may have gone on with it elsewhere, and in another copy.
  const latest =
    resumeEntries(await fetchHistory()).find(({ canonicalRef }) => canonicalRef === entry.canonicalRef) ??
    entry;
  const startPositionSec = resumeFrom(Math.floor(latest.positionSec));
  const inSeries = withinSeries(latest, startPositionSec).catch(() => null); // the episode plays alone
  // The episodes around it are welcome, but not worth a long wait if it can be played without them.
  const found = await Promise.race([
    inSeries,
    new Promise<null>((resolve) => latest.playRef?.extId && setTimeout(resolve, DEADLINE_MS, null)),
  ]);
  if (found) return found;
  const url = await addressOf(latest);
  const { title, canonicalRef, playRef, adult } = latest;
  const itemId = playRef?.seriesItemId ?? playRef?.itemId;
  if (url === null) return null;
  return { type: 'vod', title, url, canonicalRef, itemId, startPositionSec, adult, inSeries };
}

/** What an entry knows of its channel, which may be of another playlist than the one that is open. */
function watchedChannel({ playRef, title, imageUrl, adult }: ResumeEntry): MatchChannel | null {
  const { playlistId, itemId, extId, streamUrl } = playRef ?? {};
  if (!playlistId || !itemId || !extId) return null;
  return { playlistId, channelId: itemId, extId, streamUrl, channelName: title, logoUrl: imageUrl, adult };
}

/** Null for a film. */
async function withinSeries(entry: ResumeEntry, startPositionSec: number): Promise<VodPlayback | null> {
  const place = entry.kind === 'episode' ? episodePlaceOf(entry) : null;
  if (!place) return null;
  const { series, season, episode } = place;
  const extId = entry.playRef?.extId ?? null;
  return episodePlayback(
    series,
    (other) =>
      (extId !== null && other.extId === extId) || (other.season === season && other.episode === episode),
    startPositionSec,
  );
}

type EpisodePlace = { series: SeriesRef; season: number | null; episode: number | null };

/** What an entry knows of its place in a series, from its reference where its play data don't say. */
export function episodePlaceOf({ canonicalRef, playRef, title, adult }: ResumeEntry): EpisodePlace | null {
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
      adult,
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
