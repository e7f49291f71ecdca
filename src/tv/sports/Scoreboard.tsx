/*
 * Draws the board of a match's page: a side on the left, the score and bell in the centre, the
 * other side on the right, with the event's name taking the left place when there are no two
 * sides. It also carries the actions: opening a team or sport, following a side, and setting the
 * bell. Follows and bells are read through hooks from shared data, so a press changes that data
 * and the icons follow from it. The refs for bell and emblem belong to the caller, which uses them
 * to move focus here.
 */
import type { Ref } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import type { FixtureDetailDto } from '@/api/contracts/sports';
import { useCoarseNow, useFineNow } from '@/app/clocks';
import { countdownText, dateText } from '@/data/clockText';
import { setFollowed, useIsFollowed } from '@/data/follows';
import { BELL_TEXTS, toggleBell, useBells } from '@/data/sports/bells';
import { sideToFollow } from '@/data/sports/match';
import { isCountedDown, scoreLine } from '@/data/sports/scoreLine';
import { hasTwoSides, isLive, sportLabel } from '@/data/sports/sports';
import { SportIcon } from '@/drawings/SportIcon';
import type { FocusViewRef } from '@/native/focus/types';
import { LongText } from '@/native/LongText';
import { wholeWords } from '@/native/motion';
import { openPage } from '@/tv/shell/shell';
import { Chip } from '@/tv/ui/Chip';
import { Crest } from '@/tv/ui/Crest';
import { FocusFill } from '@/tv/ui/FocusFill';
import { FocusPressable } from '@/tv/ui/FocusPressable';
import { BellIcon, StarIcon } from '@/tv/ui/icons';
import { text, theme } from '@/tv/ui/theme';

type ScoreboardProps = {
  match: FixtureDetailDto;
  /**
   * Stays null while the match has no bell to offer, so the caller needs another target to fall
   * back on.
   */
  bell: Ref<FocusViewRef>;
  /** The home side's crest, or the glyph of a race. */
  emblem: Ref<FocusViewRef>;
};

/** The two sides and how it stands between them; a race has only its name. */
export function Scoreboard({ match, bell, emblem }: ScoreboardProps) {
  // Without two sides the right place is still filled by an empty view. It takes the same share of
  // the row as the event on the left, which keeps the centre column in the middle.
  const isRace = !hasTwoSides(match);
  return (
    <View style={[styles.board, isLive(match) && styles.liveBoard]}>
      <Text numberOfLines={1} style={styles.venue}>
        {match.venue}
      </Text>
      <View style={styles.row}>
        {isRace ? (
          <Event match={match} emblem={emblem} />
        ) : (
          <Side id={match.homeTeamId} name={match.homeTeam} crestUrl={match.homeLogo} emblem={emblem} />
        )}
        <Centre match={match} bell={bell} />
        {isRace ? (
          <View style={styles.side} />
        ) : (
          <Side isAway id={match.awayTeamId} name={match.awayTeam} crestUrl={match.awayLogo} />
        )}
      </View>
    </View>
  );
}

type SideProps = {
  id?: string | null;
  name: string;
  crestUrl: string | null;
  /**
   * Given for the home side alone, so the caller's ref is never taken over by the away side.
   */
  emblem?: Ref<FocusViewRef>;
  isAway?: boolean;
};

/**
 * Crest, name and star are written in one order for both sides; the away side reverses the row.
 * The stars thus both end up next to the centre, with the crests on the outside.
 */
function Side({ id, name, crestUrl, emblem, isAway = false }: SideProps) {
  const { t } = useTranslation();
  // The target is made from id and name, so a side without an id still has a star that can be
  // pressed, while its crest then opens nothing. The same target is used for reading and for
  // setting, so both speak of the same side.
  const target = sideToFollow(id, name);
  const isFollowed = useIsFollowed(target);
  return (
    <View style={[styles.side, isAway && styles.awaySide]}>
      <FocusPressable
        ref={emblem}
        accessibilityLabel={name}
        onPress={id ? () => openPage('team', { id, name }) : undefined}
        style={styles.crest}
      >
        <Crest url={crestUrl} name={name} size={54} />
      </FocusPressable>
      <LongText lines={2} style={[styles.team, isAway && styles.awayTeam]}>
        {name}
      </LongText>
      <FocusFill
        accessibilityLabel={t(isFollowed ? 'matchday.followingShort' : 'matchday.followShort')}
        radius={theme.radius.pill}
        onPress={() => void setFollowed(target, !isFollowed).catch(() => {})} // the star shows what holds
        style={[styles.star, isFollowed && styles.lit]}
      >
        {({ ink }) => (
          <StarIcon
            size={15}
            isEmpty={!isFollowed}
            color={ink?.color ?? (isFollowed ? colors.accent : colors.textSecondary)}
          />
        )}
      </FocusFill>
    </View>
  );
}

type EventProps = Pick<ScoreboardProps, 'match' | 'emblem'>;

/**
 * For an event without two sides, homeTeam holds the name to show. The glyph opens the sport's
 * page, and the sport's label serves as both its spoken name and that page's name.
 */
function Event({ match: { sport, homeTeam }, emblem }: EventProps) {
  const { t } = useTranslation();
  const name = sportLabel(t, sport);
  return (
    <View style={styles.side}>
      <FocusFill
        ref={emblem}
        accessibilityLabel={name}
        radius={theme.radius.pill}
        onPress={() => openPage('sport', { sport, name })}
        style={styles.disc}
      >
        {({ ink }) => <SportIcon sport={sport} size={28} color={ink?.color ?? colors.accent} />}
      </FocusFill>
      <LongText lines={3} style={styles.team}>
        {homeTeam}
      </LongText>
    </View>
  );
}

function Centre({ match, bell }: Pick<ScoreboardProps, 'match' | 'bell'>) {
  const { t, i18n } = useTranslation();
  // Supplies the text, its status and the tone. Gold needs both the line's own flag and a live
  // match, so a finished score returns to the plain colour.
  const line = scoreLine(match, t);
  // The coarse clock is enough to decide when the date gives way to the countdown. This applies in
  // state "NS" alone; in any other state the chip with the status stands there, with an empty
  // label if there is none.
  const now = useCoarseNow();
  return (
    <View style={styles.centre}>
      <Text style={[styles.score, line.isGold && isLive(match) && styles.gold]}>{line.text}</Text>
      {match.state !== 'NS' ? (
        <Chip label={line.status ?? ''} tone={CHIP_TONES[line.tone]} />
      ) : isCountedDown(match, now) ? (
        <Countdown startUtc={match.startUtc} />
      ) : (
        <Text style={styles.date}>{dateText(match.startUtc, i18n.language)}</Text>
      )}
      <BellButton ref={bell} match={match} />
    </View>
  );
}

/**
 * Translates the score line's tones into those of the chip. They differ in one place: "muted" is
 * the chip's "default".
 */
const CHIP_TONES = { live: 'live', gold: 'gold', muted: 'default', danger: 'danger' } as const;

/**
 * A component of its own so that the fine clock renders just this text again and not the whole
 * centre. The difference is in milliseconds: a start 90 seconds away gives 90000.
 */
const Countdown = ({ startUtc }: { startUtc: string }) => (
  <Text style={[styles.state, styles.gold]}>{countdownText(Date.parse(startUtc) - useFineNow())}</Text>
);

function BellButton({ match, ref }: { match: FixtureDetailDto; ref: Ref<FocusViewRef> }) {
  const { t } = useTranslation();
  // The hook returns a function that looks up the bell for a match. Its result is "off", "set" or
  // "failed", and the same word then picks colour, icon, border and label; a falsy result means no
  // button at all.
  const bell = useBells()(match);
  if (!bell) return null;
  // The colour at rest. When the focus view hands over an ink, that replaces it for both icon and
  // label, so the two always match.
  const color = { off: colors.textPrimary, set: colors.accent, failed: colors.live }[bell];
  return (
    <FocusFill
      ref={ref}
      radius={theme.radius.pill}
      onPress={() => toggleBell(match)}
      style={[styles.bell, bell === 'set' && styles.lit]}
    >
      {({ ink = { color } }) => (
        <>
          <BellIcon size={15} isSet={bell === 'set'} color={ink.color} />
          <Text numberOfLines={1} style={[styles.bellLabel, ink]}>
            {t(BELL_TEXTS[bell])}
          </Text>
        </>
      )}
    </FocusFill>
  );
}

const { colors, fonts, radius } = theme;

/**
 * The board's height is fixed, and the match page places the previous meeting below it by that
 * number. Of the 156, padding and border take 22 and the venue 16, which leaves 118 for the row.
 * The venue keeps its height even without text, so the row doesn't move up. Both sides share what
 * the centre's 250 leaves free.
 */
const styles = StyleSheet.create({
  board: {
    height: 156,
    paddingVertical: 10,
    paddingHorizontal: 16,
    borderWidth: 1,
    borderRadius: radius.lg,
    borderColor: colors.outline,
    backgroundColor: 'rgba(19,19,22,0.94)',
  },
  liveBoard: { borderColor: 'rgba(232,72,74,0.5)' },
  venue: { ...text.caption, fontWeight: '700', height: 16, textAlign: 'center' },
  row: { flex: 1, flexDirection: 'row', alignItems: 'center' },
  side: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: 10 },
  awaySide: { flexDirection: 'row-reverse' },
  crest: { padding: 4 },
  team: {
    ...text.section,
    ...wholeWords,
    flex: 1,
    minWidth: 0,
    lineHeight: 21,
  },
  awayTeam: { textAlign: 'right' },
  /** So high that it reaches down to the bell's line: else Left of that would pass it over. */
  star: {
    width: 36,
    height: 36,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderColor: colors.outline,
  },
  lit: { borderColor: 'rgba(232,180,74,0.45)', backgroundColor: colors.accentSoft },
  disc: {
    width: 56,
    height: 56,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.surfaceRaised,
  },
  centre: { width: 250, alignItems: 'center', gap: 2 },
  score: {
    color: colors.textPrimary,
    fontFamily: fonts.mono,
    fontSize: 36,
    fontWeight: '700',
    lineHeight: 42,
  },
  state: { ...text.figures, fontSize: 14 },
  date: { ...text.small, fontWeight: '600' },
  gold: { color: colors.accent },
  bell: {
    height: 30,
    maxWidth: 250,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 12,
    borderWidth: 1,
    borderColor: colors.outline,
  },
  bellLabel: { ...text.small, flexShrink: 1, fontWeight: '700' },
});
