import { type ChildProcess, fork } from 'node:child_process';
import { once } from 'node:events';
import { tooLarge } from './refusals';

const IDLE_MS = 20_000;
/** What a large job has taken isn't given back before the process ends. */
const MAX_IDLE_BYTES = 400_000_000;

type Answer<Report> = { report: Report; isStaying: boolean };

/** In development tsx reads the source, here and in these processes. All else runs what is built. */
const IS_SOURCE = process.execArgv.some((argument) => argument.includes('tsx'));

export function startBeside(name: string): ChildProcess {
  const file = IS_SOURCE ? `service/${name}.ts` : `dist/service/${name}.js`;
  const worker = fork(file, { serialization: 'advanced' });
  worker.on('error', () => {}); // or one that fails while it is idle would end the service
  // None of them keeps a service that has closed.
  worker.unref();
  worker.channel?.unref();
  return worker;
}

/**
 * Has work done beside the service, which goes on answering meanwhile. A process does one job at a time and
 * stays for the next, since its start takes longer than most. A job that takes too long is ended; like one
 * that ends its process, it counts as too large.
 */
export function workersBeside<Job extends object, Report>(name: string, maxMs: number) {
  const idle = new Map<ChildProcess, NodeJS.Timeout>();

  function start(): ChildProcess {
    const worker = startBeside(name);
    worker.once('exit', () => idle.delete(worker));
    return worker;
  }

  function keep(worker: ChildProcess) {
    const leave = () => {
      idle.delete(worker);
      if (worker.connected) worker.disconnect();
    };
    idle.set(worker, setTimeout(leave, IDLE_MS).unref());
  }

  function nextWorker(): ChildProcess {
    const [[worker, leaving] = []] = idle;
    if (!worker) return start();
    clearTimeout(leaving);
    idle.delete(worker);
    return worker;
  }

  return async (job: Job, signal: AbortSignal): Promise<Report> => {
    signal.throwIfAborted();
    const worker = nextWorker();
    const done = new AbortController();
    const end = () => worker.kill('SIGKILL');
    const tooLong = setTimeout(end, maxMs);
    signal.addEventListener('abort', end, { signal: done.signal });
    try {
      const ended = once(worker, 'exit', { signal: done.signal }).then(() => {
        throw signal.aborted ? signal.reason : tooLarge();
      });
      const answered = once(worker, 'message', { signal: done.signal });
      worker.send(job);
      const [{ report, isStaying }] = (await Promise.race([answered, ended])) as [Answer<Report>];
      if (isStaying) keep(worker);
      return report;
    } finally {
      clearTimeout(tooLong);
      done.abort();
    }
  };
}

/** The other side: what such a process does. */
export function doJobs<Job, Report>(work: (job: Job) => Promise<Report>) {
  process.on('message', async (job: Job) => {
    const report = await work(job);
    const isStaying = process.memoryUsage.rss() < MAX_IDLE_BYTES;
    process.send!({ report, isStaying } satisfies Answer<Report>, () => isStaying || process.disconnect());
  });
  // Also when the service was killed: the next one starts its own.
  process.once('disconnect', () => process.exit());
}
