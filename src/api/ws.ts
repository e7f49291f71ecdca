import { brandInfo } from '@/brand';
import { isAppActive, onAppStateChange, onNetworkReturn } from '@/native/appState';
import {
  type ChangedFrame,
  type ReminderFrame,
  type ScoreFrame,
  SESSION_ENDED,
  type WsClientMsg,
  WsServerMsg,
} from './contracts/socket';
import { getApiBase, getToken, onTokenChange } from './http';

export type WsClientHandlers = {
  /** The service has accepted the session, after a connection or a reconnection. */
  onReady?: () => void;
  /** It doesn't accept the session any more. */
  onSessionEnded?: () => void;
  onScore?: (frame: ScoreFrame) => void;
  onReminder?: (frame: ReminderFrame) => void;
  onChanged?: (frame: ChangedFrame) => void;
};

/**
 * Keeps one socket open while the app is in front and anybody wants events. Returns what ends the
 * caller's interest.
 */
export function startWsClient(handlers: WsClientHandlers): () => void {
  clients.add(handlers);
  if (clients.size === 1) {
    // A socket doesn't notice that the network under it was another one.
    const releases = [onAppStateChange(restart), onTokenChange(restart), onNetworkReturn(restart)];
    stopListening = () => {
      for (const release of releases) release();
    };
    void connect();
  }
  return () => {
    if (!clients.delete(handlers) || clients.size > 0) return;
    disconnect();
    stopListening();
  };
}

export function setSportsLiveWanted(wanted: boolean) {
  if (wanted === sportsLiveWanted) return;
  sportsLiveWanted = wanted;
  send({ t: wanted ? 'sub' : 'unsub', topic: SPORTS_LIVE });
}

/** True from the first attempt to connect until the socket closes. */
export const isWsLinked = () => socket !== null;

const SPORTS_LIVE = 'sports:live';
const BASE_DELAY_MS = 1000;
const MAX_DELAY_MS = 60_000;
const MIN_DELAY_MS = 250;

const clients = new Set<WsClientHandlers>();
let stopListening = () => {};
let socket: WebSocket | null = null;
let sportsLiveWanted = false;
/** Failures since the service last accepted us. */
let attempts = 0;
let retryTimer: ReturnType<typeof setTimeout> | undefined;
/** Moves with every disconnection, so that what an older connection still reports is ignored. */
let generation = 0;

function restart() {
  attempts = 0;
  disconnect();
  void connect();
}

function disconnect() {
  generation += 1;
  clearTimeout(retryTimer);
  retryTimer = undefined;
  socket?.close();
  socket = null;
}

async function connect() {
  if (clients.size === 0 || !isAppActive() || socket) return;
  const ownGeneration = generation;
  const isCurrent = () => generation === ownGeneration;
  const [token, base] = await Promise.all([getToken(), getApiBase()]).catch(() => [null, ''] as const);
  if (!isCurrent() || socket) return;
  if (!token) return retryLater();
  try {
    socket = new WebSocket(socketUrl(base));
  } catch {
    return retryLater(); // an https page may not open a plain one, for instance
  }
  socket.onopen = () => isCurrent() && send({ t: 'auth', token });
  socket.onmessage = ({ data }) => isCurrent() && receive(data);
  socket.onclose = ({ code }) => {
    if (!isCurrent()) return;
    socket = null;
    retryLater();
    if (code === SESSION_ENDED) for (const { onSessionEnded } of clients) onSessionEnded?.();
  };
}

function retryLater() {
  if (retryTimer) return;
  const delayMs = Math.min(MAX_DELAY_MS, BASE_DELAY_MS * 2 ** attempts);
  attempts += 1;
  const jitter = 0.2 * delayMs * (2 * Math.random() - 1);
  retryTimer = setTimeout(
    () => {
      retryTimer = undefined;
      void connect();
    },
    Math.max(MIN_DELAY_MS, Math.round(delayMs + jitter)),
  );
}

function socketUrl(apiBase: string): string {
  const [, secure, host] = /^http(s?):\/\/([^/]+)/i.exec(apiBase) ?? ['', 's', brandInfo.domain];
  return `${secure ? 'wss' : 'ws'}://${host}/ws`;
}

function send(message: WsClientMsg) {
  // Before it is open there is nothing to say: topics are sent again once the session is accepted.
  if (socket?.readyState === WebSocket.OPEN) socket.send(JSON.stringify(message));
}

function receive(text: unknown) {
  const message = parseMessage(text);
  if (message?.t === 'authok') {
    attempts = 0;
    send({ t: 'sub', topic: 'user' });
    if (sportsLiveWanted) send({ t: 'sub', topic: SPORTS_LIVE });
  }
  for (const { onReady, onScore, onReminder, onChanged } of clients) {
    if (message?.t === 'authok') onReady?.();
    if (message?.t === 'score') onScore?.(message);
    if (message?.t === 'reminder') onReminder?.(message);
    if (message?.t === 'changed') onChanged?.(message);
  }
}

function parseMessage(text: unknown): WsServerMsg | undefined {
  try {
    return WsServerMsg.safeParse(JSON.parse(String(text))).data;
  } catch {
    return undefined;
  }
}
