/** Of a provider's clock, in a second. It runs over after 33 bits, which is once a day. */
export const CLOCK = 90_000;
const WRAP = 2 ** 33;
/** No stream steps back by more, and none leaves out more while others go on. */
const BACK = 9000;
const PAUSE = 90_000;
const PICTURE = 3600;
/** Sound is sent later than its picture, but never by more. */
const MOST_APART = 900_000;

/**
 * Turns a provider's times into one that only goes on: a looped file or an encoder started anew sets them back.
 * All streams get the same offset, so that sound and picture stay in step. `filmOffset` is that of the same film's
 * beginning, for who reads on from elsewhere in it.
 */
export function createClock(filmOffset: number | null = null) {
  const streams = new Map<number, { offset: number; last: number }>();
  let offset = filmOffset;
  let start = MOST_APART;
  let head = start;
  function timeOf(pid: number, stamp: number): number {
    offset ??= head - stamp;
    if (streams.size === 0) start = head = near(stamp + offset, WRAP / 2);
    const known = streams.get(pid);
    const stream = known ?? { offset, last: head };
    streams.set(pid, stream);
    const [back, ahead] = known ? [BACK, PAUSE] : [MOST_APART, MOST_APART];
    const follows = (time: number) => time > stream.last - back && time < Math.max(stream.last, head) + ahead; // it may have paused
    let time = near(stamp + stream.offset, stream.last);
    if (!follows(time)) {
      stream.offset = offset; // another stream may have jumped before
      time = near(stamp + offset, stream.last);
      if (!follows(time)) {
        time = Math.max(stream.last, head - PAUSE) + PICTURE;
        stream.offset = offset = time - stamp;
      }
    }
    stream.last = time;
    head = Math.max(head, time);
    return time;
  }
  return {
    timeOf,
    /** All that comes from now on is so much later. */
    delay(sec: number) {
      const by = sec * CLOCK;
      if (offset !== null) offset += by;
      head += by;
      for (const stream of streams.values()) {
        stream.offset += by;
        stream.last += by;
      }
    },
    offset: () => offset,
    headSec: () => head / CLOCK,
    passedSec: () => (head - start) / CLOCK,
  };
}

export type Clock = ReturnType<typeof createClock>;

/** The same moment, in the round of the clock that is nearest. */
export const near = (time: number, to: number) => time + Math.round((to - time) / WRAP) * WRAP;
