/*
 * Draws one line with the page's title, whatever the caller puts left and right of it, and a
 * search button. It keeps clear of the status bar by adding the safe area's top inset to its
 * margin, so the page around it must not add that inset again.
 */
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Touchable } from '@/native/touch/Touchable';
import { SearchIcon } from './icons';
import { colors, space, TOUCH, text } from './theme';

type ScreenHeaderProps = {
  left?: ReactNode;
  title: string;
  accentTitle?: boolean;
  right?: ReactNode;
  /**
   * Without it there is no search button.
   */
  onSearch?: () => void;
};

/** The top of a page on the bar below. `PageHeader` is that of the others. */
export function ScreenHeader({ left, title, accentTitle = false, right, onSearch }: ScreenHeaderProps) {
  const { t } = useTranslation();
  const { top } = useSafeAreaInsets();
  return (
    <View style={[styles.row, { marginTop: top + space.sm }]}>
      {left}
      <Text role="heading" numberOfLines={1} style={[styles.title, accentTitle && styles.accent]}>
        {title}
      </Text>
      {right && <View style={styles.right}>{right}</View>}
      {onSearch && (
        <Touchable label={t('search.title')} reach={space.sm} onPress={onSearch} style={styles.search}>
          <SearchIcon size={22} color={colors.textPrimary} />
        </Touchable>
      )}
    </View>
  );
}

/**
 * When 50 px are missing beside a title of 200 and a `right` of 100, shrinking is weighed by
 * factor times width: 200 against 100000, so the title loses about 0.1 px. The search button's
 * negative margin moves its touch area into the page's margin, as the icon has free room around
 * it.
 */
const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: TOUCH,
    marginHorizontal: space.md,
    marginBottom: space.sm,
  },
  title: { ...text.title, flexGrow: 1, flexShrink: 1 },
  accent: { color: colors.accent },
  /** Gives way before the title does. */
  right: { flexShrink: 1000, minWidth: 0, marginLeft: space.md },
  search: {
    width: TOUCH,
    height: TOUCH,
    alignItems: 'center',
    justifyContent: 'center',
    marginLeft: space.sm,
    marginRight: -4,
    borderRadius: TOUCH / 2,
  },
});
