import type { Service } from '../service';
import { type ItemKind, itemIdOf, parseItemId } from './catalog';

/**
 * The one name of a watchable thing. The app may call a title by its TMDB id, by its item or by its
 * place in a playlist; all of these mean the same.
 */
export function canonicalRef(service: Service, ref: string): string {
  const [scheme, ...parts] = ref.split(':');
  if (scheme !== 'item' && scheme !== 'movie') return ref;
  if (parts.length === 2) {
    const [playlistId, extId] = parts as [string, string];
    const kinds: ItemKind[] = scheme === 'movie' ? ['m'] : ['m', 's'];
    const found = kinds
      .map((kind) => itemIdOf(playlistId, kind, extId))
      .find((id) => tmdbIdOf(service, id) !== undefined);
    return found ? canonicalRef(service, `item:${found}`) : ref;
  }
  const [itemId, season, episode] = parts as [string, string?, string?];
  const tmdbId = tmdbIdOf(service, itemId);
  if (!tmdbId) return ref;
  return season === undefined ? `tmdb:${tmdbId}` : `tmdbep:${tmdbId}:${season}:${episode}`;
}

/** Undefined for an item that no catalog holds. */
function tmdbIdOf({ library }: Service, itemId: string): number | null | undefined {
  const item = parseItemId(itemId);
  return (item &&
    library
      .prepare<[string, string, string], number | null>(
        'select tmdbId from items where playlistId = ? and kind = ? and extId = ?',
      )
      .pluck()
      .get(item.playlistId, item.kind, item.extId)) as number | null | undefined;
}
