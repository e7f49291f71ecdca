import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import type { ChannelDto } from '@/api/contracts/catalog';
import type { FailureReason } from '@/native/video/failure';
import type { VideoEngine } from '@/native/video/types';
import type { TvPlaybackRequest } from '@/playback/request';

const { ACCOUNT } = vi.hoisted(() => ({
  ACCOUNT: { kind: 'xtream' as const, base: 'http://tv', containerExtLive: 'ts' },
}));
const api = vi.hoisted(() => ({
  progress: vi.fn((_: { items: object[] }) => Promise.resolve()),
  scrobble: vi.fn((_: object) => Promise.resolve()),
  streamAccess: vi.fn((playlistId: string) =>
    Promise.resolve({ ...ACCOUNT, playlistId, username: playlistId, password: 'key' }),
  ),
}));
vi.mock('@/api/api', () => ({
  api: {
    userSync: { progress: api.progress, follows: {}, reminders: {} },
    integrations: { trakt: { scrobble: api.scrobble } },
    playlists: { streamAccess: api.streamAccess },
  },
}));
const keepPlace = vi.hoisted(() => vi.fn((_: { positionSec: number }) => Promise.resolve()));
vi.mock('@/data/keptPlaces', async (original) => ({ ...(await original<object>()), keepPlace }));

const { queryClient } = await import('@/app/queryClient');
const { startPlayback, useTvShell } = await import('@/tv/shell/shell');
const { favoriteTarget } = await import('./favorite');
const { handleChannelKey, handleKey, handlePlayerBack } = await import('./keys');
const { chooseProgramme, watchChannel } = await import('./panel/panelActions');
const { usePlayer, useProgress } = await import('./playerStore');
const { openPlayer, setInFront, stepQueue } = await import('./playing');
const { handleStreamEvent, setTrackWishes } = await import('./streamEvents');

const engine = {
  load: vi.fn(),
  stop: vi.fn(),
  play: vi.fn(),
  pause: vi.fn(),
  seek: vi.fn(),
  selectAudio: vi.fn(),
  selectText: vi.fn(),
} as unknown as VideoEngine;

const channel = (number: number) =>
  ({
    id: `${number}`,
    playlistId: 'p',
    extId: `${number}`,
    name: `C${number}`,
    number,
    streamUrl: `tv:${number}`,
  }) as ChannelDto;
const live: TvPlaybackRequest = {
  type: 'live',
  streamAccess: { playlistId: 'p', kind: 'direct', containerExtLive: 'ts' },
  channels: [1, 2, 3, 12].map(channel),
  index: 0,
};
const film: TvPlaybackRequest = { type: 'vod', title: 'Film', url: 'tv:film', canonicalRef: 'tmdb:7' };
const episode = (number: number) => ({
  title: `Series · S1 · E${number}`,
  url: `tv:e${number}`,
  canonicalRef: `tmdbep:7:1:${number}`,
});
const series: TvPlaybackRequest = {
  type: 'vod',
  ...episode(1),
  queue: [episode(1), episode(2)],
  queueIndex: 0,
};

let close = () => {};
function open(request: TvPlaybackRequest) {
  startPlayback(request);
  close = openPlayer(request, engine);
}
const fail = (reason: FailureReason = 'broken') => handleStreamEvent({ type: 'failed', reason });
const at = (positionSec: number, durationSec: number) =>
  handleStreamEvent({ type: 'progress', positionSec, durationSec });
const press = (...keys: string[]) => {
  for (const type of keys) handleKey({ type } as Parameters<typeof handleKey>[0]);
};
const hold = (key: 'longLeft' | 'longRight', ms: number) => {
  handleKey({ type: key, eventKeyAction: 0 });
  vi.advanceTimersByTime(ms);
  handleKey({ type: key, eventKeyAction: 1 });
};
const loaded = () => vi.mocked(engine.load).mock.lastCall?.[0].url;

beforeEach(() => vi.useFakeTimers({ now: Date.parse('2026-12-22T20:00:00Z') }));
afterEach(() => {
  close();
  useTvShell.setState({ playback: null });
  vi.useRealTimers();
  vi.clearAllMocks();
});

test('channels are a ring, and keys that come too fast are left out', () => {
  open(live);
  press('up');
  expect(loaded()).toBe('tv:12');
  press('down');
  expect(loaded()).toBe('tv:12');
  vi.advanceTimersByTime(220);
  handleChannelKey('channelUp');
  expect(loaded()).toBe('tv:1');
});

test('a number is taken when no digit follows, and one that no channel has changes nothing', () => {
  open(live);
  press('1', '2');
  vi.advanceTimersByTime(1400);
  expect(loaded()).toBe('tv:1');
  vi.advanceTimersByTime(100);
  expect(loaded()).toBe('tv:12');
  press('7');
  vi.advanceTimersByTime(1500);
  expect([loaded(), usePlayer.getState().digits]).toEqual(['tv:12', '']);
});

test('only a channel that stays on is remembered, and the home waits for that', async () => {
  const refresh = vi.spyOn(queryClient, 'invalidateQueries');
  open(live);
  vi.advanceTimersByTime(2900);
  press('down');
  vi.advanceTimersByTime(3000);
  expect(api.progress.mock.calls.map(([{ items }]) => items)).toEqual([
    [expect.objectContaining({ kind: 'live', canonicalRef: 'channel:p:2' })],
  ]);
  let arrive = () => {};
  api.progress.mockReturnValueOnce(new Promise<void>((resolve) => (arrive = resolve)));
  press('down');
  vi.advanceTimersByTime(3000);
  close();
  close = () => {};
  await vi.advanceTimersByTimeAsync(0);
  expect(refresh).not.toHaveBeenCalled();
  arrive();
  await vi.advanceTimersByTimeAsync(0);
  expect(refresh).toHaveBeenCalledWith({ queryKey: ['continue-watching'] });
});

test('the place in a film is saved again and again while it plays, and kept here in between', () => {
  open(film);
  for (const positionSec of [20, 40, 60]) {
    at(positionSec, 600);
    vi.advanceTimersByTime(20_000);
  }
  const saved = [20, 40, 60].map((positionSec) => [{ items: [{ positionSec }] }]);
  expect(api.progress.mock.calls).toMatchObject(saved);
  const kept = keepPlace.mock.calls.map(([{ positionSec }]) => positionSec);
  expect(kept).toEqual([20, 20, 20, 40, 40, 40, 60, 60, 60]);
});

test('each channel plays with the account of its own playlist', async () => {
  const other = { ...channel(5), playlistId: 'q', streamUrl: null };
  open(live);
  watchChannel([other], 0);
  expect(engine.stop).toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(0);
  expect(loaded()).toBe('http://tv/live/q/key/5.ts');
  // Its account comes too late for who has gone on.
  watchChannel([{ ...other, playlistId: 'r', id: 'r' }, channel(3)], 0);
  watchChannel([channel(3)], 0);
  await vi.advanceTimersByTimeAsync(0);
  expect(loaded()).toBe('tv:3');
});

test('the panel leaves a while after a channel was chosen, and at once for the one that plays', () => {
  open(live);
  press('select');
  watchChannel(live.channels, 2, 'News');
  expect([loaded(), usePlayer.getState().ringLabel]).toEqual(['tv:3', 'News']);
  vi.advanceTimersByTime(2600);
  expect(usePlayer.getState().zone).toBe('video');
  press('select');
  watchChannel(live.channels, 1);
  vi.advanceTimersByTime(2000);
  press('down'); // the user looks further
  vi.advanceTimersByTime(2500);
  expect(usePlayer.getState().zone).toBe('panel');
  vi.advanceTimersByTime(100);
  expect(usePlayer.getState().zone).toBe('video');
  press('select');
  vi.mocked(engine.load).mockClear();
  watchChannel(live.channels, 1);
  expect([loaded(), usePlayer.getState().zone]).toEqual([undefined, 'video']);
});

test('digits and their info don’t close the panel', () => {
  open(live);
  press('select', '3');
  vi.advanceTimersByTime(8000);
  expect([loaded(), usePlayer.getState().zone]).toEqual(['tv:3', 'panel']);
});

describe('a replay', () => {
  const ended = {
    channelExtId: '9',
    title: 'Quiz',
    start: '2026-12-22T18:00:00Z',
    stop: '2026-12-22T18:45:10Z',
  };
  const replayed = { ...channel(9), playlistId: 'q', tvArchive: true };
  const start = async () => {
    open(live);
    press('select');
    chooseProgramme(replayed, { ...ended, description: null }, vi.fn());
    await vi.advanceTimersByTimeAsync(0);
  };

  test('takes whole minutes, and its second address when the first one fails', async () => {
    await start();
    expect(loaded()).toContain('username=q&password=key&stream=9&start=2026-12-22%3A18-00&duration=46');
    fail();
    expect(loaded()).toBe('http://tv/timeshift/q/key/46/2026-12-22:18-00/9.m3u8');
    expect(usePlayer.getState().errorKey).toBeNull();
    fail();
    expect(usePlayer.getState().errorKey).toBe('player.errorGeneric');
  });

  test('can be paused and left, and its star is for its own channel', async () => {
    await start();
    expect(favoriteTarget(usePlayer.getState())?.entityRef).toBe('q:9');
    press('playPause', '3');
    expect([usePlayer.getState().isPaused, usePlayer.getState().digits]).toEqual([true, '']);
    handlePlayerBack();
    expect(usePlayer.getState().replay).not.toBeNull();
    handlePlayerBack();
    expect([loaded(), usePlayer.getState().replay]).toEqual(['tv:1', null]);
    handlePlayerBack();
    handlePlayerBack();
    expect(useTvShell.getState().playback).toBeNull();
  });

  test('gives way to the channel at its end, and an open menu goes with it', async () => {
    await start();
    handleChannelKey('blue');
    handleStreamEvent({ type: 'ended' });
    expect([loaded(), usePlayer.getState().menu, usePlayer.getState().zone]).toEqual(['tv:1', null, 'video']);
  });

  test('doesn’t begin any more when the user has closed the panel', async () => {
    open(live);
    press('select');
    chooseProgramme({ ...replayed, playlistId: 'slow' }, { ...ended, description: null }, vi.fn());
    handlePlayerBack();
    await vi.advanceTimersByTimeAsync(0);
    expect(loaded()).toBe('tv:1');
  });
});

test('a pause tells where the viewer is: whole seconds for the service, exact ones for Trakt', () => {
  open(film);
  at(65.7, 600.4);
  api.scrobble.mockClear();
  press('playPause');
  expect(engine.pause).toHaveBeenCalled();
  expect(api.progress.mock.lastCall![0].items).toEqual([
    expect.objectContaining({ canonicalRef: 'tmdb:7', positionSec: 65, durationSec: 600 }),
  ]);
  expect(api.scrobble.mock.calls).toEqual([
    [expect.objectContaining({ action: 'pause', positionSec: 65.7, durationSec: 600.4 })],
  ]);
});

test('a film that was left standing doesn’t take back who went on with it elsewhere', () => {
  open(film);
  at(65, 600);
  press('playPause');
  const paused = api.progress.mock.lastCall;
  vi.advanceTimersByTime(3_600_000);
  close();
  expect(api.progress.mock.calls).toEqual([paused, paused]);
});

test('nothing plays on while the app is away', () => {
  open(film);
  at(65, 600);
  setInFront(false);
  setInFront(true);
  expect(usePlayer.getState()).toMatchObject({ isPaused: true, zone: 'transport' });
  expect(api.progress).toHaveBeenCalled();
  close();
  open(live);
  setInFront(false);
  expect(engine.stop).toHaveBeenCalled();
  vi.mocked(engine.load).mockClear();
  setInFront(true);
  expect(loaded()).toBe('tv:1');
});

test('a held key runs along the film and goes there when it is let go', () => {
  open(film);
  at(100, 3600);
  hold('longRight', 2000);
  expect(vi.mocked(engine.seek).mock.calls).toEqual([[320]]);
  expect(usePlayer.getState().zone).toBe('transport');
});

test('a player that closes under a held key leaves nothing to the next one', () => {
  open(film);
  at(100, 3600);
  handleKey({ type: 'longRight', eventKeyAction: 0 });
  close();
  open(film);
  at(100, 3600);
  hold('longRight', 0);
  expect(vi.mocked(engine.seek).mock.calls).toEqual([[110]]);
});

test('an episode that ends under a held key or an open menu still counts down', () => {
  open(series);
  at(590, 600);
  handleKey({ type: 'longLeft', eventKeyAction: 0 });
  handleStreamEvent({ type: 'ended' });
  vi.advanceTimersByTime(1000);
  handleKey({ type: 'longLeft', eventKeyAction: 1 });
  expect(engine.seek).not.toHaveBeenCalled();
  expect(usePlayer.getState().countdown?.secondsLeft).toBe(4);
  handlePlayerBack();
  close();
  open(series);
  handleChannelKey('blue');
  handleStreamEvent({ type: 'ended' });
  expect(usePlayer.getState()).toMatchObject({ zone: 'countdown', menu: null });
});

test('a menu opened over the seek bar drops the mark', () => {
  open(film);
  at(100, 3600);
  press('down', 'up', 'right');
  handleChannelKey('blue');
  handlePlayerBack();
  expect(useProgress.getState().scrubSec).toBeNull();
  vi.advanceTimersByTime(5000);
  expect(usePlayer.getState().isOsdVisible).toBe(false);
});

test('presses on the bar only move the mark, in longer and longer steps, until OK', () => {
  open(film);
  at(100, 3600);
  press('down', 'up');
  const marks = [1, 2, 3, 4, 5].map(() => {
    press('right');
    vi.advanceTimersByTime(300);
    return useProgress.getState().scrubSec;
  });
  expect(marks).toEqual([110, 120, 130, 140, 170]);
  expect(engine.seek).not.toHaveBeenCalled();
  press('select');
  expect(engine.seek).toHaveBeenCalledWith(170);
});

test('a channel that broke off is tried behind the message, further and further apart, until it plays', () => {
  open(live);
  const load = vi.mocked(engine.load).mockClear();
  for (const afterMs of [10_000, 30_000, 60_000, 60_000]) {
    fail();
    vi.advanceTimersByTime(afterMs - 1);
    expect(load).not.toHaveBeenCalled();
    vi.advanceTimersByTime(1);
    expect(load.mock.calls).toEqual([[{ url: 'tv:1', isLive: true, isRetry: true }]]);
    load.mockClear();
  }
  expect(usePlayer.getState().errorKey).toBe('player.errorGeneric');
  handleStreamEvent({ type: 'buffering', isBuffering: false });
  expect(usePlayer.getState().errorKey).toBeNull();
  fail();
  vi.advanceTimersByTime(10_000);
  expect(load).toHaveBeenCalledTimes(1);
});

test('a channel that broke off comes at once with the network, or when it is chosen again', () => {
  open(live);
  fail();
  const load = vi.mocked(engine.load).mockClear();
  window.dispatchEvent(new Event('online'));
  window.dispatchEvent(new Event('online'));
  expect(load).toHaveBeenCalledTimes(1);
  fail();
  press('select');
  watchChannel(live.channels, 0);
  expect(load.mock.lastCall).toEqual([{ url: 'tv:1', isLive: true, isRetry: false }]);
  expect(usePlayer.getState().errorKey).toBeNull();
  vi.advanceTimersByTime(60_000);
  expect(load).toHaveBeenCalledTimes(2);
});

test.each(['refused', 'replaced'] as const)('a channel that was %s waits for its viewer', (reason) => {
  open(live);
  fail(reason);
  const load = vi.mocked(engine.load).mockClear();
  vi.advanceTimersByTime(120_000);
  window.dispatchEvent(new Event('online'));
  expect(load).not.toHaveBeenCalled();
});

test('Play tries a film that has failed again, at its place', () => {
  open({ ...film, startPositionSec: 90 });
  fail();
  press('play');
  expect(vi.mocked(engine.load).mock.lastCall![0]).toMatchObject({ url: 'tv:film', startPositionSec: 90 });
  at(200, 600);
  fail();
  press('playPause');
  expect(vi.mocked(engine.load).mock.lastCall![0]).toMatchObject({ url: 'tv:film', startPositionSec: 200 });
  expect(usePlayer.getState()).toMatchObject({ errorKey: null, isPaused: false });
});

test('an episode keeps its place when one only passes it, and has none of the one before', () => {
  const saved = () => api.progress.mock.calls.flatMap(([{ items }]) => items);
  open({ ...series, queue: [1, 2, 3].map(episode) });
  at(590, 600);
  press('down'); // to the controls
  stepQueue(1);
  api.progress.mockClear();
  keepPlace.mockClear();
  vi.advanceTimersByTime(20_000);
  at(3, 600);
  vi.advanceTimersByTime(20_000);
  stepQueue(1);
  expect([saved(), keepPlace.mock.calls]).toEqual([[], []]);
  at(30, 600);
  stepQueue(-1);
  expect(saved()).toEqual([expect.objectContaining({ canonicalRef: 'tmdbep:7:1:3', positionSec: 30 })]);
});

test('any key ends the countdown to the next episode', () => {
  open(series);
  handleStreamEvent({ type: 'ended' });
  press('left');
  vi.advanceTimersByTime(10_000);
  expect([loaded(), usePlayer.getState().zone]).toEqual(['tv:e1', 'transport']);
});

test('an episode counts down to the next, and the last one leaves', () => {
  open(series);
  at(10, 600);
  handleStreamEvent({ type: 'ended' });
  expect(api.progress.mock.lastCall![0].items).toEqual([expect.objectContaining({ positionSec: 600 })]);
  vi.advanceTimersByTime(4999);
  expect(loaded()).toBe('tv:e1');
  vi.advanceTimersByTime(1);
  expect(loaded()).toBe('tv:e2');
  handleStreamEvent({ type: 'ended' });
  expect(useTvShell.getState().playback).toBeNull(); // it was the last
});

test.each([
  { name: 'a live channel', request: live, keys: [], backs: 2 },
  { name: 'a film on its controls', request: film, keys: [], backs: 2 },
  { name: 'a film on the seek bar', request: film, keys: ['down', 'up'], backs: 3 },
  { name: 'an open menu', request: film, keys: ['down', 'right', 'right', 'select'], backs: 3 },
])('Back leaves $name in $backs steps', ({ request, keys, backs }) => {
  open(request);
  if (request.type === 'vod') at(1, 600);
  press(...keys);
  for (let i = 1; i < backs; i++) handlePlayerBack();
  expect(useTvShell.getState().playback).toBe(request);
  handlePlayerBack();
  expect(useTvShell.getState().playback).toBeNull();
});

test('the preferred language is selected once, and the viewer’s own choice stays', () => {
  const tracks = ['en', 'de'].map((language, index) => ({ index, language, title: null }));
  const report = () =>
    handleStreamEvent({ type: 'audio', tracks, selected: usePlayer.getState().audio.selected ?? 0 });
  open(film);
  report();
  expect(engine.selectAudio).not.toHaveBeenCalled(); // nothing is known of the user yet
  setTrackWishes({ preferredAudioLang: 'de', preferredSubLang: 'off' });
  expect(vi.mocked(engine.selectAudio).mock.calls).toEqual([[1]]);
  press('down', 'select', 'up', 'select');
  report();
  expect(vi.mocked(engine.selectAudio).mock.calls).toEqual([[1], [0]]);
  expect(usePlayer.getState().audio.selected).toBe(0);
  setTrackWishes(null);
});
