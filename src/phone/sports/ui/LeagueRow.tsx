/*
 * Draws one league of a day as a pressable row: its crest or, without one, the sport's icon, then
 * the name, the match count, a star and the live count. A press asks `pageOfLeague` where the
 * league leads and hands the answer to the root navigator. The row is memoised, so a parent's
 * redraw reaches it only with another `league` object.
 */
import { memo } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { type LeagueCard, pageOfLeague } from '@/data/sports/leaguesOfDay';
import { SportIcon } from '@/drawings/SportIcon';
import { Touchable } from '@/native/touch/Touchable';
import { useRootNav } from '@/phone/shell/routes';
import { Crest } from '@/phone/ui/Crest';
import { ChevronRightIcon, StarIcon } from '@/phone/ui/icons';
import { colors, mradius, space, text } from '@/phone/ui/theme';

/**
 * The row's own style is `height: '100%'`, so whoever places it has to give it this height.
 */
export const LEAGUE_ROW_HEIGHT = 56;

/** A league and how much it plays on a day. */
export const LeagueRow = memo(function LeagueRow({ league }: { league: LeagueCard }) {
  const { t } = useTranslation();
  const { navigate } = useRootNav();
  const { sport, name, sportName, crestUrl, isFollowed, liveCount, matches } = league;
  const open = () => {
    // `page` tells which shape `props` has, so it is checked before the fields are read: `id` and
    // `name` for a league, the whole of `props` for a fixture, `sport` and `name` for what is
    // left.
    const { page, props } = pageOfLeague(league);
    if (page === 'league') navigate('MatchDayLeague', { leagueId: props.id, name: props.name });
    else if (page === 'fixture') navigate('FixtureDetail', props);
    else navigate('MatchDaySport', { slug: props.sport, name: props.name });
  };
  return (
    <Touchable onPress={open} style={styles.row}>
      <View style={styles.emblem}>
        {crestUrl ? (
          <Crest url={crestUrl} name={name} size={30} />
        ) : (
          <SportIcon sport={sport} size={22} color={colors.textSecondary} />
        )}
      </View>
      <View style={styles.texts}>
        <Text numberOfLines={1} style={text.strong}>
          {name}
        </Text>
        <Text numberOfLines={1} style={text.small}>
          {sportName} · {t('matchday.matchCount', { count: matches.length })}
        </Text>
      </View>
      {isFollowed && <StarIcon size={14} color={colors.accent} filled />}
      {liveCount > 0 && (
        <Text aria-label={t('matchday.liveCountA11y', { count: liveCount })} style={styles.live}>
          {liveCount}
        </Text>
      )}
      <ChevronRightIcon size={18} color={colors.textSecondary} />
    </Touchable>
  );
});

const styles = StyleSheet.create({
  row: { height: '100%', flexDirection: 'row', alignItems: 'center', gap: space.sm, paddingHorizontal: 10 },
  emblem: { width: 42, alignItems: 'center' },
  texts: { flex: 1, minWidth: 0 },
  live: {
    ...text.figures,
    minWidth: 24,
    paddingHorizontal: 7,
    borderRadius: mradius.pill,
    backgroundColor: colors.live,
    color: '#fff',
    fontSize: 12,
    lineHeight: 20,
    textAlign: 'center',
  },
});
