/*
 * Checks the typed word that confirms a deletion and the rough shape of an address.
 */
import { expect, test } from 'vitest';
import { isConfirmed } from './isConfirmed';
import { isEmail } from './signIn';

// Both Turkish letters fold to a plain i, so 'silı' and 'SİLİ' each become 'SILI'.
test.each([
  { typed: ' delete ', word: 'DELETE', isRight: true },
  { typed: 'silı', word: 'SİLİ', isRight: true },
  { typed: 'delet', word: 'DELETE', isRight: false },
  { typed: '', word: 'DELETE', isRight: false },
])('“$typed” for $word', ({ typed, word, isRight }) => {
  expect(isConfirmed(typed, word)).toBe(isRight);
});

test.each([
  ['a@b.c', true],
  [' Ann@Home.example ', true],
  ['ann@home', false],
  ['@home.example', false],
  ['', false],
])('an address: “%s”', (typed, isOne) => {
  expect(isEmail(typed)).toBe(isOne);
});
