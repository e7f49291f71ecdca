/*
 * A modal panel that lists the groups the guide can show. It keeps no state of its own: a pick and
 * a wish to close both go to the owner, which has to take the panel away in either case.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import type { LiveGroup } from '@/data/live/liveGroups';
import { Modal } from '@/native/Modal';
import { GroupList } from '@/tv/live/GroupList';
import { text, theme, tvMetrics } from '@/tv/ui/theme';

type LanePickerProps = {
  lanes: readonly LiveGroup[];
  /**
   * Passed on by id, both as the group that is open and as the one where the list starts.
   */
  lane: LiveGroup;
  /**
   * Can be handed the lane that already shows; the guide then only closes the panel.
   */
  onPick: (lane: LiveGroup) => void;
  onClose: () => void;
};

/** Opens on the lane that shows. */
export function LanePicker({ lanes, lane, onPick, onClose }: LanePickerProps) {
  const { t } = useTranslation();
  return (
    <Modal onRequestClose={onClose} scrim={theme.colors.scrim}>
      <View style={styles.panel}>
        <Text style={styles.title}>{t('tv.live.groups')}</Text>
        <GroupList groups={lanes} openId={lane.id} startId={lane.id} covered={false} onOpenGroup={onPick} />
      </View>
    </Modal>
  );
}

const styles = StyleSheet.create({
  panel: {
    flex: 1,
    width: 300,
    paddingVertical: tvMetrics.overscanY,
    paddingLeft: tvMetrics.overscanX - 10,
    borderRightWidth: StyleSheet.hairlineWidth,
    borderRightColor: theme.colors.outline,
    backgroundColor: theme.colors.surface,
  },
  title: { ...text.kicker, height: 28, paddingHorizontal: 10 },
});
