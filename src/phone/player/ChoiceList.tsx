import type { ReactNode } from 'react';
import { ActivityIndicator, ScrollView, StyleSheet, Text, View } from 'react-native';
import { Touchable } from '@/native/touch/Touchable';
import { CheckIcon, ChevronRightIcon } from '@/phone/ui/icons';
import { colors, space, TOUCH, text } from '@/phone/ui/theme';
import type { ChoiceRow } from '@/playback/choiceRows';

export const ChoiceList = ({ children }: { children: ReactNode }) => (
  <ScrollView role="radiogroup" style={styles.list} bounces={false}>
    {children}
  </ScrollView>
);

type ChoiceProps = Omit<ChoiceRow, 'id'> & {
  onPress: () => void;
  disabled?: boolean;
  /** It leads on to others. */
  leadsOn?: boolean;
};

export const Choice = ({ label, detail, isActive, isPending, leadsOn, ...press }: ChoiceProps) => (
  <Touchable
    {...press}
    {...(!leadsOn && { role: 'radio', checked: isActive })}
    style={[styles.row, press.disabled && styles.off]}
  >
    <View style={styles.texts}>
      <Text numberOfLines={1} style={[text.body, isActive && styles.active]}>
        {label}
      </Text>
      {!!detail && (
        <Text numberOfLines={1} style={text.small}>
          {detail}
        </Text>
      )}
    </View>
    {isPending && <ActivityIndicator size="small" color={colors.accent} />}
    {isActive && !isPending && <CheckIcon color={colors.accent} />}
    {leadsOn && <ChevronRightIcon size={18} color={colors.textSecondary} />}
  </Touchable>
);

const styles = StyleSheet.create({
  list: { flexShrink: 1 },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.sm,
    minHeight: TOUCH + 4,
    paddingVertical: space.xs,
    paddingHorizontal: space.md,
  },
  off: { opacity: 0.45 },
  texts: { flex: 1, minWidth: 0 },
  active: { color: colors.accent, fontWeight: '700' },
});
