import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View, type ViewStyle } from 'react-native';
import { railsAtTop } from '@/native/focus/scrollIntoSight';
import { theme, tvMetrics } from './theme';

/** Scrolls so that the rail with the focus stands at the top with its whole title, if it doesn't fit below the head. */
export const RailPage = ({ children }: { children: ReactNode }) => (
  <ScrollView {...railsAtTop} showsVerticalScrollIndicator={false} contentContainerStyle={styles.page}>
    {children}
  </ScrollView>
);

/** Before rails of posters. It stays at the top, over what would be left there of the captions of the one before. */
export const GapAboveRails = () => <View style={styles.gap} />;

/** Of people, with its title and the room around it. */
const LOWEST_RAIL = 184;

const styles = StyleSheet.create({
  /** The last rail comes to the top as well. */
  page: { paddingBottom: tvMetrics.screen.height - LOWEST_RAIL },
  gap: {
    position: 'sticky',
    top: 0,
    zIndex: 1,
    height: theme.spacing.md,
    backgroundColor: theme.colors.bg,
  } as unknown as ViewStyle,
});
