import { Failure } from './failure';

const WINDOW_MS = 15 * 60_000;
const MAX_TRIES = 10;

/** Refuses what has been done too often of late under the same name. */
export function createLimit(
  now: () => number,
  { max, windowMs, messageKey }: { max: number; windowMs: number; messageKey: `errors.${string}` },
) {
  /** The names used last stand last. */
  const times = new Map<string, number[]>();
  const isOver = (at: number) => now() - at >= windowMs;
  return {
    count(name: string) {
      for (const [old, used] of times) {
        if (!used.every(isOver)) break;
        times.delete(old);
      }
      const recent = (times.get(name) ?? []).filter((at) => !isOver(at));
      if (recent.length >= max) throw new Failure(429, 'rate_limited', messageKey);
      times.delete(name);
      times.set(name, [...recent, now()]);
    },
    clear: (name: string) => times.delete(name),
  };
}

/**
 * Runs checks that could be guessed: passwords, codes and PINs. A try counts before it is looked at, or
 * many at once would all be free; one that succeeds clears the count of its name.
 */
export function limitTries(now: () => number) {
  const limit = createLimit(now, { max: MAX_TRIES, windowMs: WINDOW_MS, messageKey: 'errors.rate_limited' });
  return async <Result>(name: string, attempt: () => Promise<Result> | Result): Promise<Result> => {
    limit.count(name);
    const result = await attempt();
    limit.clear(name);
    return result;
  };
}
