/*
 * Lets the user pick one of a list in a bottom sheet, with a search once the list is long.
 * `ChoiceSheet` passes what concerns the sheet to `BottomSheet` and the rest to `Choices`, which
 * filters, finds where to begin and has `ScrollList` draw the rows. A press on a row sends the
 * choice's id back up, where the sheet is closed and the caller told. The selection is the
 * caller's; just the query is kept here.
 */
import { memo, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { fold } from '@/data/search/relevance';
import { ScrollList } from '@/native/list/ScrollList';
import { Touchable } from '@/native/touch/Touchable';
import { BottomSheet } from './BottomSheet';
import { LockIcon } from './icons';
import { SearchField } from './SearchField';
import { colors, mtype, space, TOUCH, text } from './theme';

/**
 * The mark, the place where the list begins and what `onChoose` gets all go by `id`, so no two
 * choices in a sheet may share one.
 */
export type Choice = {
  id: string;
  label: string;
  /** Under the label. */
  detail?: string;
  /** At the end. */
  count?: number | null;
  /** Can be chosen all the same: whoever asks has it unlocked then. */
  isLocked?: boolean;
  /** A line stands over it. */
  startsSection?: boolean;
};

type ChoiceSheetProps = {
  isOpen: boolean;
  title: string;
  hint?: string;
  choices: readonly Choice[];
  selectedId: string | null;
  onChoose: (id: string) => void;
  /** Also after a choice. */
  onClose: () => void;
};

/**
 * Serves as the height in the row's style, as the size the list reckons with and as the measure
 * for the whole list. The three have to agree, or rows and scroll positions would part.
 */
const ROW_HEIGHT = TOUCH + space.sm;
/** More of them can be searched. */
const AT_A_GLANCE = 20;
/** So many stay in sight above the selected one. */
const ABOVE = 4;

/** One of many, from the lower edge: a group of channels, a playlist, a day. */
export function ChoiceSheet({ choices, selectedId, onChoose, ...sheet }: ChoiceSheetProps) {
  return (
    <BottomSheet {...sheet}>
      <Choices
        choices={choices}
        selectedId={selectedId}
        label={sheet.title}
        onChoose={(id) => {
          // Closing comes first, so if both callbacks set the same state, what `onChoose` sets is
          // what stays.
          sheet.onClose();
          onChoose(id);
        }}
      />
    </BottomSheet>
  );
}

type ChoicesProps = Pick<ChoiceSheetProps, 'choices' | 'selectedId' | 'onChoose'> & { label: string };

/** Begins anew whenever the sheet opens. */
function Choices({ choices, selectedId, onChoose, label }: ChoicesProps) {
  const { t } = useTranslation();
  const [query, setQuery] = useState('');
  // Query and labels are both folded, so they compare in the same form. Spaces around the query
  // don't count. Details aren't searched.
  const wanted = fold(query.trim());
  const found = wanted ? choices.filter((choice) => fold(choice.label).includes(wanted)) : choices;
  // This is -1 if the selected id isn't among the choices; the start is then max(0, -5), the first
  // one. With the selected one at 10 the list begins at 6. A search sets no start, and each new
  // `wanted` is a new key, so the list is built anew and doesn't keep the scroll position of the
  // last result.
  const selected = choices.findIndex(({ id }) => id === selectedId);
  return (
    <>
      {choices.length > AT_A_GLANCE && (
        <SearchField value={query} onChange={setQuery} placeholder={t('search.placeholder')} />
      )}
      <ScrollList
        key={wanted}
        items={found}
        sizeOf={rowHeight}
        startId={wanted ? undefined : choices[Math.max(0, selected - ABOVE)]?.id}
        drawItem={(choice) => (
          <ChoiceRow choice={choice} isSelected={choice.id === selectedId} onChoose={onChoose} />
        )}
        label={label}
        // As high as all of them, or a search would move the field.
        style={{ flex: '0 1 auto', height: choices.length * ROW_HEIGHT }}
      />
    </>
  );
}

const rowHeight = () => ROW_HEIGHT;

type ChoiceRowProps = { choice: Choice; isSelected: boolean; onChoose: (id: string) => void };

/**
 * A count of 0 is shown, as just null and undefined leave it out, but an empty detail isn't.
 */
const ChoiceRow = memo(function ChoiceRow({ choice, isSelected, onChoose }: ChoiceRowProps) {
  const { id, label, detail, count = null, isLocked = false, startsSection = false } = choice;
  return (
    <Touchable
      role="radio"
      checked={isSelected}
      onPress={() => onChoose(id)}
      style={[styles.row, startsSection && styles.section]}
    >
      <View style={[styles.ring, isSelected && styles.selectedRing]}>
        {isSelected && <View style={styles.dot} />}
      </View>
      <View style={styles.texts}>
        <Text numberOfLines={1} style={[styles.label, isSelected && styles.selected]}>
          {label}
        </Text>
        {!!detail && (
          <Text numberOfLines={1} style={text.caption}>
            {detail}
          </Text>
        )}
      </View>
      {isLocked && <LockIcon size={15} color={colors.textSecondary} />}
      {count !== null && <Text style={styles.count}>{count}</Text>}
    </Touchable>
  );
});

/**
 * Each row has a top border, transparent unless a section starts there, so the line shifts
 * nothing. The ring leaves 18 - 2 × 2 = 14 inside, so 3 on each side of the dot.
 */
const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    height: ROW_HEIGHT,
    paddingHorizontal: space.md,
    borderTopWidth: 1,
    borderTopColor: 'transparent',
  },
  section: { borderTopColor: colors.outline },
  ring: {
    width: 18,
    height: 18,
    alignItems: 'center',
    justifyContent: 'center',
    marginRight: 12,
    borderWidth: 2,
    borderColor: colors.outline,
    borderRadius: 9,
  },
  selectedRing: { borderColor: colors.accent },
  dot: { width: 8, height: 8, borderRadius: 4, backgroundColor: colors.accent },
  texts: { flex: 1, minWidth: 0 },
  label: { ...text.body, lineHeight: undefined },
  selected: { color: colors.accent, fontWeight: '600' },
  count: {
    ...text.figures,
    marginLeft: space.sm,
    color: colors.textSecondary,
    fontSize: mtype.sub,
    fontWeight: '500',
  },
});
