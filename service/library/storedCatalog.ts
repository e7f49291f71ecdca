import type Database from 'better-sqlite3';
import type { CategoryDto } from '../../src/api/contracts/catalog';
import type { ItemKind, ProviderCatalog } from './catalog';

/** The catalog as its provider gave it, to be stored anew with what has been found since. */
export function storedCatalog(library: Database.Database, playlistId: string): ProviderCatalog | null {
  const categories = storedCategories(library, playlistId);
  if (!categories) return null;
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

export function storedCategories(library: Database.Database, playlistId: string): CategoryDto[] | null {
  const json = library
    .prepare<[string], string | null>('select categories from catalogs where playlistId = ?')
    .pluck()
    .get(playlistId);
  return json ? JSON.parse(json) : null;
}
