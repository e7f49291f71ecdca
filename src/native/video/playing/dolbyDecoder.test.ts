// @vitest-environment node
import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { openChannel } from '../reading/channelReader';
import { dolbyDecoder } from './dolbyDecoder';
import { mixToStereo } from './stereo';

/** How often it swings through zero tells the height of a tone. */
const hertzOf = (samples: readonly number[]) => {
  // A full wave counts once, where a sample at or above zero follows one below it.
  const swings = samples.filter((sample, i) => i > 0 && sample >= 0 && samples[i - 1]! < 0).length;
  // Swings per sample times samples per second: 4,000 swings in 480,000 samples give 400 Hz.
  return (swings / samples.length) * 48_000;
};

/** Starting a decoder takes its time on a busy machine. */
const PATIENCE_MS = 30_000;

test.each([
  { codec: 'ac3', hertz: 400 },
  { codec: 'eac3', hertz: 800 },
] as const)(
  '$codec is heard',
  async ({ codec, hertz }) => {
    async function* send() {
      // The whole recording arrives as one chunk and then the stream ends, which ends the loop
      // below too.
      yield new Uint8Array(readFileSync('e2e/streams/channel.mpegts'));
    }
    const reader = await openChannel(send());
    const track = reader.tracks.find((other) => other.codec === codec)!;
    const decode = await dolbyDecoder(codec);
    const samples: number[] = [];
    for await (const { data, format } of reader.packets(track, 0.5)) {
      const [left] = mixToStereo(await decode(data));
      expect(format.rate).toBe(48_000);
      samples.push(...left!);
    }
    // The two tones lie 400 Hz apart, so the track of the other codec would fail here.
    expect(Math.abs(hertzOf(samples) - hertz)).toBeLessThan(20);
  },
  PATIENCE_MS,
);
