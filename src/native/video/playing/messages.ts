import type { Cue } from '../cueLists';
import type { MediaTrack, Missing } from '../types';

/** What the page asks of the worker. Each stream has a number of its own. */
export type Order = { stream: number } & (
  | { type: 'open'; url: string; isLive: boolean; startSec: number; isHls: boolean }
  | { type: 'watch'; sec: number }
  | { type: 'audio'; index: number; sec: number }
  /** Answered by `ready`. */
  | { type: 'jump'; sec: number }
  | { type: 'close' }
);

/** What the worker tells of a stream. */
export type Report = {
  stream: number;
} /** Others than `ts` are played by the page, over a connection of its own. */ & (
  | { type: 'opened'; kind: 'hls' | 'ts' | 'file'; url: string }
  /** An address where there is no worker. */
  | { type: 'source'; source: MediaSourceHandle | string }
  | {
      type: 'started';
      startSec: number;
      canJump: boolean;
      tracks: readonly MediaTrack[];
      selected: number | null;
      texts: readonly MediaTrack[];
    }
  | { type: 'cue'; track: number; cue: Cue }
  | { type: 'ready'; sec: number }
  | { type: 'missing'; missing: Missing }
  | { type: 'broken' }
);
