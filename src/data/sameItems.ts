import { replaceEqualDeep } from '@tanstack/react-query';
import { useState } from 'react';

type Item = { id: string };

/**
 * A list that is made anew with every score, in which all items whose values are the same stay the same
 * objects: a list draws those again that have changed.
 */
export function useSameItems<Each extends Item>(items: readonly Each[]): readonly Each[] {
  const [kept, setKept] = useState(items);
  const next = keepSame(kept, items);
  if (next !== kept) setKept(next);
  return next;
}

export function keepSame<Each extends Item>(former: readonly Each[], items: readonly Each[]) {
  if (former === items) return former;
  const known = new Map(former.map((item) => [item.id, item]));
  const next = items.map((item) => replaceEqualDeep(known.get(item.id), item) as Each);
  return next.length === former.length && next.every((item, i) => item === former[i]) ? former : next;
}
