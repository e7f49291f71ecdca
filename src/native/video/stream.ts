import type { Cue } from './cueLists';
import type { FailureReason } from './failure';
import type { MediaTrack, Missing, Picture } from './types';

/** What the players of the different kinds tell of a stream. */
export type StreamReports = {
  onPicture(picture: Partial<Picture>): void;
  onAudio(tracks: readonly MediaTrack[], selected: number | null): void;
  onText(tracks: readonly MediaTrack[], selected: number | null): void;
  onCues(track: number, cues: readonly Cue[]): void;
  onMissing(missing: Missing): void;
  /** Something has come, though it may show nothing yet. */
  onData(): void;
  /** The connection is gone, or what came can't be played. */
  onBroken(reason?: FailureReason): void;
};

export type Stream = {
  selectAudio(index: number): void;
  selectText(index: number | null): void;
  seek(positionSec: number): void;
  /** Whether it goes on by itself after the player's error. */
  mend?(error: MediaError): boolean;
  close(): void;
};

/** `tur` and `tr` are the same language. */
export function shortLanguage(code: string | null | undefined): string | null {
  if (!code) return null;
  try {
    return Intl.getCanonicalLocales(code)[0] ?? code;
  } catch {
    return code;
  }
}
