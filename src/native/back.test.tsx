/*
 * Checks that something mounted before any interaction adds no step to the browser's history until
 * the first click, and then exactly one.
 */
import { act } from 'react';
import { createRoot } from 'react-dom/client';
import { expect, test, vi } from 'vitest';

Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: true });

test('what is open before the first tap gets its step in the history with that tap', async () => {
  // Both have to stand before the import, because back.ts runs code as it loads.
  vi.stubGlobal('location', new URL('http://localhost/app?device=phone'));
  Object.assign(navigator, { userActivation: { hasBeenActive: false } });
  const { ClosedByBack } = await import('./back');
  const root = createRoot(document.body.appendChild(document.createElement('div')));
  await act(async () => root.render(<ClosedByBack close={() => {}} />));
  expect(history.state).toBeNull();
  // The capturing listener on the window calls keepBackSteps, which pushes 1 for the one open
  // thing.
  document.body.click();
  expect(history.state).toBe(1);
  await act(async () => root.unmount());
});
