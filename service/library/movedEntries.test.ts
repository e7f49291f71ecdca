import { expect, test } from 'vitest';
import { movesBetween } from './movedEntries';

/** As `number:name`. */
const list = (text: string) =>
  text.split(' ').map((entry) => {
    const [extId = '', name = ''] = entry.split(':');
    return { kind: 'l', extId, name };
  });

test.each([
  { what: 'two that change places', before: '1:One 2:Two', now: '1:Two 2:One', moves: { l1: '2', l2: '1' } },
  { what: 'a new name for the same number', before: '1:One', now: '1:One+', moves: {} },
  { what: 'one that has gone, and a new one in its place', before: '1:One', now: '1:New', moves: {} },
  { what: 'another order', before: '1:One 2:One', now: '2:One 1:One', moves: {} },
  { what: 'a copy of what stays', before: '1:One', now: '1:One 2:One', moves: {} },
  { what: 'namesakes', before: '1:One 2:One', now: '5:One 6:One', moves: { l1: '5', l2: '6' } },
])('$what: $moves', ({ before, now, moves }) => {
  expect(Object.fromEntries(movesBetween(list(before), list(now)))).toEqual(moves);
});
