/*
 * Checks the file line against a made-up provider that refuses a second connection and notes the
 * byte at which each one was opened. That list shows whether a read was served from kept pieces,
 * by reading on, or by a new connection.
 */
import { expect, test } from 'vitest';
import { createFileLine, type Line } from './fileLine';

const PIECE = 100_000;
/**
 * Each byte holds the number of its piece, so what is read tells where it came from.
 */
const file = Uint8Array.from({ length: 30 * PIECE }, (_, i) => (i / PIECE) | 0);

/** A provider that allows one connection, counts the old one a while longer, and may break off. */
function provider({ breaksAt = Number.POSITIVE_INFINITY } = {}) {
  let busyUntil = 0;
  const opened: number[] = [];
  const openFrom = async (byte: number): Promise<Line> => {
    // Still refuses for 100 ms after closing, so the first try to reopen fails and a later one has
    // to succeed.
    if (performance.now() < busyUntil) throw new Error('Too many connections');
    busyUntil = Number.POSITIVE_INFINITY;
    opened.push(byte);
    async function* body() {
      for (let at = byte; at < file.length; at += PIECE) {
        // Only the first connection breaks; the second reads to the end.
        if (at >= breaksAt && opened.length === 1) throw new Error('Broken off');
        yield file.subarray(at, at + PIECE);
      }
    }
    const close = () => {
      busyUntil = performance.now() + 100;
    };
    return { body: body(), close };
  };
  return { openFrom, opened };
}

test('a file is read over one connection, which moves only for a long way', async () => {
  const { openFrom, opened } = provider();
  const line = createFileLine(await openFrom(0), openFrom);
  const read = async (start: number, end: number) => [...new Set(await line.read(start, end))];
  expect(await read(PIECE - 1, PIECE + 1)).toEqual([0, 1]);
  expect(await read(5 * PIECE, 6 * PIECE)).toEqual([5]);
  expect(await read(0, 10)).toEqual([0]); // kept
  expect(opened).toEqual([0]);
  // Piece 25 is over 1,000,000 bytes ahead and moves the connection; piece 26 then follows
  // directly, so it needs no other.
  const [late, next] = await Promise.all([
    read(25 * PIECE, 25 * PIECE + 5),
    read(26 * PIECE, 26 * PIECE + 5),
  ]);
  expect([late, next]).toEqual([[25], [26]]);
  expect(opened).toEqual([0, 25 * PIECE]);
});

test('a connection that breaks off is taken up where it was', async () => {
  const { openFrom, opened } = provider({ breaksAt: 3 * PIECE });
  const line = createFileLine(await openFrom(0), openFrom);
  expect(new Set(await line.read(2 * PIECE, 5 * PIECE))).toEqual(new Set([2, 3, 4]));
  expect(opened).toEqual([0, 3 * PIECE]);
});
