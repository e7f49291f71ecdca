/*
 * Runs useLiveFixture in a real React root against a mocked scores call and a mocked socket, under
 * a faked clock. A small component stores what the hook returns, while the tests move time, page
 * visibility and socket events by hand. The live engine and its patches belong to the module and
 * not to a mount, so what the first test leaves running must run out before the second can count
 * calls.
 */
import { act } from 'react';
import { createRoot } from 'react-dom/client';
import { expect, test, vi } from 'vitest';
import type { FixtureCardDto } from '@/api/contracts/sports';

Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: true });

const live = vi.hoisted(() => vi.fn<() => Promise<FixtureCardDto[]>>());
vi.mock('@/api/api', () => ({ api: { sports: { live } } }));
// The socket is refused all along, until a test says otherwise.
const socket = vi.hoisted(() => ({ onReady: () => {} }));
vi.mock('@/api/ws', () => ({
  startWsClient: (handlers: typeof socket) => {
    Object.assign(socket, handlers);
    return () => {};
  },
  // With no link, the 45 s poll stays in charge while the app is active.
  isWsLinked: () => false,
  setSportsLiveWanted: () => {},
}));

vi.useFakeTimers();
const { queryClient } = await import('@/app/queryClient');
const { useLiveFixture } = await import('./liveFixtures');

const listed = { id: 'f', state: 'LIVE', minute: 88, scoreHome: 1, scoreAway: 0 } as FixtureCardDto;
let answer = listed;
let drawn: FixtureCardDto | null = null;

function Match() {
  drawn = useLiveFixture(answer);
  return null;
}

test('a match that ends while the app is in the background shows so within one poll of coming back', async () => {
  let visibility: DocumentVisibilityState = 'visible';
  vi.spyOn(document, 'visibilityState', 'get').mockImplementation(() => visibility);
  const show = (state: DocumentVisibilityState) =>
    act(async () => {
      visibility = state;
      document.dispatchEvent(new Event('visibilitychange'));
      await vi.advanceTimersByTimeAsync(0);
    });
  const list = queryClient
    .getQueryCache()
    .build(queryClient, { queryKey: ['list'], meta: { listsMatches: true } });
  live.mockResolvedValue([{ ...listed, minute: 89, scoreHome: 2 }]);
  const root = createRoot(document.createElement('div'));
  await act(async () => root.render(<Match />));
  await act(() => vi.advanceTimersByTimeAsync(0));
  expect(drawn).toMatchObject({ state: 'LIVE', minute: 89, scoreHome: 2 });

  await show('hidden');
  live.mockResolvedValue([]); // the live list no longer names it
  await act(() => vi.advanceTimersByTimeAsync(600_000));
  // Cleared just before the return, so that the next check sees only what coming back has caused.
  list.setState({ isInvalidated: false });
  await show('visible');
  expect(list.state.isInvalidated).toBe(true);
  answer = { ...listed, state: 'FT', minute: null, scoreHome: 3 }; // as the list now says
  await act(async () => root.render(<Match />));
  expect(drawn).toMatchObject({ state: 'FT', scoreHome: 3 });
  await act(async () => root.unmount());
});

test('a socket that opens while scores are on their way has them asked for once more', async () => {
  // Shadows the outer answer, which Match still reads; this one settles the scores call left
  // pending below.
  let answer = (_live: FixtureCardDto[]) => {};
  live.mockReset().mockResolvedValue([]);
  live.mockImplementationOnce(
    () =>
      new Promise((resolve) => {
        answer = resolve;
      }),
  );
  // Unmounting only sets a 10 s timer, and an engine still running would let the new mount go
  // without its first poll.
  await act(() => vi.advanceTimersByTimeAsync(60_000)); // the engine of the last test ends
  const root = createRoot(document.createElement('div'));
  await act(async () => root.render(<Match />));
  socket.onReady();
  // The request from onReady waits for the pending call to settle instead of running beside it.
  expect(live).toHaveBeenCalledTimes(1);
  await act(async () => answer([]));
  expect(live).toHaveBeenCalledTimes(2);
  await act(async () => root.unmount());
});
