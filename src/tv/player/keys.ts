import type { ChannelOrColourKey, RemoteEvent } from '@/native/remote';
import { stopPlayback } from '@/tv/shell/shell';
import { favoriteTarget, toggleFavorite } from './favorite';
import { chooseMenuRow, cycleFit, openMenu, repeatMenuStep, stepMenu } from './menus';
import { closeMenu, focusButtons, focusTransport, hideOsd, hideSoon, showInfo } from './osdState';
import { closePanel, leaveSoon, openPanel } from './panel/panelActions';
import {
  type ButtonId,
  isFilmLike,
  type PlayerState,
  queueOf,
  type TransportId,
  timers,
  usePlayer,
} from './playerStore';
import { cancelCountdown, playOrPause, stepQueue, tuneByNumber, zap } from './playing';
import { returnToLive } from './replaying';
import { commitScrub, dropScrub, enterSeekBar, holdScrub, releaseScrub, seekBy, stepScrub } from './seeking';
import { closeOnlinePage, turnSubtitleRow } from './subtitleMenu';

const SEEK_SEC = 10;
const DIGITS_MS = 1500;
const MAX_DIGITS = 5;

export const transportIds = (state: PlayerState): TransportId[] =>
  queueOf(state).length > 1
    ? ['prev', 'seekback', 'playpause', 'seekfwd', 'next']
    : ['seekback', 'playpause', 'seekfwd'];

export const buttonIds = (state: PlayerState): ButtonId[] => {
  if (state.replay) return ['live', 'audio', 'subtitle', 'quality', 'zoom'];
  const withoutStar: ButtonId[] = ['audio', 'subtitle', 'quality', 'speed', 'zoom'];
  return favoriteTarget(state) ? ['favorite', ...withoutStar] : withoutStar;
};

/** Every key of the remote but Back and the coloured ones. What it does depends on where the user is. */
export function handleKey(event: RemoteEvent) {
  const state = usePlayer.getState();
  const { type } = event;
  if (state.zone === 'countdown') {
    const isNewPress = type !== 'repeat' && !('eventKeyAction' in event && event.eventKeyAction === 1);
    return isNewPress ? cancelCountdown() : undefined;
  }
  if (/^\d$/.test(type)) return isFilmLike(state) ? undefined : typeDigit(type);
  if (state.zone === 'menu') return handleMenuKey(event);
  if (state.zone === 'panel') return leaveSoon();
  if (!isFilmLike(state)) return handleLiveKey(type);
  if (type === 'longLeft' || type === 'longRight') {
    if (event.eventKeyAction === 1) return releaseScrub();
    return state.zone === 'buttons' ? undefined : holdScrub(type === 'longLeft' ? -1 : 1);
  }
  if (type === 'playPause' || type === (state.isPaused ? 'play' : 'pause')) return pressPlay(state);
  if (type === 'rewind' || type === 'fastForward') return seekAndShow(type === 'rewind' ? -1 : 1);
  const action = FILM_KEYS[state.zone]?.[type as keyof ZoneKeys];
  action?.(state);
}

function handleLiveKey(type: RemoteEvent['type']) {
  if (type === 'up') zap(-1);
  else if (type === 'down') zap(1);
  else if (type === 'left' || type === 'right') showInfo();
  else if (type === 'select') openPanel();
}

type ZoneKeys = Partial<Record<'up' | 'down' | 'left' | 'right' | 'select', (state: PlayerState) => void>>;

const FILM_KEYS: Partial<Record<PlayerState['zone'], ZoneKeys>> = {
  video: {
    up: focusTransport,
    down: focusTransport,
    select: focusTransport,
    left: () => seekAndShow(-1),
    right: () => seekAndShow(1),
  },
  transport: {
    up: hideOsd,
    down: () => focusButtons(),
    left: (state) => moveTransport(state, -1),
    right: (state) => moveTransport(state, 1),
    select: pressTransport,
  },
  buttons: {
    up: () => enterSeekBar() || focusTransport(),
    left: (state) => moveButton(state, -1),
    right: (state) => moveButton(state, 1),
    select: ({ button }) => runAction(button),
  },
  seek: {
    up: () => leaveSeekBar(focusTransport),
    down: () => leaveSeekBar(focusButtons),
    left: () => stepScrub(-1),
    right: () => stepScrub(1),
    select: commitScrub,
  },
};

function handleMenuKey(event: RemoteEvent) {
  const { type } = event;
  if (type === 'up') stepMenu(-1);
  else if (type === 'down') stepMenu(1);
  else if (type === 'select') chooseMenuRow();
  else if (type === 'left') turnSubtitleRow(-1) || closeMenu();
  else if (type === 'right') turnSubtitleRow(1);
  else if (type === 'longUp' || type === 'longDown') {
    if (event.eventKeyAction === 1) timers.menuRepeat.stop();
    else repeatMenuStep(type === 'longUp' ? -1 : 1);
  }
}

export function handleChannelKey(key: ChannelOrColourKey) {
  const { zone } = usePlayer.getState();
  if (zone === 'menu' || zone === 'countdown') return;
  if (key === 'channelUp' || key === 'channelDown') return zap(key === 'channelUp' ? 1 : -1);
  runAction(COLOURS[key]);
}

const COLOURS = { red: 'favorite', green: 'audio', yellow: 'subtitle', blue: 'quality' } as const;

/** One step out: of a menu, of the controls, and at last of the player. */
export function handlePlayerBack(): boolean {
  const { zone, isOsdVisible, replay } = usePlayer.getState();
  if (zone === 'menu') closeOnlinePage() || closeMenu();
  else if (zone === 'panel') closePanel();
  else if (zone === 'seek') leaveSeekBar(focusTransport);
  else if (zone !== 'countdown' && isOsdVisible) hideOsd();
  else if (replay) returnToLive();
  else stopPlayback();
  return true;
}

export function runAction(action: ButtonId) {
  if (action === 'live') return returnToLive();
  if (action === 'favorite') void toggleFavorite(favoriteTarget(usePlayer.getState()));
  else if (action === 'zoom') cycleFit();
  else openMenu(action);
  if (usePlayer.getState().zone === 'buttons') hideSoon();
}

function pressPlay({ zone, isOsdVisible }: PlayerState) {
  playOrPause();
  if (zone === 'video' && !isOsdVisible) focusTransport();
}

function seekAndShow(direction: -1 | 1) {
  seekBy(direction * SEEK_SEC);
  showInfo();
}

function pressTransport({ transport }: PlayerState) {
  if (transport === 'playpause') return playOrPause();
  if (transport === 'prev' || transport === 'next') stepQueue(transport === 'prev' ? -1 : 1);
  else seekBy(transport === 'seekback' ? -SEEK_SEC : SEEK_SEC);
  hideSoon();
}

function leaveSeekBar(focus: () => void) {
  dropScrub();
  focus();
}

function moveTransport(state: PlayerState, by: -1 | 1) {
  usePlayer.setState({ transport: neighbour(transportIds(state), state.transport, by) });
  hideSoon();
}

function moveButton(state: PlayerState, by: -1 | 1) {
  usePlayer.setState({ button: neighbour(buttonIds(state), state.button, by) });
  hideSoon();
}

/** Held at the ends. */
function neighbour<Id>(ids: readonly Id[], id: Id, by: -1 | 1): Id {
  return ids[ids.indexOf(id) + by] ?? id;
}

function typeDigit(digit: string) {
  usePlayer.setState(({ digits }) => ({ digits: (digits + digit).slice(-MAX_DIGITS) }));
  showInfo();
  timers.digits.start(DIGITS_MS, () => {
    const number = Number(usePlayer.getState().digits);
    usePlayer.setState({ digits: '' });
    if (number > 0) tuneByNumber(number);
  });
}
