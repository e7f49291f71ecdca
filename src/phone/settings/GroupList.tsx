/*
 * Lists groups in rows of fixed height, each with a switch for pinning and one for hiding, and
 * narrows them by name. The rows keep no state: a press calls toggle with the name of a list and
 * the group, and the new marks come back through the groups. Since there can be very many, the
 * functions given to the list stay the same between renders and the rows are memoised.
 */
import { memo, useCallback, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import type { CategoryDto } from '@/api/contracts/catalog';
import { useSteady } from '@/app/useSteady';
import { fold } from '@/data/search/relevance';
import type { GroupSetting } from '@/data/settings/groupSettings';
import { LongText } from '@/native/LongText';
import { ScrollList } from '@/native/list/ScrollList';
import { Touchable } from '@/native/touch/Touchable';
import { SearchField } from '@/phone/ui/SearchField';
import { colors, mradius, space, TOUCH, text } from '@/phone/ui/theme';

/**
 * The list's name says which of the two marks is meant; whether it goes on or off is left to the
 * receiver.
 */
type Toggle = (list: 'pinnedGroups' | 'hiddenGroups', group: CategoryDto) => void;

/**
 * Both the list's measure and the height in the row's style; if they differed, rows would overlap
 * or leave gaps.
 */
const ROW = 70;
/** More of them can be searched. */
const AT_A_GLANCE = 20;

/** Thousands of groups, each to be pinned and hidden. */
export function GroupList({ groups, toggle }: { groups: readonly GroupSetting[]; toggle: Toggle }) {
  const { t } = useTranslation();
  const [query, setQuery] = useState('');
  const steadyToggle = useSteady(toggle);
  // Hands over the parts of a setting, not the setting itself: if it is rebuilt with the same
  // group and marks, the memoised row has nothing to redraw.
  const drawGroup = useCallback(
    ({ group, isPinned, isHidden }: GroupSetting) => (
      <GroupRow group={group} isPinned={isPinned} isHidden={isHidden} toggle={steadyToggle} />
    ),
    [steadyToggle],
  );
  // Query and names are folded alike before comparing. Spaces alone trim to nothing, which leaves
  // all groups.
  const wanted = fold(query.trim());
  // The folded query is the key, so another one mounts a new list instead of keeping the old
  // scroll position. A space typed after a word changes neither key nor items. The field itself
  // needs 21 groups; at 20 it isn't there.
  return (
    <>
      {groups.length > AT_A_GLANCE && (
        <SearchField value={query} onChange={setQuery} placeholder={t('search.placeholder')} />
      )}
      <ScrollList
        key={wanted}
        items={wanted ? groups.filter(({ group }) => fold(group.name).includes(wanted)) : groups}
        sizeOf={rowHeight}
        drawItem={drawGroup}
        margin={space.md}
        label={t('settings.groupsTitle')}
      />
    </>
  );
}

const rowHeight = () => ROW;

/**
 * Without id, as the row works with the group itself.
 */
type GroupRowProps = Omit<GroupSetting, 'id'> & { toggle: Toggle };

const GroupRow = memo(function GroupRow({ group, isPinned, isHidden, toggle }: GroupRowProps) {
  const { t } = useTranslation();
  // Only the names fade for a hidden group; the switches stay clear, as they can bring it back. A
  // count of 0 is still shown, only an undefined one is left out.
  return (
    <View style={styles.row}>
      <View style={[styles.names, isHidden && styles.faint]}>
        <LongText lines={2} style={styles.name}>
          {group.name}
        </LongText>
        {group.count !== undefined && <Text style={text.small}>{t('settings.groupsItems', group)}</Text>}
      </View>
      <Mark
        isOn={isPinned}
        label={t(isPinned ? 'settings.groupsPinned' : 'settings.groupsPin')}
        tone="pin"
        onPress={() => toggle('pinnedGroups', group)}
      />
      <Mark
        isOn={isHidden}
        label={t(isHidden ? 'settings.groupsHidden' : 'settings.groupsHide')}
        tone="hide"
        onPress={() => toggle('hiddenGroups', group)}
      />
    </View>
  );
});

type MarkProps = { isOn: boolean; label: string; tone: keyof typeof TONES; onPress: () => void };

/**
 * The label takes its colour from the tone's border, so a tone is defined in one place.
 */
const Mark = ({ isOn, label, tone, onPress }: MarkProps) => (
  <Touchable
    role="switch"
    checked={isOn}
    reach={4}
    onPress={onPress}
    style={[styles.mark, isOn && TONES[tone]]}
  >
    <Text numberOfLines={1} style={[styles.markLabel, isOn && { color: TONES[tone].borderColor }]}>
      {label}
    </Text>
  </Touchable>
);

const TONES = {
  pin: { borderColor: colors.accent, backgroundColor: colors.accentSoft },
  hide: { borderColor: colors.danger, backgroundColor: 'rgba(232,72,74,0.14)' },
};

/**
 * flex with a minWidth of 0 lets a long name shrink instead of pushing the switches out of the
 * row.
 */
const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.sm,
    height: ROW,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: colors.outline,
  },
  names: { flex: 1, minWidth: 0 },
  faint: { opacity: 0.5 },
  name: { ...text.body, fontWeight: '600', lineHeight: 19 },
  mark: {
    minWidth: 70,
    maxWidth: 114,
    height: TOUCH - 8,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 10,
    borderWidth: 1,
    borderColor: colors.outline,
    borderRadius: mradius.pill,
    backgroundColor: colors.surfaceRaised,
  },
  markLabel: { ...text.label, color: colors.textSecondary, fontWeight: '700' },
});
