/*
 * Checks both ends of the stored cache: which answers the options let through when it is written,
 * and whose cache, and how old, is taken back when it is read. The first test uses the app's own
 * client, the second a fresh one on each side.
 */
import { dehydrate, QueryClient } from '@tanstack/react-query';
import { persistQueryClientRestore } from '@tanstack/react-query-persist-client';
import { expect, test } from 'vitest';
import { writeChunked } from './chunkedValue';
import { persistOptionsForOwner, queryClient } from './queryClient';

test('only an answer whose query says so is stored, also when a newer one couldn’t be had', async () => {
  // The stale time of 0 makes a second call for the same key really ask again, and without retries
  // a refusal comes through at once.
  const ask = (name: string, options: object, queryFn = async () => 'answer') =>
    queryClient.fetchQuery({ queryKey: [name], queryFn, retry: false, staleTime: 0, ...options });
  const refuse = () => Promise.reject(new Error('refused'));
  const storedRule = { meta: { isStored: true } };
  await ask('home', storedRule);
  // The failed refetch leaves the query in error but with its earlier data, and the data is what
  // decides. The query named 'failed' never had any.
  await expect(ask('home', storedRule, refuse)).rejects.toThrow('refused');
  await ask('without a word', {});
  await expect(ask('failed', storedRule, refuse)).rejects.toThrow('refused');
  const { queries } = dehydrate(queryClient, persistOptionsForOwner('user:ann').dehydrateOptions);
  expect(queries.map(({ queryKey }) => queryKey)).toEqual([['home']]);
});

test.each([
  { owner: 'user:ann', hours: 23, restored: 'answer' },
  { owner: 'user:ann', hours: 25, restored: undefined },
  { owner: 'device:1', hours: 0, restored: undefined },
])(
  'a cache that Ann stored $hours hours ago, read for $owner: $restored',
  async ({ owner, hours, restored }) => {
    // The buster is Ann's in each case, so device:1 is turned away by its owner even at 0 hours,
    // while 23 and 25 hours lie on either side of the one-day limit.
    const { buster } = persistOptionsForOwner('user:ann');
    const former = new QueryClient();
    former.setQueryData(['home'], 'answer');
    const timestamp = Date.now() - hours * 3_600_000;
    // Written directly, since the library's own save would stamp it with the present time.
    await writeChunked(
      'tesk.rq.cache',
      JSON.stringify({ buster, timestamp, clientState: dehydrate(former) }),
    );
    const next = new QueryClient();
    await persistQueryClientRestore({ ...persistOptionsForOwner(owner), queryClient: next });
    expect(next.getQueryData(['home'])).toBe(restored);
  },
);
