import type { Packet, Reader, SourceTrack } from '../packets';
import type { ChannelStream } from './channelStream';
import { type Clock, createClock } from './clock';
import { createProgrammes, type Programme } from './programmes';
import { createPacketCutter } from './transportPackets';
import { unheardOf } from './unheard';

/** Enough for another language to go on where the first one is. */
const KEPT_SEC = 40;
/** A fast line brings more at once than is kept of a film with a small picture. */
const STEP_BYTES = 65_536;
/** So far behind the picture, no more sound will come for now. */
const SILENCE_SEC = 3;
/**
 * By then, every encoder has sent a picture that one can begin with, if it ever does: the usual ones do at least every
 * 250 pictures, which are 10 s. Only channels are given up so soon; a film may have its next one later.
 */
const WHOLE_PICTURE_SEC = 12;
/** Sound is sent later than its picture: the first one stands until then, but not longer. */
const FIRST_PICTURE_SEC = 0.7;

export type ChannelReader = Reader & {
  /** Where it begins by the clock that it was opened with. */
  zeroSec: number;
  /** From when to when packets are at hand, or to when they have been dropped. */
  firstSec(): number;
  headSec(): number;
};

type Surroundings = {
  /** What comes after the connection has ended; null for nothing. */
  reopen?: () => Promise<AsyncIterator<Uint8Array> | null>;
  /** Of the film in whose middle it begins. */
  clock?: Clock;
  filmZeroSec?: number;
};

/** Reads a channel in MPEG-TS, as far as somebody asks for its packets. */
export async function openChannel(
  first: AsyncIterator<Uint8Array>,
  { reopen, clock = createClock(), filmZeroSec }: Surroundings = {},
): Promise<ChannelReader> {
  let body = first;
  let cut = createPacketCutter();
  const programmes = createProgrammes(clock);
  let isOver = false;
  let rest: Uint8Array = new Uint8Array();
  let reading: Promise<void> | null = null;
  let programme: Programme | null = null;

  async function goOn() {
    const next = programme && (await reopen?.());
    if (!next) {
      isOver = true;
      return;
    }
    body = next;
    cut = createPacketCutter();
    programmes.rejoin();
  }

  async function readOn() {
    if (rest.length === 0) {
      const next = await body.next().catch(reopen ? () => null : undefined);
      if (!next || next.done) return goOn();
      rest = next.value;
    }
    for (const packet of cut(rest.subarray(0, STEP_BYTES))) programmes.add(packet);
    rest = rest.subarray(STEP_BYTES);
    programmes.forget(clock.headSec() - KEPT_SEC);
  }

  /** Whoever waits for packets waits for the same ones. */
  const more = () => {
    reading ??= readOn().finally(() => {
      reading = null;
    });
    return reading;
  };

  while (!programme) {
    await more();
    programme = programmes.chosen(!isOver && !(reopen && clock.passedSec() > WHOLE_PICTURE_SEC));
    if (!programme && isOver) throw new Error('No programme came');
  }
  programmes.keep(programme);
  const { video, sounds } = programme;
  const heard = sounds.filter((sound) => sound.first());
  const streams = video?.first() ? [video, ...heard] : heard;
  const zeroSec = filmZeroSec ?? startOf(video, heard[0]);

  async function* packets({ id }: SourceTrack, fromSec: number): AsyncGenerator<Packet> {
    const stream = streams.find(({ track }) => track.pid === id);
    if (!stream) return; // it isn't sent in this part of a film
    while (!isOver && clock.headSec() - zeroSec < fromSec) await more();
    let { format, timeSec: oldestSec } = stream.first()!;
    if (stream.oldest() > 0 && oldestSec > zeroSec + fromSec) throw new Error('That has passed');
    let next = stream.indexAt(zeroSec + fromSec);
    let isFirst = true;
    let endSec = fromSec;
    for (;;) {
      next = Math.max(next, stream.oldest());
      const packet = stream.at(next);
      const silentSec = clock.headSec() - zeroSec - SILENCE_SEC - endSec;
      if (packet) {
        next += 1;
        format = packet.format;
        const timeSec = packet.timeSec - zeroSec;
        endSec = timeSec + packet.durationSec;
        yield { ...packet, timeSec, ...(isFirst && { isAfterGap: true }) };
        isFirst = false;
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
    unshown: video?.obstacle(0) ?? (video?.hasSent() && !video.first() ? 'neverWhole' : null),
    unheard: unheardOf(
      heard.map(({ track }) => track),
      sounds.flatMap(({ track: { language }, obstacle }) => {
        const reason = obstacle(0);
        const isOtherFree = reason === 'scrambled' && heard.length > 0;
        return reason && !isOtherFree ? [{ reason, language }] : [];
      }),
    ),
    packets,
    zeroSec,
    firstSec: () => (video?.first() ?? heard[0]?.first())!.timeSec - zeroSec,
    headSec: () => clock.headSec() - zeroSec,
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
