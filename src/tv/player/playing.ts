import { setInFront as playInFront, togglePause } from '@/playback/controls';
import { playItem, returnToLive, step, tune } from '@/playback/loading';
import { createPlayer, endPlayer, listen } from '@/playback/player';
import { isFilmLike, type Player, type PlayerEvent, queueOf } from '@/playback/playerState';
import type { PlaybackRequest } from '@/playback/request';
import { stopPlayback } from '@/tv/shell/shell';
import { focusTransport, hideSoon, showInfo } from './osdState';
import { closeOsd, player, playing, showToast, takePlayer, timers, useOsd } from './osdStore';

const HABITS = { reportMs: 20_000, remembersChannels: true };
/** At most one channel in this time, however fast the keys come. */
const ZAP_GAP_MS = 220;
const COUNTDOWN_SEC = 5;

export function openPlayer(
  request: PlaybackRequest,
  makeEngine?: Parameters<typeof createPlayer>[2],
): Player {
  lastZapAt = Number.NEGATIVE_INFINITY;
  takePlayer(createPlayer(request, HABITS, makeEngine));
  listen(player, handleEvent);
  if (request.type === 'live') showInfo();
  else focusTransport();
  return player;
}

export function closePlayer(opened: Player) {
  endPlayer(opened);
  closeOsd();
}

function handleEvent(event: PlayerEvent) {
  if (event === 'fixed') showToast('player.fixed');
  else if (event === 'paused') showPause();
  else if (playing().replay) backToLive();
  else finishItem();
}

/** A headset's doing, for instance. */
function showPause() {
  if (useOsd.getState().zone !== 'video') return;
  if (isFilmLike(playing())) focusTransport();
  else showInfo();
}

export function playOrPause() {
  togglePause(player);
  hideSoon();
}

export function zap(by: -1 | 1) {
  if (playing().request.type !== 'live' || Date.now() - lastZapAt < ZAP_GAP_MS) return;
  lastZapAt = Date.now();
  step(player, by);
  showInfo();
}

let lastZapAt = Number.NEGATIVE_INFINITY;

export function tuneByNumber(number: number) {
  const { ring } = playing();
  const index = ring.findIndex((channel) => channel.number === number);
  if (index < 0) return;
  tune(player, ring, index);
  showInfo();
}

/** From a replay to the channel that was on, whatever is open over it. */
export function backToLive() {
  returnToLive(player);
  useOsd.setState({ menu: null, zone: 'video', scrubSec: null });
  showInfo();
}

/** To another episode. */
export const stepQueue = (by: -1 | 1) => playItem(player, playing().queueIndex + by);

/** The next episode begins by itself in a moment; after the last one the player closes. */
function finishItem() {
  const nextIndex = playing().queueIndex + 1;
  const next = queueOf(playing())[nextIndex];
  if (!next || !autoplayNext) return stopPlayback();
  timers.osd.stop();
  useOsd.setState({
    menu: null,
    scrubSec: null,
    isOsdVisible: false,
    zone: 'countdown',
    countdown: { nextIndex, title: next.title, secondsLeft: COUNTDOWN_SEC },
  });
  timers.countdown.start(1000, countDown);
}

/** The app is left or come back to. */
export function setInFront(isInFront: boolean) {
  playInFront(player, isInFront);
  if (isInFront || !isFilmLike(playing())) return;
  useOsd.setState({ menu: null });
  cancelCountdown();
}

export function cancelCountdown() {
  timers.countdown.stop();
  useOsd.setState({ countdown: null });
  focusTransport();
}

/** The user's wish for the end of an episode; yes until it is known. */
export function setAutoplayNext(wanted: boolean) {
  autoplayNext = wanted;
}

let autoplayNext = true;

function countDown() {
  const { countdown } = useOsd.getState();
  if (!countdown) return;
  const secondsLeft = countdown.secondsLeft - 1;
  if (secondsLeft > 0) {
    useOsd.setState({ countdown: { ...countdown, secondsLeft } });
    return timers.countdown.start(1000, countDown);
  }
  useOsd.setState({ countdown: null, zone: 'video' });
  playItem(player, countdown.nextIndex);
  showInfo();
}
