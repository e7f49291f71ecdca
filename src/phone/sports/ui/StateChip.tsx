/*
 * Draws the state of a match as a small chip. The text comes from `fixtureStatus`, save for `NS`,
 * which has a word of its own; the colours come from the style whose key is the state itself.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text } from 'react-native';
import type { FixtureCardDto } from '@/api/contracts/sports';
import { fixtureStatus } from '@/data/sports/sports';
import { colors, mradius, text } from '@/phone/ui/theme';

/** How far a match has come. */
export function StateChip({ match }: { match: FixtureCardDto }) {
  const { t } = useTranslation();
  return (
    <Text numberOfLines={1} style={[styles.chip, styles[match.state]]}>
      {match.state === 'NS' ? t('matchday.stateUpcoming') : fixtureStatus(match, t)}
    </Text>
  );
}

/**
 * `as const` keeps `'dashed'` a literal type; widened to a plain string it wouldn't fit
 * `borderStyle`.
 */
const calledOff = {
  borderStyle: 'dashed',
  borderColor: colors.outline,
  backgroundColor: 'transparent',
} as const;

/**
 * The keys in capitals are looked up by `match.state` and laid over `chip`. `NS` is empty, as the
 * base look serves it.
 */
const styles = StyleSheet.create({
  chip: {
    ...text.figures,
    alignSelf: 'center',
    maxWidth: '100%',
    paddingHorizontal: 7,
    paddingVertical: 2,
    borderWidth: 1,
    borderColor: 'transparent',
    borderRadius: mradius.sm,
    backgroundColor: colors.surfaceRaised,
    color: colors.textSecondary,
    letterSpacing: 0.4,
  },
  NS: {},
  LIVE: { backgroundColor: colors.live, color: '#fff' },
  HT: { backgroundColor: colors.accentSoft, color: colors.accent },
  FT: { color: colors.textPrimary },
  POSTP: calledOff,
  CANC: calledOff,
});
