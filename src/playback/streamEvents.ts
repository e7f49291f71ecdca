/*
 * Routes each event of the video engine to the stores that the interface reads, and to saving,
 * scrobbling and track choice. Position and duration go to the progress store, everything else
 * shown goes to the state store, and only pausing, ending and a fix are passed on to the player's
 * listeners. The end of a stream runs its own sequence, which stores the final position before
 * anything is saved or told.
 */
import type { VideoEvent } from '@/native/video/types';
import { handleFailure } from './loading';
import type { Player, PlayerEvent } from './playerState';
import { notePause, saveProgress, scrobble, scrobbleFirstStart } from './reporting';
import { applyWishes } from './tracks';

/** What the stream tells becomes what the interfaces show. */
export function handleStreamEvent(player: Player, event: VideoEvent) {
  const { state, progress } = player;
  switch (event.type) {
    case 'ready':
      return progress.setState({ durationSec: event.durationSec });
    case 'firstFrame':
      return state.setState({ isBuffering: false });
    case 'buffering':
      // Once true it stays true: the first end of buffering sets it, and later buffering can't
      // clear it.
      player.hasPlayed ||= !event.isBuffering;
      // What was tried again behind a message plays.
      return state.setState(
        event.isBuffering ? { isBuffering: true } : { isBuffering: false, problem: null, lacked: null },
      );
    case 'progress':
      progress.setState({ positionSec: event.positionSec, durationSec: event.durationSec });
      return scrobbleFirstStart(player);
    case 'paused':
      notePause(player, event.isPaused);
      return event.isPaused ? tell(player, 'paused') : undefined;
    case 'picture':
      return state.setState({ picture: event.picture });
    case 'audio':
    case 'text': {
      const { type, tracks, selected } = event;
      // The new list must be stored first, since applyWishes reads the tracks back from the store.
      // It skips a kind that is already settled.
      state.setState((now) => ({ [type]: { ...now[type], tracks, selected } }));
      return applyWishes(player);
    }
    case 'missing':
      return state.setState({ missing: event.missing });
    case 'fixed':
      return tell(player, 'fixed');
    case 'failed':
      return handleFailure(player, event.reason);
    case 'ended':
      return finish(player);
  }
}

/** It was watched to its end. What comes then is for the interface to say. */
function finish(player: Player) {
  const { durationSec, positionSec } = player.progress.getState();
  // An unknown duration of 0 keeps the last position, so the saved place doesn't fall back to the
  // start.
  player.progress.setState({ positionSec: durationSec || positionSec });
  player.state.setState({ isPaused: true });
  player.timers.place.stop();
  saveProgress(player);
  scrobble(player, 'stop');
  tell(player, 'ended');
}

function tell({ listeners }: Player, event: PlayerEvent) {
  for (const listener of listeners) listener(event);
}
