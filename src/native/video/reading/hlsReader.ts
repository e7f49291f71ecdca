import { EncodedPacketSink, HLS_FORMATS, Input, UrlSource } from 'mediabunny';
import type { Reader } from '../packets';
import { readInput } from './fileReader';

/** So many pieces before the newest one: the next should be there when it is needed. */
const BEHIND_PIECES = 3;

/** Reads HLS, in its best picture. */
export async function openHls(url: string): Promise<Reader> {
  const input = new Input({
    formats: HLS_FORMATS,
    source: new UrlSource(url),
    formatOptions: { hls: { offsetTimestampsByDateTime: false } },
  });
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
