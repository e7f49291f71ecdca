import type { StreamAccess } from '@/api/contracts/playlists';
import type { LiveRing } from '@/data/live/liveRing';

export type PlaybackQueueItem = {
  title: string;
  seriesName?: string;
  /** Like "S1 · E2". */
  epLabel?: string;
  epTitle?: string;
  url: string;
  canonicalRef: string;
  /** Of the series in its playlist. */
  itemId?: string;
};

export type LivePlayback = {
  type: 'live';
  /** Of the playlist that the first channel belongs to. */
  streamAccess: StreamAccess;
} & LiveRing;

export type VodPlayback = {
  type: 'vod';
  title: string;
  url: string;
  /** Tried when `url` fails. */
  fallbackUrl?: string;
  startPositionSec?: number;
  /** Without one, nothing of it is reported. */
  canonicalRef?: string;
  /** Of the film or the series in its playlist. */
  itemId?: string | null;
  /** The episodes around it, which follow each other. */
  queue?: readonly PlaybackQueueItem[];
  queueIndex?: number;
};

/** What the player is asked to play. */
export type TvPlaybackRequest = LivePlayback | VodPlayback;
