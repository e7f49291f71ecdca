/*
 * Checks where openItem leaves the user when nothing can be played. Every fetch is rejected, adult
 * items are hidden, and each case compares the shell's route and overlays with a short string.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { HomeItem } from '@/data/home/homeModel';
import { resetShell, useTvShell } from '@/tv/shell/shell';
import { openItem } from './openItem';

const channel = { id: 'c', playlistId: 'p', extId: '1', name: 'One' };
const begun = { canonicalRef: 'tmdb:1', kind: 'movie', title: 'Film', positionSec: 100, playRef: null };
const film = { id: 'f', playlistId: 'p', extId: '2', name: 'Film', tmdbId: null };

beforeEach(() => {
  resetShell();
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('offline')));
});

test.each([
  { name: 'a channel can be looked for in the list', type: 'channel', data: channel, leads: 'live' },
  { name: 'a film has its page', type: 'movie', data: film, leads: 'home, overlay' },
  { name: 'what was begun says why', type: 'resume', data: begun, leads: 'home, overlay' },
  { name: 'a locked one isn’t even tried', type: 'movie', data: { ...film, adult: true }, leads: 'home' },
])('what can’t be played: $name', async ({ type, data, leads }) => {
  vi.useFakeTimers();
  openItem({ type, data } as unknown as HomeItem, false);
  // Ten seconds of fake time let pending timers and promises run before the shell's state is read.
  await vi.advanceTimersByTimeAsync(10_000);
  const { route, overlays, playback } = useTvShell.getState();
  expect(playback).toBeNull();
  // Each overlay adds one word, so the home route with one page over it reads "home, overlay".
  expect([route, ...overlays.map(() => 'overlay')].join(', ')).toBe(leads);
  vi.useRealTimers();
});
