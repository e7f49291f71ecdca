import type Database from 'better-sqlite3';
import { hashOf } from '../ids';
import { type ItemKind, readable } from './catalog';

type Named = { extId: string; name: string; streamUrl?: string | null };

/**
 * Gives the entries of a plain list ids that outlive its changes. A list has none of its own: an entry
 * that was inserted or moved must not turn somebody's favourite into another channel. So each entry
 * looks for its former self, first by name and address, then by name, then by address.
 */
export function keepIds(
  library: Database.Database,
  playlistId: string,
  kind: ItemKind,
  items: readonly Named[],
): string[] {
  if (items.every(({ extId }) => extId)) return items.map(({ extId }) => extId);
  const former = library
    .prepare<[string, string], Required<Named>>(
      'select extId, name, streamUrl from items where playlistId = ? and kind = ? order by position desc',
    )
    .all(playlistId, kind);
  const ids: (string | undefined)[] = items.map(({ extId }) => extId || undefined);
  const taken = new Set<string>();
  // What is stored is readable already, and what comes isn't yet.
  for (const keyOf of [
    ({ name, streamUrl }: Named) => `${readable(name)}\n${streamUrl}`,
    ({ name }: Named) => readable(name),
    ({ streamUrl }: Named) => streamUrl ?? '',
  ]) {
    const free = new Map<string, string[]>();
    for (const item of former) {
      if (taken.has(item.extId)) continue;
      const namesakes = free.get(keyOf(item));
      if (namesakes) namesakes.push(item.extId);
      else free.set(keyOf(item), [item.extId]);
    }
    items.forEach((item, i) => {
      const id = ids[i] ?? free.get(keyOf(item))?.pop();
      if (id) taken.add(id);
      ids[i] = id;
    });
  }
  const copies = new Map<string, number>();
  return items.map((item, i) => {
    if (ids[i]) return ids[i];
    // Of its name alone: it may be back after some days, with another address.
    let copy = copies.get(item.name) ?? 0;
    let id = '';
    while (id === '' || taken.has(id)) id = hashOf(`${item.name}\n${copy++}`).slice(0, 16);
    copies.set(item.name, copy);
    taken.add(id);
    return id;
  });
}
