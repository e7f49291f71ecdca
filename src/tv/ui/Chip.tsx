import { StyleSheet, Text, View } from 'react-native';
import { StarIcon } from './icons';
import { text, theme } from './theme';

type ChipProps = {
  label: string;
  tone?: keyof typeof TONES;
  star?: boolean;
  /** On a row that is filled. */
  ink?: { color: string };
};

/** A short fact with a frame around it. */
export function Chip({ label, tone = 'default', star = false, ink }: ChipProps) {
  const { color, ...frame } = TONES[tone];
  return (
    <View style={[styles.frame, frame]}>
      {star && <StarIcon size={10} color={color} />}
      <Text style={[styles.label, { color }, ink]}>{label}</Text>
    </View>
  );
}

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
  frame: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    paddingHorizontal: 8,
    paddingVertical: 3,
    borderWidth: 1,
    borderRadius: theme.radius.pill,
  },
  label: { ...text.caption, lineHeight: 16, fontWeight: '600', letterSpacing: 0.2 },
});
