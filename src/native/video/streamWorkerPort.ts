import type { Order, Report } from './playing/messages';

type WithoutStream<T> = T extends unknown ? Omit<T, 'stream'> : never;

const listeners = new Map<number, (report: Report) => void>();
let worker: Worker | null = null;
let lastStream = 0;

/** There is one for everything: it keeps what takes long to start. */
export function streamWorker(): Worker {
  if (worker) return worker;
  worker = new Worker(new URL('./playing/streamWorker.ts', import.meta.url), { type: 'module' });
  worker.onmessage = ({ data }: MessageEvent<Report>) => listeners.get(data.stream)?.(data);
  return worker;
}

/** Begins a stream of its own there. Nothing is heard of it after `close`. */
export function openPort(listener: (report: Report) => void) {
  lastStream += 1;
  const stream = lastStream;
  listeners.set(stream, listener);
  const send = (order: WithoutStream<Order>) => streamWorker().postMessage({ ...order, stream });
  return {
    send,
    close() {
      listeners.delete(stream);
      send({ type: 'close' });
    },
  };
}
