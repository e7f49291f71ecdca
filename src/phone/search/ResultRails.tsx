/*
 * Lays out the results of one query as rails, by kind. The cards are derived from the results for
 * display, while a press goes back to the result itself by its index. For channels, films, series
 * and catalogue titles, the query is put among the recent ones before the item opens.
 */
import { memo } from 'react';
import { useTranslation } from 'react-i18next';
import type { Library } from '@/data/catalog/catalogIndexes';
import { titlePage } from '@/data/itemPage';
import { recordRecent } from '@/data/search/recentSearches';
import { useResultCards } from '@/data/search/resultCards';
import type { SearchResults } from '@/data/search/useSearch';
import { useLiveFixtures } from '@/data/sports/liveFixtures';
import { PeopleRail } from '@/phone/person/PeopleRail';
import { openCard, openItemPage } from '@/phone/shell/openCard';
import { MatchRail } from '@/phone/sports/ui/MatchRail';
import { SideRail } from '@/phone/sports/ui/SideRail';
import { MediaRail } from '@/phone/ui/MediaRail';

type SideCard = ReturnType<typeof useResultCards>['teams'][number];

/**
 * Renames what a card has to what SideRail takes: { id: 'a', isRound: true } becomes { id: 'a',
 * pageId: 'a', isTeam: true }. isRound itself is left out.
 */
const sideOf = ({ isRound, ...side }: SideCard) => ({ ...side, pageId: side.id, isTeam: isRound });

type ResultRailsProps = { query: string; results: SearchResults; library: Library };

/** What was found, a rail for each kind. */
export const ResultRails = memo(function ResultRails({ query, results, library }: ResultRailsProps) {
  const { t } = useTranslation();
  const cards = useResultCards(results, library);
  // Each list opened by index has to keep the order of its cards: a press on card 2 of
  // cards.movies opens movies[2]. Filtering or sorting one without the other would open the wrong
  // item.
  const { channels, movies, series, sports, tmdb } = results;
  /** Whoever opens something meant this query. */
  const opening =
    <Item,>(items: readonly Item[], open: (item: Item) => void) =>
    (index: number) => {
      recordRecent(query);
      open(items[index]!);
    };
  // useLiveFixtures is a hook in the midst of the JSX, so its rail must not be put behind a
  // condition.
  return (
    <>
      <MediaRail
        title={t('search.secChannels')}
        cards={cards.channels}
        onOpen={opening(channels, (data) => openCard({ type: 'channel', data }))}
      />
      <MediaRail
        title={t('search.secMovies')}
        cards={cards.movies}
        onOpen={opening(movies, (data) => openCard({ type: 'movie', data }))}
      />
      <MediaRail
        title={t('search.secSeries')}
        cards={cards.series}
        onOpen={opening(series, (data) => openCard({ type: 'series', data }))}
      />
      <MatchRail title={t('search.secSports')} matches={useLiveFixtures(sports)} />
      <SideRail title={t('search.secLeagues')} sides={cards.leagues.map(sideOf)} />
      <SideRail title={t('search.secTeams')} sides={cards.teams.map(sideOf)} />
      <MediaRail
        title={t('search.secCatalog')}
        cards={cards.tmdb}
        onOpen={opening(tmdb, (title) => openItemPage(titlePage(title.kind, title)))}
      />
      <PeopleRail title={t('search.secPeople')} people={cards.persons} />
    </>
  );
});
