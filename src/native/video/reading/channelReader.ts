import type { Packet, Reader, SourceTrack } from '../packets';
import type { ChannelStream } from './channelStream';
import { createProgrammes, type Programme } from './programmes';
import { createPacketCutter } from './transportPackets';

/** Enough for another language to go on where the first one is. */
const KEPT_SEC = 40;
/** So far behind the picture, no more sound will come for now. */
const SILENCE_SEC = 3;
/** Sound is sent later than its picture: the first one stands until then, but not longer. */
const FIRST_PICTURE_SEC = 0.7;

/** Reads a channel in MPEG-TS, as far as somebody asks for its packets. */
export async function openChannel(body: AsyncIterator<Uint8Array>): Promise<Reader> {
  const cut = createPacketCutter();
  const programmes = createProgrammes();
  let isOver = false;
  let reading: Promise<void> | null = null;

  async function readOn() {
    const { value, done } = await body.next();
    if (done) isOver = true;
    else for (const packet of cut(value)) programmes.add(packet);
    programmes.forget(programmes.headSec() - KEPT_SEC);
    reading = null;
  }

  /** Whoever waits for packets waits for the same ones. */
  const more = () => {
    reading ??= readOn();
    return reading;
  };

  let programme: Programme | null = null;
  while (!programme) {
    await more();
    programme = programmes.chosen(!isOver);
    if (!programme && isOver) throw new Error('No programme came');
  }
  programmes.keep(programme);
  const { video, sounds } = programme;
  const heard = sounds.filter((sound) => sound.first());
  const streams = video?.first() ? [video, ...heard] : heard;
  const zeroSec = startOf(video, heard[0]);

  async function* packets({ id }: SourceTrack, fromSec: number): AsyncGenerator<Packet> {
    const stream = streams.find(({ track }) => track.pid === id)!;
    let { format } = stream.first()!;
    let next = stream.indexAt(zeroSec + fromSec);
    let endSec = fromSec;
    for (;;) {
      next = Math.max(next, stream.oldest());
      const packet = stream.at(next);
      const silentSec = programmes.headSec() - zeroSec - SILENCE_SEC - endSec;
      if (packet) {
        next += 1;
        format = packet.format;
        const timeSec = packet.timeSec - zeroSec;
        endSec = timeSec + packet.durationSec;
        yield { ...packet, timeSec };
      } else if (isOver) return;
      else if (stream.track.kind === 'audio' && silentSec > 0) {
        yield { timeSec: endSec, durationSec: silentSec, isKey: true, data: new Uint8Array(), format };
        endSec += silentSec;
      } else await more();
    }
  }

  return {
    tracks: streams.map(trackOf),
    texts: [], // its subtitles are pictures
    durationSec: null,
    unshown: video?.obstacle(0) ?? null,
    unheard: heard.length > 0 ? null : (sounds.map((sound) => sound.obstacle(0)).find(Boolean) ?? null),
    packets,
    close() {},
  };
}

function startOf(video: ChannelStream | null, sound: ChannelStream | undefined): number {
  const [pictureSec, soundSec] = [video?.first()?.timeSec, sound?.first()?.timeSec];
  if (pictureSec === undefined || soundSec === undefined) return pictureSec ?? soundSec ?? 0;
  return Math.min(pictureSec, Math.max(soundSec, pictureSec - FIRST_PICTURE_SEC));
}

const trackOf = ({ track, first }: ChannelStream): SourceTrack => ({
  id: track.pid,
  kind: track.kind,
  codec: first()!.format.codec,
  language: track.language,
  isForDisabled: track.isForDisabled,
  title: null,
  channels: first()!.format.channels ?? null,
});
