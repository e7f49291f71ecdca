/*
 * Reads a stored catalog back into the shape that a provider's has, so that it can go through
 * `storeCatalog` again. `withStoredKinds` uses this to patch a catalog of which some kinds failed.
 * Both depend on the stored categories: without them, nothing counts as stored.
 */
import type Database from 'better-sqlite3';
import type { CategoryDto } from '../../src/api/contracts/catalog';
import type { ItemKind, ProviderCatalog } from './catalog';

/** The catalog as its provider gave it, to be stored anew with what has been found since. */
export function storedCatalog(library: Database.Database, playlistId: string): ProviderCatalog | null {
  const categories = storedCategories(library, playlistId);
  if (!categories) return null;
  // `own` is set only where finds were filled in and holds the record before them, so old finds
  // don't pass for the provider's words.
  const records = library
    .prepare<[string, ItemKind], string>(
      'select coalesce(own, json) from items where playlistId = ? and kind = ? order by position',
    )
    .pluck();
  const recordsOf = (kind: ItemKind) => records.all(playlistId, kind).map((json) => JSON.parse(json));
  const headers = library
    .prepare<[string], [string, string]>('select streamUrl, json from streamHeaders where playlistId = ?')
    .raw()
    .all(playlistId);
  return {
    categories,
    channels: recordsOf('l'),
    movies: recordsOf('m'),
    series: recordsOf('s'),
    episodes: new Map(), // those that are there stay
    streamHeaders: new Map(headers.map(([url, json]) => [url, JSON.parse(json)])),
    guideUrls: [],
  };
}

/** Completes it with the kinds that failed, entries and groups, as they were before. */
export function withStoredKinds(
  library: Database.Database,
  playlistId: string,
  told: ProviderCatalog,
): ProviderCatalog {
  const stored = told.failedKinds?.length ? storedCatalog(library, playlistId) : null;
  if (!stored) return told;
  // If only `vod` failed, the movies and their groups come from the store, and the rest from
  // `told`.
  const of = (kind: CategoryDto['kind']) => (told.failedKinds?.includes(kind) ? stored : told);
  return {
    ...told,
    categories: (['live', 'vod', 'series'] as const).flatMap((kind) =>
      of(kind).categories.filter((category) => category.kind === kind),
    ),
    channels: of('live').channels,
    movies: of('vod').movies,
    series: of('series').series,
  };
}

export function storedCategories(library: Database.Database, playlistId: string): CategoryDto[] | null {
  const json = library
    .prepare<[string], string | null>('select categories from catalogs where playlistId = ?')
    .pluck()
    .get(playlistId);
  // An empty list is stored as the text `[]`, which is truthy, so null means that there is no row
  // or no value.
  return json ? JSON.parse(json) : null;
}
