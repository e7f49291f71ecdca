/*
 * Joins the bar that names the open group with the list of its channels; a press on the bar asks
 * the page to let another group be chosen.
 */
import { chooseGroup, usePageState } from '@/phone/player/pageState';
import { GroupBar } from '@/phone/ui/GroupBar';
import { RingChannels } from './RingChannels';
import { useGroupChannels } from './useGroupChannels';
import { useGroups } from './useGroups';

/** The channels of the chosen group. */
export function GroupChannels() {
  const { open } = useGroups(usePageState((state) => state.groupId));
  // Follows the group that useGroups resolved, not the raw id of the page state. The same id is
  // the key of the list, so another group mounts a new list and carries over no state from the
  // last.
  const channels = useGroupChannels(open.id);
  return (
    <>
      <GroupBar label={open.label} count={channels.length} onPress={() => chooseGroup(true)} />
      <RingChannels key={open.id} channels={channels} label={open.label} />
    </>
  );
}
