/*
 * Shows the leagues of a chosen day with their matches, below a strip of sports and a choice of
 * days. `offset` is the page's own state: `useLeaguesOfDay` turns it into leagues, `rowsOf`
 * flattens these into one list, and `ScrollList` draws that with the heights from `heightOf`.
 * Sports and leagues are separate queries, refetched together when the user refreshes or tries
 * again. The strip and the days are the head of the list, so another day can be chosen even while
 * this one loads or has failed.
 */
import type { RefetchOptions } from '@tanstack/react-query';
import { useMemo, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ScrollView, StyleSheet, View } from 'react-native';
import type { FixtureCardDto } from '@/api/contracts/sports';
import { useSameItems } from '@/data/sameItems';
import { type LeagueCard, useDaysToChoose, useLeaguesOfDay } from '@/data/sports/leaguesOfDay';
import { useSportsToOpen } from '@/data/sports/matchDay';
import { isLive, sportLabel } from '@/data/sports/sports';
import { useScreenRefetch } from '@/data/useScreenRefetch';
import { ScrollList } from '@/native/list/ScrollList';
import { Touchable } from '@/native/touch/Touchable';
import { Refreshable } from '@/phone/shell/Refreshable';
import { useRootNav } from '@/phone/shell/routes';
import { Chips } from '@/phone/ui/Chips';
import { EmptyState } from '@/phone/ui/EmptyState';
import { AtmosBackground } from '@/phone/ui/GlassCard';
import { StarIcon } from '@/phone/ui/icons';
import { ScreenHeader } from '@/phone/ui/ScreenHeader';
import { colors, space, TOUCH } from '@/phone/ui/theme';
import { CARD_GAP, GroupedRow } from './ui/GroupedRow';
import { LEAGUE_ROW_HEIGHT, LeagueRow } from './ui/LeagueRow';
import { MATCH_ROW_HEIGHT, MatchRow } from './ui/MatchRow';
import { Missing } from './ui/Missing';
import { SPORT_DISC_HEIGHT, SportDisc } from './ui/SportDisc';

/** What is played, day by day, with the scores of what runs. */
export function MatchDayPage() {
  const { t } = useTranslation();
  const { navigate } = useRootNav();
  // The chosen day, as the `offset` that `useDaysToChoose` gives it.
  const [offset, setOffset] = useState(0);
  const { query, isReady, leagues } = useLeaguesOfDay(offset);
  const sports = useSportsToOpen();
  // A refetch in TanStack Query resolves even when it fails. With `throwOnError` it rejects
  // instead, and `Promise.all` passes that on, so `Refreshable` can learn of a failure in either
  // query.
  const refetch = (how?: RefetchOptions) => Promise.all([query.refetch(how), sports.refetch(how)]);
  useScreenRefetch(query.refetch);
  useScreenRefetch(sports.refetch);
  // The memo spares the flattening when the page renders for another reason, such as an answer
  // about the sports.
  const rows = useSameItems(useMemo(() => leagues.flatMap(rowsOf), [leagues]));
  return (
    <View style={styles.page}>
      <AtmosBackground />
      <ScreenHeader
        title={t('matchday.title')}
        right={
          <Touchable
            label={t('matchday.favoritesTitle')}
            onPress={() => navigate('MatchDayFavorites')}
            style={styles.favorites}
          >
            <StarIcon size={22} color={colors.accent} filled />
          </Touchable>
        }
      />
      <Refreshable refresh={() => refetch({ throwOnError: true })}>
        {sports.data?.length === 0 ? (
          <EmptyState title={t('matchday.emptyTitle')} body={t('matchday.placeholder')} />
        ) : (
          <ScrollList
            items={isReady ? rows : NONE}
            sizeOf={heightOf}
            drawItem={drawRow}
            margin={space.md}
            label={t('matchday.todaysMatches')}
            head={
              <>
                <Sports />
                <Days offset={offset} onChoose={setOffset} />
                {!isReady ? (
                  <Missing of={{ ...query, refetch }} />
                ) : (
                  rows.length === 0 && (
                    <EmptyState title={t('matchday.emptyTitle')} body={t('matchday.emptyBody')} />
                  )
                )}
              </>
            }
          />
        )}
      </Refreshable>
    </View>
  );
}

/** Keeps its height until they come, and has none if they don't. */
function Sports() {
  const { t } = useTranslation();
  const { navigate } = useRootNav();
  const { data: sports, isError } = useSportsToOpen();
  // An error alone doesn't hide the strip: after a failed refetch the earlier sports are still in
  // `data` and stay on show.
  if (!sports && isError) return null;
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      style={styles.sports}
      contentContainerStyle={styles.discs}
    >
      {sports?.map(({ sport, name, liveCount }) => (
        <SportDisc
          key={sport}
          sport={sport}
          label={sportLabel(t, sport)}
          liveCount={liveCount}
          onPress={() => navigate('MatchDaySport', { slug: sport, name })}
        />
      ))}
    </ScrollView>
  );
}

/**
 * Chips know their items by text, so the offset goes out as a string and comes back through
 * `Number`: 1 becomes "1" and then 1 again.
 */
function Days({ offset, onChoose }: { offset: number; onChoose: (offset: number) => void }) {
  const days = useDaysToChoose();
  return (
    <Chips
      items={days.map((day) => ({ key: `${day.offset}`, label: day.label }))}
      selectedKey={`${offset}`}
      onSelect={(key) => onChoose(Number(key))}
    />
  );
}

/**
 * Headings and matches share one list. They are told apart by whether the key `league` is there,
 * so a match row must not carry a key of that name.
 */
type Row = { id: string; isLast: boolean } & ({ league: LeagueCard } | { match: FixtureCardDto });

/**
 * How many matches a league that isn't followed may show, unless more than that run at once.
 */
const MAX_MATCHES = 3;

/** Under a league stand its matches, what runs first. Of many only those that run, unless the user follows it. */
function rowsOf(league: LeagueCard): Row[] {
  const { id, isFollowed, liveCount, matches } = league;
  // Two filters instead of a sort: within what runs and within the rest, the matches keep the
  // order they came in.
  const liveFirst = [...matches.filter(isLive), ...matches.filter((match) => !isLive(match))];
  // Of 8 matches with 5 running, max(5, 3) keeps just those 5; with 1 running, max(1, 3) keeps it
  // and the first 2 of the others. The cut comes after the ordering, or it could drop a match that
  // runs.
  const shown = isFollowed ? liveFirst : liveFirst.slice(0, Math.max(liveCount, MAX_MATCHES));
  // The prefix keeps a league's id apart from the ids of matches in the same list. `isLast` goes
  // to the last match shown, which needn't be the league's last.
  return [
    { id: `league ${id}`, league, isLast: false },
    ...shown.map((match, i) => ({ id: match.id, match, isLast: i === shown.length - 1 })),
  ];
}

/**
 * One shared array, so the list gets the same `items` on each render while the day isn't ready.
 */
const NONE: readonly Row[] = [];

const rowHeight = (row: Row) => ('league' in row ? LEAGUE_ROW_HEIGHT : MATCH_ROW_HEIGHT);
/**
 * The gap below a league belongs to the size of its last row. `GroupedRow` gets the height without
 * it, so a change to the gap must reach both the size told to the list and what is drawn.
 */
const heightOf = (row: Row) => rowHeight(row) + (row.isLast ? CARD_GAP : 0);

const drawRow = (row: Row) => (
  <GroupedRow height={rowHeight(row)} isFirst={'league' in row} isLast={row.isLast}>
    {'league' in row ? <LeagueRow league={row.league} /> : <MatchRow match={row.match} />}
  </GroupedRow>
);

/**
 * A `ScrollView` grows into free space by default; `flexGrow: 0` holds the strip of sports to its
 * height.
 */
const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.bg },
  favorites: { width: TOUCH, height: TOUCH, alignItems: 'center', justifyContent: 'center' },
  sports: { flexGrow: 0, height: SPORT_DISC_HEIGHT + 8 },
  discs: { gap: 4, paddingTop: 4, paddingHorizontal: space.md - 5 },
});
