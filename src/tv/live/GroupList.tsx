import { createContext, use } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useGroupName } from '@/data/live/groupTexts';
import type { GroupId, LiveGroup } from '@/data/live/liveGroups';
import { FocusList } from '@/native/list/FocusList';
import { MarqueeText } from '@/native/MarqueeText';
import { LockIcon, PinIcon, StarIcon } from '@/tv/ui/icons';
import { text, theme, tvMetrics, tvType } from '@/tv/ui/theme';

type GroupListProps = {
  groups: readonly LiveGroup[];
  /** Whose channels show. */
  openId: GroupId;
  /** Where the focus begins. */
  startId: GroupId;
  covered: boolean;
  onFocusGroup?: (group: LiveGroup) => void;
  onOpenGroup: (group: LiveGroup) => void;
};

/** The list redraws a row only when it changes, so what all rows look at goes beside it. */
const OpenGroup = createContext<GroupId>('');

export function GroupList({ groups, openId, startId, covered, onFocusGroup, onOpenGroup }: GroupListProps) {
  return (
    <OpenGroup value={openId}>
      <FocusList
        items={groups}
        lineSize={tvMetrics.categoryRowHeight}
        drawItem={drawGroup}
        covered={covered}
        hasTVPreferredFocus
        startId={startId}
        onItemFocus={({ index }) => onFocusGroup?.(groups[index]!)}
        onItemSelect={({ index }) => onOpenGroup(groups[index]!)}
        style={styles.list}
        testID="groups"
      />
    </OpenGroup>
  );
}

const drawGroup = (group: LiveGroup, focused: boolean) => <GroupRow group={group} focused={focused} />;

function GroupRow({ group, focused }: { group: LiveGroup; focused: boolean }) {
  const name = useGroupName()(group.id, group.category?.name);
  const isOpen = use(OpenGroup) === group.id;
  const ink = focused ? colors.focusInk : isOpen ? colors.accent : colors.textPrimary;
  const faint = focused ? colors.focusInk : colors.textSecondary;
  return (
    <View style={[styles.place, group.startsSection && styles.section]}>
      <View style={[styles.row, focused && styles.focused]}>
        {group.id === 'favorites' && <StarIcon size={12} color={focused ? ink : colors.accent} />}
        {group.isPinned && <PinIcon size={14} color={faint} />}
        <View style={styles.name}>
          <MarqueeText text={name} active={focused} style={[styles.nameText, { color: ink }]} />
        </View>
        {group.isLocked ? (
          <LockIcon size={14} color={faint} />
        ) : (
          <Text style={[styles.count, { color: faint }]}>{group.count}</Text>
        )}
      </View>
    </View>
  );
}

const { colors, fonts } = theme;

const styles = StyleSheet.create({
  list: { flex: 1 },
  place: { flex: 1, justifyContent: 'center', paddingRight: 12 },
  section: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: colors.outline },
  row: {
    height: 36,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 10,
    borderRadius: theme.radius.sm,
  },
  focused: { backgroundColor: colors.focusRing },
  name: { flex: 1 },
  nameText: { ...text.body, fontWeight: '600' },
  count: { fontFamily: fonts.mono, fontSize: tvType.caption },
});
