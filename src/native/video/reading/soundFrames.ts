/*
 * Finds whole frames of sound in pieces that may end anywhere, for AAC, LATM, Dolby and MPEG
 * sound. The first two bytes choose the parser, which tells a length, and the frame is read once
 * that many bytes are there. What is left over stays in `rest` for the next piece, unless `drop`
 * is called.
 */
import { adtsHead } from './aac';
import { dolbyHead } from './dolby';
import { createLatmReader } from './latm';
import { mpegHead } from './mpegSound';
import { concat } from './parcels';
import { type FrameHead, NO_FRAME, type SoundFrame } from './soundFrame';

const HEAD = 8;

/** Reads the frames of one stream, whatever its table says that they are. */
export function createFrameReader() {
  const readLatm = createLatmReader();
  let rest: Uint8Array = new Uint8Array();

  const headOf = (bytes: Uint8Array): FrameHead => {
    const [first, second] = [bytes[0]!, bytes[1]!];
    if (first === 0x0b && second === 0x77) return dolbyHead(bytes);
    // Eleven bits of sync, then thirteen of length, which doesn't count these three bytes.
    if (first === 0x56 && second >> 5 === 7)
      return { length: 3 + (((second & 31) << 8) | bytes[2]!), frame: readLatm };
    if (first !== 0xff || second < 0xe0) return NO_FRAME;
    // These two bits are the layer, which is 0 in ADTS.
    return (second & 6) === 0 ? adtsHead(bytes) : mpegHead(bytes);
  };

  return {
    *read(piece: Uint8Array): Generator<SoundFrame> {
      const bytes = concat([rest, piece]);
      let at = 0;
      while (at + HEAD <= bytes.length) {
        const { length, frame } = headOf(bytes.subarray(at, at + HEAD));
        if (length < HEAD) {
          at += 1;
          continue;
        }
        if (at + length > bytes.length) break;
        // At the end of the bytes there is nothing to compare, and the frame is taken without
        // waiting for the next.
        const next = bytes.subarray(at + length, at + length + 2);
        // The same bytes also come up within a frame; there, no other follows.
        if (next.length === 2 && !isStart(next)) {
          at += 1;
          continue;
        }
        const whole = frame?.(bytes.subarray(at, at + length));
        if (whole) yield whole;
        at += length;
      }
      // Begins at the unfinished frame, which is then read again from its head.
      rest = bytes.slice(at);
    },
    /** Something is missing: what is left won't become whole. */
    drop() {
      rest = new Uint8Array();
    },
  };
}

const isStart = ([first, second]: Uint8Array) =>
  (first === 0x0b && second === 0x77) ||
  (first === 0x56 && second! >> 5 === 7) ||
  (first === 0xff && second! >= 0xe0);
