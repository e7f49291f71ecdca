/*
 * Follows one component that shows the date across two midnights, with timers, time and page
 * visibility all under the test's control. Each render adds to a shared list, so the list shows
 * both the dates and the number of redraws.
 */
import { act } from 'react';
import { createRoot } from 'react-dom/client';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';

Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: true });

let visibility: DocumentVisibilityState = 'visible';
const show = (state: DocumentVisibilityState) =>
  act(() => {
    visibility = state;
    document.dispatchEvent(new Event('visibilitychange'));
  });

// The clocks read the time as they load.
vi.useFakeTimers({ now: new Date(2026, 2, 1, 23, 59, 0) });
/**
 * Imported only after the time is faked, because the clock takes its first reading while the
 * module loads.
 */
const { useTodayIso } = await import('./clocks');

const drawn: string[] = [];

function Today() {
  drawn.push(useTodayIso());
  return null;
}

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(2026, 2, 1, 23, 59, 0) });
  vi.spyOn(document, 'visibilityState', 'get').mockImplementation(() => visibility);
});
afterEach(() => void vi.useRealTimers());

test('the date changes within half a minute of midnight, or on coming back, and costs one redraw a day', async () => {
  const root = createRoot(document.createElement('div'));
  await act(async () => root.render(<Today />));
  // Three ticks, at 23:59:30, 00:00:00 and 00:00:30. Only the second changes the date string, and
  // an equal snapshot causes no redraw.
  await act(async () => vi.advanceTimersByTime(90_000));
  expect(drawn).toEqual(['2026-03-01', '2026-03-02']);

  show('hidden');
  expect(vi.getTimerCount()).toBe(0);
  vi.advanceTimersByTime(24 * 3_600_000);
  expect(drawn.length).toBe(2);
  show('visible');
  // No timer ran while hidden, so this date comes from the tick made on return, at 00:00:30 on
  // March 3.
  expect(drawn.at(-1)).toBe('2026-03-03');
  await act(async () => root.unmount());
  // The last listener to leave stops the timer as well.
  expect(vi.getTimerCount()).toBe(0);
});
