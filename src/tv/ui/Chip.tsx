/*
 * Draws a short label in a pill whose text, border and background come from one entry of a tone
 * table. The styles apply in order: shape, tone, then the caller's ink, which therefore replaces
 * only the tone's text colour.
 */
import { StyleSheet, Text } from 'react-native';
import { text, theme } from './theme';

type ChipProps = {
  label: string;
  /**
   * Follows the keys of TONES, so an entry added there is accepted here at once.
   */
  tone?: keyof typeof TONES;
  /** On a row that is filled. */
  ink?: { color: string };
};

/** A short fact with a frame around it. */
export const Chip = ({ label, tone = 'default', ink }: ChipProps) => (
  <Text style={[styles.chip, TONES[tone], ink]}>{label}</Text>
);

/**
 * Must stay above TONES, which reads it while the module loads.
 */
const { colors } = theme;

const TONES = {
  default: {
    color: colors.textSecondary,
    borderColor: colors.outline,
    backgroundColor: 'rgba(0,0,0,0.45)',
  },
  gold: { color: colors.accent, borderColor: 'rgba(232,180,74,0.45)', backgroundColor: colors.accentSoft },
  danger: { color: colors.danger, borderColor: 'rgba(240,80,80,0.45)', backgroundColor: 'transparent' },
  live: { color: '#FFFFFF', borderColor: 'transparent', backgroundColor: colors.live },
};

const styles = StyleSheet.create({
  chip: {
    ...text.caption,
    paddingHorizontal: 8,
    paddingVertical: 3,
    borderWidth: 1,
    borderRadius: theme.radius.pill,
    lineHeight: 16,
    fontWeight: '600',
    letterSpacing: 0.2,
  },
});
