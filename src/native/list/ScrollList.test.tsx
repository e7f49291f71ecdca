import { act } from 'react';
import { createRoot } from 'react-dom/client';
import { afterEach, expect, test, vi } from 'vitest';
import { ScrollList } from './ScrollList';

Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: true });
afterEach(() => vi.unstubAllGlobals());

test('a list that is gone takes no harm from a size that was measured before', async () => {
  const observed: Element[] = [];
  let tell = (_entries: object[]) => {};
  vi.stubGlobal(
    'ResizeObserver',
    class {
      constructor(callback: typeof tell) {
        tell = callback;
      }
      observe = (element: Element) => observed.push(element);
      unobserve() {}
    },
  );
  const root = createRoot(document.createElement('div'));
  await act(async () => root.render(<ScrollList items={[]} sizeOf={() => 50} drawItem={() => null} />));
  const entries = observed.map((target) => ({ target, borderBoxSize: [{ inlineSize: 390, blockSize: 0 }] }));
  // Without items or a head, the list's own view is all that is observed.
  expect(entries).toHaveLength(1);
  await act(async () => root.unmount());
  // React has set the ref to the view to null by now, so `look` has to return before it reads an
  // offset.
  expect(() => tell(entries)).not.toThrow();
});
