/*
 * Lays out a match's page from top to bottom: picture, league, scoreboard, previous meeting and a
 * rail of cards that open the rest. The match is loaded first, and until it can be shown a
 * placeholder stands in for the whole page. Most blocks are placed absolutely, so their heights
 * depend on each other. Focus is handed between them through refs owned by the page, and the rail
 * decides for each card whether it opens an overlay, a video or an outside link.
 */
import { type Ref, useMemo, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import type { FixtureDetailDto } from '@/api/contracts/sports';
import { dateText } from '@/data/clockText';
import { broadcastSummary } from '@/data/sports/broadcasters';
import { useFixtureChannels } from '@/data/sports/fixtureChannels';
import { youtubeKey } from '@/data/sports/highlights';
import { type InfoCardId, infoCards } from '@/data/sports/infoCards';
import {
  type KnownMatch,
  matchArtUrl,
  previousMeeting,
  useBroadcasters,
  useMatch,
  useSessions,
} from '@/data/sports/match';
import { isOver, matchTitle, sportLabel } from '@/data/sports/sports';
import { Artwork } from '@/drawings/Artwork';
import type { FocusViewRef } from '@/native/focus/types';
import { linearGradient } from '@/native/motion';
import { openUrl } from '@/native/openUrl';
import { useRemoteEvents } from '@/native/remote';
import { openOverlay, openPage } from '@/tv/shell/shell';
import { TrailerPanel } from '@/tv/titles/TrailerPanel';
import { Crest } from '@/tv/ui/Crest';
import { FocusFill } from '@/tv/ui/FocusFill';
import { ChevronRight } from '@/tv/ui/icons';
import { Rail } from '@/tv/ui/Rail';
import { text, theme, tvMetrics } from '@/tv/ui/theme';
import { BroadcastersSheet } from './BroadcastersSheet';
import { ChannelsSheet } from './ChannelsSheet';
import { drawInfoCard, INFO_CARD } from './InfoCard';
import { MatchSheet } from './MatchSheet';
import { Missing } from './Missing';
import { Scoreboard } from './Scoreboard';
import { sportTint } from './sportTints';

/** A match: how it stands, what is known of it, and where to watch it. */
export function MatchPage({ fixture }: { fixture: KnownMatch }) {
  // Having a match is not enough: if its first load failed, the placeholder with its retry is
  // shown instead. An error that is not a loading error leaves the page standing.
  const { match, query } = useMatch(fixture);
  return match && !query.isLoadingError ? <Match match={match} /> : <Missing of={query} />;
}

function Match({ match }: { match: FixtureDetailDto }) {
  // These three refs are the places Up from the rail may lead to, tried in this order: previous
  // meeting, bell, emblem. The first two blocks can render nothing, which leaves their refs null.
  // With no earlier meeting but a bell, Up goes to the bell; with neither, to the emblem.
  const meeting = useRef<FocusViewRef>(null);
  const bell = useRef<FocusViewRef>(null);
  const emblem = useRef<FocusViewRef>(null);
  return (
    <View style={styles.page}>
      <View
        style={[styles.hero, linearGradient(`100deg, ${sportTint(match.sport) ?? colors.surface}, #000`)]}
      >
        <Artwork url={matchArtUrl(match)} />
        <View style={styles.shade} />
      </View>
      <LeaguePill match={match} />
      <View style={styles.board}>
        <Scoreboard match={match} bell={bell} emblem={emblem} />
      </View>
      <PreviousMeeting ref={meeting} match={match} />
      <InfoRail match={match} onExitUp={() => (meeting.current ?? bell.current ?? emblem.current)?.focus()} />
    </View>
  );
}

function LeaguePill({ match }: { match: FixtureDetailDto }) {
  const { t } = useTranslation();
  const { leagueId, leagueName, leagueLogo, season, sport } = match;
  // A league known by its id alone is shown under the sport's name, and that name also goes along
  // to the league page. One known by its name alone is shown but has no press action. With
  // neither, the pill is left out.
  const name = leagueName || sportLabel(t, sport);
  if (!leagueId && !leagueName) return null;
  return (
    <FocusFill
      radius={theme.radius.pill}
      onPress={leagueId ? () => openPage('league', { id: leagueId, name }) : undefined}
      place={styles.leaguePlace}
      style={styles.league}
    >
      {({ ink }) => (
        <>
          <Crest url={leagueLogo} name={name} size={20} />
          <Text numberOfLines={1} style={[styles.leagueName, ink]}>
            {name}
          </Text>
          {season && (
            <Text numberOfLines={1} style={[styles.season, ink]}>
              {season}
            </Text>
          )}
        </>
      )}
    </FocusFill>
  );
}

/**
 * The ref is an ordinary prop here, handed on to the focusable view inside.
 */
type PreviousMeetingProps = { match: FixtureDetailDto; ref: Ref<FocusViewRef> };

function PreviousMeeting({ match, ref }: PreviousMeetingProps) {
  const { t, i18n } = useTranslation();
  const meeting = previousMeeting(match);
  // Returning nothing keeps the page's ref null, and that is what lets Up from the rail pass on to
  // the bell or emblem.
  if (!meeting) return null;
  // Without an id the meeting can still be read and focused, but it has no press action and no
  // chevron. The opened page gets just the id and loads the rest itself.
  const { id, homeTeam, scoreHome, scoreAway, awayTeam, date } = meeting;
  return (
    <FocusFill
      ref={ref}
      onPress={id ? () => openPage('fixture', { fixture: { id } }) : undefined}
      place={styles.meetingPlace}
      style={styles.meeting}
    >
      {({ ink }) => (
        <>
          <Text numberOfLines={1} style={[styles.meetingFact, text.kicker, ink]}>
            {t('matchday.previousMeeting')}
          </Text>
          <Text numberOfLines={1} style={[styles.meetingText, ink]}>
            {homeTeam} {scoreHome} – {scoreAway} {awayTeam}
          </Text>
          <Text numberOfLines={1} style={[styles.meetingFact, text.caption, ink]}>
            {dateText(date, i18n.language)}
          </Text>
          {id && <ChevronRight size={12} color={ink?.color ?? theme.colors.textSecondary} />}
        </>
      )}
    </FocusFill>
  );
}

function InfoRail({ match, onExitUp }: { match: FixtureDetailDto; onExitUp: () => void }) {
  const { t, i18n } = useTranslation();
  // The default has to be the shared constant: a fresh [] on each render would change a dependency
  // of the memo below and rebuild the cards every time until channels arrive.
  const { data: channels = NONE } = useFixtureChannels(match.id);
  const { data: stations } = useBroadcasters(match.id);
  const sessions = useSessions(match);
  // Channels, stations and sessions arrive separately, and each arrival rebuilds the cards.
  // Stations that are still loading and an empty list of stations both count as no broadcast.
  const cards = useMemo(() => {
    const broadcast = stations && stations.length > 0 ? broadcastSummary(stations) : null;
    return infoCards(match, { channels, sessions, broadcast }, { t, language: i18n.language });
  }, [match, channels, sessions, stations, t, i18n.language]);
  // Holds the key and not the translated text, so a message already on screen follows a change of
  // language. The line it stands in has a fixed height even when empty, so the rail's content
  // doesn't shift when an error appears.
  const [errorKey, setErrorKey] = useState<string | null>(null);
  const [isVideoOpen, setVideoOpen] = useState(false);
  const video = youtubeKey(match.highlightUrl);

  // Who comes to watch is one press away from the channels, however late they and other cards arrive.
  const hasPressed = useRef(false);
  // A ref, since noting a press needs no render. The next render, for example when channels
  // arrive, finds it set and names no start card any more, so late data doesn't give a new start
  // to someone who is already moving about.
  useRemoteEvents(() => {
    hasPressed.current = true;
  });
  // With two channels and a match not yet over this is "library"; without channels, or once the
  // match is over, it is the first card's id. That relies on there being at least one card.
  const firstId = channels.length > 0 && !isOver(match) ? 'library' : cards[0]!.id;

  // Clears the last error first, so a message never outlives the next choice. The order of the
  // branches matters: after "library" and "official", anything but "summary" is a part of
  // MatchSheet, and TypeScript narrows the id accordingly. A summary plays in the panel if a video
  // key was found, else its address is opened outside, and a falsy result shows the error. The
  // assertion there assumes that a summary card comes with a highlight address.
  const open = (id: InfoCardId) => {
    setErrorKey(null);
    if (id === 'library') openOverlay(() => <ChannelsSheet match={match} />);
    else if (id === 'official') openOverlay(() => <BroadcastersSheet match={match} />);
    else if (id !== 'summary') openOverlay(() => <MatchSheet match={match} part={id} />);
    else if (video) setVideoOpen(true);
    else if (!openUrl(match.highlightUrl!)) setErrorKey('player.errorGeneric');
  };
  return (
    <View style={styles.rail}>
      <Text numberOfLines={1} style={styles.error}>
        {errorKey && t(errorKey)}
      </Text>
      <Rail
        hasTVPreferredFocus
        items={cards}
        startId={hasPressed.current ? undefined : firstId}
        inset={tvMetrics.overscanX}
        lineSize={INFO_CARD.width}
        height={INFO_CARD.height}
        drawItem={drawInfoCard}
        onItemSelect={({ index }) => open(cards[index]!.id)}
        onExitUp={onExitUp}
        testID="match-cards"
      />
      {video && isVideoOpen && (
        <TrailerPanel
          title={matchTitle(match)}
          trailer={{ key: video, name: null }}
          onClose={() => setVideoOpen(false)}
        />
      )}
    </View>
  );
}

/**
 * One empty array for all renders, typed after the hook's data so that it can stand in for it.
 */
const NONE: NonNullable<ReturnType<typeof useFixtureChannels>['data']> = [];

const { colors } = theme;
/**
 * The blocks below are placed by hand against this height. The board starts at 172 - 32 = 140 and
 * is 156 high in Scoreboard, so it ends at 296; the previous meeting at 304 leaves a gap of 8. The
 * shade's last stop, 172px, is this height as well. Changing one of these means changing the
 * others.
 */
const HERO_HEIGHT = 172;

const styles = StyleSheet.create({
  page: { flex: 1 },
  hero: {
    position: 'absolute',
    top: 0,
    left: 0,
    right: 0,
    height: HERO_HEIGHT,
  },
  shade: {
    ...StyleSheet.absoluteFill,
    ...linearGradient(
      '180deg, rgba(0,0,0,0.55) 0px, rgba(0,0,0,0) 64px, rgba(0,0,0,0) 108px, rgba(0,0,0,0.9) 153px, #000 172px',
    ),
  },
  leaguePlace: {
    alignSelf: 'flex-start',
    maxWidth: 460,
    marginTop: tvMetrics.overscanY - theme.focus.ringWidth,
    marginLeft: tvMetrics.overscanX - theme.focus.ringWidth,
  },
  league: {
    height: 32,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 12,
    backgroundColor: 'rgba(0,0,0,0.6)',
  },
  leagueName: { ...text.small, flexShrink: 1, color: colors.textPrimary, fontWeight: '700' },
  season: { ...text.caption, flexShrink: 0 },
  /** Up into the lower end of the picture. */
  board: {
    position: 'absolute',
    top: HERO_HEIGHT - 32,
    left: tvMetrics.overscanX,
    right: tvMetrics.overscanX,
  },
  meetingPlace: { position: 'absolute', top: 304, alignSelf: 'center', maxWidth: 800 },
  meeting: { height: 30, flexDirection: 'row', alignItems: 'center', gap: 10, paddingHorizontal: 14 },
  meetingFact: { flexShrink: 0 },
  meetingText: { ...text.small, flexShrink: 1, color: colors.textPrimary, fontWeight: '600' },
  rail: { position: 'absolute', left: 0, right: 0, bottom: tvMetrics.overscanY - theme.spacing.md },
  error: { ...text.small, height: 20, marginLeft: tvMetrics.overscanX, color: colors.live },
});
