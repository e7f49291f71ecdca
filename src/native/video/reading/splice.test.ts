/*
 * Plays a channel of one parcel a second through `createSplice`, with a clock that the test moves
 * by itself. After ten seconds it rejoins, sends the given seconds, and collects what is let
 * through along with what `onSlow` was told.
 */
import { expect, test } from 'vitest';
import { CLOCK } from './clock';
import { createSplice } from './splice';

const PICTURE = 1;

/** Sends a second of the channel after the other, `paceMs` apart, over a new connection after the tenth. */
function taken(next: readonly number[], paceMs: number) {
  let nowMs = 0;
  const told: string[] = [];
  const onSlow = (sec: number) => told.push(`${sec} s to wait`);
  const splice = createSplice(onSlow, () => nowMs);
  const take = (sec: number) => {
    nowMs += paceMs;
    const decodedAt = sec * CLOCK;
    const parcel = { shownAt: decodedAt, decodedAt, data: new Uint8Array(), isCut: false };
    return splice.take(PICTURE, { ...parcel, isAfterLoss: false });
  };
  for (let sec = 1; sec <= 10; sec++) take(sec);
  splice.rejoin();
  return next.flatMap((sec) => {
    const parcel = take(sec);
    const found = parcel ? [parcel.isAfterLoss ? `${sec} after a loss` : sec] : [];
    // `splice(0)` empties the list, so a message is reported once, ahead of the second that caused
    // it.
    return [...told.splice(0), ...found];
  });
}

// In the slow case, 8 comes 1000 ms after 7 and is only one second further on, less than twice the
// time passed: 10 - 8 gives the 2 s to wait. In the clip, the step from 3 back to 1 shows that it
// loops.
test.each([
  { name: 'what has come before is left out', next: [7, 8, 9, 10, 11, 12], paceMs: 10, found: [11, 12] },
  { name: 'what is missing is a loss', next: [13, 14], paceMs: 10, found: ['13 after a loss', 14] },
  { name: 'another clock is taken as it is', next: [500, 501], paceMs: 10, found: ['500 after a loss', 501] },
  {
    name: 'what comes again as slowly as it plays is told once',
    next: [7, 8, 9, 10, 11],
    paceMs: 1000,
    found: ['2 s to wait', 11],
  },
  {
    name: 'a clip that is sent again and again goes on',
    next: [1, 2, 3, 1, 2, 3],
    paceMs: 10,
    found: ['1 after a loss', 2, 3],
  },
])('$name', ({ next, paceMs, found }) => expect(taken(next, paceMs)).toEqual(found));
