type Entry = { kind: string; extId: string; name: string };

/**
 * Providers number their lists anew now and then, and what had a number is then something else. Returns where
 * the entries that have moved are now, by their kind and former id; namesakes keep their order.
 */
export function movesBetween(before: readonly Entry[], now: readonly Entry[]): Map<string, string> {
  const wasHere = namesById(before);
  const isHere = namesById(now);
  const arrived = new Map<string, string[]>();
  for (const { kind, extId, name } of now) {
    if (wasHere.get(kind + extId) === name) continue;
    const namesakes = arrived.get(kind + name);
    if (namesakes) namesakes.push(extId);
    else arrived.set(kind + name, [extId]);
  }
  const moves = new Map<string, string>();
  for (const { kind, extId, name } of before) {
    const movedTo = isHere.get(kind + extId) !== name && arrived.get(kind + name)?.shift();
    if (movedTo) moves.set(kind + extId, movedTo);
  }
  return moves;
}

const namesById = (entries: readonly Entry[]) =>
  new Map(entries.map(({ kind, extId, name }) => [kind + extId, name]));
