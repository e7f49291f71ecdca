import { EncodedPacketSink, HLS_FORMATS, Input, UrlSource } from 'mediabunny';
import type { Reader, SourceTrack } from '../packets';
import { readInput } from './fileReader';
import { soundsOf } from './pieceSounds';
import type { TableTrack } from './tables';

/** So many pieces before the newest one: the next should be there when it is needed. */
const BEHIND_PIECES = 3;
/** By then, its lists and the first piece of each sound have come. */
const MOST_HEADS = 12;
const UNKNOWN = 'und';

/** Reads HLS, in its best picture. */
export async function openHls(url: string, closing: AbortSignal): Promise<Reader> {
  const heads: Promise<Uint8Array>[] = [];
  const fetchFn: typeof fetch = async (address, how) => {
    const response = await fetch(address, how);
    if (heads.length < MOST_HEADS) heads.push(headOf(response.clone()));
    return response;
  };
  const input = new Input({
    formats: HLS_FORMATS,
    source: new UrlSource(url, { fetchFn }),
    formatOptions: { hls: { offsetTimestampsByDateTime: false } },
  });
  closing.addEventListener('abort', () => input.dispose());
  const reader = await readTracks(input);
  const named = (await Promise.all(heads)).map(soundsOf);
  return { ...reader, tracks: withLanguages(reader.tracks, named) };
}

async function readTracks(input: Input): Promise<Reader> {
  const video = await input.getPrimaryVideoTrack();
  const sounds = video ? await video.getPairableAudioTracks() : await input.getAudioTracks();
  const first = video ?? sounds[0];
  if (!first) throw new Error('Nothing to play');
  const refreshSec = await first.getLiveRefreshInterval();
  if (refreshSec === null) {
    const reader = await readInput(input, { video, sounds }, await first.getFirstTimestamp());
    return { ...reader, durationSec: await input.getDurationFromMetadata([first]) };
  }
  const newestSec = (await first.getDurationFromMetadata({ skipLiveWait: true })) ?? 0;
  const startSec = Math.max(0, newestSec - BEHIND_PIECES * refreshSec);
  const packet = await new EncodedPacketSink(first).getKeyPacket(startSec, { metadataOnly: true });
  return readInput(input, { video, sounds }, packet?.timestamp ?? startSec);
}

async function headOf({ body }: Response): Promise<Uint8Array> {
  const reader = body?.getReader();
  const start = await reader?.read().catch(() => null);
  void reader?.cancel().catch(() => {}); // it may have broken off
  return start?.value ?? new Uint8Array();
}

/** Its lists name the languages of sounds that come by themselves; of those that come together, the pieces do. */
function withLanguages(tracks: Reader['tracks'], named: readonly (readonly TableTrack[])[]): SourceTrack[] {
  const sounds = tracks.filter(({ kind }) => kind === 'audio');
  const together = named.find(({ length }) => length === sounds.length) ?? [];
  return tracks.map((track) => {
    const { language = null, isForDisabled = false } = together[sounds.indexOf(track)] ?? {};
    return track.language === UNKNOWN && language ? { ...track, language, isForDisabled } : track;
  });
}
