import { episodeRef, parseRef, titleRef } from '../../src/api/contracts/refs';
import type { TitleKind } from '../../src/api/contracts/titles';
import type { Service } from '../service';
import { itemIdOf, parseItemId } from './catalog';

/**
 * The one name of a watchable thing. The app may call a title by its TMDB id, by its item, or by its
 * playlist with either the item or the provider's id, which a film and a series can share: all mean the same.
 */
export function canonicalRef(service: Service, ref: string, kind: TitleKind = 'movie'): string {
  const parsed = parseRef(ref);
  if (!parsed || parsed.type === 'channel') return ref;
  const title = parsed.type === 'title' ? parsed.title : parsed.series;
  if ('tmdbId' in title) return ref;
  const itemId = 'itemId' in title ? title.itemId : itemIn(title.playlistId, title.extId, kind);
  const tmdbId = tmdbIdOf(service, itemId) || null;
  if (parsed.type === 'episode') return episodeRef({ tmdbId, itemId }, parsed);
  return titleRef(tmdbId === null ? { itemId } : { tmdbId });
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
