import { QueryClient } from '@tanstack/react-query';
import { persistQueryClientRestore, persistQueryClientSave } from '@tanstack/react-query-persist-client';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { keyValueStore } from '@/native/keyValueStore';
import { CHUNK_LENGTH } from './chunkedValue';
import { queryPersister } from './queryPersister';

beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] }));
afterEach(() => void vi.useRealTimers());

const options = { persister: queryPersister, buster: 'v1|me' };

async function save(queryClient: QueryClient) {
  await persistQueryClientSave({ ...options, queryClient });
  const multiSet = vi.spyOn(keyValueStore, 'multiSet');
  vi.advanceTimersByTime(2000);
  await vi.waitFor(() => expect(multiSet).toHaveBeenCalled());
  await multiSet.mock.results[0]!.value;
  const keys = multiSet.mock.calls[0]![0].map(([key]) => key);
  multiSet.mockRestore();
  return keys;
}

async function restored() {
  const queryClient = new QueryClient();
  await persistQueryClientRestore({ ...options, queryClient });
  return Object.fromEntries(
    queryClient
      .getQueryCache()
      .getAll()
      .map(({ queryKey, state }) => [queryKey[0], state.data]),
  );
}

test('a small change writes only the end of the stored text, and everything comes back', async () => {
  const client = new QueryClient();
  client.setQueryData(['small'], 1);
  client.setQueryData(['channels'], 'x'.repeat(3 * CHUNK_LENGTH));
  client.setQueryData(['home'], { shelves: ['a'] });
  await save(client);

  client.setQueryData(['small'], 2);
  await save(client); // moves behind the channels, once
  client.setQueryData(['small'], 3);
  expect(await save(client)).toEqual(['tesk.rq.cache:3', 'tesk.rq.cache:count']);
  client.removeQueries({ queryKey: ['home'] });
  await save(client);

  const data = await restored();
  expect(Object.keys(data).sort()).toEqual(['channels', 'small']);
  expect(data.small).toBe(3);
  expect((data.channels as string).length).toBe(3 * CHUNK_LENGTH);
});

test('an empty cache is stored as one', async () => {
  await save(new QueryClient());
  expect(await restored()).toEqual({});
});
