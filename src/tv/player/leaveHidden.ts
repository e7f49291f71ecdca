/*
 * Checks what plays against the adult settings: a channel or film that has become hidden ends
 * playback, otherwise hidden channels are taken out of the ring.
 */
import { useEffect } from 'react';
import type { ChannelDto } from '@/api/contracts/catalog';
import { isAdult, useAdultVisible } from '@/data/adult';
import { useLibrary } from '@/data/catalog/catalogStore';
import { usePreferencesQuery } from '@/data/preferences';
import { renewRing } from '@/playback/loading';
import { isAdultFilm, shownChannel } from '@/playback/playerState';
import { usePlayer, usePlaying } from '@/playback/usePlaying';
import { stopPlayback } from '@/tv/shell/shell';

/**
 * Ends what has been hidden or locked since it began, perhaps from another device. Zapping leaves such channels
 * out.
 */
export function useLeaveHidden() {
  const player = usePlayer();
  // Until the preferences have data nothing counts as hidden, so playback isn't stopped before the
  // user's choice is known.
  const isKnown = usePreferencesQuery().data !== undefined;
  const isHiding = !useAdultVisible() && isKnown;
  const library = useLibrary();
  const channel = usePlaying(shownChannel);
  const ring = usePlaying((state) => state.ring);
  const isFilm = usePlaying(isAdultFilm);
  const isHidden = isHiding && (channel ? isAdult(channel, library) : isFilm);
  useEffect(() => {
    if (isHidden) return stopPlayback();
    const isOpen = (other: ChannelDto) => !isAdult(other, library);
    // Renewed only if a channel has to go: filter makes a new array and the effect depends on
    // ring, so an unconditional renewal could set it off again and again.
    if (isHiding && !ring.every(isOpen)) renewRing(player, ring.filter(isOpen));
  }, [isHidden, isHiding, ring, library, player]);
}
