/*
 * Picks the channels that home offers to a user without their own, leaving out hidden categories.
 */
import { useMemo } from 'react';
import type { ChannelDto } from '@/api/contracts/catalog';
import { useHiddenCategories } from '@/data/hiddenGroups';
import { openChannels } from '@/data/live/liveGroups';
import { usePhoneLibrary, usePhoneList } from '@/data/phoneLists';

const COUNT = 24;

/** Of the playlist, for who has none of their own yet. Null while they are awaited. */
export function useFirstChannels(): readonly ChannelDto[] | null {
  const { data: list, isError } = usePhoneList();
  const library = usePhoneLibrary();
  const hidden = useHiddenCategories('live', library);
  return useMemo(() => {
    // A missing list or a failed query ends the wait with an empty array; null would keep the
    // skeleton on the page.
    if (!library.playlistId) return list === null || isError ? [] : null;
    const isShown = ({ categoryExtId }: ChannelDto) => !hidden.has(categoryExtId ?? '');
    // Filtered before the cut, so hidden channels take none of the 24 places.
    return openChannels(library.indexes, false).filter(isShown).slice(0, COUNT);
  }, [list, isError, library, hidden]);
}
