/*
 * Checks that the passing of time in the player doesn't redraw the dock, even with a very long
 * channel list. The query cache is filled by hand, a player runs on a test engine, and a Profiler
 * around the dock counts its drawings. Progress events must leave that count at zero, and a change
 * of channel must raise it.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { act, Profiler } from 'react';
import { createRoot } from 'react-dom/client';
import { afterEach, expect, test, vi } from 'vitest';
import { keys } from '@/app/queryKeys';
import { renewRing, step } from '@/playback/loading';
import { createPlayer, endPlayer } from '@/playback/player';
import { handleStreamEvent } from '@/playback/streamEvents';
import { channel, live, testEngine } from '@/playback/testPlayback';
import { ShownPlayer } from '@/playback/usePlaying';

vi.mock('@react-navigation/native', () => ({
  createNavigationContainerRef: () => ({}),
  useFocusEffect: () => {},
}));
vi.mock('react-native-safe-area-context', () => ({ useSafeAreaInsets: () => ({ bottom: 0 }) }));
vi.mock('@/data/live/guideWindow', () => ({ useGuideWindow: () => () => {} }));
vi.mock('@/data/guide/epgNow', () => ({ useNowNext: () => null, ensureWindow: () => {} }));
const { queryClient } = await import('@/app/queryClient');
const { Dock } = await import('./Dock');

// Tells React that updates run inside act; without it React warns at each of them.
Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: true });
afterEach(() => vi.useRealTimers());

const channels = Array.from({ length: 50_000 }, (_, i) => channel(i));

test('the place in what plays draws nothing below the picture', async () => {
  vi.useFakeTimers();
  queryClient.setQueryData(keys.phoneList('p'), { playlistId: 'p', version: '1', categories: [], channels });
  queryClient.setQueryData(keys.follows, []);
  queryClient.setQueryData(keys.preferences, {});
  // The player begins with one channel and gets the full ring only through renewRing, after the
  // first drawing.
  const request = { ...live, channels: channels.slice(0, 1) };
  const player = createPlayer(request, { reportMs: 15_000, remembersChannels: false }, testEngine);
  const draw = vi.fn();
  const place = document.createElement('div');
  const root = createRoot(place);
  await act(async () =>
    root.render(
      <QueryClientProvider client={queryClient}>
        <ShownPlayer value={player}>
          <Profiler id="dock" onRender={draw}>
            <Dock />
          </Profiler>
        </ShownPlayer>
      </QueryClientProvider>,
    ),
  );
  await act(async () => renewRing(player, channels));
  // Proves that the list is really there. An empty dock would pass the check for no drawings too.
  expect(place.querySelectorAll('li').length).toBeGreaterThan(10);

  // Forgets the drawings of the setup, so that just those caused by the progress events are
  // counted.
  draw.mockClear();
  for (let second = 1; second <= 20; second++)
    await act(async () =>
      handleStreamEvent(player, { type: 'progress', positionSec: second, durationSec: 0 }),
    );
  // The position has reached 20, so the events did arrive, and the silence of the Profiler means
  // something.
  expect(player.progress.getState().positionSec).toBe(20);
  expect(draw).not.toHaveBeenCalled();
  // The opposite case: stepping to the next channel has to be drawn, which shows that the Profiler
  // does notice changes.
  await act(async () => step(player, 1));
  expect(draw).toHaveBeenCalled();

  await act(async () => root.unmount());
  endPlayer(player);
});
