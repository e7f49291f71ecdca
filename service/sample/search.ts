import type { SearchRes } from '../../src/api/contracts/search';
import { searchForm } from '../library/catalog';
import { playlistIdsOf } from '../library/playlists';
import { cardsByTmdb } from '../library/reading';
import type { Owner, Service } from '../service';
import { findPeople } from './people';
import { knownTitles, listedTitle } from './titleFacts';

const LIMIT = 20;

export function searchTitles(
  service: Service,
  owner: Owner,
  text: string,
): Pick<SearchRes, 'tmdb' | 'persons'> {
  const wanted = searchForm(text);
  const matches = (name: string) => searchForm(name).includes(wanted);
  const playlistIds = playlistIdsOf(service, owner);
  return {
    tmdb: knownTitles()
      .filter(({ title, originalTitle }) => matches(title) || matches(originalTitle ?? ''))
      .slice(0, 2 * LIMIT)
      .map((known) => {
        const { tmdbId, title, year, posterUrl, rating } = listedTitle(service.publicUrl, known);
        const inPlaylist = cardsByTmdb(service, playlistIds, known.kind, tmdbId).length > 0;
        return { tmdbId, kind: known.kind, title, year, posterUrl, rating, inPlaylist };
      }),
    persons: findPeople(service, matches, LIMIT),
  };
}
