/*
 * Checks that a stream access kept in the query cache is dropped once the playlists change, by an
 * addition here or by word from another device. The API and the socket are mocks, while the cache
 * and the code that empties it are real.
 */
import { expect, test, vi } from 'vitest';
import type { WsClientHandlers } from '@/api/ws';
import { addPlaylist } from '@/data/settings/playlistForm';

/**
 * Vitest moves `vi.mock` calls above the imports, so the mocks that their factories use must exist
 * as early.
 */
const { streamAccess, listen } = vi.hoisted(() => ({
  streamAccess: vi.fn(),
  listen: vi.fn((_: WsClientHandlers) => () => {}),
}));
const playlist = { id: 'p', contentHash: '1' };
vi.mock('@/api/api', () => ({
  api: { playlists: { streamAccess, list: async () => [playlist], create: async () => playlist } },
}));
vi.mock('@/api/ws', () => ({ startWsClient: listen }));
const { queryClient } = await import('@/app/queryClient');
const { followOtherDevices } = await import('@/data/followOtherDevices');
const { fetchStreamAccess } = await import('./streamAccess');

// Has to run before the cases: the second one takes its handlers from the last call of the mocked
// `startWsClient`.
followOtherDevices();

test.each([
  { name: 'a list is added again', happen: () => addPlaylist({ name: 'P', type: 'm3u', url: 'http://tv' }) },
  {
    name: 'another device has changed the lists',
    happen: () => listen.mock.lastCall![0].onChanged!({ t: 'changed', what: 'playlists' }),
  },
])('once $name, what plays next has the new password', async ({ happen }) => {
  // Both cases share one cache; without this the second would start with the first one's "new".
  queryClient.clear();
  streamAccess.mockResolvedValue({ password: 'old' });
  await fetchStreamAccess('p');
  streamAccess.mockResolvedValue({ password: 'new' });
  // Still the old password, as the first answer is younger than its stale time. This proves that
  // the change below, not the mere passing of a call, brings the new one.
  expect(await fetchStreamAccess('p')).toEqual({ password: 'old' });
  await happen();
  expect(await fetchStreamAccess('p')).toEqual({ password: 'new' });
});
