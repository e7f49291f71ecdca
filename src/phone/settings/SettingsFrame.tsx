import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { PageHeader } from '@/phone/ui/PageHeader';
import { colors, space } from '@/phone/ui/theme';

/** What all pages of settings stand in. */
export function SettingsFrame({ title, children }: { title: string; children: ReactNode }) {
  const { bottom } = useSafeAreaInsets();
  return (
    <View style={styles.page}>
      <View style={styles.column}>
        <PageHeader title={title} />
      </View>
      <ScrollView
        showsVerticalScrollIndicator={false}
        contentContainerStyle={[styles.column, styles.content, { paddingBottom: bottom + space.xl }]}
      >
        {children}
      </ScrollView>
    </View>
  );
}

type ListFrameProps = { title: string; footer: ReactNode; children: ReactNode };

/** The same for a page with a long list, which scrolls between what is above and below it. */
export function ListFrame({ title, footer, children }: ListFrameProps) {
  const { bottom } = useSafeAreaInsets();
  return (
    <View style={styles.page}>
      <View style={[styles.column, styles.filled]}>
        <PageHeader title={title} />
        {children}
        <View style={[styles.footer, { paddingBottom: bottom + space.md }]}>{footer}</View>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.bg },
  /** Wider, its rows would be hard to read across. */
  column: { width: '100%', maxWidth: 640, alignSelf: 'center' },
  filled: { flex: 1 },
  content: { paddingTop: space.sm, paddingHorizontal: space.md },
  footer: {
    paddingTop: space.sm,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: colors.outline,
  },
});
