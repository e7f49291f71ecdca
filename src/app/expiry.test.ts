/*
 * Checks the expiry warnings against a fixed time, with lists on both sides of each limit, given
 * in another order than the expected one.
 */
import { expect, test } from 'vitest';
import type { PlaylistDto } from '@/api/contracts/playlists';
import { expiringPlaylists } from './expiry';

const HOUR_MS = 3_600_000;
const NOW = Date.parse('2026-05-01T10:00:00Z');

const playlist = (id: string, hoursLeft: number | null) =>
  ({
    id,
    name: id,
    providerExpiresAt: hoursLeft === null ? null : new Date(NOW + hoursLeft * HOUR_MS).toISOString(),
  }) as PlaylistDto;

test('only lists that run out within days are named, the most urgent first', () => {
  // Days are rounded down: 144 hours make 6 and are left out, 143 make 5 and stay, 2 make 0, and
  // -2 make -1, which counts as expired. Null gives an invalid date and no entry.
  const lists = [
    playlist('in six days', 144),
    playlist('almost six', 143),
    playlist('in two hours', 2),
    playlist('two hours ago', -2),
    playlist('never', null),
  ];
  expect(
    expiringPlaylists(lists, NOW).map(({ playlistId, days, expired }) => [playlistId, days, expired]),
  ).toEqual([
    ['two hours ago', -1, true],
    ['in two hours', 0, false],
    ['almost six', 5, false],
  ]);
});
