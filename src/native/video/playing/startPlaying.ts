/*
 * Sorts out which of a reader's tracks this device can play, tells the page what is missing and
 * what starts, and hands the chosen ones to the engine. The reports come in a fixed order: what is
 * missing first, then either that nothing plays or that it has started, and only then does the
 * engine run. The source has to be open already, since its length is set here.
 */
import type { Reader, SourceTrack, TextTrack } from '../packets';
import { shortLanguage } from '../stream';
import type { MediaTrack } from '../types';
import { canPlayDolby, type DolbyCodec } from './dolbyDecoder';
import { type Engine, startEngine } from './engine';
import { mimeOf } from './lane';
import type { OpenOrder, Report } from './messages';
import { PlayerSource } from './playerSource';

/** No film is longer. */
const MOST_SEC = 86_400;

/** Plays what this device can of a stream, and tells what that is. Null if it is nothing. */
export function startPlaying(
  source: MediaSource,
  reader: Reader,
  { isLive, startSec: wantedSec }: OpenOrder,
  tell: (report: Report) => void,
): Engine | null {
  const { durationSec } = reader;
  const playable = reader.tracks.filter(canPlay);
  const video = playable.find(({ kind }) => kind === 'video') ?? null;
  // Whoever looks for a language takes the first one.
  const sounds = playable
    .filter(({ kind }) => kind === 'audio')
    .sort((one, other) => Number(one.isForDisabled) - Number(other.isForDisabled));
  // An index into the sorted sounds, not into the reader's tracks. The page gets the same order
  // below, so its index and the engine's mean the same sound.
  const selected = sounds.length > 0 ? 0 : null;

  // Looked for only when no picture can be played. With a playable one this stays undefined, and
  // the reader's own reason counts.
  const unknown = video ? undefined : reader.tracks.find(({ kind }) => kind === 'video');
  const isSilent = selected === null && reader.tracks.some(isDolby);
  const missing = {
    picture: unknown ? nameOf(unknown) : reader.unshown,
    sound: isSilent ? { reason: 'Dolby', language: null } : reader.unheard,
  };
  if (missing.picture || missing.sound) tell({ type: 'missing', missing });
  if (!video && selected === null) {
    tell({ type: 'broken' });
    return null;
  }

  if (durationSec !== null) source.duration = durationSec;
  else if (!isLive) source.setLiveSeekableRange(0, MOST_SEC); // one can jump to what hasn't come
  // Starts at least a second before the end: of 10 s, a wish for 42 becomes 9. Less than a second
  // of film starts at 0.
  const lastSec = durationSec === null ? Number.POSITIVE_INFINITY : Math.max(0, durationSec - 1);
  const startSec = Math.min(wantedSec, lastSec);
  const tracks = sounds.map((track, index) => {
    const { channels, isForDisabled } = track;
    return { ...asTrack(track, index), channels, isForDisabled };
  });
  const texts = reader.texts.map(asTrack);
  tell({ type: 'started', startSec, canJump: !isLive || durationSec !== null, tracks, selected, texts });
  return startEngine(source, reader, { video, sounds, selected, startSec }, (error) => {
    if (!error) return source.endOfStream(); // what has come still plays
    const hasStopped = error instanceof DOMException && error.name === 'InvalidStateError';
    if (!hasStopped) tell({ type: 'broken' }); // or the player tells the page why
  });
}

const asTrack = ({ language, title }: TextTrack, index: number): MediaTrack => ({
  index,
  language: shortLanguage(language),
  title,
});

/** What people call it. */
export const nameOf = ({ codec }: SourceTrack) => NAMES[codec.slice(0, 4)] ?? codec.toUpperCase();

/**
 * Keyed by at most four characters, so 'mp4a.40.2' is found as 'mp4a'. A codec that isn't here is
 * shown in capitals.
 */
const NAMES: Record<string, string> = {
  avc1: 'H.264',
  hvc1: 'HEVC',
  hev1: 'HEVC',
  mp3: 'MP2',
  mp4a: 'AAC',
  ac3: 'AC-3',
  eac3: 'E-AC-3',
};

const isDolby = ({ codec }: SourceTrack) => codec === 'ac3' || codec === 'eac3';

const canPlay = (track: SourceTrack) =>
  isDolby(track) ? canPlayDolby(track.codec as DolbyCodec) : PlayerSource.isTypeSupported(mimeOf(track));
