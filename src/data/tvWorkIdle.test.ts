/*
 * Checks, on fake timers, that background work is held back after a key on the remote and let go
 * in order once it has rested.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { isTvWorkIdle, noteTvInteraction, waitForTvWorkIdle } from './tvWorkIdle';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test('work waits until the remote has rested, and then goes on in the order in which it asked', async () => {
  const done: string[] = [];
  noteTvInteraction();
  await vi.advanceTimersByTimeAsync(100);
  void waitForTvWorkIdle().then(() => done.push('first'));
  void waitForTvWorkIdle().then(() => done.push('second'));

  await vi.advanceTimersByTimeAsync(500);
  noteTvInteraction();
  // The key at 600 ms starts the rest anew: after 899 ms both still wait, and the 900th releases
  // them.
  await vi.advanceTimersByTimeAsync(899);
  expect(done).toEqual([]);
  expect(isTvWorkIdle()).toBe(false);

  await vi.advanceTimersByTimeAsync(1);
  expect(done).toEqual(['first', 'second']);
});

test('keys alone start no timers', () => {
  for (let i = 0; i < 50; i++) noteTvInteraction();
  expect(vi.getTimerCount()).toBe(0);
});

test('work goes on when the television has set its clock back', async () => {
  noteTvInteraction();
  // One day back puts the last key in the future.
  vi.setSystemTime(Date.now() - 86_400_000);
  expect(isTvWorkIdle()).toBe(true);
  await waitForTvWorkIdle();
});
