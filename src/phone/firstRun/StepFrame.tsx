/*
 * Lays out a step as a column with a heading and content that scroll, and actions that stay put
 * below. Whichever of the two parts comes last also keeps clear of the bottom edge of the screen.
 */
import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { balancedLines } from '@/native/motion';
import { space, text } from '@/phone/ui/theme';
import { useIsLow } from './useIsLow';

type StepFrameProps = {
  title: string;
  sub?: string;
  /** Always in sight below what scrolls. */
  actions?: ReactNode;
  children?: ReactNode;
};

/** What a step asks, what there is to choose, and the ways on. */
export function StepFrame({ title, sub, actions, children }: StepFrameProps) {
  const { bottom } = useSafeAreaInsets();
  const isLow = useIsLow();
  // Goes to the actions if there are any, otherwise to the end of what scrolls. Given to both, it
  // would leave a gap above the actions.
  const end = { paddingBottom: bottom + space.md };
  return (
    <>
      <ScrollView
        showsVerticalScrollIndicator={false}
        contentContainerStyle={[styles.column, actions ? styles.content : end]}
      >
        <View style={styles.heading}>
          <Text role="heading" style={styles.title}>
            {title}
          </Text>
          {!!sub && <Text style={styles.sub}>{sub}</Text>}
        </View>
        {children}
      </ScrollView>
      {actions && <View style={[styles.column, styles.actions, isLow && styles.beside, end]}>{actions}</View>}
    </>
  );
}

/**
 * `beside` is for low windows. It turns the row round, so the first action, which is on top when
 * upright, stands at the far end.
 */
const styles = StyleSheet.create({
  column: { width: '100%', maxWidth: 520, alignSelf: 'center', paddingHorizontal: space.lg },
  content: { paddingBottom: space.md },
  heading: { marginTop: space.lg, marginBottom: space.lg },
  title: { ...text.page, letterSpacing: 0.2, ...balancedLines },
  sub: { ...text.body, marginTop: space.sm, color: text.small.color, lineHeight: 22 },
  actions: { gap: space.xs, paddingTop: space.md },
  beside: { flexDirection: 'row-reverse', justifyContent: 'space-between' },
});
