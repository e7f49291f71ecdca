/*
 * Builds the page of one sport from two sources, its matches and its leagues, and stacks them as
 * rails in a scroll view. Until the leagues have data and the matches are no longer pending,
 * Missing stands in for all the rails. The league lists are turned into emblem cards once and
 * shared by the followed and popular rails. Every rail leads on through openPage: to a fixture, to
 * a league, or to the countries page of this sport.
 */
import { type ReactNode, useMemo } from 'react';
import { useTranslation } from 'react-i18next';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import type { FixtureCardDto, LeagueDto } from '@/api/contracts/sports';
import { useTodayIso } from '@/app/clocks';
import { regionName } from '@/data/sports/countries';
import { useChosenLeagues } from '@/data/sports/leagues';
import { useMatchesOfSport } from '@/data/sports/matchDay';
import { leagueCrestUrl, sportLabel, sportOfPage } from '@/data/sports/sports';
import { SportIcon } from '@/drawings/SportIcon';
import { openPage } from '@/tv/shell/shell';
import { Rail } from '@/tv/ui/Rail';
import { SectionHeader } from '@/tv/ui/SectionHeader';
import { text, theme, tvMetrics } from '@/tv/ui/theme';
import type { EmblemCardItem } from './EmblemCard';
import { EmblemRail } from './EmblemRail';
import { drawMatchCard, MATCH_CARD } from './MatchCard';
import { Missing } from './Missing';
import { PageHead } from './PageHead';

/** What runs in a sport, what comes next, and its leagues. */
export function SportPage({ sport: slug, name }: { sport: string; name: string }) {
  const { t, i18n } = useTranslation();
  const sport = sportOfPage(slug);
  // The name handed over by the opening page goes first; an empty one falls back to the sport
  // worked out from the slug.
  const title = sportLabel(t, name || sport);
  const matches = useMatchesOfSport(sport, useTodayIso());
  const { query: leagues, followed, popular } = useChosenLeagues(sport);
  // The language and t are dependencies because the region under a league's name is translated;
  // without them the cards would keep the old language after a switch.
  const cards = useMemo(() => {
    // A league without a country passes that empty value on as its line, and regionName is not
    // called.
    const cardOf = (league: LeagueDto): EmblemCardItem => ({
      id: league.id,
      name: league.name,
      line: league.country && regionName(league.country, i18n.language, t),
      crestUrl: leagueCrestUrl(league),
    });
    return {
      followed: followed.map((league) => ({ ...cardOf(league), isFollowed: true })),
      popular: popular.map(cardOf),
    };
  }, [followed, popular, i18n.language, t]);
  // One object stands for both sources in Missing. Its error state comes from the leagues alone,
  // while a retry asks for leagues and matches together, since the page waits for both.
  const all = {
    isError: leagues.isError,
    refetch: () => Promise.all([leagues.refetch(), matches.refetch()]),
  };

  // The popular section keeps its header even when it has no cards. The text about missing leagues
  // is added only if the sport has no leagues at all, so a user who follows some sees just the
  // header there.
  return (
    <View style={styles.page}>
      <PageHead emblem={<SportIcon sport={sport} size={24} color={theme.colors.accent} />} title={title} />
      {!leagues.data || matches.isPending ? (
        <Missing of={all} name={title} />
      ) : (
        <ScrollView showsVerticalScrollIndicator={false} contentContainerStyle={styles.rails}>
          <MatchRail
            title={t('matchday.liveNow')}
            mark={<View style={styles.liveDot} />}
            matches={matches.live}
            testID="live"
          />
          <MatchRail title={t('matchday.sectionUpcoming')} matches={matches.upcoming} testID="upcoming" />
          <LeagueRail title={t('matchday.favLeagues')} items={cards.followed} testID="favorites" />
          {popular.length > 0 ? (
            <LeagueRail title={t('matchday.popularLeagues')} items={cards.popular} testID="popular" />
          ) : (
            <View style={styles.empty}>
              <SectionHeader title={t('matchday.popularLeagues')} />
              {leagues.data.length === 0 && <Text style={text.small}>{t('matchday.leaguesEmptyBody')}</Text>}
            </View>
          )}
          <EmblemRail
            title={t('matchday.exploreLeagues')}
            items={[
              {
                id: 'all',
                flag: '🌍',
                name: t('matchday.allLeaguesCard'),
                line: t('matchday.allLeaguesCardSub'),
              },
            ]}
            onItemSelect={() => openPage('countries', { sport, name: title })}
            testID="explore"
          />
        </ScrollView>
      )}
    </View>
  );
}

type MatchRailProps = {
  title: string;
  mark?: ReactNode;
  matches: readonly FixtureCardDto[];
  testID: string;
};

/**
 * The rail draws the very array it was given, so the selected index leads straight back to the
 * full fixture, which the page needs as a whole rather than by id.
 */
const MatchRail = ({ matches, ...rail }: MatchRailProps) => (
  <Rail
    {...rail}
    items={matches}
    lineSize={MATCH_CARD.width}
    height={MATCH_CARD.height}
    drawItem={drawMatchCard}
    onItemSelect={({ index }) => openPage('fixture', { fixture: matches[index]! })}
  />
);

type LeagueRailProps = { title: string; items: readonly EmblemCardItem[]; testID: string };

/**
 * Selection brings an id and an index; the id names the league to open, and the index finds the
 * name that the next page can show as its title.
 */
const LeagueRail = (props: LeagueRailProps) => (
  <EmblemRail
    {...props}
    count={props.items.length}
    onItemSelect={({ id, index }) => openPage('league', { id, name: props.items[index]!.name })}
  />
);

const styles = StyleSheet.create({
  page: { flex: 1 },
  rails: { paddingBottom: tvMetrics.overscanY },
  liveDot: { width: 8, height: 8, borderRadius: 4, backgroundColor: theme.colors.live },
  empty: { marginLeft: tvMetrics.contentLeft, marginBottom: theme.spacing.md },
});
