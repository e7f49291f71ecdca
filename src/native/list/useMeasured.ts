import { useState } from 'react';
import { flushSync } from 'react-dom';

/** Sizes along one axis, px, by the names under which elements are observed. `onChange` hears of each change. */
export function useMeasured(axis: 'width' | 'height', onChange: (name: string) => void) {
  const [sizes, setSizes] = useState<ReadonlyMap<string, number>>(new Map());
  const [observer] = useState(
    () =>
      new ResizeObserver((entries) => {
        const news = entries.map(({ target, borderBoxSize: [box] }) => {
          const name = (target as HTMLElement).dataset.id!;
          onChange(name);
          return [name, axis === 'width' ? box!.inlineSize : box!.blockSize] as const;
        });
        const seen = news.filter(([, size]) => size > 0); // a hidden page has none
        // In the same frame, or what is new would lie over its neighbours for one.
        flushSync(() =>
          setSizes((now) =>
            seen.every(([name, size]) => now.get(name) === size) ? now : new Map([...now, ...seen]),
          ),
        );
      }),
  );
  const [measure] = useState(() => (element: HTMLElement | null) => {
    observer.observe(element!);
    return () => observer.unobserve(element!);
  });
  return { sizes, measure };
}
