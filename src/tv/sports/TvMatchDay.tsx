/*
 * Puts together the start page for sports: a strip of sports, the leagues that play on a chosen
 * day, and the teams and leagues the user follows. Each section reads its own data, so one can
 * wait or fail while the others are shown. The chosen day lives in MatchesOfTheDay and decides
 * which leagues are asked for. The sports and the leagues of the day are fetched again whenever
 * the page comes back into view.
 */
import type { RefetchOptions } from '@tanstack/react-query';
import type { TFunction } from 'i18next';
import { useEffect, useMemo, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import type { SportCatalogItemDto } from '@/api/contracts/sports';
import { useSameItems } from '@/data/sameItems';
import { type LeagueCard, pageOfLeague, useDaysToChoose, useLeaguesOfDay } from '@/data/sports/leaguesOfDay';
import { useSportsToOpen } from '@/data/sports/matchDay';
import { sportLabel } from '@/data/sports/sports';
import { useFollowedSides } from '@/data/sports/useFollowedSides';
import { TVFocusGuideView } from '@/native/focus/TVFocusGuideView';
import { useRemoteEvents } from '@/native/remote';
import { openOverlay, openPage, useTvShell } from '@/tv/shell/shell';
import { ChipRow, DAY_CHIP_WIDTH } from '@/tv/ui/ChipRow';
import { EmptyState } from '@/tv/ui/EmptyState';
import { Rail } from '@/tv/ui/Rail';
import { SectionHeader } from '@/tv/ui/SectionHeader';
import { text, theme, tvMetrics } from '@/tv/ui/theme';
import type { EmblemCardItem } from './EmblemCard';
import { EMBLEM_RAIL_HEIGHT, EmblemRail } from './EmblemRail';
import { drawEntityTile } from './EntityTile';
import { Missing } from './Missing';
import { Notice } from './Notice';
import { SportStrip } from './SportStrip';
import { sportTint } from './sportTints';

/** What is played, in which leagues, and whom the user follows. */
export function TvMatchDay() {
  const { t } = useTranslation();
  const { data: sports, isPending, refetch } = useSportsToOpen();
  // Has to stay above the early return, since React needs the same hooks in the same order on
  // every render.
  useVisitRefetch(refetch);
  // A service without a source of matches has none on any day.
  if (sports?.length === 0)
    return <EmptyState title={t('matchday.title')} body={t('matchday.placeholder')} />;
  // While the sports are loading, an empty strip already holds its place. If they could not be
  // loaded, there is neither data nor a pending request, and the strip is left out while the rest
  // of the page stays.
  return (
    <View style={styles.page}>
      <Text style={styles.title}>{t('matchday.title')}</Text>
      {(sports || isPending) && <Sports sports={sports ?? []} />}
      <MatchesOfTheDay />
      <Followed />
    </View>
  );
}

/** The page is kept, and would go on showing what was told at the first visit. */
function useVisitRefetch(refetch: (how: RefetchOptions) => unknown) {
  // The selector gives a boolean, so moving between two other routes changes nothing here; the
  // effect runs again on entering or leaving the page.
  const isShown = useTvShell(({ route }) => route === 'matchday');
  useEffect(() => {
    // With cancelRefetch off, a request that is already under way is joined instead of being
    // cancelled and sent anew, as can happen on the first visit.
    if (isShown) void refetch({ cancelRefetch: false });
  }, [refetch, isShown]);
}

function Sports({ sports }: { sports: readonly SportCatalogItemDto[] }) {
  const { t } = useTranslation();
  // The discs are made one for one from the sports, so the index finds the catalog entry, which is
  // handed whole to the sport page.
  return (
    <SportStrip
      items={sports.map(({ sport, liveCount }) => ({ id: sport, label: sportLabel(t, sport), liveCount }))}
      onSelect={({ index }) => openPage('sport', sports[index]!)}
    />
  );
}

function MatchesOfTheDay() {
  const { t } = useTranslation();
  // Chips need text ids, so the offset travels as a string and comes back through Number: 1
  // becomes '1' and then 1 again.
  const [offset, setOffset] = useState(0);
  const days = useDaysToChoose();
  const { query, isReady, leagues } = useLeaguesOfDay(offset);
  useVisitRefetch(query.refetch);
  const cards = useMemo(() => leagues.map((league) => leagueCard(league, t)), [leagues, t]);
  const items = useSameItems(cards);
  // The matches take the focus as they come, unless the user has gone on.
  const hasPressed = useRef(false);
  // Kept in a ref, so a key press causes no render. The value is read when the rail is drawn: a
  // user who presses a key while the leagues load keeps the focus where it is.
  useRemoteEvents(() => {
    hasPressed.current = true;
  });
  // The header gets no count until the leagues are ready, so it does not show 0 while loading. A
  // selected card carries only what it draws; the league itself is looked up by id before its
  // overlay opens.
  return (
    <View style={styles.section}>
      <View style={styles.head}>
        <SectionHeader title={t('matchday.todaysMatches')} count={isReady ? items.length : undefined} />
      </View>
      <ChipRow
        width={DAY_CHIP_WIDTH}
        inset={tvMetrics.contentLeft}
        items={days.map((day) => ({
          id: `${day.offset}`,
          label: day.label,
          selected: day.offset === offset,
        }))}
        onItemSelect={({ id }) => setOffset(Number(id))}
        testID="days"
      />
      <TVFocusGuideView style={styles.leagues}>
        {!isReady ? (
          <Missing of={query} />
        ) : items.length === 0 ? (
          <Notice body={t('matchday.emptyBody')} />
        ) : (
          <EmblemRail
            items={items}
            hasTVPreferredFocus={!hasPressed.current}
            onItemSelect={({ id }) => openOverlay(pageOfLeague(leagues.find((league) => league.id === id)!))}
            testID="leagues"
          />
        )}
      </TVFocusGuideView>
    </View>
  );
}

/**
 * Cuts a league down to what a card draws. With no live match the live text is null rather than a
 * text about 0.
 */
const leagueCard = (league: LeagueCard, t: TFunction): EmblemCardItem => ({
  id: league.id,
  name: league.name,
  line: league.sportName,
  liveText: league.liveCount > 0 ? t('matchday.liveCount', { count: league.liveCount }) : null,
  crestUrl: league.crestUrl,
  tint: sportTint(league.sport),
  count: league.matches.length,
  isFollowed: league.isFollowed,
});

/**
 * Teams are drawn round, others not. The tiles keep the order of the sides, so the index on
 * selection leads back to the entry with its pageId.
 */
function Followed() {
  const { t } = useTranslation();
  const sides = useFollowedSides();
  return (
    <Rail
      title={t('matchday.favoritesTitle')}
      count={sides.length}
      items={sides.map(({ id, entityType, name, crestUrl }) => ({
        id,
        name,
        crestUrl,
        isRound: entityType === 'team',
        isFollowed: true,
      }))}
      lineSize={200}
      height={50}
      drawItem={drawEntityTile}
      onItemSelect={({ index }) => {
        const { entityType, pageId, name } = sides[index]!;
        // A side without a pageId stays in the rail but opens nothing. The entity type is used
        // directly as the name of the page.
        if (pageId) openPage(entityType, { id: pageId, name });
      }}
      testID="followed"
    />
  );
}

const { spacing } = theme;

/**
 * The leagues area has the height of the rail even while it shows Missing or Notice, so the
 * followed rail below does not jump when the matches arrive.
 */
const styles = StyleSheet.create({
  page: { flex: 1, paddingVertical: tvMetrics.overscanY, gap: spacing.md },
  title: { ...text.page, marginLeft: tvMetrics.contentLeft },
  section: { gap: spacing.sm },
  head: { marginHorizontal: tvMetrics.contentLeft },
  leagues: { height: EMBLEM_RAIL_HEIGHT },
});
