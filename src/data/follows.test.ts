/*
 * Runs follow edits against the real query cache while the service's calls are mocks. Each test
 * seeds or inherits the cached list, edits it through `setFollowed`, then looks at what was sent
 * and what the cache holds. The cache isn't cleared in between, so the order of the tests matters.
 */
import { expect, test, vi } from 'vitest';
import type { ChannelDto } from '@/api/contracts/catalog';
import type { FollowRowDto } from '@/api/contracts/userData';
import { ApiRequestError } from '@/api/http';
import { useActionDiag } from '@/app/diagnostics';

/**
 * Vitest lifts `vi.mock` above the imports, so what its factory uses has to be hoisted too.
 * `./follows` reads `list` as soon as it is loaded.
 */
const follows = vi.hoisted(() => ({ list: vi.fn(), create: vi.fn(), remove: vi.fn() }));
vi.mock('@/api/api', () => ({ api: { userSync: { follows } } }));

const { queryClient } = await import('@/app/queryClient');
const { keys } = await import('@/app/queryKeys');
const { setFollowed } = await import('./follows');
const { channelSavedAs } = await import('./savedAs');

test.each([
  {
    name: 'whose reference names its kind',
    row: { entityType: 'league', entityRef: 'League:77' },
    names: [],
  },
  {
    name: 'of which only the name is known',
    row: { entityType: 'team', entityRef: '5', label: 'Velmar FC' },
    names: ['velmar fc'],
  },
])('what is followed and $name is given up under the name it was saved by', async ({ row, names }) => {
  const rows = [{ id: 'x', createdAt: '', label: null, ...row }] as FollowRowDto[];
  queryClient.setQueryData(keys.follows, rows);
  const { entityType } = rows[0]!;
  // The league is asked for as `77` though saved as `League:77`; the team is asked for by name and
  // matches through the row's label, whatever the case. The request must still carry the saved
  // reference.
  await setFollowed({ entityType, entityRef: names[0] ?? '77', names }, false);
  expect(follows.remove).toHaveBeenLastCalledWith({ entityType, entityRef: row.entityRef });
  expect(queryClient.getQueryData(keys.follows)).toEqual([]);
});

test('what is refused is taken back, and stands among the last actions', async () => {
  const target = { entityType: 'movie', entityRef: 'tmdb:1' } as const;
  follows.create.mockRejectedValueOnce(new ApiRequestError(409, 'conflict', 'errors.conflict'));
  await expect(setFollowed(target, true)).rejects.toThrow();
  // The list was left empty by the removals above, and the refused row must be gone from it again.
  expect(queryClient.getQueryData(keys.follows)).toEqual([]);
  // The newest entry comes first, so the refusal stands before the press that led to it.
  expect(useActionDiag.getState().entries.slice(0, 2)).toMatchObject([
    { label: 'follow:movie tmdb:1', phase: 'err', detail: 'HTTP 409' },
    { label: 'follow:movie tmdb:1', phase: 'press', detail: 'create' },
  ]);
});

test('a channel that was just saved comes first, and looks as it does where it was saved', async () => {
  const card = {
    type: 'channel' as const,
    data: { playlistId: 'p', extId: '7', name: 'Arte' } as ChannelDto,
  };
  queryClient.setQueryData(keys.follows, [{ entityType: 'channel', entityRef: 'p:1' }]);
  // `p:7` matches no row, so the old one stays behind the new one. The card lives in the cache
  // only and isn't part of the request.
  await setFollowed(channelSavedAs(card.data), true);
  expect(queryClient.getQueryData(keys.follows)).toMatchObject([{ card }, { entityRef: 'p:1' }]);
});
