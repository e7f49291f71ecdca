import { api } from '@/api/api';
import type { ChannelDto } from '@/api/contracts/catalog';
import type { TraktScrobbleReq } from '@/api/contracts/integrations';
import { queryClient } from '@/app/queryClient';
import { keys } from '@/app/queryKeys';
import { useCatalogStore } from '@/data/catalog/catalogStore';
import { channelRef } from '@/data/channels';

/** What is being watched, as the service calls it. */
export type WatchTarget = {
  kind: 'movie' | 'episode';
  canonicalRef: string;
  seriesRef: string | null;
  seasonNum: number | null;
  episodeNum: number | null;
};

export function watchTargetOf(ref: string | undefined): WatchTarget | null {
  const [scheme, id = '', season, episode, ...rest] = ref?.split(':') ?? [];
  if (!ref || !id) return null;
  if (scheme === 'movie') return movieTarget(id, ref.slice(`movie:${id}:`.length));
  if ((scheme === 'tmdb' || scheme === 'item') && season === undefined) {
    return { kind: 'movie', canonicalRef: ref, seriesRef: null, seasonNum: null, episodeNum: null };
  }
  if ((scheme !== 'tmdbep' && scheme !== 'item') || episode === undefined || rest.length > 0) return null;
  const seriesRef = scheme === 'tmdbep' ? `tmdb:${id}` : null;
  return {
    kind: 'episode',
    canonicalRef: ref,
    seriesRef,
    seasonNum: Number(season),
    episodeNum: Number(episode),
  };
}

/** A film that was begun by its place in a playlist is reported under its own name. */
function movieTarget(playlistId: string, extId: string): WatchTarget | null {
  const { movies } = useCatalogStore.getState();
  const movie = movies.find((other) => other.playlistId === playlistId && other.extId === extId);
  return movie ? watchTargetOf(movie.tmdbId === null ? `item:${movie.id}` : `tmdb:${movie.tmdbId}`) : null;
}

const updatedAt = () => new Date().toISOString();

/** Where the viewer is. Null when there is nothing to say yet; settles in any case. */
export function reportProgress(
  target: WatchTarget,
  positionSec: number,
  durationSec: number,
): Promise<void> | null {
  const place = { positionSec: Math.floor(positionSec), durationSec: Math.round(durationSec) };
  if (place.positionSec <= 0 || place.durationSec <= 0) return null;
  // The next report says it again.
  return api.userSync.progress({ items: [{ ...target, ...place, updatedAt: updatedAt() }] }).catch(() => {});
}

export async function reportChannel(channel: ChannelDto) {
  const canonicalRef = `channel:${channelRef(channel)}`;
  const item = {
    kind: 'live' as const,
    canonicalRef,
    positionSec: 0,
    durationSec: 0,
    updatedAt: updatedAt(),
  };
  await api.userSync.progress({ items: [item] }).catch(() => {}); // only the history lacks it
}

/** For titles that Trakt knows. */
export function scrobble(
  action: TraktScrobbleReq['action'],
  target: WatchTarget,
  positionSec: number,
  durationSec: number,
) {
  if (!target.canonicalRef.startsWith('tmdb') || durationSec <= 0) return;
  const scrobbled = { ...target, action, positionSec: Math.max(0, positionSec), durationSec };
  void api.integrations.trakt.scrobble(scrobbled).catch(() => {});
}

/** What the user has begun shows on these. */
export function refreshWatched() {
  for (const queryKey of [keys.home, keys.continueWatching]) void queryClient.invalidateQueries({ queryKey });
}
