import type { SearchRes } from '../../src/api/contracts/search';
import { searchForm } from '../library/catalog';
import { playlistIdsOf } from '../library/playlists';
import { cardsByTmdb } from '../library/reading';
import type { Owner, Service } from '../service';
import { findLeagues, findTeams, fixturesOfDay } from './sports';
import { artUrl, listedTitle, PERSON_COUNT, personIdOf, personName } from './titleFacts';

const KNOWN = { movie: 1500, series: 400 };
const LIMIT = 20;

/** Titles, people and matches of the whole world, in any of the user's lists or not. */
export function searchWorld(
  service: Service,
  owner: Owner,
  text: string,
): Omit<SearchRes, 'channels' | 'movies' | 'series'> {
  const wanted = searchForm(text);
  if (!wanted) return { sports: [], tmdb: [], persons: [], leagues: [], teams: [] };
  const matches = (name: string) => searchForm(name).includes(wanted);
  const playlistIds = playlistIdsOf(service, owner);
  const numbers = (count: number) => Array.from({ length: count }, (_, i) => i);
  const tmdb = (['movie', 'series'] as const).flatMap((kind) =>
    numbers(KNOWN[kind])
      .map((number) => listedTitle(service.publicUrl, kind, number))
      .filter(({ title }) => matches(title))
      .slice(0, LIMIT)
      .map(({ tmdbId, title, year, posterUrl, rating }) => {
        const inPlaylist = cardsByTmdb(service, playlistIds, kind, tmdbId).length > 0;
        return { tmdbId, kind, title, year, posterUrl, rating, inPlaylist };
      }),
  );
  const today = new Date(service.now()).toISOString().slice(0, 10);
  return {
    sports: fixturesOfDay(service, today).filter(
      ({ homeTeam, awayTeam }) => matches(homeTeam) || matches(awayTeam),
    ),
    tmdb,
    persons: numbers(PERSON_COUNT)
      .filter((number) => matches(personName(number)))
      .slice(0, LIMIT)
      .map((number) => ({
        tmdbId: personIdOf(number),
        name: personName(number),
        department: 'Acting',
        profileUrl: artUrl(service.publicUrl, 'person', number),
        knownFor: [],
      })),
    leagues: findLeagues(service, { q: text }),
    teams: findTeams(service, { q: text }).slice(0, LIMIT),
  };
}
