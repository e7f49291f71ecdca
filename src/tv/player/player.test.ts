/*
 * Runs the player from key, click and stream event to what the engine is told, with a test engine
 * and fake timers. `open` starts a request as the shell would, `tell` plays the part of the
 * stream, and `press` and `hold` that of the remote. The tests then read the engine's calls and
 * the stores. Player and stores are shared by all tests, so each one has to be closed before the
 * next begins.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import type { FailureReason } from '@/native/video/failure';
import type { VideoEvent } from '@/native/video/types';
import type { PlaybackRequest } from '@/playback/request';
import { api, channel, film, live, series, testEngine } from '@/playback/testPlayback';

// The player's API becomes the module that this test imports too, so `progress` and `scrobble`
// below are the very mocks that the player calls.
vi.mock('@/api/api', () => import('@/playback/testPlayback'));

const { progress } = api.userSync;
const { scrobble } = api.integrations.trakt;
const { startPlayback, useTvShell } = await import('@/tv/shell/shell');
const { clickBeside, clickControl } = await import('./clicks');
const { favoriteTarget } = await import('./favorite');
const { handleChannelKey, handleKey, handlePlayerBack } = await import('./keys');
const { chooseProgramme, watchChannel } = await import('./panel/panelActions');
const osd = await import('./osdStore');
const { playing, useOsd } = osd;
const { closePlayer, openPlayer, setInFront } = await import('./playing');
const { handleStreamEvent } = await import('@/playback/streamEvents');

const engine = testEngine();

/**
 * Closes the player opened last. It does nothing until there is one, so that the clean-up can call
 * it after any test.
 */
let close = () => {};
function open(request: PlaybackRequest) {
  startPlayback(request);
  const opened = openPlayer(request, () => engine);
  close = () => closePlayer(opened);
}
const tell = (event: VideoEvent) => handleStreamEvent(osd.player, event);
const begin = () => tell({ type: 'buffering', isBuffering: false });
const fail = (reason: FailureReason = 'broken') => tell({ type: 'failed', reason });
const at = (positionSec: number, durationSec: number) => tell({ type: 'progress', positionSec, durationSec });
const press = (...keys: string[]) => {
  for (const type of keys) handleKey({ type } as Parameters<typeof handleKey>[0]);
};
/**
 * Action 0 is the key going down and 1 its release. The time between them is what the player sees
 * as the length of the hold.
 */
const hold = (key: 'longLeft' | 'longRight', ms: number) => {
  handleKey({ type: key, eventKeyAction: 0 });
  vi.advanceTimersByTime(ms);
  handleKey({ type: key, eventKeyAction: 1 });
};
/**
 * The address loaded last, or undefined if nothing was loaded since the mock was cleared. An
 * unchanged address alone doesn't show that no load took place, which is why some tests clear
 * first.
 */
const loaded = () => vi.mocked(engine.load).mock.lastCall?.[0].url;

// The fixed clock decides which programmes are over: at 20:00 the quiz below, which ended at
// 18:45:10, can only be replayed.
beforeEach(() => vi.useFakeTimers({ now: Date.parse('2026-12-22T20:00:00Z') }));
// The player closes while the fake timers are still in place, and the mocks are cleared last, so
// that calls made by closing don't count in the next test.
afterEach(() => {
  close();
  useTvShell.setState({ playback: null });
  vi.useRealTimers();
  vi.clearAllMocks();
});

// `down` comes in the same instant as `up` and is dropped. 220 ms later a key counts again, and
// `channelUp` takes back what `up` did.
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

// The wait is 1500 ms from the last digit: after 1400 the old channel still plays, 100 later it is
// 12. No channel has the number 7, so only the typed digit goes away.
test('a number is taken when no digit follows, and one that no channel has changes nothing', () => {
  open(live);
  press('1', '2');
  vi.advanceTimersByTime(1400);
  expect(loaded()).toBe('tv:1');
  vi.advanceTimersByTime(100);
  expect(loaded()).toBe('tv:12');
  press('7');
  vi.advanceTimersByTime(1500);
  expect([loaded(), useOsd.getState().digits]).toEqual(['tv:12', '']);
});

// The panel stays 2600 ms after a choice. `down` at 2000 starts that time again, so it is still
// open 2500 later and gone after another 100. The load mock is cleared before the last choice to
// show that the channel already playing isn't loaded anew.
test('the panel leaves a while after a channel was chosen, and at once for the one that plays', () => {
  open(live);
  press('select');
  watchChannel(live.channels, 2, 'News');
  expect([loaded(), playing().ringLabel]).toEqual(['tv:3', 'News']);
  vi.advanceTimersByTime(2600);
  expect(useOsd.getState().zone).toBe('video');
  press('select');
  watchChannel(live.channels, 1);
  vi.advanceTimersByTime(2000);
  press('down'); // the user looks further
  vi.advanceTimersByTime(2500);
  expect(useOsd.getState().zone).toBe('panel');
  vi.advanceTimersByTime(100);
  expect(useOsd.getState().zone).toBe('video');
  press('select');
  vi.mocked(engine.load).mockClear();
  watchChannel(live.channels, 1);
  expect([loaded(), useOsd.getState().zone]).toEqual([undefined, 'video']);
});

// Typing a number isn't a choice made in the panel, so the time to leave never starts, and 8000 ms
// are well beyond it.
test('digits and their info don’t close the panel', () => {
  open(live);
  press('select', '3');
  vi.advanceTimersByTime(8000);
  expect([loaded(), useOsd.getState().zone]).toEqual(['tv:3', 'panel']);
});

describe('a replay', () => {
  const ended = {
    channelExtId: '9',
    title: 'Quiz',
    start: '2026-12-22T18:00:00Z',
    stop: '2026-12-22T18:45:10Z',
  };
  // From another playlist than the ring's channels, so that a mix-up of the two would show in the
  // address and in the star.
  const replayed = { ...channel(9), playlistId: 'q', tvArchive: true };
  // The address of a replay is found asynchronously. Advancing by 0 lets the pending promises
  // finish without moving the clock.
  const start = async () => {
    open(live);
    press('select');
    chooseProgramme(replayed, { ...ended, description: null }, vi.fn());
    await vi.advanceTimersByTimeAsync(0);
  };

  // From 18:00:00 to 18:45:10 are 45 minutes and 10 seconds, which become 46 so that the end isn't
  // cut off. The first failure moves on to the second address without showing a problem, and only
  // the second failure shows one.
  test('takes whole minutes, and its second address when the first one fails', async () => {
    await start();
    expect(loaded()).toContain('username=q&password=key&stream=9&start=2026-12-22%3A18-00&duration=46');
    fail();
    expect(loaded()).toBe('http://tv/timeshift/q/key/46/2026-12-22:18-00/9.m3u8');
    expect(playing().problem).toBeNull();
    fail();
    expect(playing().problem).toBe('failed');
  });

  // The 3 isn't taken as a channel number during a replay. The first Back keeps the replay, the
  // second returns to the channel behind it, and two more leave the player.
  test('can be paused and left, and its star is for its own channel', async () => {
    await start();
    begin();
    expect(favoriteTarget(playing())?.entityRef).toBe('q:9');
    press('playPause', '3');
    expect([playing().isPaused, useOsd.getState().digits]).toEqual([true, '']);
    handlePlayerBack();
    expect(playing().replay).not.toBeNull();
    handlePlayerBack();
    expect([loaded(), playing().replay]).toEqual(['tv:1', null]);
    handlePlayerBack();
    handlePlayerBack();
    expect(useTvShell.getState().playback).toBeNull();
  });

  test('gives way to the channel at its end, and an open menu goes with it', async () => {
    await start();
    handleChannelKey('blue');
    tell({ type: 'ended' });
    expect([loaded(), useOsd.getState().menu, useOsd.getState().zone]).toEqual(['tv:1', null, 'video']);
  });

  // Back closes the panel while the address is still being looked up. When it arrives the zone is
  // no longer 'panel', and the replay is dropped.
  test('doesn’t begin any more when the user has closed the panel', async () => {
    open(live);
    press('select');
    chooseProgramme({ ...replayed, playlistId: 'slow' }, { ...ended, description: null }, vi.fn());
    handlePlayerBack();
    await vi.advanceTimersByTimeAsync(0);
    expect(loaded()).toBe('tv:1');
  });
});

// The position 65.7 of 600.4 goes to the service as 65 of 600. Scrobbles are cleared first so that
// only the one of the pause is counted.
test('a pause tells where the viewer is: whole seconds for the service, exact ones for Trakt', () => {
  open(film);
  at(65.7, 600.4);
  scrobble.mockClear();
  press('playPause');
  expect(engine.pause).toHaveBeenCalled();
  expect(progress.mock.lastCall![0].items).toEqual([
    expect.objectContaining({ canonicalRef: 'tmdb:7', positionSec: 65, durationSec: 600 }),
  ]);
  expect(scrobble.mock.calls).toEqual([
    [expect.objectContaining({ action: 'pause', positionSec: 65.7, durationSec: 600.4 })],
  ]);
});

// A film comes back paused with its controls shown, while a live channel is stopped and loaded
// afresh on return.
test('nothing plays on while the app is away', () => {
  open(film);
  at(65, 600);
  setInFront(false);
  setInFront(true);
  expect([playing().isPaused, useOsd.getState().zone]).toEqual([true, 'transport']);
  expect(progress).toHaveBeenCalled();
  close();
  open(live);
  setInFront(false);
  expect(engine.stop).toHaveBeenCalled();
  vi.mocked(engine.load).mockClear();
  setInFront(true);
  expect(loaded()).toBe('tv:1');
});

// The mark stands at 110 when the button is clicked. The one seek goes to 110 as well, 10 seconds
// on from the position of 100: counted from the mark it would have been 120.
test('a click on a button leaves the seek bar, and one beside closes the controls, never the player', () => {
  open(film);
  at(100, 3600);
  press('down', 'up', 'right');
  clickControl({ zone: 'transport', transport: 'seekfwd' });
  expect(vi.mocked(engine.seek).mock.calls).toEqual([[110]]);
  expect(useOsd.getState()).toMatchObject({ zone: 'transport', transport: 'seekfwd', scrubSec: null });
  const isShown = [1, 2, 3].map(() => {
    clickBeside();
    return useOsd.getState().isOsdVisible;
  });
  expect(isShown).toEqual([false, true, false]);
  expect([playing().isPaused, useTvShell.getState().playback]).toEqual([false, film]);
});

test('a click cancels the next episode, and opens the panel over a channel that has just begun', () => {
  open(series);
  tell({ type: 'ended' });
  clickBeside();
  expect(useOsd.getState()).toMatchObject({ countdown: null, zone: 'transport' });
  close();
  open(live);
  clickBeside();
  expect(useOsd.getState().zone).toBe('panel');
  clickBeside();
  expect(useOsd.getState().zone).toBe('video');
});

// Two seconds of holding take the mark from 100 to 320, yet the engine gets a single seek, on
// release.
test('a held key runs along the film and goes there when it is let go', () => {
  open(film);
  at(100, 3600);
  hold('longRight', 2000);
  expect(vi.mocked(engine.seek).mock.calls).toEqual([[320]]);
  expect(useOsd.getState().zone).toBe('transport');
});

// Both players share one engine mock, so the single call shows that closing didn't seek. It goes
// to 110, one plain step from 100, so the new hold starts from the beginning.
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

// The release comes after the end and must not seek back into the finished episode. One of the
// countdown's five seconds has passed by then, which leaves 4.
test('an episode that ends under a held key or an open menu still counts down', () => {
  open(series);
  at(590, 600);
  handleKey({ type: 'longLeft', eventKeyAction: 0 });
  tell({ type: 'ended' });
  vi.advanceTimersByTime(1000);
  handleKey({ type: 'longLeft', eventKeyAction: 1 });
  expect(engine.seek).not.toHaveBeenCalled();
  expect(useOsd.getState().countdown?.secondsLeft).toBe(4);
  handlePlayerBack();
  close();
  open(series);
  handleChannelKey('blue');
  tell({ type: 'ended' });
  expect(useOsd.getState()).toMatchObject({ zone: 'countdown', menu: null });
});

test('a menu opened over the seek bar drops the mark', () => {
  open(film);
  at(100, 3600);
  press('down', 'up', 'right');
  handleChannelKey('blue');
  handlePlayerBack();
  expect(useOsd.getState().scrubSec).toBeNull();
  vi.advanceTimersByTime(5000);
  expect(useOsd.getState().isOsdVisible).toBe(false);
});

// The steps are 10, 10, 10, 10 and then 30 seconds, as presses 300 ms apart count as one run.
test('presses on the bar only move the mark, in longer and longer steps, until OK', () => {
  open(film);
  at(100, 3600);
  press('down', 'up');
  const marks = [1, 2, 3, 4, 5].map(() => {
    press('right');
    vi.advanceTimersByTime(300);
    return useOsd.getState().scrubSec;
  });
  expect(marks).toEqual([110, 120, 130, 140, 170]);
  expect(engine.seek).not.toHaveBeenCalled();
  press('select');
  expect(engine.seek).toHaveBeenCalledWith(170);
});

// Choosing the channel that is on normally just closes the panel. With a problem it is loaded
// again, and as a fresh start, not a retry.
test('a channel that broke off comes when it is chosen again', () => {
  open(live);
  fail();
  press('select');
  watchChannel(live.channels, 0);
  expect(vi.mocked(engine.load).mock.lastCall).toEqual([{ url: 'tv:1', isLive: true, isRetry: false }]);
  expect(playing().problem).toBeNull();
});

// Ten seconds are twice the countdown, so the next episode would have been loaded had it gone on.
test('any key ends the countdown to the next episode', () => {
  open(series);
  tell({ type: 'ended' });
  press('left');
  vi.advanceTimersByTime(10_000);
  expect([loaded(), useOsd.getState().zone]).toEqual(['tv:e1', 'transport']);
});

// Starts at the second of three episodes. An end stores the full 600 seconds although the last
// known position was 10, and the next episode comes after exactly 5000 ms.
test('an episode counts down to the next, and the last one leaves', () => {
  open({ ...series, queueIndex: 1 });
  at(10, 600);
  tell({ type: 'ended' });
  expect(progress.mock.lastCall![0].items).toEqual([expect.objectContaining({ positionSec: 600 })]);
  vi.advanceTimersByTime(4999);
  expect(loaded()).toBe('tv:e2');
  vi.advanceTimersByTime(1);
  expect(loaded()).toBe('tv:e3');
  tell({ type: 'ended' });
  expect(useTvShell.getState().playback).toBeNull(); // it was the last
});

// `backs` includes the press that leaves, so the player must still be there after one fewer. A
// stream that hasn't begun is left at once.
test.each([
  { name: 'what hasn’t begun yet', request: live, keys: [], backs: 1, hasBegun: false },
  { name: 'a live channel', request: live, keys: [], backs: 2 },
  { name: 'a film on its controls', request: film, keys: [], backs: 2 },
  { name: 'a film on the seek bar', request: film, keys: ['down', 'up'], backs: 3 },
  { name: 'an open menu', request: film, keys: ['down', 'right', 'right', 'select'], backs: 3 },
])('Back leaves $name in $backs steps', ({ request, keys, backs, hasBegun = true }) => {
  open(request);
  if (hasBegun) begin();
  if (request.type === 'vod') at(1, 600);
  press(...keys);
  for (let i = 1; i < backs; i++) handlePlayerBack();
  expect(useTvShell.getState().playback).toBe(request);
  handlePlayerBack();
  expect(useTvShell.getState().playback).toBeNull();
});

// 'de' is selected at index 1, so one `up` reaches 'en' at 0. Rewind goes from 100 to 90, and
// neither that nor the pause closes the menu.
test('another language is chosen from its menu, behind which the film can be turned back and paused', () => {
  const tracks = ['en', 'de'].map((language, index) => ({ index, language, title: null }));
  open(film);
  tell({ type: 'audio', tracks, selected: 1 });
  at(100, 3600);
  press('down', 'select', 'rewind', 'pause');
  expect(vi.mocked(engine.seek).mock.calls).toEqual([[90]]);
  expect([playing().isPaused, useOsd.getState().zone]).toEqual([true, 'menu']);
  press('up', 'select');
  expect(vi.mocked(engine.selectAudio).mock.calls).toEqual([[0]]);
  expect(playing().audio.selected).toBe(0);
});

// The first OK only resumes. The panel needs a second one.
test('a channel that a headset has paused plays on with OK', () => {
  open(live);
  tell({ type: 'paused', isPaused: true });
  press('select');
  expect(engine.play).toHaveBeenCalled();
  press('select');
  expect(useOsd.getState().zone).toBe('panel');
});
