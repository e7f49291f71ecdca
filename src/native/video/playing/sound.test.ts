/*
 * Sends made-up frames of 20 ms through the sound path and checks that what comes out adjoins,
 * with neither hole nor overlap. Filled-in silence is recognised by its codec, since the frames
 * sent carry another one.
 */
import { expect, test } from 'vitest';
import type { Format, Packet } from '../packets';
import { playableSound } from './sound';

const format: Format = {
  kind: 'audio',
  codec: 'mp4a.40.2',
  setup: new Uint8Array(2),
  channels: 2,
  rate: 48_000,
};
const FRAME_SEC = 0.02;

async function* frames(times: readonly number[], emptySec = 0): AsyncGenerator<Packet> {
  for (const timeSec of times)
    yield { timeSec, durationSec: FRAME_SEC, isKey: true, data: new Uint8Array(1), format };
  if (emptySec) yield { timeSec: 0.06, durationSec: emptySec, isKey: true, data: new Uint8Array(), format };
}

// Silence comes in pieces of at most 0.1 s: the hole from 0.04 to 0.34 s takes three, and so does
// a wait of 0.25 s.
test.each([
  { name: 'a frame that was heard is left out', sent: [0, 0.02, 0.02, 0.04], silent: 0, endSec: 0.06 },
  { name: 'a hole is filled', sent: [0, 0.02, 0.34], silent: 3, endSec: 0.36 },
  { name: 'rounding is none', sent: [0.001, 0.021, 0.045], silent: 0, endSec: 0.06 },
  { name: 'sound that begins late is awaited in silence', sent: [0.25], silent: 3, endSec: 0.27 },
  {
    name: 'sound that pauses holds nothing up',
    sent: [0, 0.02, 0.04],
    emptySec: 0.2,
    silent: 2,
    endSec: 0.26,
  },
])('$name', async ({ sent, emptySec, silent, endSec }) => {
  // Starting at 0 also demands that the output begins there, however late the first frame is.
  let nextSec = 0;
  let silences = 0;
  for await (const packet of playableSound(frames(sent, emptySec), 0)) {
    expect(packet.timeSec).toBeCloseTo(nextSec);
    nextSec = packet.timeSec + packet.durationSec;
    if (packet.format.codec === 'flac') silences += 1;
  }
  expect(nextSec).toBeCloseTo(endSec);
  expect(silences).toBe(silent);
});
