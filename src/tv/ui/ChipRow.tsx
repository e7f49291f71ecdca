/*
 * Shows choices as a horizontal focus list of equally wide chips and starts at the selected one.
 * The caller owns the selection: it marks it in the items and hears of focus and presses through
 * the list's callbacks. Two drawing functions are built once at load and differ only in the
 * label's colour.
 */
import { StyleSheet, Text, type TextStyle, View } from 'react-native';
import { FocusList, type FocusListProps } from '@/native/list/FocusList';
import { text, theme } from './theme';

export type ChipChoice = { id: string; label: string; selected: boolean };

type ChipRowProps = Pick<
  FocusListProps<ChipChoice>,
  'hasTVPreferredFocus' | 'inset' | 'onItemFocus' | 'onItemSelect' | 'testID'
> & {
  items: readonly ChipChoice[];
  /** All as wide as this, px. */
  width: number;
  /** Grey letters can't be read over every one. */
  isOverPicture?: boolean;
};

/** One of several to choose from, side by side: a day, a season. It begins at the chosen one. */
export const ChipRow = ({ items, width, isOverPicture = false, ...list }: ChipRowProps) => (
  <FocusList
    {...list}
    horizontal
    items={items}
    lineSize={width + GAP}
    startId={items.find(({ selected }) => selected)?.id}
    drawItem={isOverPicture ? drawBrightChip : drawChip}
    style={styles.row}
  />
);

/**
 * Counted in the list's line size and set as each chip's right margin, so both must use it: a day
 * chip of 138 takes a line of 146.
 */
const GAP = 8;

/** Of a day: Arabic has the longest. */
export const DAY_CHIP_WIDTH = 138;

/**
 * Takes the label style first and returns the function that draws a row. Focus styles come last,
 * so a chip that is both selected and focused looks focused.
 */
const drawWith = (labelStyle: TextStyle) => (chip: ChipChoice, focused: boolean) => (
  <View style={[styles.chip, chip.selected && styles.selected, focused && styles.focused]}>
    <Text
      numberOfLines={1}
      style={[labelStyle, chip.selected && styles.selectedLabel, focused && styles.ink]}
    >
      {chip.label}
    </Text>
  </View>
);

const { colors } = theme;

const styles = StyleSheet.create({
  row: { height: 32 },
  chip: {
    height: 30,
    marginRight: GAP,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 8,
    borderWidth: 1,
    borderColor: 'transparent',
    borderRadius: theme.radius.pill,
    backgroundColor: colors.control,
  },
  selected: { borderColor: 'rgba(232,180,74,0.45)', backgroundColor: colors.accentSoft },
  focused: { borderColor: colors.focusRing, backgroundColor: colors.focusRing },
  label: { ...text.small, fontWeight: '600' },
  brightLabel: { ...text.small, color: colors.textPrimary, fontWeight: '600' },
  selectedLabel: { color: colors.accent, fontWeight: '700' },
  ink: { color: colors.focusInk, fontWeight: '700' },
});

/**
 * Has to stand below the styles, since drawWith is called with one of them during loading. Made
 * once here, the function also stays the same between renders.
 */
const drawChip = drawWith(styles.label);
const drawBrightChip = drawWith(styles.brightLabel);
