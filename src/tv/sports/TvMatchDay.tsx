import type { TFunction } from 'i18next';
import { useMemo, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import type { SportCatalogItemDto } from '@/api/contracts/sports';
import type { FollowRowDto } from '@/api/contracts/userData';
import { localDate, useTodayIso } from '@/app/clocks';
import { dayText } from '@/data/clockText';
import { followRefId, useFollowMarks, useFollowsQuery } from '@/data/follows';
import { dayBounds } from '@/data/guide/days';
import { useSameItems } from '@/data/sameItems';
import { useLeagueBadges } from '@/data/sports/leagues';
import { type LeagueOfDay, leaguesOfDay, useMatchesOfDay, useSportsCatalog } from '@/data/sports/matchDay';
import { sportLabel } from '@/data/sports/sports';
import { TVFocusGuideView } from '@/native/focus/TVFocusGuideView';
import { useRemoteEvents } from '@/native/remote';
import { openPage } from '@/tv/shell/shell';
import { ChipRow } from '@/tv/ui/ChipRow';
import { EmptyState } from '@/tv/ui/EmptyState';
import { Rail } from '@/tv/ui/Rail';
import { SectionHeader } from '@/tv/ui/SectionHeader';
import { text, theme, tvMetrics } from '@/tv/ui/theme';
import type { EmblemCardItem } from './EmblemCard';
import { EMBLEM_RAIL_HEIGHT, EmblemRail } from './EmblemRail';
import { drawEntityTile, type EntityTileItem } from './EntityTile';
import { Missing } from './Missing';
import { Notice } from './Notice';
import { SportStrip } from './SportStrip';
import { sportTint } from './sportTints';

const DAY_OFFSETS = [-1, 0, 1, 2, 3, 4, 5, 6];

/** What is played, in which leagues, and whom the user follows. */
export function TvMatchDay() {
  const { t } = useTranslation();
  const { data, isPending } = useSportsCatalog();
  const sports = data?.filter(
    ({ leagueCount, liveCount, upcomingCount }) => leagueCount + liveCount + upcomingCount > 0,
  );
  // A service without a source of matches has none on any day.
  if (sports?.length === 0)
    return <EmptyState title={t('matchday.title')} body={t('matchday.placeholder')} />;
  return (
    <View style={styles.page}>
      <Text style={styles.title}>{t('matchday.title')}</Text>
      {(sports || isPending) && <Sports sports={sports ?? []} />}
      <MatchesOfTheDay />
      <Followed />
    </View>
  );
}

function Sports({ sports }: { sports: readonly SportCatalogItemDto[] }) {
  const { t } = useTranslation();
  return (
    <SportStrip
      items={sports.map(({ sport, liveCount }) => ({ id: sport, label: sportLabel(t, sport), liveCount }))}
      onSelect={({ index }) => openPage('sport', sports[index]!)}
    />
  );
}

function MatchesOfTheDay() {
  const { t, i18n } = useTranslation();
  const [offset, setOffset] = useState(0);
  const midnight = Date.parse(`${useTodayIso()}T00:00`);
  const dayAt = (days: number) => dayBounds(days, midnight).startMs;
  const { query, isReady, matches } = useMatchesOfDay(localDate(dayAt(offset)), offset === 0);
  const leagues = useMemo(() => leaguesOfDay(matches), [matches]);
  const isFollowed = useFollowMarks('league');
  const badges = useLeagueBadges(leagues.some(({ leagueId, leagueLogo }) => leagueId && !leagueLogo));
  const cards = useMemo(
    () => leagues.map((league) => leagueCard(league, { t, isFollowed, badges })),
    [leagues, t, isFollowed, badges],
  );
  const items = useSameItems(cards);
  // The matches take the focus as they come, unless the user has gone on.
  const hasPressed = useRef(false);
  useRemoteEvents(() => {
    hasPressed.current = true;
  });
  return (
    <View style={styles.section}>
      <View style={styles.head}>
        <SectionHeader title={t('matchday.todaysMatches')} count={items.length} />
      </View>
      <ChipRow
        width={100}
        inset={tvMetrics.contentLeft}
        items={DAY_OFFSETS.map((days) => ({
          id: `${days}`,
          label: dayText(dayAt(days), midnight, i18n.language, t),
          selected: days === offset,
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
            onItemSelect={({ id }) => openLeague(leagues.find((league) => league.id === id)!, t)}
            testID="leagues"
          />
        )}
      </TVFocusGuideView>
    </View>
  );
}

type LeagueLook = {
  t: TFunction;
  isFollowed: ReturnType<typeof useFollowMarks>;
  badges: Record<string, string>;
};

function leagueCard(league: LeagueOfDay, { t, isFollowed, badges }: LeagueLook): EmblemCardItem {
  const { id, sport, leagueId, leagueName, leagueLogo, matches, liveCount } = league;
  return {
    id,
    name: leagueName || t('matchday.leagueOther'),
    line: sportLabel(t, sport),
    liveText: liveCount > 0 ? t('matchday.liveCount', { count: liveCount }) : null,
    crestUrl: leagueLogo ?? badges[leagueId ?? ''],
    tint: sportTint(sport),
    count: matches.length,
    isFollowed: !!leagueId && isFollowed({ id: leagueId }),
  };
}

/** A competition that the service can't name leads to its only match, or to all of its sport. */
function openLeague({ leagueId, leagueName, matches, sport }: LeagueOfDay, t: TFunction) {
  if (leagueId) openPage('league', { id: leagueId, name: leagueName ?? '' });
  else if (matches.length === 1) openPage('fixture', { fixture: matches[0]! });
  else openPage('sport', { sport, name: sportLabel(t, sport) });
}

function Followed() {
  const { t } = useTranslation();
  const { data = NONE } = useFollowsQuery();
  const badges = useLeagueBadges(
    data.some(({ entityType, crestUrl }) => entityType === 'league' && !crestUrl),
  );
  const items = [
    ...data.filter(({ entityType }) => entityType === 'league'),
    ...data.filter(({ entityType }) => entityType === 'team'),
  ].map(
    ({ entityType, entityRef, label, crestUrl }): EntityTileItem => ({
      id: `${entityType} ${followRefId(entityRef)}`,
      name: label || entityRef,
      crestUrl: crestUrl ?? (entityType === 'league' ? badges[followRefId(entityRef)] : null),
      isRound: entityType === 'team',
      isFollowed: true,
    }),
  );
  return (
    <Rail
      title={t('matchday.favoritesTitle')}
      count={items.length}
      items={items}
      lineSize={200}
      height={50}
      drawItem={drawEntityTile}
      onItemSelect={({ index }) => openFollowed(items[index]!)}
      testID="followed"
    />
  );
}

const NONE: readonly FollowRowDto[] = [];

/** Some are followed by their name only, and have no page. */
function openFollowed({ id, name }: EntityTileItem) {
  const [, type, ref] = /^(league|team) (\d+)$/.exec(id) ?? [];
  if (ref) openPage(type as 'league' | 'team', { id: ref, name });
}

const { spacing } = theme;

const styles = StyleSheet.create({
  page: { flex: 1, paddingVertical: tvMetrics.overscanY, gap: spacing.md },
  title: { ...text.page, marginLeft: tvMetrics.contentLeft },
  section: { gap: spacing.sm },
  head: { marginHorizontal: tvMetrics.contentLeft },
  leagues: { height: EMBLEM_RAIL_HEIGHT },
});
