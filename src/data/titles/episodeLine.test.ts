/*
 * Checks that only a line that begins with the season and episode numbers is translated, and that
 * its title stays.
 */
import type { TFunction } from 'i18next';
import { expect, test } from 'vitest';
import { episodeLine } from './episodeLine';

const t = ((_key: string, { s, e }: { s: string; e: string }) => `S${s} · F${e}`) as unknown as TFunction;

test.each([
  ['S2 · E13 · Die Flut', 'S2 · F13 · Die Flut'],
  ['S1 · E2', 'S1 · F2'],
  ['Agent S1 · E2', 'Agent S1 · E2'],
])('%s', (line, shown) => expect(episodeLine(line, t)).toBe(shown));
