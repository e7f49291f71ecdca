import { isScreenFilled, leaveFullScreen } from '@/native/fullScreen';
import { returnToLive } from '@/playback/loading';
import { isFilmLike, type Player } from '@/playback/playerState';
import { closePanel, setLocked, usePageState } from './pageState';
import { leavePage } from './shownPlayer';

/** The page's own buttons go back without leaving a small window. */
export function pressBack(player: Player) {
  const { panel, isLocked } = usePageState.getState();
  if (panel) closePanel();
  else if (isLocked) setLocked(false);
  else if (isScreenFilled()) leaveFullScreen();
  else stepBack(player, leavePage);
}

/** From a replay to the channel that it was chosen over, else out of the page. */
export function stepBack(player: Player, goOut: () => void) {
  const state = player.state.getState();
  if (state.replay && state.request.type === 'live') returnToLive(player);
  else if (isWorthKeeping(player)) goOut();
  else leavePage();
}

/** Nobody needs a small window for what has never begun, has failed or is over. */
function isWorthKeeping({ state, progress, hasPlayed }: Player) {
  const { problem, isPaused } = state.getState();
  const { positionSec, durationSec } = progress.getState();
  const isOver = isFilmLike(state.getState()) && isPaused && durationSec > 0 && positionSec >= durationSec;
  return hasPlayed && !problem && !isOver;
}
