/*
 * Runs a fresh clock over hand-made stamps of two streams and compares how far each stream moves
 * from one of its stamps to the next. Only steps are checked, never absolute times, so the cases
 * don't depend on where the clock begins.
 */
import { expect, test } from 'vitest';
import { createClock } from './clock';

const [PICTURE, SOUND] = [1, 2];
const SEC = 90_000;
const WRAP = 2 ** 33;

/** Each stream's steps, in ms, as its stamps come in. */
function stepsOf(stamps: readonly (readonly [pid: number, stamp: number])[]) {
  const { timeOf } = createClock();
  const last = new Map<number, number>();
  return stamps.map(([pid, stamp]) => {
    const time = timeOf(pid, stamp);
    // A stream's first stamp has none before it, so its step is 0.
    const step = time - (last.get(pid) ?? time);
    last.set(pid, time);
    return Math.round(step / 90);
  });
}

// In the second case the picture falls back from 50 s to 7200 and gets one picture's length, 3600
// ticks or 40 ms; sound takes over that offset and moves 40 ms too.
test.each([
  {
    name: 'runs over once a day',
    stamps: [
      [PICTURE, WRAP - SEC / 2],
      [PICTURE, 0],
      [SOUND, WRAP - SEC / 4],
      [SOUND, SEC / 4],
    ],
    steps: [0, 500, 0, 500],
  },
  {
    name: 'is set back, and sound and picture stay in step',
    stamps: [
      [PICTURE, 50 * SEC],
      [SOUND, 49.5 * SEC],
      [PICTURE, 7200],
      [SOUND, 7200 - SEC / 2],
    ],
    steps: [0, 0, 40, 40],
  },
  {
    name: 'is the same for a picture that is sent long before its sound',
    stamps: [
      [SOUND, 0],
      [PICTURE, 3 * SEC],
      [SOUND, SEC / 2],
      [PICTURE, 3.5 * SEC],
      [SOUND, 3.5 * SEC],
    ],
    steps: [0, 0, 500, 500, 3000],
  },
  {
    name: 'goes on while one stream pauses',
    stamps: [
      [PICTURE, 0],
      [SOUND, 0],
      [PICTURE, 0.9 * SEC],
      [PICTURE, 1.8 * SEC],
      [SOUND, 1.8 * SEC],
    ],
    steps: [0, 0, 900, 900, 1800],
  },
] as const)('the clock of a channel $name', ({ stamps, steps }) => expect(stepsOf(stamps)).toEqual(steps));
