/*
 * Draws nothing; it hands the title, picture and keys of what plays to the system's lock screen,
 * and does so again whenever one of them changes.
 */
import { useEffect } from 'react';
import { showOnLockScreen } from '@/native/lockScreen';
import { playItem, step } from '@/playback/loading';
import { currentItem, isFilmLike, queueOf, replayOf, shownChannel } from '@/playback/playerState';
import { usePlayer, usePlaying } from '@/playback/usePlaying';

/** What the phone tells of it, and lets one do, when the app isn't in front. */
export function LockScreen() {
  const player = usePlayer();
  const channel = usePlaying(shownChannel);
  const programme = usePlaying((state) => replayOf(state)?.programme.title);
  const film = usePlaying((state) => currentItem(state)?.title);
  const isFilm = usePlaying(isFilmLike);
  const queueIndex = usePlaying((state) => state.queueIndex);
  useEffect(() => {
    // Channels can be stepped through either way. A film has a neighbour only within its queue: at
    // queueIndex 0, goTo(-1) finds nothing and gives null instead of a handler.
    const goTo = (by: -1 | 1) => {
      if (!isFilm) return () => step(player, by);
      const isThere = queueOf(player.state.getState())[queueIndex + by];
      return isThere ? () => playItem(player, queueIndex + by) : null;
    };
    // What showOnLockScreen returns becomes the cleanup of the effect, run before the next call
    // and on unmount.
    return showOnLockScreen({
      title: programme ?? film ?? channel?.name ?? '',
      detail: programme && channel?.name,
      pictureUrl: channel?.logoUrl,
      onPrevious: goTo(-1),
      onNext: goTo(1),
      onSmallWindow: () => player.engine.openSmallWindow(),
    });
  }, [player, channel, programme, film, isFilm, queueIndex]);
  return null;
}
