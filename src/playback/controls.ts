import type { Fit } from '@/native/video/types';
import { hangUp, placeSec, retry } from './loading';
import { isFilmLike, type Player } from './playerState';
import { notePause, reportChannelSoon } from './reporting';

/** What has failed is tried again, and what had to give way to another player opens at its place. */
export function play(player: Player) {
  if (player.state.getState().problem || !player.load.isOpen) return retry(player);
  const { positionSec, durationSec } = player.progress.getState();
  if (durationSec > 0 && positionSec >= durationSec) seekTo(player, 0); // once more
  player.engine.play();
  notePause(player, false);
}

export function pause(player: Player) {
  player.engine.pause();
  notePause(player, true);
}

export function togglePause(player: Player) {
  const { isPaused, problem } = player.state.getState();
  if (isPaused || problem) play(player);
  else pause(player);
}

/** Nothing plays on unseen. A channel gives its connection back meanwhile, a film waits for its viewer. */
export function setInFront(player: Player, isInFront: boolean) {
  const state = player.state.getState();
  if (isFilmLike(state)) {
    if (!isInFront && !state.isPaused) pause(player);
  } else if (isInFront) {
    retry(player);
    reportChannelSoon(player);
  } else hangUp(player);
}

export function seekTo({ engine, progress }: Player, positionSec: number) {
  engine.seek(positionSec);
  progress.setState({ positionSec });
}

export function seekBy(player: Player, seconds: number) {
  seekTo(player, Math.max(0, (placeSec(player) ?? 0) + seconds));
}

export function setRate({ engine, state }: Player, rate: number) {
  engine.setRate(rate);
  state.setState({ rate });
}

export function setFit({ engine, state }: Player, fit: Fit) {
  engine.setFit(fit);
  state.setState({ fit });
}

export function setMuted({ engine, state }: Player, isMuted: boolean) {
  engine.setMuted(isMuted);
  state.setState({ isMuted });
}

export function setVolume({ engine, state }: Player, volume: number) {
  engine.setVolume(volume);
  state.setState({ volume });
}
