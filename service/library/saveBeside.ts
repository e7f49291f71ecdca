/*
 * Hands downloads to a child process and waits for word of how each ended. Both sides of the
 * conversation are here: `saveBeside` runs in the service, `fetchForService` in the child. The
 * number given to a download ties together its order, its abort and its report. One child serves
 * all downloads, is started by the first and is let go when idle.
 */
import type { ChildProcess } from 'node:child_process';
import { Failure } from '../failure';
import { startBeside } from './beside';
import { saveOutside } from './outside';

const IDLE_MS = 20_000;

type Wanted = { id: number; address: string; file: string; maxBytes: number };
type Unwanted = { id: number; address?: undefined };
type MessageKey = `errors.${string}`;
type Report = { id: number; messageKey: MessageKey | null };

type Fetcher = {
  worker: ChildProcess;
  /** Told how their download ended. */
  waiting: Map<number, (messageKey: MessageKey | null) => void>;
  leaving?: NodeJS.Timeout;
};

let fetcher: Fetcher | null = null;
let lastId = 0;

/**
 * Does what `saveOutside` does in a process beside the service, many side by side: a fast provider keeps
 * whoever takes what it sends busy.
 */
export async function saveBeside(
  address: string,
  file: string,
  { signal, maxBytes }: { signal: AbortSignal; maxBytes: number },
): Promise<void> {
  signal.throwIfAborted();
  fetcher ??= startFetcher();
  const { worker, waiting, leaving } = fetcher;
  // Otherwise the timer of an idle child could disconnect it in the middle of this download.
  clearTimeout(leaving);
  const id = ++lastId;
  const send = (message: Wanted | Unwanted) => worker.send(message);
  const end = () => send({ id });
  signal.addEventListener('abort', end);
  // An abort doesn't settle this by itself. It only sends the id, and the wait goes on until the
  // child reports or is gone.
  const messageKey = await new Promise<MessageKey | null>((resolve) => {
    waiting.set(id, resolve);
    send({ id, address, file, maxBytes });
  });
  signal.removeEventListener('abort', end);
  if (messageKey) throw new Failure(502, 'playlist_sync_failed', messageKey);
}

function startFetcher(): Fetcher {
  const started: Fetcher = { worker: startBeside('fetchProcess'), waiting: new Map() };
  const { worker, waiting } = started;
  // Runs when the child is idle, fails or exits. A successor may already have taken its place, so
  // `fetcher` is cleared only if it is still this one. Whoever waits is told of a failure, or they
  // would wait forever.
  const leave = () => {
    if (fetcher === started) fetcher = null;
    if (worker.connected) worker.disconnect();
    for (const tell of waiting.values()) tell('errors.playlist_sync_failed');
  };
  worker.on('exit', leave).on('error', leave);
  worker.on('message', ({ id, messageKey }: Report) => {
    waiting.get(id)?.(messageKey);
    waiting.delete(id);
    if (waiting.size === 0) started.leaving = setTimeout(leave, IDLE_MS).unref();
  });
  return started;
}

/** The other side. */
export function fetchForService() {
  const endings = new Map<number, AbortController>();
  process.on('message', async ({ id, address, ...job }: Wanted | Unwanted) => {
    // A message without an address ends the download of that id; if it is already over, nothing
    // happens.
    if (address === undefined) return endings.get(id)?.abort();
    const ending = new AbortController();
    endings.set(id, ending);
    const { file, maxBytes } = job as Wanted;
    const messageKey = await saveOutside(address, file, { signal: ending.signal, maxBytes }).then(
      () => null,
      (error) => (error instanceof Failure ? error.messageKey : 'errors.playlist_sync_failed'),
    );
    endings.delete(id);
    process.send!({ id, messageKey });
  });
  process.once('disconnect', () => process.exit());
}
