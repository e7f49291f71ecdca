import { Failure } from './failure';

const WINDOW_MS = 15 * 60_000;
const MAX_TRIES = 10;

/**
 * Runs checks that could be guessed: passwords, codes and PINs. A try counts before it is looked at, or
 * many at once would all be free; one that succeeds clears the count of its name.
 */
export function limitTries(now: () => number) {
  const tries = new Map<string, number[]>();
  return async <Result>(name: string, attempt: () => Promise<Result> | Result): Promise<Result> => {
    const recent = (tries.get(name) ?? []).filter((at) => now() - at < WINDOW_MS);
    if (recent.length >= MAX_TRIES) throw new Failure(429, 'rate_limited', 'errors.rate_limited');
    tries.set(name, [...recent, now()]);
    const result = await attempt();
    tries.delete(name);
    return result;
  };
}
