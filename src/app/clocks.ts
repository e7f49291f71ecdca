import { useSyncExternalStore } from 'react';
import { isAppActive, onAppStateChange } from '@/native/appState';

/** The time in ms. Redraws every second while `active`. */
export const useFineNow = (active = true) => useClock(fine, active);

/** The time in ms. Redraws every 30 seconds while `active`. */
export const useCoarseNow = (active = true) => useClock(coarse, active);

/** The local date as YYYY-MM-DD. Redraws once a day. */
export const useTodayIso = () => useSyncExternalStore(coarse.subscribe, () => localDate(coarse.now()));

/** The local calendar day, as YYYY-MM-DD. */
export function localDate(ms: number): string {
  const date = new Date(ms);
  const twoDigits = (number: number) => `${number}`.padStart(2, '0');
  return `${date.getFullYear()}-${twoDigits(date.getMonth() + 1)}-${twoDigits(date.getDate())}`;
}

type Clock = ReturnType<typeof createClock>;

/** One timer for all who show this clock, and none in the background. */
function createClock(intervalMs: number) {
  const listeners = new Set<() => void>();
  let now = Date.now();
  let timer: ReturnType<typeof setInterval> | undefined;
  const tick = () => {
    now = Date.now();
    for (const listener of listeners) listener();
  };
  const arm = () => {
    clearInterval(timer);
    timer = isAppActive() && listeners.size > 0 ? setInterval(tick, intervalMs) : undefined;
  };
  onAppStateChange((active) => {
    if (active) tick();
    arm();
  });
  return {
    now: () => now,
    subscribe(listener: () => void) {
      listeners.add(listener);
      if (listeners.size === 1) {
        now = Date.now(); // it stood still while nobody looked
        arm();
      }
      return () => {
        listeners.delete(listener);
        if (listeners.size === 0) arm();
      };
    },
  };
}

const fine = createClock(1000);
const coarse = createClock(30_000);

const never = () => () => {};
const useClock = (clock: Clock, active: boolean) =>
  useSyncExternalStore(active ? clock.subscribe : never, clock.now);
