/*
 * Shows the live groups as a focusable list and tells the parent which group is focused and which
 * is chosen with OK. The open group goes to the rows through OpenGroup, and the place where the
 * focus begins is given apart from it. The rows add a star for favorites, a pin and a lock.
 */
import { StyleSheet } from 'react-native';
import { useGroupName } from '@/data/live/groupTexts';
import type { GroupId, LiveGroup } from '@/data/live/liveGroups';
import { FocusList } from '@/native/list/FocusList';
import { GroupRow, OpenGroup } from '@/tv/ui/GroupRow';
import { PinIcon, StarIcon } from '@/tv/ui/icons';
import { listHeight, theme, tvMetrics } from '@/tv/ui/theme';

type GroupListProps = {
  groups: readonly LiveGroup[];
  /** Whose channels show. */
  openId: GroupId;
  /** Where the focus begins. */
  startId: GroupId;
  covered: boolean;
  /**
   * Moving over a group and opening it are separate events, so a parent can show a group early and
   * still ask for more at OK.
   */
  onFocusGroup?: (group: LiveGroup) => void;
  onOpenGroup: (group: LiveGroup) => void;
};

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

const drawGroup = (group: LiveGroup, focused: boolean) => <LiveGroupRow group={group} focused={focused} />;

/**
 * A component of its own because drawGroup is a plain function called by the list, and the hook
 * for the name needs a component.
 */
function LiveGroupRow({ group, focused }: { group: LiveGroup; focused: boolean }) {
  const name = useGroupName()(group.id, group.category?.name);
  // On a focused row both icons take the focus ink; otherwise the star has the accent colour and
  // the pin the secondary one. A pinned favorites group shows both.
  const marks = (
    <>
      {group.id === 'favorites' && <StarIcon size={12} color={focused ? colors.focusInk : colors.accent} />}
      {group.isPinned && <PinIcon size={14} color={focused ? colors.focusInk : colors.textSecondary} />}
    </>
  );
  return <GroupRow group={group} name={name} focused={focused} marks={marks} hasLock={group.isLocked} />;
}

const { colors } = theme;

const styles = StyleSheet.create({
  list: { height: listHeight(tvMetrics.categoryRowHeight), marginRight: 12 },
});
