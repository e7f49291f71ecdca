import type { FromWorker, Order, Report, ToWorker } from './playing/messages';
import { PlayerSource } from './playing/playerSource';

const listeners = new Map<number, (report: Report) => void>();
let worker: Promise<(message: ToWorker) => void> | null = null;
let lastStream = 0;

/** There is one for everything: it keeps what takes long to start. */
export function streamWorker() {
  worker ??= startWorker(({ stream, report }) => listeners.get(stream)?.(report));
  return worker;
}

/** Starts the decoder for Dolby sound, which is much work. */
export const prepareDolby = () =>
  streamWorker().then((take) => take({ stream: 0, order: { type: 'prepare' } }));

async function startWorker(hear: (message: FromWorker) => void): Promise<(message: ToWorker) => void> {
  const { canConstructInDedicatedWorker: canWork } = PlayerSource as {
    canConstructInDedicatedWorker?: boolean;
  };
  if (!canWork) {
    const { serveStreams } = await import('./playing/streamHost');
    return serveStreams(hear); // some browsers only fill a player from its page
  }
  const port = new Worker(new URL('./playing/streamWorker.ts', import.meta.url), { type: 'module' });
  port.onmessage = ({ data }: MessageEvent<FromWorker>) => hear(data);
  return (message) => port.postMessage(message);
}

/** Begins a stream of its own there. Nothing is heard of it after `close`. */
export function openPort(listener: (report: Report) => void) {
  lastStream += 1;
  const stream = lastStream;
  listeners.set(stream, listener);
  const send = (order: Order) => void streamWorker().then((take) => take({ stream, order }));
  return {
    send,
    close() {
      listeners.delete(stream);
      send({ type: 'close' });
    },
  };
}
