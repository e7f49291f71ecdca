import { type ComponentProps, memo } from 'react';
import { useTranslation } from 'react-i18next';
import type { ChannelDto, SeriesCardDto } from '@/api/contracts/catalog';
import { isAdult } from '@/data/adult';
import { useCatalogStore, useLibrary } from '@/data/catalog/catalogStore';
import { useFollowMarks } from '@/data/follows';
import { useSameItems } from '@/data/sameItems';
import { recordRecent } from '@/data/search/recentSearches';
import { personLine, titleLine, worldTitleLine } from '@/data/search/resultTexts';
import type { SearchResults } from '@/data/search/useSearch';
import { leagueCrestUrl } from '@/data/sports/sports';
import { qualityBadgeFor } from '@/data/streams/quality';
import { titleNameOf } from '@/data/titles/titleName';
import { pastTheLock } from '@/tv/shell/lock';
import { showMessage } from '@/tv/shell/Message';
import { playChannel } from '@/tv/shell/playChannel';
import { navigate, type OverlayPages, openPage } from '@/tv/shell/shell';
import { drawEntityTile, type EntityTileItem } from '@/tv/sports/EntityTile';
import { drawMatchCard, MATCH_CARD } from '@/tv/sports/MatchCard';
import { PeopleRail } from '@/tv/titles/PeopleRails';
import { MediaRail, type MediaRailCard } from '@/tv/ui/MediaRail';
import { Rail } from '@/tv/ui/Rail';
import { tvMetrics } from '@/tv/ui/theme';

/** What was found, a rail for each kind. */
export const ResultRails = memo(function ResultRails({
  query,
  results,
}: {
  query: string;
  results: SearchResults;
}) {
  const { t } = useTranslation();
  const library = useLibrary();
  const isLeagueFollowed = useFollowMarks('league');
  const isTeamFollowed = useFollowMarks('team');
  const { channels, movies, series, sports, leagues, teams, tmdb, persons } = results;
  /** Whoever opens something meant this query. */
  const opening =
    <Item,>(items: readonly Item[], open: (item: Item) => void) =>
    ({ index }: { index: number }) => {
      recordRecent(query);
      open(items[index]!);
    };
  return (
    <>
      <CardRail
        title={t('search.secChannels')}
        items={channels.map(channelCard)}
        onItemSelect={opening(channels, (channel) => playChannel(channel, { onFailure: showMessage }))}
        testID="found-channels"
      />
      <CardRail
        title={t('search.secMovies')}
        items={movies.map(({ qualityTag, containerExt, ...movie }) => ({
          ...titleCard(movie),
          subtitle: titleLine(movie, library),
          badge: qualityBadgeFor({ tag: qualityTag, containerExt, name: movie.name }),
        }))}
        onItemSelect={opening(movies, (film) => openUnlocked(film, () => openPage('film', { film })))}
        testID="found-movies"
      />
      <CardRail
        title={t('search.secSeries')}
        items={series.map((found) => ({
          ...titleCard(found),
          subtitle: titleLine(found, library),
          badge: qualityBadgeFor({ name: found.name }),
        }))}
        onItemSelect={opening(series, (found) =>
          openUnlocked(found, () => openPage('series', { series: found })),
        )}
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
        items={leagues.map((league) => ({
          id: league.id,
          name: league.name,
          line: league.country,
          crestUrl: leagueCrestUrl(league),
          isRound: false,
          isFollowed: isLeagueFollowed(league),
        }))}
        onItemSelect={opening(leagues, (league) => openOnMatchDay('league', league))}
        testID="found-leagues"
      />
      <TileRail
        title={t('search.secTeams')}
        items={teams.map((team) => ({
          id: team.id,
          name: team.name,
          line: team.leagueName,
          crestUrl: team.badgeUrl,
          isRound: true,
          isFollowed: isTeamFollowed(team),
        }))}
        onItemSelect={opening(teams, (team) => openOnMatchDay('team', team))}
        testID="found-teams"
      />
      <CardRail
        title={t('search.secCatalog')}
        items={tmdb.map((title) => ({
          ...titleCard({ ...title, id: `${title.kind}-${title.tmdbId}`, name: title.title }),
          subtitle: worldTitleLine(title, t),
          badge: qualityBadgeFor({ tag: title.qualityTag }),
        }))}
        onItemSelect={opening(tmdb, (title) =>
          title.kind === 'series' ? openPage('series', { series: title }) : openPage('film', { film: title }),
        )}
        testID="found-world"
      />
      <PeopleRail
        title={t('search.secPeople')}
        people={persons.map((person) => ({ ...person, character: personLine(person, t) }))}
        onOpen={() => recordRecent(query)}
      />
    </>
  );
});

/** Redraws only the cards that have changed: each letter brings new lists of mostly the same. */
const CardRail = ({ items, ...rail }: ComponentProps<typeof MediaRail>) => (
  <MediaRail {...rail} items={useSameItems(items)} inset={tvMetrics.overscanX} />
);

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

const channelCard = ({ id, name, logoUrl, number }: ChannelDto): MediaRailCard => ({
  id,
  shape: 'logo',
  title: name,
  subtitle: number ? `#${number}` : null,
  imageUrl: logoUrl,
});

type FoundTitle = Pick<SeriesCardDto, 'id' | 'name' | 'canonicalTitle' | 'posterUrl' | 'rating'>;

const titleCard = (title: FoundTitle): MediaRailCard => ({
  id: title.id,
  shape: 'poster',
  title: titleNameOf(title),
  imageUrl: title.posterUrl,
  rating: title.rating,
});

/** It may have been locked since it was found. */
const openUnlocked = (title: SeriesCardDto, open: () => void) =>
  pastTheLock(isAdult(title, useCatalogStore.getState()), open);

/** Match Day is where Back leads from there. */
function openOnMatchDay<Name extends 'fixture' | 'league' | 'team'>(page: Name, props: OverlayPages[Name]) {
  navigate('matchday');
  openPage(page, props);
}
