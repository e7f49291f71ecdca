/*
 * Plays short scripts of key events against a fresh key machine and compares the phases it emits,
 * in order, with the expected list. Each case also fixes whether the long form is in use, and fake
 * timers stand in for the waiting.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { createKeyMachine, LONG_PRESS_MS } from './keyMachine';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test.each([
  { name: 'counts at once', long: false, does: 'down up', emits: ['press'] },
  {
    name: 'held down repeats',
    long: false,
    does: 'down repeat wait repeat up',
    emits: ['press', 'repeat', 'repeat'],
  },
  { name: 'waits for its release where the long form is used', long: true, does: 'down', emits: [] },
  { name: 'released soon is a press', long: true, does: 'down up', emits: ['press'] },
  {
    name: 'held is long, and no press',
    long: true,
    does: 'down repeat wait repeat up',
    emits: ['longStart', 'longEnd'],
  },
  { name: 'ends with the keyboard', long: true, does: 'down wait reset up', emits: ['longStart', 'longEnd'] },
])('a key $name', ({ long, does, emits }) => {
  const emitted: string[] = [];
  const keys = createKeyMachine<string>(
    () => long,
    (_key, phase) => emitted.push(phase),
  );
  const steps = {
    down: () => keys.down('ok', false),
    repeat: () => keys.down('ok', true),
    // Passes exactly the long-press time, so the timer started by `down` fires. Without a long
    // form no timer was set, and waiting emits nothing.
    wait: () => vi.advanceTimersByTime(LONG_PRESS_MS),
    up: () => keys.up('ok'),
    reset: () => keys.reset(),
  };
  for (const step of does.split(' ')) steps[step as keyof typeof steps]();
  expect(emitted).toEqual(emits);
});
