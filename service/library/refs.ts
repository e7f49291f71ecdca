import type { TitleKind } from '../../src/api/contracts/titles';
import type { Service } from '../service';
import { itemIdOf, parseItemId } from './catalog';

/**
 * The one name of a watchable thing. The app may call a title by its TMDB id, by its item, or by its
 * playlist with either the item or the provider's id, which a film and a series can share: all mean the same.
 */
export function canonicalRef(service: Service, ref: string, kind: TitleKind = 'movie'): string {
  const [scheme, ...parts] = ref.split(':');
  if (scheme !== 'item' && scheme !== 'movie') return ref;
  const [itemId = '', ...episode] = parts.length === 2 ? [itemIn(parts[0]!, parts[1]!, kind)] : parts;
  const tmdbId = tmdbIdOf(service, itemId);
  if (!tmdbId) return ['item', itemId, ...episode].join(':');
  return [episode.length > 0 ? 'tmdbep' : 'tmdb', tmdbId, ...episode].join(':');
}

const itemIn = (playlistId: string, id: string, kind: TitleKind) =>
  parseItemId(id) ? id : itemIdOf(playlistId, kind === 'movie' ? 'm' : 's', id);

function tmdbIdOf({ library }: Service, itemId: string): number | null | undefined {
  const item = parseItemId(itemId);
  return (
    item &&
    library
      .prepare<[string, string, string], number | null>(
        'select tmdbId from items where playlistId = ? and kind = ? and extId = ?',
      )
      .pluck()
      .get(item.playlistId, item.kind, item.extId)
  );
}
