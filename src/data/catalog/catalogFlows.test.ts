import { afterEach, expect, test, vi } from 'vitest';
import type { PlaylistDto } from '@/api/contracts/playlists';
import { getActivePlaylistId, setActivePlaylistId } from '@/app/activePlaylist';
import { beginPlaybackActivity } from '@/app/playbackActivity';
import { queryClient } from '@/app/queryClient';
import { keys } from '@/app/queryKeys';
import { useAuthStore } from '@/app/session';
import { noteInteraction } from '@/data/workIdle';
import { NO_CATALOG, useCatalogStore } from './catalogStore';

const { list, snapshot } = vi.hoisted(() => ({ list: vi.fn(), snapshot: vi.fn() }));
vi.mock('@/api/api', () => ({ api: { playlists: { list }, catalog: { snapshot } } }));
vi.mock('@/native/frames', () => ({ afterInteractions: () => Promise.resolve() }));
vi.mock('./catalogIndexes', async (importOriginal) => {
  const original = await importOriginal<typeof import('./catalogIndexes')>();
  return { ...original, buildIndexes: vi.fn(original.buildIndexes) };
});
const { buildIndexes } = await import('./catalogIndexes');
const {
  forgetPlaylist,
  hydrateCatalog,
  followShownPlaylist,
  goOnWithoutCatalog,
  prepareFirstPlaylist,
  switchActivePlaylist,
} = await import('./catalogFlows');
const { clearPersistedCatalog, isPersisted } = await import('./catalogStorage');

/** The service's playlists by their id, each with its version. */
const library: Record<string, string> = { a: '1', b: '1' };
const playlists = () =>
  Object.entries(library).map(
    ([id, contentHash]) => ({ id, contentHash, isSample: id === 'sample' }) as PlaylistDto,
  );
list.mockImplementation(async () => playlists());
snapshot.mockImplementation(async (id: string, since?: string) =>
  since === library[id]
    ? { current: true, version: since }
    : { version: library[id], categories: [], channels: [], movies: [], series: [] },
);
useAuthStore.setState({ session: { token: 't', deviceId: 'd', userId: null, email: null } });

const shown = () => {
  const { status, playlistId, version } = useCatalogStore.getState();
  return `${status} ${playlistId} ${version}`;
};
const isStored = (playlistId: string, version: string) =>
  isPersisted({ playlistId, version, categories: [], channels: [], movies: [], series: [] });
const open = async (playlistId: string) => {
  switchActivePlaylist(playlistId);
  await vi.waitFor(() => expect(shown()).toBe(`ready ${playlistId} ${library[playlistId]}@en`));
  await vi.waitFor(async () => expect(await isStored(playlistId, `${library[playlistId]}@en`)).toBe(true));
};

const showNothing = () => useCatalogStore.setState({ ...NO_CATALOG, status: 'ready' });

afterEach(() => void vi.useRealTimers());

test('a phone switches to a list and forgets it without loading its library', async () => {
  switchActivePlaylist('b');
  expect(getActivePlaylistId()).toBe('b');
  await forgetPlaylist('a');
  expect(getActivePlaylistId()).toBe('b');
  await forgetPlaylist('b');
  expect([getActivePlaylistId(), shown()]).toEqual([null, 'empty null null']);
  expect(list).not.toHaveBeenCalled();
});

test('lists that keep one waiting leave the bare screen for one with a way out', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  let answer = (_lists: PlaylistDto[]) => {};
  list.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
  hydrateCatalog();
  await vi.waitFor(() => expect(list).toHaveBeenCalled());
  expect(shown()).toBe('hydrating null null');
  vi.advanceTimersByTime(5000);
  expect(shown()).toBe('preparing null null');
  answer(playlists());
  await vi.waitFor(() => expect(shown()).toBe('ready a 1@en'));
});

test('the next owner of the device finds nothing of the former one', async () => {
  const former = useAuthStore.getState().session!;
  hydrateCatalog();
  await open('a');
  list.mockResolvedValue([{ id: 'b', contentHash: '1' } as PlaylistDto]);
  useAuthStore.setState({ session: { ...former, token: 'next', userId: 'ann' } });
  expect(shown()).toBe('ready null null');
  await vi.waitFor(() => expect(shown()).toBe('ready b 1@en'));
  expect(await isStored('a', '1@en')).toBe(false);
  list.mockImplementation(async () => playlists());
});

test('a changed library is fetched and shown only while the remote rests', async () => {
  await open('a');
  snapshot.mockClear();
  library.a = '2';
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] });
  noteInteraction();
  followShownPlaylist();
  await vi.advanceTimersByTimeAsync(500);
  noteInteraction();
  await vi.advanceTimersByTimeAsync(899);
  expect(snapshot).not.toHaveBeenCalled();
  snapshot.mockImplementationOnce(async () => {
    noteInteraction(); // a key while it is on its way
    return { version: '2', categories: [], channels: [], movies: [], series: [] };
  });
  await vi.advanceTimersByTimeAsync(1);
  expect(snapshot).toHaveBeenCalledExactlyOnceWith('a', '1', 'en', expect.any(AbortSignal));
  await vi.advanceTimersByTimeAsync(899);
  expect(shown()).toBe('ready a 1@en');
  await vi.advanceTimersByTimeAsync(1);
  vi.useRealTimers();
  await vi.waitFor(() => expect(shown()).toBe('ready a 2@en'));
});

test('back to the shown playlist while another is on its way, the shown one stays', async () => {
  await open('b');
  await open('a');
  list.mockClear();
  switchActivePlaylist('b');
  switchActivePlaylist('a');
  await vi.waitFor(() => expect(list).toHaveBeenCalled());
  await new Promise((resolve) => setTimeout(resolve, 100)); // long enough for the other's stored copy
  expect([shown(), getActivePlaylistId()]).toEqual([`ready a ${library.a}@en`, 'a']);
});

test('a copy that a refresh kept from being stored is stored when nothing has changed', async () => {
  library.c = '1';
  const release = useCatalogStore.subscribe(({ status, playlistId }) => {
    if (status !== 'ready' || playlistId !== 'c') return;
    release();
    list.mockResolvedValueOnce([{ id: 'c', contentHash: null } as PlaylistDto]); // so the catalog is asked
    followShownPlaylist();
  });
  switchActivePlaylist('c');
  await vi.waitFor(async () => expect(await isStored('c', '1@en')).toBe(true));
});

test('a slow list doesn’t replace the one that was chosen since', async () => {
  await open('a');
  library.slow = '1';
  let release = () => {};
  const released = new Promise<void>((resolve) => {
    release = resolve;
  });
  const build = vi.mocked(buildIndexes);
  const original = build.getMockImplementation()!;
  build.mockImplementationOnce((snapshot) => released.then(() => original(snapshot)));
  build.mockClear();
  switchActivePlaylist('slow');
  await vi.waitFor(() => expect(build).toHaveBeenCalledOnce());
  await open('a');
  release();
  await build.mock.results[0]!.value;
  expect(shown()).toBe(`ready a ${library.a}@en`);
});

test('a list that can’t be had, chosen by mistake, leaves the one that showed', async () => {
  await open('a');
  library.bad = '1';
  snapshot.mockRejectedValueOnce(new Error());
  switchActivePlaylist('bad');
  await vi.waitFor(() => expect(useCatalogStore.getState().error).not.toBeNull());
  goOnWithoutCatalog();
  delete library.bad;
  expect([shown(), getActivePlaylistId()]).toEqual([`ready a ${library.a}@en`, 'a']);
});

test('a list that keeps one waiting comes behind the settings, and home is asked for again', async () => {
  showNothing();
  library.late = '1';
  let answer = (_snapshot: object) => {};
  snapshot.mockReturnValueOnce(
    new Promise<object>((resolve) => {
      answer = resolve;
    }),
  );
  switchActivePlaylist('late');
  await vi.waitFor(() => expect(shown()).toContain('preparing late'));
  goOnWithoutCatalog();
  queryClient.setQueryData(keys.homeIn('en'), { shelves: [] });
  const seen = new Set<string>();
  const release = useCatalogStore.subscribe(({ status }) => seen.add(status));
  prepareFirstPlaylist(); // the settings have looked at the lists
  answer({ version: '1', categories: [], channels: [], movies: [], series: [] });
  await vi.waitFor(() => expect(shown()).toBe('ready late 1@en'));
  release();
  expect([...seen]).toEqual(['ready']);
  expect(queryClient.getQueryState(keys.homeIn('en'))).toMatchObject({ isInvalidated: true });
});

test('whoever watches something isn’t interrupted when another device removes the list that shows', async () => {
  await open('b');
  for (const id of Object.keys(library)) delete library[id];
  library.next = '1';
  const endPlayback = beginPlaybackActivity();
  const seen = new Set<string>();
  const release = useCatalogStore.subscribe(({ status }) => seen.add(status));
  followShownPlaylist();
  await vi.waitFor(() => expect(shown()).toBe('ready next 1@en'));
  release();
  endPlayback();
  expect([...seen]).toEqual(['ready']);
});

test('a sample makes room for the first own list once nothing plays, and stays for who chooses it', async () => {
  for (const id of Object.keys(library)) delete library[id];
  library.sample = '1';
  setActivePlaylistId(null);
  showNothing();
  prepareFirstPlaylist();
  await vi.waitFor(() => expect(shown()).toBe('ready sample 1@en'));
  library.own = '1';
  const endPlayback = beginPlaybackActivity();
  followShownPlaylist();
  await new Promise((resolve) => setTimeout(resolve, 100)); // long enough to take it
  expect([shown(), getActivePlaylistId()]).toEqual(['ready sample 1@en', 'sample']);
  endPlayback();
  await vi.waitFor(() => expect([shown(), getActivePlaylistId()]).toEqual(['ready own 1@en', 'own']));

  switchActivePlaylist('sample');
  await vi.waitFor(() => expect(shown()).toBe('ready sample 1@en'));
  await clearPersistedCatalog(); // which would tell as well that the own one has been seen
  followShownPlaylist();
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect([shown(), getActivePlaylistId()]).toEqual(['ready sample 1@en', 'sample']);
});
