/*
 * Runs the hook with fake timers and simulated browser events and counts the calls of a mocked
 * `ensureSession`. The steps share one clock and one count, so their order matters.
 */
import { act } from 'react';
import { createRoot } from 'react-dom/client';
import { afterEach, expect, test, vi } from 'vitest';
import { ensureSession } from '@/app/session';
import { useSessionRetry } from './useSessionRetry';

// Only `ensureSession` is replaced; the rest of the module stays real.
vi.mock('@/app/session', async (original) => ({ ...(await original<object>()), ensureSession: vi.fn() }));

Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: true });
afterEach(() => void vi.useRealTimers());

/**
 * The browser sets `visibilityState` itself, so its getter is mocked before the event goes out.
 */
const show = (state: DocumentVisibilityState) => {
  vi.spyOn(document, 'visibilityState', 'get').mockReturnValue(state);
  document.dispatchEvent(new Event('visibilitychange'));
};

function Device() {
  useSessionRetry(true);
  return null;
}

test('without a session the device tries again every 30 seconds, on coming back, and with the network', async () => {
  vi.useFakeTimers();
  const root = createRoot(document.createElement('div'));
  await act(async () => root.render(<Device />));
  // `tries` is the total so far. The other triggers don't restart the interval: the timer calls at
  // 30,000 ms and again at 60,000 ms, though two calls came in between.
  for (const { happens, tries } of [
    { happens: () => vi.advanceTimersByTime(29_999), tries: 0 },
    { happens: () => vi.advanceTimersByTime(1), tries: 1 },
    { happens: () => show('hidden'), tries: 1 },
    { happens: () => show('visible'), tries: 2 },
    { happens: () => window.dispatchEvent(new Event('online')), tries: 3 },
    { happens: () => vi.advanceTimersByTime(30_000), tries: 4 },
  ]) {
    happens();
    expect(ensureSession).toHaveBeenCalledTimes(tries);
  }
  // After unmounting, neither two more intervals nor coming back into view may raise the count
  // above 4.
  await act(async () => root.unmount());
  vi.advanceTimersByTime(60_000);
  show('visible');
  expect(ensureSession).toHaveBeenCalledTimes(4);
});
