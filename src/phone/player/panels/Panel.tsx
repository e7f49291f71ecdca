/*
 * Frames what opens over the full picture: a head with a close button, a narrow column of choices
 * and a wide one for what they lead to. The close button, the back handler and unmounting all end
 * in closePanel, so the page state doesn't keep a panel that is gone.
 */
import { type ReactNode, useEffect } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { ClosedByBack } from '@/native/back';
import { FlatIcon } from '@/phone/player/FlatIcon';
import { closePanel } from '@/phone/player/pageState';
import { CloseIcon } from '@/phone/ui/icons';
import { colors, space } from '@/phone/ui/theme';

type PanelProps = {
  head: ReactNode;
  /** What the right side shows is chosen here. */
  choices: ReactNode;
  children: ReactNode;
};

/** Two columns over the full picture. */
export function Panel({ head, choices, children }: PanelProps) {
  const { t } = useTranslation();
  const { top, bottom, left, right } = useSafeAreaInsets();
  // closePanel is returned as the cleanup, not called: it runs on unmounting, and the empty list
  // keeps it from running between renders.
  useEffect(() => closePanel, []); // turning the phone leaves it
  // The larger of inset and spacing wins; they aren't added up. Both sides take the same value, so
  // a cutout of 50 on the left alone pads the right by 50 too, if space.lg is less.
  const edges = {
    paddingTop: Math.max(top, space.sm),
    paddingBottom: Math.max(bottom, space.sm),
    paddingHorizontal: Math.max(left, right, space.lg),
  };
  return (
    <View style={[styles.panel, edges]}>
      <ClosedByBack close={closePanel} />
      <View style={styles.head}>
        {head}
        <FlatIcon label={t('m.player.close')} onPress={closePanel}>
          <CloseIcon size={24} color={colors.textPrimary} />
        </FlatIcon>
      </View>
      <View style={styles.columns}>
        <View style={styles.choices}>{choices}</View>
        <View style={styles.chosen}>{children}</View>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  panel: { ...StyleSheet.absoluteFill, backgroundColor: 'rgba(0,0,0,0.96)' },
  head: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 44, marginBottom: space.sm },
  columns: { flex: 1, flexDirection: 'row', minHeight: 0 },
  choices: { width: '30%', borderRightWidth: StyleSheet.hairlineWidth, borderRightColor: colors.outline },
  chosen: { flex: 1, minWidth: 0 },
});
