import { useMemo } from 'react';
import { usePlaying } from '@/playback/usePlaying';

/** Those of the ring that belong to a category; all of them for null. */
export function useGroupChannels(groupId: string | null) {
  const ring = usePlaying((state) => state.ring);
  return useMemo(
    () => (groupId === null ? ring : ring.filter(({ categoryExtId }) => categoryExtId === groupId)),
    [ring, groupId],
  );
}
