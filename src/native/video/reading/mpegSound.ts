/*
 * Reads the four-byte head of an MPEG sound frame and works out the frame's length, which tells
 * where the next one begins. The result also carries a function that wraps the frame's data with
 * its format.
 */
import { type FrameHead, NO_FRAME } from './soundFrame';

const MPEG_RATES = [44100, 48000, 32000];
/** kbit/s, by layer; the lower rates of MPEG-2 have their own. */
const BITRATES: Record<string, readonly number[]> = {
  '1.1': [0, 32, 64, 96, 128, 160, 192, 224, 256, 288, 320, 352, 384, 416, 448],
  '1.2': [0, 32, 48, 56, 64, 80, 96, 112, 128, 160, 192, 224, 256, 320, 384],
  '1.3': [0, 32, 40, 48, 56, 64, 80, 96, 112, 128, 160, 192, 224, 256, 320],
  '2.1': [0, 32, 48, 56, 64, 80, 96, 112, 128, 144, 160, 176, 192, 224, 256],
  '2.2': [0, 8, 16, 24, 32, 40, 48, 56, 64, 80, 96, 112, 128, 144, 160],
};

export function mpegHead(head: Uint8Array): FrameHead {
  const version = (head[1]! >> 3) & 3; // 3: MPEG-1, 2: MPEG-2, 0: half of that
  const layer = 4 - ((head[1]! >> 1) & 3);
  // Below MPEG-1, layers 2 and 3 share one table.
  const table = version === 3 ? `1.${layer}` : `2.${Math.min(layer, 2)}`;
  const bitrate = BITRATES[table]![head[2]! >> 4];
  const fullRate = MPEG_RATES[(head[2]! >> 2) & 3];
  // Bitrate index 0 states no rate, and 15 is past the table's end; both are refused.
  if (!bitrate || !fullRate || version === 1) return NO_FRAME;
  const rate = fullRate / (version === 3 ? 1 : version === 2 ? 2 : 4);
  const samples = layer === 1 ? 384 : layer === 3 && version !== 3 ? 576 : 1152;
  const padding = (head[2]! >> 1) & 1;
  // Layer 3 of MPEG-1 at 128 kbit/s and 44100 Hz gives 417 bytes, or 418 with padding. Layer 1
  // counts in slots of four bytes.
  const slots = Math.floor((samples * bitrate * 1000) / 8 / rate / (layer === 1 ? 4 : 1)) + padding;
  return {
    length: slots * (layer === 1 ? 4 : 1),
    frame: (data) => ({ codec: 'mp3', channels: head[3]! >> 6 === 3 ? 1 : 2, rate, samples, data }),
  };
}
