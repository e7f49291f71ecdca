/*
 * Lists options in a panel, marks the current one and reports a pick by its value. Options are
 * turned into list items with ids, and the pressed index leads back to the original option.
 */
import { StyleSheet, Text, View } from 'react-native';
import { FocusList } from '@/native/list/FocusList';
import { CheckIcon } from './icons';
import { Panel } from './Panel';
import { text, theme } from './theme';

type Option = { value: string | null; label: string };

type PickerPanelProps = {
  title: string;
  options: readonly Option[];
  value: string | null;
  onPick: (value: string | null) => void;
  onClose: () => void;
};

/**
 * The height of one line in px. A row is drawn 2 lower, which leaves a gap between neighbours.
 */
const ROW = 40;
/**
 * Limits the list's height, not its options: 3 options make it 120 high, 20 make it 360 and the
 * rest is scrolled to.
 */
const MOST_ROWS = 9;

/** One of a list. Opens on what is chosen. */
export function PickerPanel({ title, options, value, onPick, onClose }: PickerPanelProps) {
  // A null value gets a fallback id, the same one that startId uses below, so the list can also
  // open on the option for null. Ids come from the values, so these must differ.
  const items = options.map((option) => ({
    ...option,
    id: option.value ?? '',
    isChosen: option.value === value,
  }));
  return (
    <Panel title={title} onClose={onClose}>
      <FocusList
        hasTVPreferredFocus
        items={items}
        startId={value ?? ''}
        lineSize={ROW}
        drawItem={drawOption}
        onItemSelect={({ index }) => {
          // The index fits because the items keep the order of the options. The pick is reported
          // before the close.
          onPick(options[index]!.value);
          onClose();
        }}
        style={{ height: ROW * Math.min(MOST_ROWS, options.length) }}
      />
    </Panel>
  );
}

const drawOption = ({ label, isChosen }: Option & { isChosen: boolean }, focused: boolean) => (
  <View style={[styles.row, focused && styles.focused]}>
    <Text numberOfLines={1} style={[styles.label, isChosen && styles.chosen, focused && styles.ink]}>
      {label}
    </Text>
    {isChosen && <CheckIcon size={14} color={focused ? theme.colors.focusInk : theme.colors.accent} />}
  </View>
);

const styles = StyleSheet.create({
  row: {
    height: ROW - 2,
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: 12,
    borderRadius: theme.radius.sm,
  },
  focused: { backgroundColor: theme.colors.focusRing },
  label: { ...text.body, flex: 1 },
  chosen: { color: theme.colors.accent },
  ink: { color: theme.colors.focusInk },
});
