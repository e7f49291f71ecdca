import { useEffect, useRef } from 'react';
import { pressBack } from './back';
import { platform } from './device';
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

/**
 * Hears every key before it moves the focus or presses anything. `longKeys` are those whose long press
 * the listener uses: only these wait for their release.
 */
export function onRemoteEvent(
  listener: (event: RemoteEvent) => void,
  longKeys: readonly LongKey[] = [],
): () => void {
  const entry = { listener, longKeys };
  listeners.add(entry);
  return () => listeners.delete(entry);
}

export type ChannelOrColourKey = 'channelUp' | 'channelDown' | 'red' | 'green' | 'yellow' | 'blue';

/** Once a press, for as long as the caller is shown. */
export function useTvRemoteKeys(handler: (key: ChannelOrColourKey) => void) {
  const latest = useRef(handler);
  latest.current = handler;
  useEffect(() => {
    const listener = (key: ChannelOrColourKey) => latest.current(key);
    channelListeners.add(listener);
    return () => void channelListeners.delete(listener);
  }, []);
}

const listeners = new Set<{ listener: (event: RemoteEvent) => void; longKeys: readonly LongKey[] }>();
const channelListeners = new Set<(key: ChannelOrColourKey) => void>();

const DIRECTIONS: readonly string[] = ['up', 'down', 'left', 'right'] satisfies Direction[];
const isDirection = (key: string): key is Direction => DIRECTIONS.includes(key);
const isLongKey = (key: RemoteKey): key is LongKey => isDirection(key) || key === 'select';

/** What had the focus when OK went down: only if it still has it when the press counts, it is meant. */
let pressed: ReturnType<typeof focusEngine.focused> = null;

const keys = createKeyMachine<RemoteKey>(
  (key) =>
    (key === 'select' && !!pressed?.props.onLongPress) ||
    [...listeners].some(({ longKeys }) => isLongKey(key) && longKeys.includes(key)),
  (key, phase) =>
    focusEngine.duringKey(() => {
      const event = eventOf(key, phase);
      if (event) for (const { listener } of [...listeners]) listener(event);
      act(key, phase);
    }),
);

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

const remoteKeyOf = (key: string): RemoteKey | undefined =>
  /^\d$/.test(key) ? (key as RemoteKey) : REMOTE_KEYS[key.length === 1 ? key.toLowerCase() : key];

/** In a text field the keys are the field's own; these end the editing. */
const END_EDITING = ['Escape', 'BrowserBack', 'GoBack', 'ArrowUp', 'ArrowDown'];

const isTextField = (element: Element | null): element is HTMLElement =>
  !!element?.matches('textarea, input:not([type=checkbox], [type=range])');

function onFieldKeyDown(event: KeyboardEvent, field: HTMLElement) {
  if (event.isComposing) return;
  const ends = END_EDITING.includes(event.key);
  if (ends) field.blur();
  // The OK that started the editing may still be held; the field would take it for the end.
  if (ends || (event.key === 'Enter' && event.repeat)) event.preventDefault();
}

// In the capture phase, since text fields keep their keys to themselves.
window.addEventListener('keydown', onKeyDown, true);

function onKeyDown(event: KeyboardEvent) {
  const field = document.activeElement;
  if (isTextField(field)) return onFieldKeyDown(event, field);
  if (event.ctrlKey || event.altKey || event.metaKey) return;
  // A phone has no other key; its pages keep what a keyboard does in a browser.
  if (!platform.isTV && !BACK_KEYS.includes(event.key)) return;
  const remoteKey = remoteKeyOf(event.key);
  const channelKey = CHANNEL_KEYS[event.key];
  if (BACK_KEYS.includes(event.key)) {
    // A held Back would close one page after the other and leave the app.
    if (!event.repeat) pressBack();
  } else if (remoteKey) {
    if (remoteKey === 'select' && !event.repeat) pressed = focusEngine.focused();
    keys.down(remoteKey, event.repeat);
  } else if (channelKey) {
    if (!event.repeat) for (const listener of [...channelListeners]) listener(channelKey);
  } else {
    return;
  }
  event.preventDefault();
}

window.addEventListener(
  'keyup',
  ({ key }) => {
    const remoteKey = remoteKeyOf(key);
    if (remoteKey) keys.up(remoteKey);
  },
  true,
);

window.addEventListener('blur', () => keys.reset());
