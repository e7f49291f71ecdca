/*
 * Translates what is playing into the records that the service keeps: a place in a film or
 * episode, a channel in the history, and a scrobble for Trakt. Places and scrobbles both build on
 * the watch target read from the canonical reference. Reports are sent without disturbing
 * playback, so a failed one is dropped silently.
 */
import { api } from '@/api/api';
import type { ChannelDto } from '@/api/contracts/catalog';
import type { TraktScrobbleReq } from '@/api/contracts/integrations';
import { channelWatchRef, parseRef, tmdbRef } from '@/api/contracts/refs';
import { serviceNow } from '@/api/http';
import type { Place } from '@/data/keptPlaces';
import type { VodPlayback } from './request';

/** What is being watched, as the service calls it. */
export type WatchTarget = {
  kind: 'movie' | 'episode';
  canonicalRef: string;
  /**
   * Null for films, and for episodes whose series is known only by its playlist item.
   */
  seriesRef: string | null;
  seasonNum: number | null;
  episodeNum: number | null;
};

export function watchTargetOf(canonicalRef: string): WatchTarget | null {
  const ref = parseRef(canonicalRef);
  if (ref?.type === 'title')
    return { kind: 'movie', canonicalRef, seriesRef: null, seasonNum: null, episodeNum: null };
  if (ref?.type !== 'episode') return null;
  const { series, season, episode } = ref;
  const seriesRef = 'tmdbId' in series ? tmdbRef(series.tmdbId) : null;
  // Episode 0 becomes null, while season 0 is kept.
  return { kind: 'episode', canonicalRef, seriesRef, seasonNum: season, episodeNum: episode || null };
}

const updatedAt = () => new Date(serviceNow()).toISOString();

/** Where the viewer is. Null when there is nothing to say yet. */
export function placeOf(
  { canonicalRef = '', itemId }: Pick<VodPlayback, 'canonicalRef' | 'itemId'>,
  positionSec: number,
  durationSec: number,
): Place | null {
  const target = watchTargetOf(canonicalRef);
  const place = { positionSec: Math.floor(positionSec), durationSec: Math.round(durationSec) };
  // Checked after rounding: a position of 0.9 s is floored to 0 and gives no place.
  if (!target || place.positionSec <= 0 || place.durationSec <= 0) return null;
  return { ...target, itemId, ...place, updatedAt: updatedAt() };
}

export async function reportChannel(channel: ChannelDto) {
  const item = {
    kind: 'live' as const,
    canonicalRef: channelWatchRef(channel),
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
  // The prefix covers films ("tmdb:7") and episodes ("tmdbep:7:2:4"); references to playlist items
  // stop here, as does a stream without a duration.
  if (!target.canonicalRef.startsWith('tmdb') || durationSec <= 0) return;
  const scrobbled = { ...target, action, positionSec: Math.max(0, positionSec), durationSec };
  void api.integrations.trakt.scrobble(scrobbled).catch(() => {});
}
