/*
 * Pins the exact bytes of one mono frame and of a stereo setup, so any change to a header field, a
 * checksum or the scaling of samples shows in the hex.
 */
import { expect, test } from 'vitest';
import { flacFormat, flacFrame } from './flac';

const hex = (bytes: Uint8Array) => Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join('');

/** Other decoders read these bytes as the same samples. */
test('samples are written as FLAC', () => {
  const rising = Float32Array.from({ length: 16 }, (_, i) => i / 16);
  expect(hex(flacFrame([rising], 48_000))).toBe(
    'fff87d0800000fbb80830200000800100018002000280030003800400047ff4fff57ff5fff67ff6fff77ff6f04',
  );
  expect(hex(flacFormat(2, 48_000).setup)).toBe(`800000220010ffff0000000000000bb802f0${'00'.repeat(20)}`);
});
