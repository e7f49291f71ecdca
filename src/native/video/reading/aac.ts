/*
 * Turns the head of an ADTS frame into its length and a function that makes the packet, with the
 * codec name and setup bytes that a decoder needs.
 */
import { type FrameHead, NO_FRAME } from './soundFrame';

export const AAC_RATES = [
  96000, 88200, 64000, 48000, 44100, 32000, 24000, 22050, 16000, 12000, 11025, 8000, 7350,
];

export function adtsHead(head: Uint8Array): FrameHead {
  // Thirteen bits over three bytes, head included: 0x80, 0x2e, 0x60 give 0 + 368 + 3 = 371.
  const length = ((head[3]! & 3) << 11) | (head[4]! << 3) | (head[5]! >> 5);
  const rateIndex = (head[2]! >> 2) & 15;
  const rate = AAC_RATES[rateIndex];
  if (!rate) return NO_FRAME;
  const channels = ((head[2]! & 1) << 2) | (head[3]! >> 6);
  const type = (head[2]! >> 6) + 1;
  // The lowest bit is set when no checksum follows, which makes the head two bytes shorter.
  const from = head[1]! & 1 ? 7 : 9;
  return {
    length,
    frame: (whole) => ({
      codec: aacName(type, rate),
      channels: channelCount(channels),
      rate,
      samples: 1024,
      data: whole.subarray(from),
      setup: aacSetup(type, rateIndex, channels),
    }),
  };
}

export const channelCount = (layout: number) => (layout === 7 ? 8 : layout || 2);

/** Sound at such a rate is the lower half of a better one, which only its frames say. */
const isHalved = (rate: number) => rate <= 24_000;

export const aacName = (type: number, rate: number) => `mp4a.40.${isHalved(rate) ? 5 : type}`;

function aacSetup(type: number, rateIndex: number, channels: number): Uint8Array {
  const isHalf = isHalved(AAC_RATES[rateIndex]!);
  // Type 2 at 48000 with two channels gives 0x1190.
  const bits = ((isHalf ? 5 : type) << 11) | (rateIndex << 7) | (channels << 3);
  if (!isHalf) return Uint8Array.of(bits >> 8, bits & 255);
  // Three places up the table is twice the rate: 24000 goes with 48000, and the bytes are 2b 11 88
  // 00.
  const whole = bits * 65536 + ((rateIndex - 3) << 15) + (type << 10);
  return Uint8Array.of(whole >>> 24, (whole >>> 16) & 255, (whole >>> 8) & 255, whole & 255);
}
