/*
 * Gives sheets their common frame: a grabber, a head with icon, title, hint and close button, and
 * then the caller's content. It holds no state. The close button and the underlying `Sheet` both
 * just call `onClose`, and the sheet goes only when the caller sets `isOpen` to false.
 */
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Sheet } from '@/native/over/Sheet';
import { Touchable } from '@/native/touch/Touchable';
import { CloseIcon } from './icons';
import { colors, mradius, space, TOUCH, text } from './theme';

type BottomSheetProps = {
  isOpen: boolean;
  onClose: () => void;
  /** Before the title. */
  icon?: ReactNode;
  /**
   * Also names the whole sheet for screen readers. On screen it is cut to one line.
   */
  title: string;
  /** Under the title. */
  hint?: string;
  /** It has much to show, also on a turned phone. */
  isTall?: boolean;
  children: ReactNode;
};

/** What every sheet of the phone looks like. Whoever opens it closes it. */
export function BottomSheet({ isOpen, onClose, icon, title, hint, isTall, children }: BottomSheetProps) {
  const { t } = useTranslation();
  // The bottom inset is added to the usual padding, to keep content off the home indicator. The
  // side insets matter on a turned phone, where a notch can be at the left or right.
  const { bottom, left, right } = useSafeAreaInsets();
  return (
    <Sheet
      isOpen={isOpen}
      onClose={onClose}
      label={title}
      closeLabel={t('common.close')}
      scrim={colors.scrim}
      style={[
        styles.sheet,
        isTall && styles.tall,
        { paddingBottom: bottom + space.sm, paddingLeft: left, paddingRight: right },
      ]}
    >
      <View style={styles.grabber} />
      <View style={styles.head}>
        {icon && <View style={styles.icon}>{icon}</View>}
        <View style={styles.titles}>
          <Text role="heading" numberOfLines={1} style={text.title}>
            {title}
          </Text>
          {!!hint && <Text style={text.small}>{hint}</Text>}
        </View>
        <Touchable label={t('common.close')} onPress={onClose} style={styles.close}>
          <CloseIcon size={20} color={colors.textSecondary} />
        </Touchable>
      </View>
      {children}
    </Sheet>
  );
}

/**
 * `tall` comes after `sheet` in the style list and so replaces its limit: with 800 to fill, a
 * sheet may take 576, a tall one 688. Both are upper limits, and a sheet with little in it stays
 * lower. What goes beyond is cut off, so long content has to scroll by itself.
 */
const styles = StyleSheet.create({
  sheet: {
    maxHeight: '72%',
    borderTopWidth: 1,
    borderColor: colors.outline,
    borderTopLeftRadius: 18,
    borderTopRightRadius: 18,
    backgroundColor: colors.surface,
    overflow: 'hidden',
  },
  tall: { maxHeight: '86%' },
  grabber: {
    alignSelf: 'center',
    width: 36,
    height: 4,
    marginTop: space.sm,
    borderRadius: 2,
    backgroundColor: colors.outline,
  },
  head: { flexDirection: 'row', alignItems: 'center', paddingLeft: space.md, paddingRight: space.sm },
  icon: {
    width: 40,
    height: 40,
    alignItems: 'center',
    justifyContent: 'center',
    marginRight: space.md,
    borderRadius: mradius.md,
    backgroundColor: colors.accentSoft,
  },
  titles: { flex: 1, paddingVertical: space.sm },
  close: { width: TOUCH, height: TOUCH, alignItems: 'center', justifyContent: 'center' },
});
