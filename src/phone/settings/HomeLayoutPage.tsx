/*
 * Lists the home shelves, with two arrows to move a shelf and a button to show or hide it. The
 * handlers pass a row's index to useHomeLayout, not its shelfId, so they count on the rows being
 * in the order that is on screen. What is left of the hook's result is the editor that OwnSettings
 * checks before it shows the list.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { AT_HAND } from '@/data/home/homeLayout';
import { useHomeLayout } from '@/data/settings/layoutSettings';
import { LongText } from '@/native/LongText';
import { Touchable } from '@/native/touch/Touchable';
import { Button } from '@/phone/ui/Button';
import { Loading } from '@/phone/ui/CardStates';
import { ChevronRightIcon } from '@/phone/ui/icons';
import { Section } from '@/phone/ui/Section';
import { colors, TOUCH, text } from '@/phone/ui/theme';
import { OwnSettings } from './OwnSettings';
import { SettingsFrame } from './SettingsFrame';

/** The order of home's shelves, and which of them show. */
export function HomeLayoutPage() {
  const { t } = useTranslation();
  const { rows, toggle, move, reset, feedbackKey, ...editor } = useHomeLayout(AT_HAND);
  // With three rows, the up arrow is off at i = 0 and the down arrow at i = 2, which keeps a shelf
  // from being moved past either end; a single row has both off. The toggle's text names what a
  // press will do, not the present state, so a hidden shelf offers to show. While rows are
  // missing, the reset button stays away too.
  return (
    <SettingsFrame title={t('settings.homeLayoutTitle')}>
      <OwnSettings editor={editor}>
        <Section note={t('settings.homeLayoutHint')} feedbackKey={feedbackKey}>
          {!rows && <Loading />}
          {rows?.map(({ shelfId, label, hidden }, i) => (
            <View key={shelfId} style={styles.row}>
              <LongText lines={3} style={[styles.label, hidden && styles.hidden]}>
                {label}
              </LongText>
              <Arrow
                isUp
                label={t('settings.homeLayoutMoveUp')}
                disabled={i === 0}
                onPress={() => move(i, -1)}
              />
              <Arrow
                label={t('settings.homeLayoutMoveDown')}
                disabled={i === rows.length - 1}
                onPress={() => move(i, 1)}
              />
              <Touchable reach={4} onPress={() => toggle(i)} style={styles.toggle}>
                <Text numberOfLines={1} style={[styles.toggleLabel, !hidden && styles.shownLabel]}>
                  {t(hidden ? 'settings.homeLayoutShow' : 'settings.homeLayoutHide')}
                </Text>
              </Touchable>
            </View>
          ))}
        </Section>
        {rows && <Button kind="ghost" label={t('settings.homeLayoutReset')} onPress={reset} />}
      </OwnSettings>
    </SettingsFrame>
  );
}

type ArrowProps = { isUp?: boolean; label: string; disabled: boolean; onPress: () => void };

/**
 * Draws both directions with one right-pointing chevron, turned by -90 degrees for up and by 90
 * for down. The label goes to Touchable, as the icon itself holds no text.
 */
const Arrow = ({ isUp = false, label, disabled, onPress }: ArrowProps) => (
  <Touchable
    label={label}
    disabled={disabled}
    onPress={onPress}
    style={[styles.arrow, disabled && styles.off]}
  >
    <View style={{ transform: [{ rotate: isUp ? '-90deg' : '90deg' }] }}>
      <ChevronRightIcon size={20} color={colors.textPrimary} />
    </View>
  </Touchable>
);

/**
 * The label takes the space that the arrows and the toggle leave, and minWidth 0 lets a long one
 * shrink and wrap instead of pushing them out of the row.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', minHeight: TOUCH + 8, paddingHorizontal: 12 },
  label: { ...text.body, flex: 1, minWidth: 0, fontWeight: '600' },
  hidden: { color: colors.textSecondary },
  arrow: { width: TOUCH - 4, height: TOUCH, alignItems: 'center', justifyContent: 'center' },
  off: { opacity: 0.25 },
  toggle: {
    minWidth: 56,
    maxWidth: 110,
    minHeight: TOUCH,
    alignItems: 'flex-end',
    justifyContent: 'center',
  },
  toggleLabel: { ...text.label, color: colors.textSecondary, fontWeight: '700' },
  shownLabel: { color: colors.accent },
});
