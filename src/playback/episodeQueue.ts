/*
 * Prepares an episode for playing together with the rest of its series, so that the player can
 * move on within the queue. The stream access and the episode list are fetched first, then the
 * playable episodes become queue items and the wanted one is looked up among them. The request
 * that results carries the wanted item's own fields beside the queue and its index.
 */
import type { EpisodeDto } from '@/api/contracts/catalog';
import type { StreamAccess } from '@/api/contracts/playlists';
import { episodeRef } from '@/api/contracts/refs';
import { fetchStreamAccess } from '@/data/streams/streamAccess';
import { composeStream } from '@/data/streams/streams';
import { fetchEpisodes } from '@/data/titles/episodes';
import { i18n } from '@/i18n/i18n';
import type { PlaybackQueueItem, SeriesRef, VodPlayback } from './request';

/** An episode, with the whole series around it; null when it can't be played. */
export async function episodePlayback(
  series: SeriesRef,
  isWanted: (episode: EpisodeDto) => boolean,
  startPositionSec: number,
): Promise<VodPlayback | null> {
  // Neither needs the other's answer, so they are fetched side by side; if one fails, the whole
  // call rejects.
  const [access, episodes] = await Promise.all([fetchStreamAccess(series.playlistId), fetchEpisodes(series)]);
  const found = episodeQueue(series, episodes, access, isWanted);
  if (!found) return null;
  const { adult } = series;
  return { type: 'vod', ...found.queue[found.queueIndex]!, ...found, series, startPositionSec, adult };
}

/** The episodes that can be played, and the place of the wanted one. */
export function episodeQueue(
  series: SeriesRef,
  episodes: readonly EpisodeDto[],
  access: StreamAccess | null,
  isWanted: (episode: EpisodeDto) => boolean,
): { queue: PlaybackQueueItem[]; queueIndex: number } | null {
  // Episodes without an address go before the index is looked up, so the index fits the queue that
  // is returned.
  const playable = episodes.flatMap((episode) => {
    const target = composeStream(access, 'series', episode);
    return target ? [{ episode, url: target.url }] : [];
  });
  // If several episodes match, the first in the given order is taken.
  const queueIndex = playable.findIndex(({ episode }) => isWanted(episode));
  if (queueIndex < 0) return null;
  return { queue: playable.map(({ episode, url }) => queueItem(series, episode, url)), queueIndex };
}

function queueItem(
  { name, tmdbId, seriesId }: SeriesRef,
  episode: EpisodeDto,
  url: string,
): PlaybackQueueItem {
  const epLabel = i18n.t('tv.detail.epLabel', { s: episode.season, e: episode.episode });
  return {
    title: `${name} · ${epLabel}`,
    seriesName: name,
    epLabel,
    ...(episode.title && { epTitle: episode.title }),
    url,
    canonicalRef: episodeRef({ tmdbId, itemId: seriesId }, episode),
    itemId: seriesId,
  };
}
