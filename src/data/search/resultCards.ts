/*
 * Turns the hits of a search into what their cards show. Channels, films, series and titles from
 * TMDB go through shared card builders, and the titles get a subtitle on top. Leagues and teams
 * are brought to one common shape, with a crest, a line of text and a follow mark. The order of
 * each list is kept.
 */
import { useTranslation } from 'react-i18next';
import { channelCard, listedCard, worldCard } from '@/data/cards';
import type { Library } from '@/data/catalog/catalogIndexes';
import { useFollowMarks } from '@/data/follows';
import { leagueCrestUrl } from '@/data/sports/sports';
import { personLine, titleLine, worldTitleLine } from './resultTexts';
import type { SearchResults } from './useSearch';

/** What was found as it is shown, each kind in the order of its hits. Matches have cards of their own. */
export function useResultCards(results: SearchResults, library: Library) {
  const { t } = useTranslation();
  // The hook is called once and gives a function for all leagues, since hooks can't be called
  // inside `map`.
  const isLeagueFollowed = useFollowMarks('league');
  const isTeamFollowed = useFollowMarks('team');
  const { channels, movies, series, leagues, teams, tmdb, persons } = results;
  // Where a card is spread, the fields after it win. TMDB numbers films and series separately, so
  // the kind goes into the id to keep two such hits apart.
  return {
    channels: channels.map(channelCard),
    movies: movies.map((film) => ({ ...listedCard(film), subtitle: titleLine(film, library) })),
    series: series.map((found) => ({ ...listedCard(found), subtitle: titleLine(found, library) })),
    leagues: leagues.map((league) => ({
      id: league.id,
      name: league.name,
      line: league.country,
      crestUrl: leagueCrestUrl(league),
      isRound: false,
      isFollowed: isLeagueFollowed(league),
    })),
    teams: teams.map((team) => ({
      id: team.id,
      name: team.name,
      line: team.leagueName,
      crestUrl: team.badgeUrl,
      isRound: true,
      isFollowed: isTeamFollowed(team),
    })),
    tmdb: tmdb.map((title) => ({
      ...worldCard(title),
      id: `${title.kind}-${title.tmdbId}`,
      subtitle: worldTitleLine(title, t),
    })),
    persons: persons.map((person) => ({ ...person, character: personLine(person, t) })),
  };
}
