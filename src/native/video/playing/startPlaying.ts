import type { Reader, SourceTrack, TextTrack } from '../packets';
import { shortLanguage } from '../stream';
import type { MediaTrack } from '../types';
import { type Engine, startEngine } from './engine';
import { mimeOf } from './lane';
import type { Report } from './messages';

/** Plays what this device can of a stream, and tells what that is. Null if it is nothing. */
export function startPlaying(
  source: MediaSource,
  reader: Reader,
  wantedSec: number,
  tell: (report: Report) => void,
): Engine | null {
  const { durationSec } = reader;
  const playable = reader.tracks.filter(canPlay);
  const video = playable.find(({ kind }) => kind === 'video') ?? null;
  const sounds = playable.filter(({ kind }) => kind === 'audio');
  const first = sounds.findIndex(({ isForDisabled }) => !isForDisabled);
  const selected = sounds.length > 0 ? Math.max(0, first) : null;

  const unknown = video ? undefined : reader.tracks.find(({ kind }) => kind === 'video');
  const missing = { picture: unknown ? nameOf(unknown) : reader.unshown, sound: reader.unheard };
  if (missing.picture || missing.sound) tell({ type: 'missing', missing });
  if (!video && selected === null) {
    tell({ type: 'broken' });
    return null;
  }

  if (durationSec !== null) source.duration = durationSec;
  const startSec = durationSec === null ? 0 : Math.min(wantedSec, Math.max(0, durationSec - 1));
  const tracks = sounds.map((track, index) => ({ ...asTrack(track, index), channels: track.channels }));
  const texts = reader.texts.map(asTrack);
  tell({ type: 'started', startSec, canJump: durationSec !== null, tracks, selected, texts });
  return startEngine(source, reader, { video, sounds, selected, startSec }, (error) => {
    if (error) tell({ type: 'broken' });
    else source.endOfStream(); // what has come still plays
  });
}

const asTrack = ({ language, title }: TextTrack, index: number): MediaTrack => ({
  index,
  language: shortLanguage(language),
  title,
});

const nameOf = ({ codec }: SourceTrack) => (codec.startsWith('avc') ? 'H.264' : 'HEVC');

const canPlay = ({ kind, codec }: SourceTrack) =>
  ['ac3', 'eac3'].includes(codec) || MediaSource.isTypeSupported(mimeOf({ kind, codec }));
