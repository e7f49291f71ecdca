/*
 * Mounts useTitle in a bare page with the API mocked, and checks when a film counts as missing and
 * whether a copy picked by hand follows its new stream address. The page leaves the hook's latest
 * result in `about`, which the tests read once act has let the renders finish. They share the
 * app's query client, so its cache is emptied before each.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { act } from 'react';
import { createRoot } from 'react-dom/client';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { MovieCardDto } from '@/api/contracts/catalog';
import { queryClient } from '@/app/queryClient';
import { keys } from '@/app/queryKeys';
import { EMPTY_INDEXES } from '@/data/catalog/catalogIndexes';
import '@/i18n/i18n';
import { type OpenTitle, useTitle } from './useTitle';

/**
 * Vitest lifts vi.mock above the imports, so the functions that its factory uses have to be lifted
 * too.
 */
const { list, title } = vi.hoisted(() => ({ list: vi.fn(), title: vi.fn() }));
vi.mock('@/api/api', () => ({
  api: {
    playlists: { list },
    discovery: { title },
    userSync: { getPreferences: async () => ({}), follows: {} },
  },
}));

Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: true });

const film = { id: 'f', playlistId: 'new', extId: '1', name: 'Film', tmdbId: null } as MovieCardDto;
const library = { playlistId: null, indexes: EMPTY_INDEXES };
const older = { id: 'older', contentHash: '1' };

let about: OpenTitle | undefined;
function Page({ card }: { card: MovieCardDto }) {
  about = useTitle('movie', card, library);
  return null;
}

/** Returns its end. */
async function open(card: MovieCardDto) {
  const root = createRoot(document.createElement('div'));
  await act(async () =>
    root.render(
      <QueryClientProvider client={queryClient}>
        <Page card={card} />
      </QueryClientProvider>,
    ),
  );
  return () => act(async () => root.unmount());
}

beforeEach(() => {
  vi.useFakeTimers();
  queryClient.clear();
});
afterEach(() => void vi.useRealTimers());

test.each([
  { name: 'is there once they are asked for', answer: async () => [older, { id: 'new' }], isMissing: false },
  { name: 'is missing when they still don’t name it', answer: async () => [older], isMissing: true },
  { name: 'is there while they can’t be had', answer: () => Promise.reject(new Error()), isMissing: false },
])('a film whose list is newer than the lists at hand $name', async ({ answer, isMissing }) => {
  // The lists at hand name only 'older' while the film belongs to 'new', so the verdict hangs on
  // what the next request answers.
  queryClient.setQueryData(keys.playlists, [older], { updatedAt: Date.now() - 1 });
  list.mockReset().mockImplementation(answer);
  const close = await open(film);
  // Leaves time for a failed request to be tried again after its delay.
  await act(async () => vi.advanceTimersByTimeAsync(30_000));
  expect(about?.isMissing).toBe(isMissing);
  expect(list.mock.calls.length).toBeLessThanOrEqual(2); // a failure is tried once more
  await close();
});

test('a copy that was chosen by hand has its new address once there is one', async () => {
  const settle = () => act(async () => vi.advanceTimersByTimeAsync(0));
  const tell = async (password: string) => {
    // Both copies have item '1', so only the playlist tells them apart; the password changes
    // nothing but the address.
    const sources = ['first', 'second'].map((playlistId) => ({
      playlistId,
      itemId: '1',
      streamUrl: `${playlistId}?${password}`,
    }));
    title.mockResolvedValue({ availability: { sources } });
    await queryClient.invalidateQueries({ queryKey: keys.titles });
    await settle();
  };
  list.mockReset().mockResolvedValue([{ id: 'new' }]);
  await tell('old');
  const close = await open({ ...film, tmdbId: 7 });
  await settle();
  act(() => about!.pick(about!.copies[1]!));
  expect(about?.shown?.streamUrl).toBe('second?old');
  // What was picked still holds 'second?old'. useTitle finds the same playlist and item among the
  // new copies and shows that one, hence 'second?new'.
  await tell('new');
  expect(about?.shown?.streamUrl).toBe('second?new');
  await close();
});
