/*
 * Runs the playlists query in a real page against a mocked service and watches what follows from
 * the answers: which playlist the catalog store shows, how often the list is asked for, and which
 * cached queries become old. The tests share one query client, one catalog store and one `list`
 * mock, so each sets up what it needs and closes its page, which could otherwise go on polling.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { createRoot } from 'react-dom/client';
import { expect, test, vi } from 'vitest';
import type { PlaylistDto } from '@/api/contracts/playlists';
import { activePlaylistOf, setActivePlaylistId } from '@/app/activePlaylist';
import { beginPlaybackActivity } from '@/app/playbackActivity';
import { keys } from '@/app/queryKeys';
import { useAuthStore } from '@/app/session';
import { NO_CATALOG, useCatalogStore } from './catalog/catalogStore';

/**
 * Calls to `vi.mock` are moved above the imports, so the mocks that its factory uses have to be
 * made just as early.
 */
const { list, snapshot } = vi.hoisted(() => ({
  list: vi.fn(async (): Promise<object[]> => []),
  snapshot: vi.fn(),
}));
vi.mock('@/api/api', () => ({ api: { playlists: { list }, catalog: { snapshot } } }));
vi.mock('@/native/frames', () => ({ afterInteractions: () => Promise.resolve() }));
const { queryClient } = await import('@/app/queryClient');
const { usePlaylists } = await import('./playlists');

snapshot.mockResolvedValue({ version: '1', categories: [], channels: [], movies: [], series: [] });
useAuthStore.setState({ session: { token: 't', deviceId: 'd', userId: null, email: null } });

function Asking() {
  usePlaylists();
  return null;
}

/** Returns its end. */
function openPage(): () => void {
  const root = createRoot(document.createElement('div'));
  root.render(
    <QueryClientProvider client={queryClient}>
      <Asking />
    </QueryClientProvider>,
  );
  return () => root.unmount();
}

const expectShown = (playlistId: string) =>
  vi.waitFor(() => expect(useCatalogStore.getState()).toMatchObject({ status: 'ready', playlistId }));

test('a first list that is added on another device reaches a television that waits for it', async () => {
  useCatalogStore.setState({ ...NO_CATALOG, status: 'ready' });
  // Faked before the page opens, so that its polling timer is one the test can move. `Date` stays
  // real, and with it the age of cached data.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] });
  const close = openPage();
  await vi.waitFor(() => expect(list).toHaveBeenCalledOnce());
  list.mockResolvedValue([{ id: 'first', contentHash: '1' }]);
  // After an empty answer the next question comes 30 s later, and now finds `first`.
  await vi.advanceTimersByTimeAsync(30_000);
  vi.useRealTimers();
  await expectShown('first');
  close();
});

test('a list that another device has removed makes room for the next', async () => {
  const [gone, next] = ['gone', 'next'].map((id) => ({ id, contentHash: '1' }));
  useCatalogStore.setState({ ...NO_CATALOG, status: 'ready', playlistId: 'gone', version: '1@en' });
  setActivePlaylistId('gone');
  // An update time of 1 makes the data stale at once, so opening the page asks again and the
  // answer is compared with these two lists.
  queryClient.setQueryData(keys.playlists, [gone, next], { updatedAt: 1 });
  list.mockResolvedValue([next!]);
  const close = openPage();
  await expectShown('next');
  close();
});

test('a sample shows until the first own list has been taken in, and then everything is asked anew', async () => {
  const sample = { id: 'sample', contentHash: '1', isSample: true };
  // Without a `contentHash` it can't be shown yet, and as it is syncing, the query follows it
  // every 2 s.
  const own = { id: 'own', contentHash: null, status: 'syncing', isSample: false } as PlaylistDto;
  useCatalogStore.setState({ ...NO_CATALOG, status: 'ready', playlistId: 'sample', version: '1@en' });
  setActivePlaylistId('sample');
  queryClient.clear();
  list.mockResolvedValue([own, sample]);
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] });
  const close = openPage();
  const known = () => queryClient.getQueryData<PlaylistDto[]>(keys.playlists) ?? [];
  await vi.waitFor(() => expect(activePlaylistOf(known(), null)).toEqual(sample));
  // There must be an entry that can become old: once `own` goes from no hash to a hash, every
  // query but the playlists is invalidated.
  queryClient.setQueryData(keys.liveMatches, []);
  list.mockResolvedValue([{ ...own, contentHash: '1', status: 'ready' }, sample]);
  await vi.advanceTimersByTimeAsync(2000);
  vi.useRealTimers();
  await expectShown('own');
  expect(queryClient.getQueryState(keys.liveMatches)).toMatchObject({ isInvalidated: true });
  close();
});

// Every 2 s makes 5 questions in 10 s; every 10 s during playback makes 1. A list is followed only
// while it has no hash, is pending or syncing, and is no sample. Each of the last three rows
// breaks one of these conditions.
test.each([
  { name: 'a new one', asked: 5 },
  { name: 'a new one while something plays', isPlaying: true, asked: 1 },
  { name: 'one that is only refreshed', is: { contentHash: '1' }, asked: 0 },
  { name: 'one that has failed', is: { status: 'error' }, asked: 0 },
  { name: 'a sample', is: { isSample: true }, asked: 0 },
])(
  'beside a list that is there, $name is asked for $asked times in 10 s',
  async ({ is, isPlaying, asked }) => {
    const endPlayback = isPlaying ? beginPlaybackActivity() : () => {};
    queryClient.clear();
    const second = { id: 'second', contentHash: null, status: 'syncing', isSample: false, ...is };
    list.mockReset().mockResolvedValue([{ id: 'first', contentHash: '1', status: 'ready' }, second]);
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] });
    const close = openPage();
    await vi.waitFor(() => expect(queryClient.getQueryData(keys.playlists)).toBeDefined());
    // Forgets the calls of the opening but keeps the answer, so only polling is counted.
    list.mockClear();
    await vi.advanceTimersByTimeAsync(10_000);
    expect(list).toHaveBeenCalledTimes(asked);
    close();
    endPlayback();
    vi.useRealTimers();
  },
);

test('addresses in titles and episodes are old once their list has been taken in anew, not before', async () => {
  const before = { id: 'p', contentHash: '1', status: 'ready', lastSyncAt: 'yesterday' };
  const held = [keys.title('movie', 7, 'en'), keys.episodes('p', 's', 'en')];
  const areOld = () => held.map((key) => queryClient.getQueryState(key)?.isInvalidated);
  queryClient.clear();
  for (const key of held) queryClient.setQueryData(key, {});
  list.mockReset().mockResolvedValue([before]);
  const close = openPage();
  await vi.waitFor(() => expect(queryClient.getQueryData(keys.playlists)).toEqual([before]));
  // The order matters, as nothing here makes an invalidated entry fresh again. The hash stays `1`
  // in both steps: a new status alone changes nothing, while a new `lastSyncAt` makes titles and
  // episodes old.
  for (const { now, isOld } of [
    { now: { ...before, status: 'syncing' }, isOld: false },
    { now: { ...before, lastSyncAt: 'today' }, isOld: true },
  ]) {
    list.mockResolvedValue([now]);
    await queryClient.refetchQueries({ queryKey: keys.playlists });
    expect(areOld()).toEqual([isOld, isOld]);
  }
  close();
});
