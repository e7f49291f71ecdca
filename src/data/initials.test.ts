/*
 * Pins how a name becomes at most two characters: a country prefix is dropped, a lone word gives
 * its beginning, and an emoji counts as one.
 */
import { expect, test } from 'vitest';
import { initialsOf } from './initials';

// "ARD:" keeps its letters, since a prefix counts only when something follows it.
test.each([
  { name: ' das  erste hd', initials: 'DE' },
  { name: 'arte', initials: 'AR' },
  { name: 'x', initials: 'X' },
  { name: 'UK: Severn Cinema HD', initials: 'SC' },
  { name: '|DE| Eins', initials: 'EI' },
  { name: 'ARD:', initials: 'AR' },
  { name: ' ', initials: '?' },
  { name: '📺 kanal', initials: '📺K' },
  { name: '🎬🎬🎬', initials: '🎬🎬' },
])('"$name" has the initials $initials', ({ name, initials }) => {
  expect(initialsOf(name)).toBe(initials);
});
