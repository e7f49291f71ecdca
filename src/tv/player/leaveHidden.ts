import { useEffect } from 'react';
import { isAdult, useAdultVisible } from '@/data/adult';
import { useCatalogStore } from '@/data/catalog/catalogStore';
import { usePreferencesQuery } from '@/data/preferences';
import { shownChannel } from '@/playback/playerState';
import { usePlaying } from '@/playback/usePlaying';
import { stopPlayback } from '@/tv/shell/shell';

/** Ends a channel that has been hidden or locked since it began, perhaps from another device. */
export function useLeaveHidden() {
  const isKnown = usePreferencesQuery().data !== undefined;
  const isHiding = !useAdultVisible() && isKnown;
  const library = useCatalogStore();
  const channel = usePlaying(shownChannel);
  const isHidden = isHiding && channel !== null && isAdult(channel, library);
  useEffect(() => {
    if (isHidden) stopPlayback();
  }, [isHidden]);
}
