/*
 * Draws nothing; it keeps the player in step with the lists and locks of the app while something
 * plays. For a channel it filters the playlist's channels and hands the result to the player as
 * its new ring. For both channels and films it watches whether the content needs the PIN, pauses
 * the showing while that is asked, and leaves the page if the answer doesn't come.
 */
import { useEffect, useMemo } from 'react';
import { isAdult, useAdultVisible } from '@/data/adult';
import { pastTheLock, useAdultLock } from '@/data/adultLock';
import { useHiddenCategories } from '@/data/hiddenGroups';
import { usePhoneLibrary, usePhoneList } from '@/data/phoneLists';
import { setInFront } from '@/playback/controls';
import { renewRing } from '@/playback/loading';
import { isAdultFilm, shownChannel } from '@/playback/playerState';
import { usePlayer, usePlaying } from '@/playback/usePlaying';
import { leavePage, useShownPlayer } from './shownPlayer';

/** A channel goes with its whole list, of hidden groups only with its own. What is adult stops when it is locked. */
export function ChannelWatch() {
  // The two cases are components of their own because WithList calls hooks that need a playlist
  // id.
  const playlistId = usePlaying((state) => shownChannel(state)?.playlistId);
  return playlistId ? <WithList playlistId={playlistId} /> : <Film />;
}

function Film() {
  useStopWhenLocked(usePlaying(isAdultFilm));
  return null;
}

function WithList({ playlistId }: { playlistId: string }) {
  const player = usePlayer();
  // Can't be empty here: ChannelWatch draws WithList only when shownChannel gave a playlist id.
  const channel = usePlaying(shownChannel)!;
  const { data } = usePhoneList(playlistId);
  const library = usePhoneLibrary(playlistId);
  const showsAdult = useAdultVisible();
  const hidden = useHiddenCategories('live', library);
  const ownGroup = channel.categoryExtId ?? '';
  // If the playing channel is in the hidden group 'a', then 'a' stays in the ring and other hidden
  // groups don't. Without this the ring would lack the very channel that plays.
  const keptGroup = hidden.has(ownGroup) ? ownGroup : null;
  const ring = useMemo(() => {
    const isKept = (group: string) => !hidden.has(group) || group === keptGroup;
    return data?.channels.filter(
      (other) => (showsAdult || !isAdult(other, library)) && isKept(other.categoryExtId ?? ''),
    );
  }, [data, library, showsAdult, hidden, keptGroup]);
  // The hidden groups are worked out from the library, so the ring waits until that belongs to
  // this playlist.
  const isKnown = library.playlistId === playlistId;
  useEffect(() => {
    if (ring && isKnown) renewRing(player, ring);
  }, [player, ring, isKnown]);

  useStopWhenLocked(isAdult(channel, library));
  return null;
}

function useStopWhenLocked(needsPin: boolean) {
  const player = usePlayer();
  const showsAdult = useAdultVisible();
  const isLocked = needsPin && !showsAdult;
  const isAsking = useAdultLock(({ awaitsPin }) => awaitsPin !== null);
  useEffect(() => useShownPlayer.setState({ isAdult: needsPin }), [needsPin]);
  // Must come before the effect below. Effects run in their order here, so the question is already
  // in the store when the next one looks for it.
  useEffect(() => {
    if (!isLocked) return;
    setInFront(player, false);
    pastTheLock(true, () => setInFront(player, true));
  }, [player, isLocked]);
  // Nobody has given the PIN, or where such channels are hidden, nobody was asked.
  // biome-ignore lint/correctness/useExhaustiveDependencies: the question has just been asked above
  useEffect(() => {
    if (isLocked && !useAdultLock.getState().awaitsPin) leavePage();
  }, [isLocked, isAsking]);
}
