/*
 * Runs the pieces of a chunked text through the real key-value store, and looks both at the text
 * that comes back and at the raw keys, so leftovers that a reader would never notice still count.
 * The tests share one store, so each works under a base of its own. One of them slips a write into
 * the middle of a read.
 */
import { expect, test, vi } from 'vitest';
import { keyValueStore } from '@/native/keyValueStore';
import { CHUNK_LENGTH, readChunked, removeChunked, writeChunked } from './chunkedValue';

const keysOf = async (base: string) =>
  (await keyValueStore.keys()).filter((key) => key.startsWith(`${base}:`)).sort();

test.each([
  { length: 0, pieces: 1 },
  { length: CHUNK_LENGTH, pieces: 1 },
  { length: CHUNK_LENGTH + 1, pieces: 2 },
])('$length characters make $pieces piece(s) and come back whole', async ({ length, pieces }) => {
  // A cut through the middle of an emoji must not change it.
  const text = `x${'😀'.repeat(CHUNK_LENGTH)}`.slice(0, length);
  // The leading x puts each emoji on an odd index, so at CHUNK_LENGTH + 1 the last pair is cut:
  // its first half ends piece 0, its second half is piece 1.
  await writeChunked(`t${length}`, text);
  // One key more than the pieces, for the count. An empty text still makes one piece, which tells
  // it from a text never written.
  expect((await keysOf(`t${length}`)).length).toBe(pieces + 1);
  expect((await readChunked(`t${length}`)) === text).toBe(true);
});

test('a shorter text leaves nothing of the longer one behind', async () => {
  await writeChunked('s', 'x'.repeat(2 * CHUNK_LENGTH + 1));
  await writeChunked('s', 'short');
  // The first text took three pieces (0 to 2), so the shorter write has to remove s:1 and s:2.
  expect(await keysOf('s')).toEqual(['s:0', 's:count']);
  await removeChunked('s');
  expect(await keysOf('s')).toEqual([]);
});

// The first three read as a count of zero. "2" is a valid count, but b:1 is missing.
test.each(['0', '-1', 'many', '2'])('with a count of "%s" and one piece there is no value', async (count) => {
  await keyValueStore.multiSet([
    ['b:0', 'x'],
    ['b:count', count],
  ]);
  expect(await readChunked('b')).toBeNull();
});

test('the end of a text can be replaced alone', async () => {
  const start = 'a'.repeat(CHUNK_LENGTH);
  await writeChunked('e', `${start}old`);
  await writeChunked('e', 'new end', 1);
  expect((await readChunked('e')) === `${start}new end`).toBe(true);
});

test.each([
  { change: 'shrinks', next: 'short' },
  { change: 'grows', next: 'x'.repeat(3 * CHUNK_LENGTH) },
])('a text that $change while it is read is read again', async ({ next }) => {
  await writeChunked('r', 'y'.repeat(2 * CHUNK_LENGTH));
  const multiGet = keyValueStore.multiGet;
  // The write lands after the count of 2 was read and before the pieces are. The new count is 1 or
  // 3, so the read starts over, this time with the real multiGet.
  vi.spyOn(keyValueStore, 'multiGet').mockImplementationOnce(async (keys) => {
    await writeChunked('r', next);
    return multiGet(keys);
  });
  expect((await readChunked('r')) === next).toBe(true);
});
