import { useMemo } from 'react';
import { usePlaying } from '@/playback/usePlaying';
import { ALL } from './useGroups';

/** Those of the ring that belong to the group. */
export function useGroupChannels(groupId: string) {
  const ring = usePlaying((state) => state.ring);
  return useMemo(
    () => (groupId === ALL ? ring : ring.filter(({ categoryExtId }) => categoryExtId === groupId)),
    [ring, groupId],
  );
}
