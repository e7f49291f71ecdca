export type ListTicket = {
  owner: string;
  bytes: number;
  /** A device shows nothing until it is there. */
  isAwaited: boolean;
};

/**
 * Says which list is read next: one that a device is waiting for, then one whose owner has had the fewest
 * turns since somebody began to wait, then the smallest. So nobody gets in everybody's way with many lists,
 * or with a long one.
 */
export function createListOrder() {
  const turns = new Map<string, number>();
  return (waiting: readonly ListTicket[]): number => {
    const ranks = waiting.map(({ owner, bytes, isAwaited }) => [
      isAwaited ? 0 : 1,
      turns.get(owner) ?? 0,
      bytes,
    ]);
    const next = ranks.reduce((first, rank, i) => (isBefore(rank, ranks[first]!) ? i : first), 0);
    const { owner } = waiting[next]!;
    if (waiting.length === 1) turns.clear();
    else turns.set(owner, (turns.get(owner) ?? 0) + 1);
    return next;
  };
}

function isBefore(rank: readonly number[], other: readonly number[]): boolean {
  const i = rank.findIndex((value, at) => value !== other[at]);
  return i >= 0 && rank[i]! < other[i]!;
}
