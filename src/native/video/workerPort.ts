import type { Order, Report } from './playing/messages';

type WithoutStream<T> = T extends unknown ? Omit<T, 'stream'> : never;

const listeners = new Map<number, (report: Report) => void>();
let worker: Promise<(order: Order) => void> | null = null;
let lastStream = 0;

/** There is one for everything: it keeps what takes long to start. */
export function streamWorker() {
  worker ??= startWorker((report) => listeners.get(report.stream)?.(report));
  return worker;
}

async function startWorker(hear: (report: Report) => void): Promise<(order: Order) => void> {
  const { canConstructInDedicatedWorker: canWork } = MediaSource as {
    canConstructInDedicatedWorker?: boolean;
  };
  if (!canWork) {
    const { serveStreams } = await import('./playing/streamHost');
    return serveStreams(hear); // some browsers only fill a player from its page
  }
  const port = new Worker(new URL('./playing/streamWorker.ts', import.meta.url), { type: 'module' });
  port.onmessage = ({ data }: MessageEvent<Report>) => hear(data);
  return (order) => port.postMessage(order);
}

/** Begins a stream of its own there. Nothing is heard of it after `close`. */
export function openPort(listener: (report: Report) => void) {
  lastStream += 1;
  const stream = lastStream;
  listeners.set(stream, listener);
  const send = (order: WithoutStream<Order>) =>
    void streamWorker().then((take) => take({ ...order, stream }));
  return {
    send,
    close() {
      listeners.delete(stream);
      send({ type: 'close' });
    },
  };
}
