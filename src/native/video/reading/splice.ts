import { CLOCK, near } from './clock';
import type { Parcel } from './parcels';

/** A provider sends no more of what has passed to who comes anew. */
const MOST_AGAIN = 10 * CLOCK;
/** By then it shows whether that comes faster than it plays. */
const WATCHED_MS = 500;

export type Splice = ReturnType<typeof createSplice>;

/**
 * Puts the connections of a channel together. Most providers begin a new one with what they sent last over the old one:
 * that is left out, and what follows it goes on without a seam. `onSlow` hears for how long nothing new will come from
 * who sends it no faster than it plays.
 */
export function createSplice(onSlow: (sec: number) => void, now = () => performance.now()) {
  const last = new Map<number, number>();
  /** The streams that haven't come to anything new yet, each with the time that it is at. */
  const behind = new Map<number, number | null>();
  let begun: { stamp: number; atMs: number; isSlow: boolean } | null = null;

  function isAgain(pid: number, stamp: number): boolean {
    const step = near(stamp - last.get(pid)!, 0);
    const before = behind.get(pid) ?? null;
    const isLooped = before !== null && near(stamp - before, 0) < -CLOCK;
    if (step > 0 || step < -MOST_AGAIN || isLooped) return false;
    begun ??= { stamp, atMs: now(), isSlow: false };
    const passedMs = now() - begun.atMs;
    const isSlow = passedMs > WATCHED_MS && near(stamp - begun.stamp, 0) / (CLOCK / 1000) < 2 * passedMs;
    if (isSlow && !begun.isSlow) onSlow(-step / CLOCK);
    begun.isSlow ||= isSlow;
    return true;
  }

  return {
    /** Another connection begins. */
    rejoin() {
      for (const pid of last.keys()) behind.set(pid, null);
      begun = null;
    },
    /** Null for what has come before. */
    take(pid: number, parcel: Parcel): Parcel | null {
      const { decodedAt } = parcel;
      if (!behind.has(pid)) {
        if (decodedAt !== null) last.set(pid, decodedAt);
        return parcel;
      }
      if (decodedAt === null) return null;
      if (isAgain(pid, decodedAt)) {
        behind.set(pid, decodedAt);
        return null;
      }
      const follows = behind.get(pid) !== null && near(decodedAt - last.get(pid)!, 0) > 0;
      behind.delete(pid);
      last.set(pid, decodedAt);
      return follows ? parcel : { ...parcel, isAfterLoss: true };
    },
  };
}
