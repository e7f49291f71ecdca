import type Database from 'better-sqlite3';
import type { TitleKind } from '../../src/api/contracts/titles';
import { type ItemKind, itemIdOf, readable } from './catalog';
import type { findReader } from './finds';
import { keepIds } from './keepIds';

/** An item with its record as the app gets it, and as its provider gave it where the two differ. */
export type StoredItem = {
  kind: ItemKind;
  item: Draftable;
  json: string;
  own: string | null;
  wanted: string | null;
};

/** What is known of a title before anybody is asked. The address is where this service is reached. */
export type FactsOf = (
  publicUrl: string,
  kind: TitleKind,
  tmdbId: number | null | undefined,
) => object | null;

type Draftable = {
  id?: string;
  playlistId?: string;
  extId: string;
  name: string;
  logoUrl?: string | null;
  posterUrl?: string | null;
  backdropUrl?: string | null;
  streamUrl?: string | null;
  categoryExtId?: string | null;
  epgChannelId?: string | null;
  tmdbId?: number | null;
  adult?: boolean;
};

type Filling = {
  library: Database.Database;
  playlistId: string;
  publicUrl: string;
  factsOf: FactsOf;
  adultIds: ReadonlySet<string>;
  findOf: ReturnType<typeof findReader>;
};

/** Completes the records of a kind where they are: copies of so many would cost a third of the time. */
export function storedItems(filling: Filling, kind: ItemKind, items: readonly Draftable[]): StoredItem[] {
  const { library, playlistId } = filling;
  const extIds = keepIds(library, playlistId, kind, items);
  const seen = new Set<string>();
  return items.flatMap((item, i) => {
    const extId = extIds[i]!;
    if (seen.has(extId)) return []; // some providers name an item twice
    seen.add(extId);
    item.id = itemIdOf(playlistId, kind, extId);
    item.playlistId = playlistId;
    if (!item.extId) item.name = readable(item.name); // only now, since its id is made of what the list writes
    item.extId = extId;
    const gaps = kind === 'l' ? NO_GAPS : fillGaps(filling, kind === 'm' ? 'movie' : 'series', item);
    return { kind, item, json: JSON.stringify(item), ...gaps };
  });
}

const NO_GAPS = { own: null, wanted: null };

/** What the provider says of a title counts; what it leaves out is filled in. */
function fillGaps(
  { publicUrl, factsOf, adultIds, findOf }: Filling,
  kind: TitleKind,
  item: Draftable,
): Pick<StoredItem, 'own' | 'wanted'> {
  const fill = (facts: object) =>
    Object.assign(item, facts, Object.fromEntries(Object.entries(item).filter(([, value]) => value != null)));
  const known = factsOf(publicUrl, kind, item.tmdbId);
  if (known) fill(known);
  // What adults watch is told to nobody.
  if (known || item.adult || adultIds.has(item.categoryExtId ?? '')) return NO_GAPS;
  const { found, wanted } = findOf(kind, item);
  if (!found) return { own: null, wanted };
  const own = JSON.stringify(item);
  fill(found);
  item.tmdbId = found.tmdbId; // the provider's may be nobody's
  return { own, wanted };
}
