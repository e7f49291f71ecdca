import { Failure } from '../failure';

const WINDOW_MS = 15 * 60_000;
const MAX_TRIES = 10;

/** Counts wrong answers, so that nobody can guess their way through passwords, codes and PINs. */
export function createTries(now: () => number) {
  const failures = new Map<string, number[]>();
  const recent = (name: string) => (failures.get(name) ?? []).filter((at) => now() - at < WINDOW_MS);
  return {
    /** Before the answer is looked at. */
    refuseTooMany(name: string) {
      if (recent(name).length >= MAX_TRIES) throw new Failure(429, 'rate_limited', 'errors.rate_limited');
    },
    noteFailure: (name: string) => void failures.set(name, [...recent(name), now()]),
    forget: (name: string) => void failures.delete(name),
  };
}
