import { create } from 'zustand';
import type { GroupId } from '@/data/live/liveGroups';
import { beginPaint } from '@/data/perfStore';

/** The group whose channels show. Outlives the screen. */
export const useLiveGroup = create<{ id: GroupId }>(() => ({ id: 'history' }));

export function commitGroup(id: GroupId) {
  if (useLiveGroup.getState().id === id) return;
  beginPaint('groupCommit');
  useLiveGroup.setState({ id });
}
