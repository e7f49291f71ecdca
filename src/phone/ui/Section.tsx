import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { text, theme } from './theme';

type SectionProps = { title?: string; footer?: string | null; children: ReactNode };

/** A titled card of a settings page. */
export const Section = ({ title, footer, children }: SectionProps) => (
  <View style={styles.section}>
    {!!title && (
      <Text role="heading" style={styles.title}>
        {title}
      </Text>
    )}
    <View style={styles.card}>{children}</View>
    {!!footer && <Text style={styles.footer}>{footer}</Text>}
  </View>
);

const { colors, radius, spacing } = theme;

const styles = StyleSheet.create({
  section: { marginBottom: spacing.lg },
  title: { ...text.kicker, marginBottom: spacing.sm, paddingHorizontal: 4 },
  card: {
    gap: 14,
    padding: spacing.md,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: colors.outline,
    borderRadius: radius.lg,
    backgroundColor: colors.surface,
  },
  footer: { ...text.small, marginTop: spacing.sm, paddingHorizontal: 4 },
});
