/*
 * Builds the page of one match from what useMatch gives: the match as far as it is known, and the
 * query that loads it. With no match at all, an empty head and Missing fill the page. Otherwise
 * Match stacks the scoreboard, the details, the places to watch and the other sessions in a scroll
 * view, and puts WatchBar after it, so that the bar doesn't scroll away. The channel list and the
 * bar share one tuneIn, and the bar can scroll the page to the list.
 */
import { useRef } from 'react';
import { useTranslation } from 'react-i18next';
import { ScrollView, StyleSheet, View } from 'react-native';
import type { FixtureDetailDto } from '@/api/contracts/sports';
import { usePhoneLibrary } from '@/data/phoneLists';
import { channelOf, type MatchChannel } from '@/data/sports/fixtureChannels';
import { useLiveFixtures } from '@/data/sports/liveFixtures';
import { type KnownMatch, useMatch, useSessions } from '@/data/sports/match';
import { isOver, sportLabel } from '@/data/sports/sports';
import { showMessage } from '@/phone/shell/Message';
import { useRootNav } from '@/phone/shell/routes';
import { Crest } from '@/phone/ui/Crest';
import { AtmosBackground } from '@/phone/ui/GlassCard';
import { SectionHeader } from '@/phone/ui/SectionHeader';
import { colors, space } from '@/phone/ui/theme';
import { playChannel } from '@/playback/playChannel';
import { FollowButton } from '../ui/FollowButton';
import { MatchCard } from '../ui/MatchCard';
import { Missing } from '../ui/Missing';
import { PageHead } from '../ui/PageHead';
import { MatchDetails } from './MatchDetails';
import { Scoreboard } from './Scoreboard';
import { WatchBar } from './WatchBar';
import { WhereToWatch } from './WhereToWatch';

/** A match: how it stands, what is known of it, and where to watch it. */
export function MatchPage({ fixture }: { fixture: KnownMatch }) {
  const { match, query } = useMatch(fixture);
  return (
    <View style={styles.page}>
      <AtmosBackground />
      {match ? (
        <Match match={match} answer={query} />
      ) : (
        <>
          <PageHead title="" />
          <Missing of={query} />
        </>
      )}
    </View>
  );
}

/**
 * The whole query is handed down, not just a flag: Match reads several of its states and passes it
 * on to Missing.
 */
type MatchProps = { match: FixtureDetailDto; answer: ReturnType<typeof useMatch>['query'] };

function Match({ match, answer }: MatchProps) {
  const { t } = useTranslation();
  const { navigate } = useRootNav();
  const { leagueId, leagueName, leagueLogo, season, sport } = match;
  // A match without a league name is headed by its sport. The first of the facts is then falsy
  // too, so the sport isn't named twice.
  const league = leagueName || sportLabel(t, sport);
  const library = usePhoneLibrary();
  // Channels of a match are first resolved against the library by channelOf. The same function
  // serves the list and the bar, so both play and report failures alike.
  const tuneIn = (channel: MatchChannel) =>
    playChannel(channelOf(channel, library), { library, onFailure: showMessage });
  // The match can be drawn before its details are there: placeholder data is enough for the
  // scoreboard. While that lasts, or when the first load has failed, Missing takes the place of
  // the details. A later refetch that fails sets neither flag, so details already loaded stay.
  // WhereToWatch is held back as well, but returns on an error, since it asks for its channels by
  // the match id and can do without the details.
  const isMissing = answer.isPlaceholderData || answer.isLoadingError;
  const scroll = useRef<ScrollView>(null);
  // Kept in a ref because it is read only on a press, so a new position needs no redraw. Until the
  // section has been laid out it is 0, and the bar's button scrolls to the top.
  const watchAt = useRef(0);
  return (
    <>
      <PageHead
        emblem={leagueLogo && <Crest url={leagueLogo} name={league} size={28} />}
        title={league}
        facts={[leagueName && sportLabel(t, sport), season]}
        onPress={
          leagueId ? () => navigate('MatchDayLeague', { leagueId, name: leagueName ?? undefined }) : undefined
        }
        action={
          leagueId && <FollowButton target={{ entityType: 'league', entityRef: leagueId, label: league }} />
        }
      />
      <ScrollView ref={scroll} contentContainerStyle={styles.parts}>
        <Scoreboard match={match} />
        {isMissing ? (
          <View style={styles.missing}>
            <Missing of={answer} />
          </View>
        ) : (
          <MatchDetails match={match} />
        )}
        {(!isMissing || answer.isError) && (
          <View
            onLayout={({ nativeEvent }) => {
              // The y counts from the parent, here the content of the scroll view, which is also
              // what scrollTo counts from. The wrapping View must therefore stay a direct child of
              // the ScrollView. Layout is reported again when the parts above change their height,
              // for instance with another tab, so the position keeps up.
              watchAt.current = nativeEvent.layout.y;
            }}
          >
            <WhereToWatch match={match} onTuneIn={tuneIn} />
          </View>
        )}
        <Sessions match={match} />
      </ScrollView>
      <WatchBar
        matchId={match.id}
        isOver={isOver(match)}
        onTuneIn={tuneIn}
        onMore={() => scroll.current?.scrollTo({ y: watchAt.current })}
      />
    </>
  );
}

/** What else is driven on a weekend of races. */
function Sessions({ match }: { match: FixtureDetailDto }) {
  const { t } = useTranslation();
  // Both hooks run before the early return, so their order is the same whether there are sessions
  // or not.
  const sessions = useLiveFixtures(useSessions(match));
  if (sessions.length === 0) return null;
  return (
    <View>
      <SectionHeader title={t('matchday.upcomingSessions')} />
      <View style={styles.sessions}>
        {sessions.map((session) => (
          <MatchCard key={session.id} match={session} />
        ))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.bg },
  parts: { gap: space.lg, paddingBottom: space.xl },
  missing: { minHeight: 240 },
  sessions: { gap: 12, marginHorizontal: space.md },
});
