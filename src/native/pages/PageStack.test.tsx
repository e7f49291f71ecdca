/*
 * Follows two pages through opening and closing on a fake clock, and asks at each stage which of
 * them takes touches. The stack is rendered into the real document, because the answer comes from
 * computed styles.
 */
import { act } from 'react';
import { createRoot } from 'react-dom/client';
import { Text } from 'react-native';
import { afterEach, expect, test, vi } from 'vitest';
import { type Page, PageStack } from './PageStack';

Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: true });
// Runs after a failed test too, so no fake clock is left behind.
afterEach(() => void vi.useRealTimers());

const page = (key: string): Page => ({ key, fades: false, draw: () => <Text testID={key}>{key}</Text> });

/** Whether a finger reaches it: nothing around it is deaf. */
function isTouched(key: string) {
  let element = document.querySelector(`[data-testid=${key}]`);
  while (element && getComputedStyle(element).pointerEvents !== 'none') element = element.parentElement;
  return element === null;
}

test('a page can be touched once it is there: the second of two quick taps was meant for what opened it', async () => {
  vi.useFakeTimers();
  const root = createRoot(document.body.appendChild(document.createElement('div')));
  const show = (...pages: Page[]) =>
    act(async () => root.render(<PageStack pages={pages} onBack={() => {}} />));
  const [below, above] = [page('below'), page('above')];
  await show(below);
  expect(isTouched('below')).toBe(true);
  await show(below, above);
  expect([isTouched('below'), isTouched('above')]).toEqual([false, false]);
  // As long as the stack's own `MOVE_MS`: a shorter step would leave the upper page deaf.
  await act(async () => vi.advanceTimersByTime(250));
  expect([isTouched('below'), isTouched('above')]).toEqual([false, true]);
  // The lower page was in the stack before, so it doesn't count as coming and takes touches at
  // once. The upper one is still drawn on its way out, but deaf.
  await show(below);
  expect([isTouched('below'), isTouched('above')]).toEqual([true, false]);
  await act(async () => root.unmount());
});
