import type { Cue } from '../cueLists';
import type { FailureReason } from '../failure';
import type { FileFormat } from '../openStream';
import type { MediaTrack, Missing } from '../types';

/** What the page asks of the worker. */
export type Order =
  | OpenOrder
  /** Of no stream: makes ready what takes long to start. */
  | { type: 'prepare' }
  | { type: 'watch'; sec: number }
  | { type: 'audio'; index: number; sec: number }
  /** The player has stopped because of its sound, and did so a moment ago if `isAgain`. */
  | { type: 'refused'; sec: number; isAgain: boolean }
  /** Answered by `ready`. */
  | { type: 'jump'; sec: number }
  | { type: 'close' };

/** `isHls`: it is known to be that, and shall be played here all the same. */
export type OpenOrder = { type: 'open'; url: string; isLive: boolean; startSec: number; isHls: boolean };

/** What the worker tells of a stream. */
export type Report =
  /** The page plays these, over a connection of its own. */
  | { type: 'opened'; kind: 'hls' | 'file'; url: string; format: FileFormat | null }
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
  /** Something has come, though there may be nothing to see yet. */
  | { type: 'alive' }
  | { type: 'ready'; sec: number }
  | { type: 'missing'; missing: Missing }
  | { type: 'broken'; reason?: FailureReason };

/** Each stream has a number of its own. */
export type ToWorker = { stream: number; order: Order };
export type FromWorker = { stream: number; report: Report };
