/*
 * Renders a list under fake time to show when rows may be removed: an id that vanishes blocks it
 * for 350 ms, while ids that are added or reordered don't.
 */
import { act } from 'react';
import { createRoot } from 'react-dom/client';
import { expect, test, vi } from 'vitest';
import { mayRemove, useClosingRows } from './closingRows';

Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: true });

function List({ ids }: { ids: string }) {
  useClosingRows([...ids].map((id) => ({ id })));
  return null;
}

test('right after a row has gone none can be removed; one that comes or moves changes nothing', async () => {
  vi.useFakeTimers();
  const root = createRoot(document.createElement('div'));
  const show = (ids: string) => act(async () => root.render(<List ids={ids} />));
  await show('abc');
  expect(mayRemove()).toBe(true);
  await show('cabd');
  expect(mayRemove()).toBe(true);
  await show('cbd');
  expect(mayRemove()).toBe(false);
  // Still blocked at 349 ms. Rendering the same ids in a new array must not start the wait again,
  // so one more millisecond is enough.
  vi.advanceTimersByTime(349);
  await show('cbd');
  expect(mayRemove()).toBe(false);
  vi.advanceTimersByTime(1);
  expect(mayRemove()).toBe(true);
  await act(async () => root.unmount());
  vi.useRealTimers();
});
