import { keepBackSteps, pressBack } from './back';
import { platform } from './device';
import { editedField } from './focus/editedField';
import { createKeyListeners } from './focus/keyListeners';
import { focusEngine } from './focus/screenFocus';
import type { Direction } from './focus/types';
import { createKeyMachine, type Phase } from './keyMachine';

/** The keys that reach the stream. */
export type RemoteKey =
  | Direction
  | 'select'
  | 'playPause'
  | 'play'
  | 'pause'
  | 'rewind'
  | 'fastForward'
  | `${0 | 1 | 2 | 3 | 4 | 5 | 6 | 7 | 8 | 9}`;

export type LongKey = Direction | 'select';

export type RemoteEvent =
  | { type: RemoteKey }
  /** Some key is still held. */
  | { type: 'repeat' }
  /** 0 when the long press begins, 1 when the key is let go. */
  | { type: `long${Capitalize<LongKey>}`; eventKeyAction: 0 | 1 };

type RemoteListener = {
  hear: (event: RemoteEvent) => void;
  /** Those whose long press is used: only these wait for their release. */
  longKeys: readonly LongKey[];
};

const listeners = createKeyListeners<RemoteListener>();

/** Hears every key before it moves the focus or presses anything. */
export const useRemoteEvents = (hear: RemoteListener['hear'], longKeys: RemoteListener['longKeys'] = []) =>
  listeners.useListener({ hear, longKeys });

export type ChannelOrColourKey = 'channelUp' | 'channelDown' | 'red' | 'green' | 'yellow' | 'blue';

const channelListeners = createKeyListeners<(key: ChannelOrColourKey) => void>();

/** Once a press, for as long as the caller is shown. */
export const useTvRemoteKeys = (hear: (key: ChannelOrColourKey) => void) =>
  channelListeners.useListener(hear);

/** Told of all keys, whatever lies in front. For those that watch the user and do nothing else. */
export function onAnyKey(observer: () => void): () => void {
  observers.add(observer);
  return () => void observers.delete(observer);
}

const observers = new Set<() => void>();

const DIRECTIONS: readonly string[] = ['up', 'down', 'left', 'right'] satisfies Direction[];
const isDirection = (key: string): key is Direction => DIRECTIONS.includes(key);
const isLongKey = (key: RemoteKey): key is LongKey => isDirection(key) || key === 'select';

/** What had the focus when OK went down: only if it still has it when the press counts, it is meant. */
let pressed: ReturnType<typeof focusEngine.focused> = null;

/** The modal that was in front when a key went down: the key counts for nothing else. */
const wentDownUnder = new Map<RemoteKey, ReturnType<typeof focusEngine.topModal>>();
/** Who heard that a key is held hears its end as well, though a message may lie over them by then. */
const holders = new Map<RemoteKey, ReturnType<typeof listeners.inFront>>();

const keys = createKeyMachine<RemoteKey>(
  (key) =>
    (key === 'select' && !!pressed?.props.onLongPress) ||
    listeners.inFront().some(({ listener }) => isLongKey(key) && listener.longKeys.includes(key)),
  (key, phase) =>
    focusEngine.duringKey(() => {
      const event = eventOf(key, phase);
      if (phase === 'longEnd') return tell((holders.get(key) ?? []).filter(listeners.isThere), event);
      if (wentDownUnder.get(key) !== focusEngine.topModal()) return;
      const hearers = listeners.inFront();
      if (phase === 'longStart') holders.set(key, hearers);
      tell(hearers, event);
      act(key, phase);
    }),
);

function tell(hearers: ReturnType<typeof listeners.inFront>, event: RemoteEvent | null) {
  if (event) for (const { listener } of hearers) listener.hear(event);
}

function eventOf(key: RemoteKey, phase: Phase): RemoteEvent | null {
  if (phase === 'press') return { type: key };
  if (phase === 'repeat') return { type: 'repeat' };
  if (!isLongKey(key)) return null;
  const name = `long${key[0]!.toUpperCase()}${key.slice(1)}` as `long${Capitalize<LongKey>}`;
  return { type: name, eventKeyAction: phase === 'longStart' ? 0 : 1 };
}

function act(key: RemoteKey, phase: Phase) {
  if (isDirection(key) && (phase === 'press' || phase === 'repeat'))
    focusEngine.move(key, phase === 'repeat');
  if (key !== 'select' || !pressed || pressed !== focusEngine.focused()) return;
  if (pressed.props.focusable === false) return;
  if (phase === 'press') pressed.props.onPress?.();
  if (phase === 'longStart') pressed.props.onLongPress?.();
}

const REMOTE_KEYS: Record<string, RemoteKey> = {
  ArrowUp: 'up',
  ArrowDown: 'down',
  ArrowLeft: 'left',
  ArrowRight: 'right',
  Enter: 'select',
  ' ': 'playPause',
  MediaPlayPause: 'playPause',
  MediaPlay: 'play',
  MediaPause: 'pause',
  MediaStop: 'pause',
  j: 'rewind',
  MediaRewind: 'rewind',
  l: 'fastForward',
  MediaFastForward: 'fastForward',
};
const CHANNEL_KEYS: Record<string, ChannelOrColourKey> = {
  PageUp: 'channelUp',
  ChannelUp: 'channelUp',
  PageDown: 'channelDown',
  ChannelDown: 'channelDown',
  F1: 'red',
  ColorF0Red: 'red',
  F2: 'green',
  ColorF1Green: 'green',
  F3: 'yellow',
  ColorF2Yellow: 'yellow',
  F4: 'blue',
  ColorF3Blue: 'blue',
};
const BACK_KEYS = ['Escape', 'Backspace', 'BrowserBack', 'GoBack'];

/** Remotes' own keys, by the guides of LG and Samsung: older televisions have no names for them. */
const REMOTE_CODES: Record<number, string> = {
  19: 'MediaPause',
  403: 'ColorF0Red',
  404: 'ColorF1Green',
  405: 'ColorF2Yellow',
  406: 'ColorF3Blue',
  412: 'MediaRewind',
  413: 'MediaStop',
  415: 'MediaPlay',
  417: 'MediaFastForward',
  427: 'ChannelUp',
  428: 'ChannelDown',
  461: 'GoBack',
  10009: 'GoBack',
  10252: 'MediaPlayPause',
};
const nameOf = ({ key, keyCode }: KeyboardEvent) => REMOTE_CODES[keyCode] ?? key;

const remoteKeyOf = (key: string): RemoteKey | undefined =>
  /^\d$/.test(key) ? (key as RemoteKey) : REMOTE_KEYS[key.length === 1 ? key.toLowerCase() : key];

/** In a text field the keys are the field's own; these end the editing. */
const END_EDITING = ['Escape', 'BrowserBack', 'GoBack', 'ArrowUp', 'ArrowDown'];

function onFieldKeyDown(event: KeyboardEvent, field: HTMLElement) {
  if (event.isComposing) return;
  const key = nameOf(event);
  const ends = END_EDITING.includes(key);
  if (ends && platform.isTV && BACK_KEYS.includes(key)) pressBack();
  if (ends) field.blur();
  // The OK that started the editing may still be held; the field would take it for the end.
  if (ends || (key === 'Enter' && event.repeat)) event.preventDefault();
}

// In the capture phase, since text fields keep their keys to themselves.
window.addEventListener('keydown', onKeyDown, true);

function onKeyDown(event: KeyboardEvent) {
  const field = editedField();
  if (field) return onFieldKeyDown(event, field);
  if (event.ctrlKey || event.altKey || event.metaKey) return;
  const key = nameOf(event);
  const isBack = BACK_KEYS.includes(key);
  // A phone has no other key; its pages keep what a keyboard does in a browser.
  if (!platform.isTV && !isBack) return;
  for (const observer of observers) observer();
  if (!isBack) keepBackSteps();
  const remoteKey = remoteKeyOf(key);
  const channelKey = CHANNEL_KEYS[key];
  if (isBack) {
    // A held Back would close one page after the other. One that nobody uses is the platform's.
    if (!event.repeat && !pressBack()) return;
  } else if (remoteKey) {
    if (!event.repeat) wentDownUnder.set(remoteKey, focusEngine.topModal());
    if (remoteKey === 'select' && !event.repeat) pressed = focusEngine.focused();
    keys.down(remoteKey, event.repeat);
  } else if (channelKey) {
    if (!event.repeat) for (const { listener } of channelListeners.inFront()) listener(channelKey);
  } else {
    return;
  }
  event.preventDefault();
}

window.addEventListener(
  'keyup',
  (event) => {
    const remoteKey = remoteKeyOf(nameOf(event));
    if (remoteKey) keys.up(remoteKey);
  },
  true,
);

window.addEventListener('blur', () => keys.reset());
