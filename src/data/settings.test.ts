/*
 * Checks the rules behind the settings: which changes of the adult mode ask for the PIN, which
 * PINs are accepted, how a refusal is worded, and how the shelves of the home page are ordered.
 */
import { expect, test } from 'vitest';
import { ApiRequestError } from '@/api/http';
import { needsPin, newPinProblem, onlyPinDigits, pinFailure } from './adultMode';
import { DEFAULT_SHELVES, layoutRows, moved } from './home/homeLayout';

test('only showing more asks for the PIN', () => {
  const modes = ['hidden', 'pin', 'open'] as const;
  // Tries all nine pairs, so staying in the same mode is covered too.
  const asking = modes.flatMap((from) =>
    modes.filter((to) => needsPin(from, to)).map((to) => `${from} → ${to}`),
  );
  expect(asking).toEqual(['hidden → pin', 'hidden → open', 'pin → open']);
});

test('a PIN has four digits, twice the same', () => {
  // Letters and spaces drop out, and the fifth digit is cut off.
  expect(onlyPinDigits('1a2 345')).toBe('1234');
  // The first pair matches but is too short, the second is long enough but differs.
  expect([newPinProblem('123', '123'), newPinProblem('1234', '1243'), newPinProblem('1234', '1234')]).toEqual(
    ['settings.pinInvalid', 'settings.pinMismatch', null],
  );
});

test.each([
  { status: 403, code: 'pin_incorrect', shown: 'adult.pinIncorrect' },
  { status: 429, code: 'rate_limited', shown: 'errors.rate_limited' },
])('a PIN that is refused with $code isn’t called wrong unless it is', ({ status, code, shown }) => {
  // The third argument is the key of the error's own text, which is shown unless the code is
  // `pin_incorrect`.
  const error = new ApiRequestError(status, code, `errors.${code}`);
  expect(pinFailure(error, 'adult.pinIncorrect')).toBe(shown);
});

test('the layout has every shelf once, the others after those that were arranged', () => {
  const shelves = [{ id: 'my_list' }, { id: 'new' }, { id: 'trending_movies' }];
  const rows = layoutRows([{ shelfId: 'my_list', hidden: true }], shelves);
  expect(rows.slice(0, 2)).toEqual([
    { shelfId: 'my_list', hidden: true },
    { shelfId: 'sports_now', hidden: false },
  ]);
  // `new` has no place among the default shelves, so it comes last.
  expect([rows.length, rows.at(-1)?.shelfId]).toEqual([10, 'new']);
  // Home still has the arranged order when that is given up.
  expect(layoutRows(null, shelves).map(({ shelfId }) => shelfId)).toEqual([
    ...Object.keys(DEFAULT_SHELVES),
    'new',
  ]);
  // A move past the start gives null instead of an unchanged list.
  expect([moved(['a', 'b'], 0, 1), moved(['a', 'b'], 0, -1)]).toEqual([['b', 'a'], null]);
});
