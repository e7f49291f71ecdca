/*
 * Shows one sport: its leagues in a list that can be searched, and above them the matches that run
 * and those to come. Matches and leagues are two queries, and the list is drawn once neither is
 * pending. The typed text is the page's only state of its own: it narrows the leagues and hides
 * the matches. The search field sits in the head of the list and so scrolls with it.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { useTodayIso } from '@/app/clocks';
import { regionName } from '@/data/sports/countries';
import { useLeaguesCalled } from '@/data/sports/leagues';
import { useMatchesOfSport } from '@/data/sports/matchDay';
import { leagueCrestUrl, sportLabel, sportOfPage } from '@/data/sports/sports';
import { SportIcon } from '@/drawings/SportIcon';
import { EmptyState } from '@/phone/ui/EmptyState';
import { AtmosBackground } from '@/phone/ui/GlassCard';
import { SearchField } from '@/phone/ui/SearchField';
import { SectionHeader } from '@/phone/ui/SectionHeader';
import { colors, mradius, space } from '@/phone/ui/theme';
import { MatchRail } from './ui/MatchRail';
import { Missing } from './ui/Missing';
import { PageHead } from './ui/PageHead';
import { SideList } from './ui/SideList';

/** What runs in a sport, what comes next today, and its leagues. */
export function SportPage({ slug, name }: { slug: string; name: string }) {
  const { t, i18n } = useTranslation();
  // Both queries, the icon and the fallback for the title go by this value, not by the slug of the
  // route.
  const sport = sportOfPage(slug);
  // An empty text means no search. Once it is "cup", say, both match rails go, and if no league is
  // found the message repeats "cup" instead of saying that there are no leagues.
  const [wanted, setWanted] = useState('');
  const matches = useMatchesOfSport(sport, useTodayIso());
  // The query must not turn pending again as the text changes, since the page would then swap the
  // whole list, search field included, for `Missing`.
  const { query, leagues } = useLeaguesCalled(sport, wanted);
  // Passes for the leagues' query, but trying again through it fetches the matches as well. Its
  // data and error remain those of the leagues.
  const all = { ...query, refetch: () => Promise.all([query.refetch(), matches.refetch()]) };
  return (
    <View style={styles.page}>
      <AtmosBackground />
      <PageHead
        emblem={
          <View style={styles.emblem}>
            <SportIcon sport={sport} size={24} color={colors.accent} />
          </View>
        }
        title={sportLabel(t, name || sport)}
      />
      {matches.isPending || query.isPending ? (
        <Missing of={all} />
      ) : (
        <SideList
          sides={leagues.map((league) => ({
            id: league.id,
            pageId: league.id,
            name: league.name,
            line: league.country && regionName(league.country, i18n.language, t),
            crestUrl: leagueCrestUrl(league),
            isTeam: false,
            isFollowed: league.isFollowed,
          }))}
          head={
            <View style={styles.head}>
              {/* What is found would lie below the keyboard. */}
              {!wanted && (
                <>
                  <MatchRail title={t('matchday.liveNow')} matches={matches.live} />
                  <MatchRail title={t('matchday.sectionUpcoming')} matches={matches.upcoming} />
                </>
              )}
              <SectionHeader title={t('matchday.leaguesTitle')} />
              <SearchField value={wanted} onChange={setWanted} placeholder={t('matchday.searchLeagues')} />
              {!query.data ? (
                <Missing of={all} />
              ) : (
                leagues.length === 0 && (
                  <EmptyState
                    title={t('matchday.leaguesEmptyTitle')}
                    body={wanted ? t('search.noResultsBody', { q: wanted }) : t('matchday.leaguesEmptyBody')}
                  />
                )
              )}
            </View>
          }
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.bg },
  emblem: {
    width: 44,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: mradius.md,
    backgroundColor: colors.accentSoft,
  },
  head: { paddingTop: space.sm },
});
