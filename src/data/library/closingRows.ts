import { useLayoutEffect, useRef } from 'react';

/** Two taps make a double one up to 300 ms apart, and the second counts only as the finger leaves. */
const DEAF_MS = 350;

let closedAt = -Infinity;

/**
 * For each list whose rows can be removed. When one has gone, the next lies in its place, under the same finger
 * or the same focus.
 */
export function useClosingRows(rows: readonly { id: string }[]) {
  const former = useRef(rows);
  useLayoutEffect(() => {
    const ids = new Set(rows.map(({ id }) => id));
    if (former.current.some(({ id }) => !ids.has(id))) closedAt = performance.now();
    former.current = rows;
  }, [rows]);
}

/** False for the second half of a double tap, which was never meant for the row that it hits. */
export const mayRemove = () => performance.now() - closedAt >= DEAF_MS;
