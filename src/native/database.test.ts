/*
 * Proves that a failed opening isn't kept: one `open` function rejects at first, then succeeds
 * once the newer database in its way is deleted.
 */
import { deleteDB, openDB } from 'idb';
import { expect, test } from 'vitest';
import { createDatabase } from './database';

test('a database that couldn’t be opened is tried again at the next use', async () => {
  const open = createDatabase('.broken', 'values');
  (await openDB('tesk.tv.broken', 2)).close(); // newer than ours, so ours fails
  await expect(open()).rejects.toThrow();
  await deleteDB('tesk.tv.broken');
  expect([...(await open()).objectStoreNames]).toEqual(['values']);
});
