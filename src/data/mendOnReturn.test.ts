/*
 * Checks that a request left hanging by a lost network is cancelled and sent again.
 */
import { QueryObserver } from '@tanstack/react-query';
import { expect, test, vi } from 'vitest';
import { queryClient } from '@/app/queryClient';
import { mendOnReturn } from './mendOnReturn';

test('what was asked of a network that swallowed it is asked again when there is a network', async () => {
  // This first promise never settles, so the query shows no error and would wait forever; only the
  // second call can answer.
  const ask = vi.fn<() => Promise<string>>().mockReturnValueOnce(new Promise(() => {}));
  ask.mockResolvedValue('matches');
  const page = new QueryObserver(queryClient, { queryKey: ['matches'], queryFn: ask });
  const ends = [mendOnReturn(), page.subscribe(() => {})];
  window.dispatchEvent(new Event('online'));
  await vi.waitFor(() => expect(page.getCurrentResult().data).toBe('matches'));
  for (const end of ends) end();
});
