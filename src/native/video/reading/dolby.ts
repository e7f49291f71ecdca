/*
 * Reads the head of an AC-3 or E-AC-3 frame and makes the MP4 record from the same bytes.
 * `dolbyHead` tells the frame's length at once and hands back a function that wraps the data
 * later; `dolbyRecord` calls both and then packs the raw fields again as bits.
 */
import { numberBits, packBits } from './bits';
import { type FrameHead, NO_FRAME } from './soundFrame';

const DOLBY_RATES = [48000, 44100, 32000];
const DOLBY_CHANNELS = [2, 1, 2, 3, 3, 4, 4, 5];
/** kbit/s */
const AC3_BITRATES = [32, 40, 48, 56, 64, 80, 96, 112, 128, 160, 192, 224, 256, 320, 384, 448, 512, 576, 640];

export function dolbyHead(head: Uint8Array): FrameHead {
  const isEnhanced = head[5]! >> 3 > 10;
  const rateCode = head[4]! >> 6;
  if (!isEnhanced) {
    const rate = DOLBY_RATES[rateCode];
    const bitrate = AC3_BITRATES[(head[4]! & 63) >> 1];
    // Rate code 3 and bitrate codes past the table's end have no entry, so they make no frame.
    if (!rate || !bitrate) return NO_FRAME;
    // Length in 16-bit words: 192 kbit/s at 48000 gives 384, so 768 bytes. At 44100 it doesn't
    // come out even, and the code's lowest bit adds a word.
    const words = Math.floor((bitrate * 96_000) / rate) + (rateCode === 1 ? head[4]! & 1 : 0);
    const layout = head[6]! >> 5;
    // The bits before the one for the low channel depend on the layout.
    const lowAt = 4 - (layout !== 1 && layout & 1 ? 2 : 0) - (layout & 4 ? 2 : 0) - (layout === 2 ? 2 : 0);
    const channels = DOLBY_CHANNELS[layout]! + ((head[6]! >> lowAt) & 1);
    return { length: words * 2, frame: (data) => ({ codec: 'ac3', channels, rate, samples: 1536, data }) };
  }
  const length = ((((head[2]! & 7) << 8) | head[3]!) + 1) * 2;
  // Rate code 3 means a halved rate: the two bits that otherwise count the blocks then choose the
  // rate, and the blocks are six.
  const blocks = rateCode === 3 ? 6 : [1, 2, 3, 6][(head[4]! >> 4) & 3]!;
  const rate = rateCode === 3 ? DOLBY_RATES[(head[4]! >> 4) & 3]! / 2 : DOLBY_RATES[rateCode]!;
  const channels = DOLBY_CHANNELS[(head[4]! >> 1) & 7]! + (head[4]! & 1);
  // Others add channels to it, or are another programme.
  const isMain = head[2]! >> 6 !== 1 && ((head[2]! >> 3) & 7) === 0;
  const samples = blocks * 256;
  return {
    length,
    frame: (data) => (isMain ? { codec: 'eac3', channels, rate, samples, data } : null),
  };
}

/** What MP4 says of such sound before its frames; all of it stands in each of them. */
export function dolbyRecord(frame: Uint8Array): Uint8Array {
  const { length, frame: read } = dolbyHead(frame);
  // Needs a main frame: for others `read` gives null.
  const { codec, channels, rate, samples } = read!(frame)!;
  const isEnhanced = codec === 'eac3';
  const layout = isEnhanced ? (frame[4]! >> 1) & 7 : frame[6]! >> 5;
  const hasLow = channels - DOLBY_CHANNELS[layout]!;
  const rateCode = numberBits(frame[4]! >> 6, 2);
  const version = numberBits(frame[5]! >> 3, 5);
  const shape = numberBits(layout, 3) + hasLow;
  if (!isEnhanced) {
    const service = numberBits(frame[5]! & 7, 3);
    const bitrate = numberBits((frame[4]! & 63) >> 1, 5);
    return packBits(`${rateCode}${version}${service}${shape}${bitrate}00000`);
  }
  // 384 bytes with 1536 samples at 48000 make 96 kbit/s.
  const bitrate = Math.round((length * 8 * rate) / samples / 1000);
  return packBits(`${numberBits(bitrate, 13)}000${rateCode}${version}00000${shape}00000000`);
}
