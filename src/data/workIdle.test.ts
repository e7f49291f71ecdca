/*
 * Tests the gate for background work on fake timers. The module keeps its last key time from one
 * test to the next, so each begins with a key of its own.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { isWorkIdle, noteInteraction, waitForWorkIdle } from './workIdle';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test('work waits until the remote has rested, and then goes on in the order in which it asked', async () => {
  const done: string[] = [];
  noteInteraction();
  await vi.advanceTimersByTimeAsync(100);
  void waitForWorkIdle().then(() => done.push('first'));
  void waitForWorkIdle().then(() => done.push('second'));

  await vi.advanceTimersByTimeAsync(500);
  // Moves the release from 900 ms to 1500, counted from the first key.
  noteInteraction();
  await vi.advanceTimersByTimeAsync(899);
  expect(done).toEqual([]);
  expect(isWorkIdle()).toBe(false);

  await vi.advanceTimersByTimeAsync(1);
  expect(done).toEqual(['first', 'second']);
});

test('keys alone start no timers', () => {
  // With nobody waiting, a key only records its time.
  for (let i = 0; i < 50; i++) noteInteraction();
  expect(vi.getTimerCount()).toBe(0);
});

test('work goes on when the television has set its clock back', async () => {
  noteInteraction();
  vi.setSystemTime(Date.now() - 86_400_000);
  expect(isWorkIdle()).toBe(true);
  // Would hang if a timer were needed, as nothing advances the clock here.
  await waitForWorkIdle();
});
