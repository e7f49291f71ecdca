/*
 * Turns remote keys into player actions, depending on the OSD zone and on whether a film or a
 * channel is playing. `handleKey` takes the general keys and sends them on to the menu, live or
 * film handling; channel and coloured keys and Back have their own entry points. Zone and playback
 * state are read afresh on each key, so no handler works with values from an earlier render.
 * Pointer clicks also end in `handleKey`, after they have set the place.
 */
import type { ChannelOrColourKey, RemoteEvent } from '@/native/remote';
import { play, seekBy } from '@/playback/controls';
import { isFilmLike, type PlayerState, queueOf } from '@/playback/playerState';
import { stopPlayback } from '@/tv/shell/shell';
import { favoriteTarget, toggleFavorite } from './favorite';
import { chooseMenuRow, cycleFit, openMenu, repeatMenuStep, stepMenu } from './menus';
import { closeMenu, focusButtons, focusTransport, hideOsd, hideSoon, showInfo } from './osdState';
import { type ButtonId, type OsdState, player, playing, type TransportId, timers, useOsd } from './osdStore';
import { closePanel, leaveSoon, openPanel } from './panel/panelActions';
import { backToLive, cancelCountdown, playOrPause, stepQueue, tuneByNumber, zap } from './playing';
import { commitScrub, dropScrub, enterSeekBar, holdScrub, releaseScrub, stepScrub } from './scrubbing';
import { closeOnlinePage, turnSubtitleRow } from './subtitleMenu';

const SEEK_SEC = 10;
const DIGITS_MS = 1500;
const MAX_DIGITS = 5;

/**
 * The order is the one in which left and right move. Previous and next appear only when the queue
 * has more than one entry.
 */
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
  // The order of the checks below matters. The countdown takes every key first, then digits and
  // playback keys are handled even behind a menu, and only then does the zone decide.
  const state = useOsd.getState();
  const now = playing();
  const { type } = event;
  if (state.zone === 'countdown') {
    // Only a fresh press cancels. Repeats and the release of a key that was already held when the
    // countdown appeared are swallowed.
    const isNewPress = type !== 'repeat' && !('eventKeyAction' in event && event.eventKeyAction === 1);
    return isNewPress ? cancelCountdown() : undefined;
  }
  // Digits select channels, so during a film they are consumed without effect.
  if (/^\d$/.test(type)) return isFilmLike(now) ? undefined : typeDigit(type);
  // Also behind a menu: whoever times the subtitles hears a line again.
  if (isFilmLike(now)) {
    // `play` counts only while paused and `pause` only while playing, so a key for the state
    // already reached does not toggle it back.
    if (type === 'playPause' || type === (now.isPaused ? 'play' : 'pause')) return pressPlay(state);
    if (type === 'rewind' || type === 'fastForward') return seekAndShow(type === 'rewind' ? -1 : 1);
  }
  if (state.zone === 'menu') return handleMenuKey(event);
  if (state.zone === 'panel') return leaveSoon();
  if (!isFilmLike(now)) return handleLiveKey(type);
  // Action 1 is the release and ends the hold in whatever zone it arrives, also in the button row,
  // where a hold cannot begin.
  if (type === 'longLeft' || type === 'longRight') {
    if (event.eventKeyAction === 1) return releaseScrub();
    return state.zone === 'buttons' ? undefined : holdScrub(type === 'longLeft' ? -1 : 1);
  }
  // A zone or key without an entry does nothing.
  const action = FILM_KEYS[state.zone]?.[type as keyof ZoneKeys];
  action?.(state);
}

/**
 * While a channel is paused, the play and OK keys resume it, so OK opens the panel only when it is
 * running.
 */
function handleLiveKey(type: RemoteEvent['type']) {
  // No key here pauses a channel, but a headset's does.
  if (playing().isPaused && ['play', 'playPause', 'select'].includes(type)) return play(player);
  if (type === 'up') zap(-1);
  else if (type === 'down') zap(1);
  else if (type === 'left' || type === 'right') showInfo();
  else if (type === 'select') openPanel();
}

type ZoneKeys = Partial<Record<'up' | 'down' | 'left' | 'right' | 'select', (state: OsdState) => void>>;

/**
 * Film keys by zone. Each action receives the store state as it was when the key arrived.
 */
const FILM_KEYS: Partial<Record<OsdState['zone'], ZoneKeys>> = {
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
    // Goes on to the transport row when the seek bar reports that it could not be entered.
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

/**
 * Left first offers itself to the subtitle row, and closes the menu only if that had no use for
 * it; right has no such second meaning. A held key repeats by timer until its release stops it.
 */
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
  const { zone } = useOsd.getState();
  if (zone === 'menu' || zone === 'countdown') return;
  if (key === 'channelUp' || key === 'channelDown') return zap(key === 'channelUp' ? 1 : -1);
  runAction(COLOURS[key]);
}

/**
 * The values are button ids, so a coloured key runs the same action as the button of that name.
 */
const COLOURS = { red: 'favorite', green: 'audio', yellow: 'subtitle', blue: 'quality' } as const;

/** One step out: of a menu, of the controls, and at last of the player. */
export function handlePlayerBack(): boolean {
  // The innermost layer goes first: the online subtitle page before its menu, then the panel, the
  // seek bar and the controls. Until something has played, Back skips hiding the controls and
  // leaves. A replay returns to live instead of stopping.
  const { zone, isOsdVisible } = useOsd.getState();
  if (zone === 'menu') closeOnlinePage() || closeMenu();
  else if (zone === 'panel') closePanel();
  else if (zone === 'seek') leaveSeekBar(focusTransport);
  else if (zone !== 'countdown' && isOsdVisible && player.hasPlayed) hideOsd();
  else if (playing().replay) backToLive();
  else stopPlayback();
  return true;
}

export function runAction(action: ButtonId) {
  if (action === 'live') return backToLive();
  if (action === 'favorite') void toggleFavorite(favoriteTarget(playing()));
  else if (action === 'zoom') cycleFit();
  else openMenu(action);
  // The zone is read again because the action may have changed it; the hide timer is meant for the
  // button row only.
  if (useOsd.getState().zone === 'buttons') hideSoon();
}

function pressPlay({ zone, isOsdVisible }: OsdState) {
  playOrPause();
  if (zone === 'video' && !isOsdVisible) focusTransport();
}

function seekAndShow(direction: -1 | 1) {
  seekBy(player, direction * SEEK_SEC);
  showInfo();
}

function pressTransport({ transport }: OsdState) {
  if (transport === 'playpause') return playOrPause();
  if (transport === 'prev' || transport === 'next') stepQueue(transport === 'prev' ? -1 : 1);
  else seekBy(player, transport === 'seekback' ? -SEEK_SEC : SEEK_SEC);
  hideSoon();
}

/**
 * Leaving by up or down gives up the scrub target; only OK commits it.
 */
function leaveSeekBar(focus: () => void) {
  dropScrub();
  focus();
}

function moveTransport(state: OsdState, by: -1 | 1) {
  useOsd.setState({ transport: neighbour(transportIds(playing()), state.transport, by) });
  hideSoon();
}

function moveButton(state: OsdState, by: -1 | 1) {
  useOsd.setState({ button: neighbour(buttonIds(playing()), state.button, by) });
  hideSoon();
}

/** Held at the ends. */
function neighbour<Id>(ids: readonly Id[], id: Id, by: -1 | 1): Id {
  // An index past either end yields undefined, so the id stays: `next` plus 1 is still `next`. An
  // id that is no longer in the list has index -1, so a step right lands on the first entry and a
  // step left changes nothing.
  return ids[ids.indexOf(id) + by] ?? id;
}

function typeDigit(digit: string) {
  // Keeps the last five digits: 6 after 12345 gives 23456.
  useOsd.setState(({ digits }) => ({ digits: (digits + digit).slice(-MAX_DIGITS) }));
  showInfo();
  // The digits are read when the timer fires, so those typed meanwhile count. They are cleared
  // before tuning; 007 becomes 7, and 0 tunes to nothing.
  timers.digits.start(DIGITS_MS, () => {
    const number = Number(useOsd.getState().digits);
    useOsd.setState({ digits: '' });
    if (number > 0) tuneByNumber(number);
  });
}
