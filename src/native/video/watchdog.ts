/** This long without a new picture, a stream that should play has failed. */
const SILENCE_MS = 15_000;
/** A channel that brings nothing for so long is opened anew, but not again and again. A film is before it fails. */
const HANGING_MS = 7000;
const HANGING_AGAIN_MS = 60_000;
/** Not even a film that has to be read to its end first takes longer: what comes can't be one. */
const NO_FILM_MS = 180_000;

/** Tells from the signs of life whether a stream still plays. */
export function createWatchdog(isLive: boolean, startedAt: number) {
  let hasPlayed = false;
  let lastSignAt = startedAt;
  let wantedAt = startedAt;
  let reopenedAt = Number.NEGATIVE_INFINITY;
  return {
    hasPlayed: () => hasPlayed,
    /** The picture has moved on. */
    sawPicture(now: number) {
      hasPlayed = true;
      lastSignAt = now;
    },
    /** A film over a slow line may take its time, as long as something comes. */
    sawData(now: number) {
      if (!isLive) lastSignAt = now;
    },
    /** Nothing is expected of it now. */
    rested(now: number) {
      lastSignAt = now;
      wantedAt = now;
    },
    verdict(now: number): 'plays' | 'hangs' | 'failed' {
      const silentMs = now - lastSignAt;
      const isHanging = hasPlayed && silentMs > (isLive ? HANGING_MS : SILENCE_MS);
      if (isHanging && now - reopenedAt > HANGING_AGAIN_MS) {
        reopenedAt = now;
        if (!isLive) lastSignAt = now;
        return 'hangs';
      }
      const isNoFilm = !hasPlayed && now - wantedAt > NO_FILM_MS;
      return silentMs > SILENCE_MS || isNoFilm ? 'failed' : 'plays';
    },
  };
}
