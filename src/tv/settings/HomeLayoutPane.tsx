/*
 * Lists the shelves of the home screen with a switch for showing each and arrows for moving it,
 * and a button below that resets the layout. `useHomeLayout` owns the order; this pane turns its
 * rows into list items and reports presses back by index. Each row has three targets: 0 toggles
 * the shelf, 1 moves it up by one and 2 moves it down by one. `drawRow` uses the same numbers to
 * place the focus, so the two must change together.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { useHomeLayout } from '@/data/settings/layoutSettings';
import { asTarget, FocusList } from '@/native/list/FocusList';
import { wholeLetters } from '@/native/motion';
import { CheckIcon } from '@/tv/ui/icons';
import { TvButton } from '@/tv/ui/TvButton';
import { text, theme, tvType } from '@/tv/ui/theme';
import { PaneSection, paneStyles } from './Pane';
import { PaneWait } from './PaneWait';

/**
 * The list is given 38 times the number of rows as its height, 380 for ten, so all of them fit
 * without scrolling inside it. A row is 4 lower than its line, which makes the gap.
 */
const ROW = 38;

/** The order of home's shelves, and which of them show. */
export function HomeLayoutPane() {
  const { t } = useTranslation();
  const { rows, toggle, move, reset, feedbackKey, ...editor } = useHomeLayout();
  // No rows means the layout isn't there yet; an empty array would pass and draw an empty list.
  if (!rows) {
    return (
      <PaneSection title={t('settings.homeLayoutTitle')}>
        <PaneWait of={editor} />
      </PaneSection>
    );
  }
  // By their place: after a move the focus stays where it is, on the other shelf.
  const items = rows.map((row, i) => ({
    ...row,
    id: `${i}`,
    targets: 3,
    isFirst: i === 0,
    isLast: i === rows.length - 1,
    offText: t('settings.off'),
  }));
  return (
    <>
      <PaneSection title={t('settings.homeLayoutTitle')} footer={t(feedbackKey ?? 'settings.homeLayoutHint')}>
        <FocusList
          items={items}
          lineSize={ROW}
          drawItem={drawRow}
          onItemSelect={({ index, target }) =>
            target === 0 ? toggle(index) : move(index, target === 1 ? -1 : 1)
          }
          style={{ height: ROW * items.length }}
          testID="home-layout"
        />
      </PaneSection>
      <View style={paneStyles.section}>
        <TvButton kind="ghost" size="compact" label={t('settings.homeLayoutReset')} onSelect={reset} />
      </View>
    </>
  );
}

type Row = {
  id: string;
  label: string;
  hidden: boolean;
  isFirst: boolean;
  isLast: boolean;
  /**
   * Translated by the pane and carried in each item, because `drawRow` is a plain function and not
   * a component that could call the hook.
   */
  offText: string;
};

/**
 * The id is the row's index as text, so adding 1 gives the number to show: '0' becomes 1.
 */
function drawRow({ id, label, hidden, isFirst, isLast, offText }: Row, focused: boolean, target: number) {
  // The target counts only in the focused row; without that check other rows could light up the
  // same part.
  const isOn = (part: number) => focused && target === part;
  // `isOff` only dims the arrow at either end of the list. It stays a target, so every row keeps
  // the same three.
  const arrow = (part: number, sign: string, isOff: boolean) => (
    <View {...asTarget(part)} style={[styles.arrow, isOn(part) && styles.focused, isOff && styles.dim]}>
      <Text style={[text.small, isOn(part) && styles.ink]}>{sign}</Text>
    </View>
  );
  return (
    <View style={styles.row}>
      <View style={[styles.name, isOn(0) && styles.focused]}>
        <Text style={[styles.number, isOn(0) && styles.ink]}>{Number(id) + 1}</Text>
        <Text numberOfLines={1} style={[styles.label, hidden && styles.dim, isOn(0) && styles.ink]}>
          {label}
        </Text>
        {hidden ? (
          <Text style={[text.caption, isOn(0) && styles.ink]}>{offText}</Text>
        ) : (
          <CheckIcon size={14} color={isOn(0) ? theme.colors.focusInk : theme.colors.accent} />
        )}
      </View>
      {arrow(1, '▲', isFirst)}
      {arrow(2, '▼', isLast)}
    </View>
  );
}

const { colors, radius } = theme;

/**
 * `ink` sets the opacity back to 1 and comes after `dim` on the label, so a hidden shelf's name is
 * fully legible while focused.
 */
const styles = StyleSheet.create({
  row: { height: ROW - 4, flexDirection: 'row', gap: 4 },
  name: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingHorizontal: 10,
    borderRadius: radius.sm,
  },
  number: { ...text.figures, width: 20, color: colors.textSecondary },
  label: { ...text.body, ...wholeLetters(tvType.body), flex: 1 },
  arrow: { width: 44, alignItems: 'center', justifyContent: 'center', borderRadius: radius.sm },
  focused: { backgroundColor: colors.focusRing },
  ink: { color: colors.focusInk, opacity: 1 },
  dim: { opacity: 0.4 },
});
