import type { ChannelDto } from '@/api/contracts/catalog';
import type { EpgEntryDto } from '@/api/contracts/guide';
import type { LiveRing } from '@/data/live/liveRing';
import type { SeriesCopy } from '@/data/titles/progress';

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

export type SeriesRef = SeriesCopy & { name: string };

/** A programme that is over. */
export type Replay = { channel: ChannelDto; programme: EpgEntryDto };

/**
 * A channel with what zapping goes through. Where pages are kept with what they were told, as on a phone, it goes
 * alone: its own ids name its list, which `renewRing` adds.
 */
export type LivePlayback = { type: 'live' } & LiveRing;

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
  /** Where the episodes belong. */
  series?: SeriesRef;
  /** The same among all episodes, when that is still on its way. Null when there are none. */
  inSeries?: Promise<VodPlayback | null>;
  /** It is one. */
  replay?: Replay;
  /** No catalog tells it: a phone holds no films. A replay's channel says it itself. */
  adult?: boolean;
};

export type ReplayPlayback = VodPlayback & { replay: Replay };

/** What a player is asked to play. */
export type PlaybackRequest = LivePlayback | VodPlayback;
