const KEPT_BYTES = 64_000_000;
/** Reading on takes less time than asking anew. */
const NEAR_BYTES = 1_000_000;
/** A provider counts the old connection for a moment after it has ended. */
const HANG_UP_MS = 30;
const TRIES_MS = [200, 400, 800, 1600, 3200, 6400];

/** What comes from a place in the file on, until it is closed. */
export type Line = { body: AsyncIterator<Uint8Array>; close(): void };

/**
 * Reads any part of a file over one connection at a time: many accounts allow no more. What came lately is kept.
 * `onBytes` sees all that passes.
 */
export function createFileLine(
  first: Line,
  openFrom: (byte: number) => Promise<Line>,
  onBytes: (at: number, bytes: Uint8Array) => void = () => {},
) {
  let line = first;
  let position = 0;
  let isClosed = false;
  let kept: { at: number; bytes: Uint8Array }[] = [];
  let keptLength = 0;
  let last: Promise<unknown> = Promise.resolve();

  async function reopen(at: number) {
    line.close();
    await wait(HANG_UP_MS);
    for (const pauseMs of TRIES_MS) {
      if (isClosed) break;
      try {
        line = await openFrom(at);
        position = at;
        if (isClosed) line.close();
        return;
      } catch {
        await wait(pauseMs); // it may still count the old one, or the network is away
      }
    }
    throw new Error('The file is out of reach');
  }

  async function readOn() {
    const next = await line.body.next().catch(() => null);
    if (!next || next.done) return reopen(position); // it broke off
    const piece = { at: position, bytes: next.value };
    position += piece.bytes.length;
    kept.push(piece);
    keptLength += piece.bytes.length;
    while (keptLength > KEPT_BYTES) keptLength -= kept.shift()!.bytes.length;
    onBytes(piece.at, piece.bytes);
  }

  async function readPart(start: number, end: number): Promise<Uint8Array> {
    const part = new Uint8Array(end - start);
    let at = start;
    while (at < end) {
      const here = kept.findLast((piece) => piece.at <= at && at < piece.at + piece.bytes.length);
      if (here) {
        const bytes = here.bytes.subarray(at - here.at, end - here.at);
        part.set(bytes, at - start);
        at += bytes.length;
      } else if (at >= position && at < position + NEAR_BYTES) await readOn();
      else await reopen(at);
    }
    return part;
  }

  return {
    /** One part after the other: two at once would send the connection back and forth. */
    read(start: number, end: number): Promise<Uint8Array> {
      const part = last.then(() => readPart(start, end));
      last = part.catch(() => {});
      return part;
    },
    close() {
      isClosed = true;
      kept = [];
      line.close();
    },
  };
}

const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));
