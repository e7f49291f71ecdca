/*
 * Checks first what a filled form turns into as a request, then what happens to an answer that
 * arrives after its form was closed. For the second part the service is faked with promises that
 * the test settles by hand, so a slow answer can land while another request is still open.
 */
import { act, createElement } from 'react';
import { createRoot } from 'react-dom/client';
import { expect, test, vi } from 'vitest';
import { queryClient } from '@/app/queryClient';
import { keys } from '@/app/queryKeys';

const { create, showAddedPlaylist } = vi.hoisted(() => ({ create: vi.fn(), showAddedPlaylist: vi.fn() }));
vi.mock('@/api/api', () => ({ api: { playlists: { create } } }));
vi.mock('@/data/catalog/catalogFlows', () => ({ showAddedPlaylist }));
const { EMPTY_FORM, playlistRequest, usePlaylistAdding } = await import('./playlistForm');

Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: true });

// Spaces around the fields are dropped, and a list sends no account even if one was typed. The
// long name is cut at 80 characters: 13 times the six of 'Liste ' make 78, and 'Li' fills the
// rest.
test.each([
  {
    name: 'an account, without a name',
    form: { url: ' http://tv.example:8080 ', username: ' ann ', password: ' pass ' },
    request: {
      name: 'Xtream',
      type: 'xtream',
      url: 'http://tv.example:8080',
      username: 'ann',
      password: 'pass',
    },
  },
  {
    name: 'a list, after an account was typed',
    form: { type: 'm3u' as const, name: ' Mine ', url: 'https://tv.example/a.m3u', username: 'ann' },
    request: { name: 'Mine', type: 'm3u', url: 'https://tv.example/a.m3u' },
  },
  {
    name: 'a name longer than the service takes',
    form: { type: 'm3u' as const, name: 'Liste '.repeat(20), url: 'https://tv.example/a.m3u' },
    request: {
      name: expect.stringMatching(/^(Liste ){13}Li$/),
      type: 'm3u',
      url: 'https://tv.example/a.m3u',
    },
  },
  { name: 'no scheme', form: { url: 'tv.example' }, request: null },
  { name: 'no scheme, but a port', form: { url: 'tv.example:8080/a.m3u' }, request: null },
  { name: 'nothing', form: {}, request: null },
])('what is sent for $name', ({ form, request }) => {
  expect(playlistRequest({ ...EMPTY_FORM, ...form })).toEqual(request);
});

let shown: ReturnType<typeof usePlaylistAdding>;

/**
 * Hands the hook's latest result to the test with each render.
 */
function Adding() {
  shown = usePlaylistAdding();
  return null;
}

test.each([
  { late: 'an added list', answer: async () => ({ id: 'slow' }), isListed: true },
  { late: 'a refusal', answer: () => Promise.reject(new Error()), isListed: false },
])('$late that comes after its form was closed leaves the next one alone', async ({ answer, isListed }) => {
  const root = createRoot(document.createElement('div'));
  await act(async () => root.render(createElement(Adding)));
  const answers: ((answer: unknown) => void)[] = [];
  // Every request stays open until the test resolves it; `answers[0]` belongs to the slow address
  // and `answers[1]` to the right one.
  create.mockImplementation(() => new Promise((resolve) => answers.push(resolve)));
  const add = async (url: string) => {
    await act(async () => shown.form.change({ type: 'm3u', url }));
    await act(async () => shown.form.submit());
    expect(create).toHaveBeenLastCalledWith(expect.objectContaining({ url }));
  };
  // Gives the query an entry that isn't invalidated, whatever the case before has left.
  queryClient.setQueryData(keys.playlists, []);
  await act(async () => shown.open());
  await add('http://slow.example');
  await act(async () => shown.close());
  await act(async () => shown.open());
  // The closed form's request is still open, yet the new form isn't busy and has kept only its
  // type.
  expect(shown.form).toMatchObject({ isBusy: false, form: { ...EMPTY_FORM, type: 'm3u' } });
  await add('http://right.example');
  // Resolving with a promise takes over its outcome, so the same line can also deliver the
  // refusal.
  await act(async () => answers[0]!(answer()));
  expect(shown).toMatchObject({ isAdding: true, form: { isBusy: true, errorKey: null } });
  // The late list has to appear among the others, though nothing opens it; a refusal changes
  // nothing there.
  expect(queryClient.getQueryState(keys.playlists)!.isInvalidated).toBe(isListed);
  expect(showAddedPlaylist).not.toHaveBeenCalled();
  await act(async () => answers[1]!({ id: 'right' }));
  expect(showAddedPlaylist).toHaveBeenCalledExactlyOnceWith('right');
  expect(shown.isAdding).toBe(false);
  // Both cases share this mock, and the next one expects it not to have been called.
  showAddedPlaylist.mockClear();
  await act(async () => root.unmount());
});
