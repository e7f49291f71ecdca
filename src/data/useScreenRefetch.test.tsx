/*
 * Checks that useScreenRefetch keeps quiet while React Query restores its stored cache, and
 * refetches once when that is over.
 */
import { IsRestoringProvider } from '@tanstack/react-query';
import { act, useEffect } from 'react';
import { createRoot } from 'react-dom/client';
import { expect, test, vi } from 'vitest';
import { useScreenRefetch } from './useScreenRefetch';

Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: true });
vi.mock('@react-navigation/native', () => ({
  // Needs no navigator: the page counts as focused from its mount, and a changed callback runs
  // again, which is how the end of restoring gets noticed.
  useFocusEffect: (effect: () => void) => useEffect(effect, [effect]),
}));

const refetch = vi.fn();

function Page() {
  useScreenRefetch(refetch);
  return null;
}

test('a page that is there before the stored answers asks for news only after them', async () => {
  const root = createRoot(document.createElement('div'));
  const show = (isRestoring: boolean) =>
    act(async () =>
      root.render(
        <IsRestoringProvider value={isRestoring}>
          <Page />
        </IsRestoringProvider>,
      ),
    );
  await show(true);
  expect(refetch).not.toHaveBeenCalled();
  await show(false);
  expect(refetch).toHaveBeenCalledOnce();
  await act(async () => root.unmount());
});
