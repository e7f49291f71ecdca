import type { Reader } from '../packets';
import { type ChannelReader, openChannel } from './channelReader';
import { createClock } from './clock';
import { createFileLine, type Line } from './fileLine';
import { createParcels } from './parcels';
import { createPacketCutter } from './transportPackets';

const PIECE_BYTES = 65_536;
/** Holds the last pictures. */
const END_BYTES = 500_000;
/** A picture needs an earlier one that stands alone: a little before it in most films, and this far in some. */
const BEFORE_SEC = 2;
const LONG_BEFORE_SEC = 10;
const FAR_SEC = 15;
/** In the first one, the picture may begin later than the sound. */
const START_SEC = 1;
const MOST_TRIES = 6;

/** Reads a film in MPEG-TS, which has no index: its clock tells how long it is, and where in it one has landed. */
export async function openRecording(
  opened: Line & { size: number },
  openFrom: (byte: number) => Promise<Line>,
): Promise<Reader> {
  const { size } = opened;
  const line = createFileLine(opened, openFrom);
  async function* bytesFrom(start: number) {
    for (let at = start; at < size; at += PIECE_BYTES)
      yield await line.read(at, Math.min(size, at + PIECE_BYTES));
  }

  const clock = createClock();
  const beginning = await openChannel(bytesFrom(0), { clock });
  const { zeroSec, tracks } = beginning;
  const sameClock = () => createClock(clock.offset());

  async function findEnd(): Promise<number> {
    const { timeOf, headSec } = sameClock();
    const [track] = tracks;
    const parcelsOf = createParcels('video');
    for (const packet of createPacketCutter()(await line.read(Math.max(0, size - END_BYTES), size)))
      if (packet.pid === track?.id)
        for (const { decodedAt } of parcelsOf(packet)) if (decodedAt !== null) timeOf(track.id, decodedAt);
    return headSec() - zeroSec;
  }

  const durationSec = await findEnd();
  if (durationSec <= 0) return { ...beginning, close: line.close }; // nothing tells its length
  const bytesPerSec = size / durationSec;
  const hasPicture = tracks.some(({ kind }) => kind === 'video');

  /** Goes by the mean, looks where that is, and corrects itself. */
  async function openAt(sec: number): Promise<ChannelReader> {
    let byte = (sec - BEFORE_SEC) * bytesPerSec;
    for (let tries = 1; ; tries++) {
      const start = Math.max(0, Math.floor(byte));
      const part = await openChannel(bytesFrom(start), { clock: sameClock(), filmZeroSec: zeroSec });
      const isWhole = part.tracks.some(({ kind }) => kind === 'video') || !hasPicture;
      const firstSec = isWhole ? part.firstSec() : durationSec; // no other picture stands alone up to its end
      const isNear = firstSec < sec && firstSec > sec - FAR_SEC;
      if (isNear || start === 0 || tries === MOST_TRIES) return part;
      const wantedSec = sec - (firstSec < sec ? BEFORE_SEC : LONG_BEFORE_SEC * tries);
      byte += (wantedSec - firstSec) * bytesPerSec;
    }
  }

  let part = Promise.resolve(beginning);
  const isAtHand = ({ firstSec, headSec }: ChannelReader, sec: number) =>
    firstSec() <= Math.max(sec, START_SEC) && sec < headSec() + FAR_SEC;

  return {
    ...beginning,
    durationSec,
    /** Picture and sound of a place come from the same part. */
    async *packets(track, fromSec) {
      const sec = Math.min(fromSec, durationSec);
      part = part.then((last) => (isAtHand(last, sec) ? last : openAt(sec)));
      yield* (await part).packets(track, sec);
    },
    close: line.close,
  };
}
