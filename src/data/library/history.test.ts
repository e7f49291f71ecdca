/*
 * Checks that removing history entries changes the cached pages before the service has answered,
 * and that a refusal brings them back. Only the service call is mocked; the query cache is filled
 * by hand with two pages.
 */
import { expect, test, vi } from 'vitest';
import type { HistoryItemDto } from '@/api/contracts/userData';

const historyRemoveMany = vi.hoisted(() => vi.fn());
vi.mock('@/api/api', () => ({ api: { userSync: { historyRemoveMany } } }));

const { queryClient } = await import('@/app/queryClient');
const { keys } = await import('@/app/queryKeys');
const { removeFromHistory } = await import('./history');

test('what is removed goes at once from all pages, and returns when the service refuses', async () => {
  const item = (id: string) => ({ id }) as HistoryItemDto;
  const pages = [
    { items: [item('1'), item('2')], nextCursor: 'next' },
    { items: [item('3')], nextCursor: null },
  ];
  const known = { pages, pageParams: [null, 'next'] };
  const shown = () =>
    queryClient.getQueryData<typeof known>(keys.history)!.pages.map(({ items }) => items.map(({ id }) => id));
  queryClient.setQueryData(keys.history, known);
  historyRemoveMany.mockRejectedValueOnce(new Error('refused'));
  const refused = removeFromHistory([item('2'), item('3')]);
  // Looked at before the promise is awaited. The second page is emptied but not dropped, so pages
  // still match their pageParams.
  expect(shown()).toEqual([['1'], []]);
  await expect(refused).rejects.toThrow('refused');
  expect(shown()).toEqual([['1', '2'], ['3']]);
  // The same removal again, now accepted: the rows stay away.
  await removeFromHistory([item('2'), item('3')]);
  expect(historyRemoveMany).toHaveBeenLastCalledWith(['2', '3']);
  expect(shown()).toEqual([['1'], []]);
});
