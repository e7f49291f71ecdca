import { CustomSource, Input, MP4 } from 'mediabunny';
import type { Reader } from '../packets';
import { readInput } from './fileReader';
import { emptyBox, lastPieceIn } from './mp4Boxes';

/** Pieces are of some seconds, which can be much. */
const PIECE_BYTES = [1_000_000, 8_000_000, 32_000_000];
/** Pieces so near are found by reading on. */
const NEAR_SEC = 20;
const BEFORE_SEC = 10;
const MOST_TRIES = 8;

type File = { size: number; read(start: number, end: number): Promise<Uint8Array> };

/**
 * An MP4 in pieces may have no index of them: its last one tells how long it is, and one jumps to where a place must be
 * by the mean. `whole` reads it from its beginning.
 */
export async function readPieces(
  { size, read }: File,
  whole: Reader,
  input: Input,
  zeroSec: number,
): Promise<Reader> {
  /** From the last piece on that begins before a place. */
  async function openBefore(byte: number): Promise<Input | null> {
    for (const bytes of PIECE_BYTES) {
      const from = Math.max(0, byte - bytes);
      const at = lastPieceIn(await read(from, byte));
      if (at < 0) continue;
      const skipped = emptyBox(from + at);
      const readOn = async (start: number, end: number) =>
        end <= skipped.length ? skipped.subarray(start, end) : read(start, end);
      const source = new CustomSource({ getSize: () => size, read: readOn });
      return new Input({ formats: [MP4], source, initInput: input });
    }
    return null;
  }

  const end = await openBefore(size);
  if (!end) return whole;
  const durationSec = (await end.computeDuration()) - zeroSec;
  const bytesPerSec = size / durationSec;

  async function openAt(sec: number): Promise<Reader> {
    let byte = sec * bytesPerSec;
    for (let tries = 0; tries < MOST_TRIES; tries++) {
      const part = await openBefore(Math.min(size, Math.round(byte)));
      if (!part) break;
      const laterSec = sec - ((await part.getFirstTimestamp()) - zeroSec);
      if (laterSec >= 0 && laterSec < NEAR_SEC) {
        const [[video = null], sounds] = await Promise.all([part.getVideoTracks(), part.getAudioTracks()]);
        return readInput(part, { video, sounds }, zeroSec);
      }
      byte += (laterSec - BEFORE_SEC) * bytesPerSec;
    }
    return whole;
  }

  let part = Promise.resolve(whole);
  let [firstSec, headSec] = [0, 0];
  return {
    ...whole,
    durationSec,
    /** Picture and sound of a place come from the same part. */
    async *packets(track, fromSec) {
      if (fromSec < firstSec || fromSec > headSec + NEAR_SEC) {
        part = openAt(fromSec);
        firstSec = headSec = fromSec;
      }
      for await (const packet of (await part).packets(track, fromSec)) {
        headSec = Math.max(headSec, packet.timeSec);
        yield packet;
      }
    },
  };
}
