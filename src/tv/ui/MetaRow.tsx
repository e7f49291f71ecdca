/*
 * Lays facts out in a wrapping row, with a dot before each one but the first. A fact with a star
 * gets an icon and strong text; otherwise its tone, if it has one, picks the style.
 */
import { Fragment } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import type { MetaChip } from '@/data/metaChips';
import { StarIcon } from './icons';
import { text, theme, tvType } from './theme';

/** The facts under a title, with dots between them. */
export function MetaRow({ items }: { items: readonly MetaChip[] }) {
  // The tone is used directly as a key of the styles below, so a new tone needs a style of the
  // same name. A star wins over a tone.
  return (
    <View style={styles.row}>
      {items.map(({ label, tone, star }, i) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: some playlists name a genre twice
        <Fragment key={i}>
          {i > 0 && <Text style={styles.dot}>·</Text>}
          {star && <StarIcon size={13} color={theme.colors.accent} />}
          <Text numberOfLines={1} style={[styles.label, star ? styles.strong : tone && styles[tone]]}>
            {label}
          </Text>
        </Fragment>
      ))}
    </View>
  );
}

/**
 * The line height of 14 and two borders of 1 add up to the height of 16. The const assertion keeps
 * values such as the font weight as literal types, which the style types demand.
 */
const badge = {
  height: 16,
  paddingHorizontal: 5,
  borderRadius: theme.radius.sm,
  borderWidth: 1,
  fontFamily: theme.fonts.mono,
  fontSize: tvType.caption,
  fontWeight: '800',
  lineHeight: 14,
} as const;

const styles = StyleSheet.create({
  row: { flexShrink: 1, flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', minHeight: 19 },
  dot: { color: theme.colors.textSecondary, marginHorizontal: 6 },
  label: { ...text.small, maxWidth: 150, fontWeight: '600' },
  strong: { color: theme.colors.textPrimary, fontWeight: '800', marginLeft: 3 },
  gold: {
    ...badge,
    color: theme.colors.accent,
    backgroundColor: theme.colors.accentSoft,
    borderColor: 'rgba(232,180,74,0.45)',
  },
  live: { ...badge, color: '#FFFFFF', backgroundColor: theme.colors.live, borderColor: theme.colors.live },
});
