/*
 * Searches titles, people, fixtures, leagues and teams for one text and returns the hits grouped
 * by kind. Titles, people and fixtures are compared in the same search form as the text, while the
 * league search receives the raw text and matches it itself.
 */
import type { SearchRes } from '../../src/api/contracts/search';
import { searchForm } from '../library/catalog';
import { playlistIdsOf } from '../library/playlists';
import { cardsByTmdb } from '../library/reading';
import type { Owner, Service } from '../service';
import { findPeople } from './people';
import { findFixtures, findLeagues, findTeams } from './sports';
import { knownTitles, listedTitle } from './titleFacts';

const LIMIT = 20;

/** Titles, people and matches of the whole world, in any of the user's lists or not. */
export function searchWorld(
  service: Service,
  owner: Owner,
  text: string,
): Omit<SearchRes, 'channels' | 'movies' | 'series'> {
  const wanted = searchForm(text);
  // An empty form would be contained in every name and match everything, so it ends here.
  if (!wanted) return { sports: [], tmdb: [], persons: [], leagues: [], teams: [] };
  const matches = (name: string) => searchForm(name).includes(wanted);
  const playlistIds = playlistIdsOf(service, owner);
  return {
    sports: findFixtures(service, {})
      .filter(({ homeTeam, awayTeam }) => matches(homeTeam) || matches(awayTeam))
      .slice(0, LIMIT),
    tmdb: knownTitles()
      .filter(({ title, originalTitle }) => matches(title) || matches(originalTitle ?? ''))
      .slice(0, 2 * LIMIT)
      .map((known) => {
        const { tmdbId, title, year, posterUrl, rating } = listedTitle(service.publicUrl, known);
        // Runs after the slice, so at most 40 titles cost a playlist lookup.
        const inPlaylist = cardsByTmdb(service, playlistIds, known.kind, tmdbId).length > 0;
        return { tmdbId, kind: known.kind, title, year, posterUrl, rating, inPlaylist };
      }),
    persons: findPeople(service, matches, LIMIT),
    leagues: findLeagues(service, { q: text }),
    teams: findTeams(service, text).slice(0, LIMIT),
  };
}
