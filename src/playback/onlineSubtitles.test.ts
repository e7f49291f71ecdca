/*
 * Drives one subtitle store through its exported functions while the account status, the search,
 * the download address and the file itself come from mocks. The state carries over from test to
 * test, so each begins with openSubtitles, which resets it and counts one wish further. Most cases
 * start something slow, let a newer wish overtake it, and then check that the late answer changed
 * nothing.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ApiRequestError } from '@/api/http';
import type { Replay } from './request';

/**
 * Hoisted because vi.mock is lifted above the other statements, and its factory needs these
 * functions to exist.
 */
const subtitles = vi.hoisted(() => ({ status: vi.fn(), search: vi.fn(), download: vi.fn() }));
vi.mock('@/api/api', () => ({ api: { integrations: { subtitles } } }));
vi.mock('@/native/video/subtitleFile', () => ({
  readSubtitles: async (file: string) => (file.trim() ? [{ startSec: 0, endSec: 1, text: file }] : []),
}));

const { useAuthStore } = await import('@/app/session');
const {
  createSubtitles,
  isSubtitleBusy,
  loadSubtitle,
  openSubtitles,
  readSubtitleFile,
  searchSubtitles,
  subtitleMediaOf,
} = await import('./onlineSubtitles');

const result = (fileId: number) => ({ fileId, language: 'en' }) as Parameters<typeof loadSubtitle>[1];
const store = createSubtitles();
const state = store.getState;
const file = vi.fn<typeof fetch>();

beforeEach(async () => {
  vi.stubGlobal('fetch', file);
  useAuthStore.setState({ session: { userId: 'u' } as never });
  subtitles.status.mockResolvedValue({ available: true, connected: true });
  subtitles.download.mockImplementation(async ({ fileId }) => ({ url: `http://files/${fileId}` }));
  file.mockImplementation(async (url) => new Response(`line of ${url}`));
  openSubtitles(store, { kind: 'movie', tmdbId: 7 });
  // The account check runs on after openSubtitles has returned, and searchSubtitles does nothing
  // until isOffered is true.
  await vi.waitFor(() => expect(state().isOffered).toBe(true));
});
afterEach(() => {
  vi.unstubAllGlobals();
  vi.clearAllMocks();
});

test('of two that are chosen in quick succession, the second counts', async () => {
  // Both calls take their wish number before the first await. If they get 5 and 6, the first
  // compares its 5 with the 6 in the store and returns null without writing.
  const [first, second] = [loadSubtitle(store, result(1)), loadSubtitle(store, result(2))];
  expect(await first).toBeNull();
  expect(await second).toEqual([expect.objectContaining({ text: 'line of http://files/2' })]);
  expect(state()).toMatchObject({ chosen: { fileId: 2 }, loadingId: null, errorKey: null });
});

test.each([
  {
    name: 'an empty file',
    // Whitespace gives no cues, so fetchLines throws and the error is wrapped as a FileError,
    // which leads to the file's own text key.
    fails: () => file.mockResolvedValue(new Response(' \n\n')),
    key: 'errors.subtitle_file',
  },
  {
    name: 'a file that is gone',
    fails: () => file.mockResolvedValue(new Response('oh', { status: 500 })),
    key: 'errors.subtitle_file',
  },
  {
    name: 'a used-up quota',
    // This rejects before any file is fetched, so it isn't wrapped as a FileError and messageKeyOf
    // picks the key.
    fails: () =>
      subtitles.download.mockRejectedValue(
        new ApiRequestError(429, 'subtitle_quota', 'errors.subtitle_quota'),
      ),
    key: 'errors.subtitle_quota',
  },
])('$name says what happened', async ({ fails, key }) => {
  fails();
  expect(await loadSubtitle(store, result(1))).toBeNull();
  expect(state()).toMatchObject({ errorKey: key, chosen: null, loadingId: null });
});

test.each([
  { name: 'a search', begin: () => searchSubtitles(store) },
  { name: 'another one', begin: () => loadSubtitle(store, result(1)) },
])('a file of the device takes the place of $name that is on its way', async ({ begin }) => {
  subtitles.search.mockResolvedValue([]);
  const late = begin();
  await readSubtitleFile(store, { name: 'mine.srt', bytes: new TextEncoder().encode('mine') });
  await late;
  expect(state()).toMatchObject({ fileName: 'mine.srt', chosen: null });
  // The overtaken call leaves the busy flags alone; the newer wish had already reset them.
  expect(isSubtitleBusy(store)).toBe(false);
});

test('the next episode begins without any, whatever is still on its way', async () => {
  subtitles.search.mockResolvedValue([result(1)]);
  await searchSubtitles(store);
  expect(state().results).toHaveLength(1);
  const late = [searchSubtitles(store), loadSubtitle(store, result(1))];
  // Raises the count instead of starting at 0 again, else a late answer could match an old number.
  openSubtitles(store, null);
  await Promise.all(late);
  expect(state()).toMatchObject({ results: [], chosen: null, isSearching: false, isOffered: false });
});

test.each([
  { item: { title: 'F', canonicalRef: 'tmdb:7' }, media: { kind: 'movie', tmdbId: 7 } },
  {
    item: { title: 'S · S2 · E4', seriesName: 'S', canonicalRef: 'tmdbep:7:2:4' },
    media: { kind: 'episode', tmdbId: 7, seasonNum: 2, episodeNum: 4 },
  },
  {
    item: { title: 'S · S2 · E4', seriesName: 'S', canonicalRef: 'item:x:2:4' },
    media: { kind: 'episode', query: 'S', seasonNum: 2, episodeNum: 4 },
  },
  { item: { title: 'F', canonicalRef: 'movie:p:9' }, media: { kind: 'movie', query: 'F' } },
  { item: { title: ' ' }, media: null },
  { item: { title: 'Quiz', replay: {} as Replay }, media: null },
])('$item.canonicalRef is looked for as $media', ({ item, media }) => {
  expect(subtitleMediaOf(item)).toEqual(media);
});
