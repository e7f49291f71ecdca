/*
 * Shows search results as rails and opens what is picked, after recording the query as a recent
 * search. Each rail draws prepared cards but opens the raw result at the same index, so both lists
 * must keep the same order. Matches, leagues and teams open over the Match Day page; the others
 * open straight from here. Being memoised, the whole is skipped when the parent renders again with
 * the same query and results.
 */
import { type ComponentProps, memo } from 'react';
import { useTranslation } from 'react-i18next';
import { useLibrary } from '@/data/catalog/catalogStore';
import { titlePage } from '@/data/itemPage';
import { useSameItems } from '@/data/sameItems';
import { recordRecent } from '@/data/search/recentSearches';
import { useResultCards } from '@/data/search/resultCards';
import type { SearchResults } from '@/data/search/useSearch';
import { openCard } from '@/tv/shell/openCard';
import { navigate, type OverlayPages, openItemPage, openPage } from '@/tv/shell/shell';
import { drawEntityTile, type EntityTileItem } from '@/tv/sports/EntityTile';
import { drawMatchCard, MATCH_CARD } from '@/tv/sports/MatchCard';
import { PeopleRail } from '@/tv/titles/PeopleRails';
import { MediaRail } from '@/tv/ui/MediaRail';
import { Rail } from '@/tv/ui/Rail';
import { tvMetrics } from '@/tv/ui/theme';

/** What was found, a rail for each kind. */
export const ResultRails = memo(function ResultRails({
  query,
  results,
}: {
  /**
   * Recorded as it stands when something is opened, not with each letter typed.
   */
  query: string;
  results: SearchResults;
}) {
  const { t } = useTranslation();
  // Holds drawable versions of the results, worked out with the help of the library.
  const cards = useResultCards(results, useLibrary());
  const { channels, movies, series, sports, leagues, teams, tmdb } = results;
  /** Whoever opens something meant this query. */
  const opening =
    <Item,>(items: readonly Item[], open: (item: Item) => void) =>
    ({ index }: { index: number }) => {
      recordRecent(query);
      // Picking index 2 in the movie rail opens movies[2], whatever the card itself holds. The
      // assertion relies on the rail never reporting an index beyond the raw list.
      open(items[index]!);
    };
  // Matches need no separate cards: their rail draws the raw fixtures, so index and item agree by
  // themselves. People are the other exception: their rail opens its own entries and only tells
  // this component to record the query.
  return (
    <>
      <CardRail
        title={t('search.secChannels')}
        items={cards.channels}
        onItemSelect={opening(channels, (data) => openCard({ type: 'channel', data }))}
        testID="found-channels"
      />
      <CardRail
        title={t('search.secMovies')}
        items={cards.movies}
        onItemSelect={opening(movies, (data) => openCard({ type: 'movie', data }))}
        testID="found-movies"
      />
      <CardRail
        title={t('search.secSeries')}
        items={cards.series}
        onItemSelect={opening(series, (data) => openCard({ type: 'series', data }))}
        testID="found-series"
      />
      <Rail
        title={t('search.secSports')}
        items={sports}
        inset={tvMetrics.overscanX}
        lineSize={MATCH_CARD.width}
        height={MATCH_CARD.height}
        drawItem={drawMatchCard}
        onItemSelect={opening(sports, (fixture) => openOnMatchDay('fixture', { fixture }))}
        testID="found-matches"
      />
      <TileRail
        title={t('search.secLeagues')}
        items={cards.leagues}
        onItemSelect={opening(leagues, (league) => openOnMatchDay('league', league))}
        testID="found-leagues"
      />
      <TileRail
        title={t('search.secTeams')}
        items={cards.teams}
        onItemSelect={opening(teams, (team) => openOnMatchDay('team', team))}
        testID="found-teams"
      />
      <CardRail
        title={t('search.secCatalog')}
        items={cards.tmdb}
        onItemSelect={opening(tmdb, (title) => openItemPage(titlePage(title.kind, title)))}
        testID="found-world"
      />
      <PeopleRail title={t('search.secPeople')} people={cards.persons} onOpen={() => recordRecent(query)} />
    </>
  );
});

/** Redraws only the cards that have changed: each letter brings new lists of mostly the same. */
const CardRail = ({ items, ...rail }: ComponentProps<typeof MediaRail>) => (
  <MediaRail {...rail} items={useSameItems(items)} inset={tvMetrics.overscanX} />
);

/**
 * Takes just the props that differ between leagues and teams; the tile size is fixed here for
 * both. Like CardRail it reuses unchanged items between searches.
 */
const TileRail = ({
  items,
  ...rail
}: Pick<ComponentProps<typeof Rail<EntityTileItem>>, 'title' | 'items' | 'onItemSelect' | 'testID'>) => (
  <Rail
    {...rail}
    items={useSameItems(items)}
    inset={tvMetrics.overscanX}
    lineSize={220}
    height={50}
    drawItem={drawEntityTile}
  />
);

/** Match Day is where Back leads from there. */
function openOnMatchDay<Name extends 'fixture' | 'league' | 'team'>(page: Name, props: OverlayPages[Name]) {
  // The order matters: the page is opened on top of Match Day, so that has to be in place first.
  // The type parameter ties the props to the page, so a league can't be passed to the team page.
  navigate('matchday');
  openPage(page, props);
}
