/*
 * Wraps plain samples in FLAC without compressing them. The setup describes the stream once, while
 * a frame repeats rate and channels and ends in a checksum over all before it. Both checksums use
 * tables computed at load. Silence is made of such frames, filled with zeros and laid end to end.
 */
import type { Format, Packet } from '../packets';

/** What FLAC holds where the samples are written as they are. */
export function flacFormat(channels: number, rate: number): Format {
  const setup = new Uint8Array(38);
  setup.set([0x80, 0, 0, 0x22, 0, 16, 255, 255]);
  // Twenty bits of rate, three of channels less one, five of sample size less one: 48,000 Hz in
  // stereo at 16 bits gives 0b b8 02 f0.
  setup.set([rate >> 12, (rate >> 4) & 255, ((rate & 15) << 4) | ((channels - 1) << 1), 0xf0], 14);
  return { kind: 'audio', codec: 'flac', setup, channels, rate };
}

/**
 * `channels` hold samples from -1 to 1, at most 65,536 each. Their rate stands in each frame, since some players,
 * GStreamer's for one, don't look for it in the setup.
 */
export function flacFrame(channels: readonly Float32Array[], rate: number): Uint8Array {
  const count = channels[0]!.length;
  const frame = new Uint8Array(10 + channels.length * (1 + count * 2) + 2);
  const view = new DataView(frame.buffer);
  frame.set([0xff, 0xf8, 0x7d, ((channels.length - 1) << 4) | 8, 0]);
  view.setUint16(5, count - 1);
  view.setUint16(7, rate);
  // Must be in place before the checksum of the frame, which covers this byte too.
  frame[9] = checksum(frame.subarray(0, 9), OF_HEAD);
  let at = 10;
  for (const samples of channels) {
    frame[at] = 2;
    at += 1;
    for (const sample of samples) {
      // Clamped, since setInt16 would wrap a sample that is too loud to the opposite sign.
      view.setInt16(at, Math.max(-32_768, Math.min(32_767, Math.round(sample * 32_767))));
      at += 2;
    }
  }
  view.setUint16(at, checksum(frame.subarray(0, at), OF_FRAME));
  return frame;
}

const tableOf = (polynomial: number, width: number) =>
  Uint16Array.from({ length: 256 }, (_, byte) => {
    let sum = byte << (width - 8);
    for (let bit = 0; bit < 8; bit++) sum = sum & (1 << (width - 1)) ? (sum << 1) ^ polynomial : sum << 1;
    return sum & (2 ** width - 1);
  });

const OF_HEAD = { width: 8, table: tableOf(0x07, 8) };
const OF_FRAME = { width: 16, table: tableOf(0x8005, 16) };

function checksum(bytes: Uint8Array, { width, table }: typeof OF_HEAD): number {
  let sum = 0;
  for (const byte of bytes) sum = ((sum << 8) & (2 ** width - 1)) ^ table[(sum >> (width - 8)) ^ byte]!;
  return sum;
}

const SILENCE = 4800;

/** Fills a time without sound. */
export function* silence(fromSec: number, toSec: number, format: Format): Generator<Packet> {
  const { rate = 48_000, channels = 2 } = format;
  // Whole samples are counted down, so rounding doesn't add up: 0.25 s at 48,000 Hz gives 4800,
  // 4800 and 2400. An empty or negative time gives nothing.
  let left = Math.round((toSec - fromSec) * rate);
  let timeSec = fromSec;
  while (left > 0) {
    const count = Math.min(SILENCE, left);
    const durationSec = count / rate;
    const data = flacFrame(
      Array.from({ length: channels }, () => new Float32Array(count)),
      rate,
    );
    yield { timeSec, durationSec, isKey: true, data, format };
    timeSec += durationSec;
    left -= count;
  }
}
