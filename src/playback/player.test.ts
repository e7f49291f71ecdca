/*
 * Runs players against a test engine and a fake clock. Requests enter through createPlayer, stream
 * events through handleStreamEvent, and the viewer's actions through the functions of controls,
 * loading and tracks. What comes of them is read from the engine's calls, from the player's state,
 * and from the mocked calls that save places or scrobble. Players affect one another, since one
 * that starts takes the connection from another, so each must be made with open, which notes it to
 * be ended after the test.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import type { StreamAccess } from '@/api/contracts/playlists';
import type { FailureReason } from '@/native/video/failure';
import type { VideoEvent } from '@/native/video/types';
import type { Player } from './playerState';
import type { PlaybackRequest } from './request';
import { account, api, channel, film, live, series, testEngine } from './testPlayback';

// The code under test gets the same api object that this file imports, so the calls it makes can
// be inspected here.
vi.mock('@/api/api', () => import('./testPlayback'));
/**
 * sendPlace passes its place on to progress, so that saved() sees it as well, and its own calls
 * also show the owner. progress is declared further down, which works because it is looked up only
 * when sendPlace runs.
 */
const { keepPlace, sendPlace } = vi.hoisted(() => ({
  keepPlace: vi.fn((_: { positionSec: number }) => Promise.resolve()),
  sendPlace: vi.fn((place: object, _owner: string | null) => progress({ items: [place] })),
}));
// The other exports stay real; just the two functions that write a place are replaced.
vi.mock('@/data/keptPlaces', async (original) => ({
  ...(await original<object>()),
  keepPlace,
  sendPlace,
}));

const { progress } = api.userSync;
const { scrobble } = api.integrations.trakt;
const { streamAccess } = api.playlists;
const { queryClient } = await import('@/app/queryClient');
const { keys } = await import('@/app/queryKeys');
const { useAuthStore } = await import('@/app/session');
const { play, pause, seekBy, setInFront } = await import('./controls');
const { playItem, renewRing, retry, returnToLive, startReplay, step, tune } = await import('./loading');
const { createPlayer, endPlayer, listen } = await import('./player');
const { shownChannel, shownMissing } = await import('./playerState');
const { handleStreamEvent } = await import('./streamEvents');
const { chooseAudio, chooseText, setWishes } = await import('./tracks');

const opened: Player[] = [];
function open(request: PlaybackRequest): Player {
  // A report is due every 20 s, which is why many tests move the clock by 20_000.
  const player = createPlayer(request, { reportMs: 20_000, remembersChannels: true }, testEngine);
  opened.push(player);
  return player;
}
const tell = (player: Player, event: VideoEvent) => handleStreamEvent(player, event);
const fail = (player: Player, reason: FailureReason = 'broken') => tell(player, { type: 'failed', reason });
const at = (player: Player, positionSec: number, durationSec = 600) =>
  tell(player, { type: 'progress', positionSec, durationSec });
/**
 * The sources in the order they were loaded, the first start included: a length of 1 means that
 * nothing was loaded again.
 */
const loads = ({ engine }: Player) => vi.mocked(engine.load).mock.calls.map(([source]) => source);
const loaded = (player: Player) => loads(player).at(-1)?.url;
/**
 * One call can carry several places, so they are flattened into a single list.
 */
const saved = () => progress.mock.calls.flatMap(([{ items }]) => items);

beforeEach(() => vi.useFakeTimers({ now: Date.parse('2026-12-22T20:00:00Z') }));
afterEach(() => {
  // splice(0) empties the list while handing out its players, so none is ended twice. This comes
  // before the mocks are cleared, because ending a player can save a place and scrobble, and those
  // calls must not count in the next test.
  for (const player of opened.splice(0)) endPlayer(player);
  useAuthStore.setState({ session: null });
  vi.useRealTimers();
  vi.clearAllMocks();
});

describe('a channel', () => {
  test('that stays on is remembered, and the home waits for that', async () => {
    const refresh = vi.spyOn(queryClient, 'invalidateQueries');
    const player = open(live);
    // The first channel is left after 2.9 s and isn't saved, while the second has its full 3 s and
    // is.
    vi.advanceTimersByTime(2900);
    step(player, 1);
    vi.advanceTimersByTime(3000);
    expect(saved()).toEqual([expect.objectContaining({ kind: 'live', canonicalRef: 'channel:p:2' })]);
    let arrive = () => {};
    // Holds the answer to the save back, to show that the refresh of the home waits for it and not
    // merely for the end of the player.
    progress.mockReturnValueOnce(new Promise<void>((resolve) => (arrive = resolve)));
    step(player, 1);
    vi.advanceTimersByTime(3000);
    endPlayer(player);
    await vi.advanceTimersByTimeAsync(0);
    expect(refresh).not.toHaveBeenCalled();
    arrive();
    await vi.advanceTimersByTimeAsync(0);
    expect(refresh).toHaveBeenCalledWith({ queryKey: ['continue-watching'] });
  });

  test('plays with the account of its own playlist', async () => {
    const player = open(live);
    tune(player, [channel(5, 'q', null)], 0);
    expect(player.engine.stop).toHaveBeenCalled();
    // No time passes, but the promise for the account gets to settle. Until then the former
    // channel is already stopped and the new one has no address to load.
    await vi.advanceTimersByTimeAsync(0);
    expect(loaded(player)).toBe('http://tv/live/q/key/5.ts');
    // Its account comes too late for who has gone on.
    tune(player, [channel(5, 'r', null)], 0);
    tune(player, [channel(3)], 0);
    await vi.advanceTimersByTimeAsync(0);
    expect(loaded(player)).toBe('tv:3');
  });

  test('goes on when its list comes later, or comes without it', () => {
    const player = open({ ...live, channels: [channel(2)] });
    renewRing(player, live.channels);
    // A new list by itself must not load the channel that is on again.
    expect(loads(player)).toHaveLength(1);
    step(player, 1);
    expect(loaded(player)).toBe('tv:3');
    renewRing(player, [channel(7), channel(8)]);
    // The channel that plays is not in this list. It stays on all the same, with no third load,
    // and the next step lands on the second entry of the new list.
    expect([loads(player).length, player.state.getState().channel?.id]).toEqual([2, '3']);
    step(player, 1);
    expect(loaded(player)).toBe('tv:8');
  });

  test('that broke off is tried behind the message, further and further apart, until it plays', () => {
    const player = open(live);
    const { load } = player.engine;
    // The waits grow from 10 s over 30 s to 60 s and stay there. Each round checks the last
    // millisecond before the attempt and then the attempt itself, which leaves the message
    // standing.
    for (const afterMs of [10_000, 30_000, 60_000, 60_000]) {
      vi.mocked(load).mockClear();
      fail(player);
      vi.advanceTimersByTime(afterMs - 1);
      expect(load).not.toHaveBeenCalled();
      vi.advanceTimersByTime(1);
      expect(loads(player)).toEqual([{ url: 'tv:1', isLive: true, isRetry: true }]);
    }
    expect(player.state.getState().problem).toBe('failed');
    tell(player, { type: 'buffering', isBuffering: false });
    expect(player.state.getState().problem).toBeNull();
    fail(player);
    vi.advanceTimersByTime(10_000);
    // One load is left from the last round of the loop, as the mock was cleared at its start. The
    // other comes after 10 s and not 60 s, because a picture in between has set the waits back.
    expect(load).toHaveBeenCalledTimes(2);
  });

  test('that broke off comes at once with the network, or when its viewer asks', () => {
    const player = open(live);
    fail(player);
    window.dispatchEvent(new Event('online'));
    // The first event uses up the waiting attempt, so the second finds nothing to do: the start
    // and one retry make two loads.
    window.dispatchEvent(new Event('online'));
    expect(loads(player)).toHaveLength(2);
    fail(player);
    retry(player);
    expect(loads(player).at(-1)).toEqual({ url: 'tv:1', isLive: true, isRetry: false });
    expect(player.state.getState().problem).toBeNull();
    vi.advanceTimersByTime(60_000);
    // Asking by hand also cancels the attempt that was waiting. If its timer had stayed, a fourth
    // load would follow within the minute.
    expect(loads(player)).toHaveLength(3);
  });

  test('is tried at its second address too, and then at both again behind the message', async () => {
    const player = open({ ...live, channels: [channel(5, 'q', null)] });
    await vi.advanceTimersByTimeAsync(0);
    fail(player);
    // The first failure moves straight on to the m3u8 address, and no message shows as long as an
    // address is left to try.
    expect(player.state.getState().problem).toBeNull();
    window.dispatchEvent(new Event('online')); // nothing waits for it
    // A refusal at the second address doesn't make the failure final: the next round starts after
    // 10 s, again with ts. A channel that is refused at its sole address is not tried again by
    // itself, as a later test shows.
    fail(player, 'refused'); // some have no second one
    expect(player.state.getState().problem).toBe('failed');
    await vi.advanceTimersByTimeAsync(10_000);
    fail(player);
    const address = 'http://tv/live/q/key/5';
    expect(loads(player).map(({ url }) => url)).toEqual(
      ['ts', 'm3u8', 'ts', 'm3u8'].map((ext) => `${address}.${ext}`),
    );
    expect(loads(player).map(({ isRetry }) => isRetry)).toEqual([false, true, true, true]);
  });

  test('whose picture this device can’t show says so when its second address fails too, until it plays', async () => {
    const player = open({ ...live, channels: [channel(5, 'q', null), channel(6, 'q', null)] });
    // The problem and the missing picture side by side: the picture is to be named only together
    // with a problem.
    const told = () => {
      const state = player.state.getState();
      return [state.problem, shownMissing(state)?.picture ?? null];
    };
    const failWithoutPicture = () => {
      tell(player, { type: 'missing', missing: { picture: 'HEVC', sound: null } });
      fail(player);
    };
    await vi.advanceTimersByTimeAsync(0);
    failWithoutPicture();
    expect(told()).toEqual([null, null]);
    // This second failure reports no missing picture, yet HEVC is named, because what the first
    // address reported is kept for the whole round.
    fail(player);
    expect(told()).toEqual(['failed', 'HEVC']);
    await vi.advanceTimersByTimeAsync(10_000);
    expect([loads(player).length, ...told()]).toEqual([3, 'failed', 'HEVC']);
    failWithoutPicture();
    tell(player, { type: 'buffering', isBuffering: false });
    expect(told()).toEqual([null, null]);
    // The channel had played at its second address, so a single failure is enough for the message.
    // Having played has also made it forget the missing picture.
    fail(player);
    expect(told()).toEqual(['failed', null]);

    // The next channel fails at both addresses without any report of a missing picture. What was
    // noted for the one before must not be shown for it.
    retry(player);
    failWithoutPicture();
    step(player, 1);
    await vi.advanceTimersByTimeAsync(0);
    fail(player);
    fail(player);
    expect(told()).toEqual(['failed', null]);
  });

  test.each([
    { reason: 'refused' as const, problem: 'failed' },
    { reason: 'replaced' as const, problem: 'replaced' },
  ])('that was $reason waits for its viewer', ({ reason, problem }) => {
    const player = open(live);
    fail(player, reason);
    // Two minutes are longer than any of the waits, and the network event would set off an attempt
    // that waits. Neither loads anything, so the one load is still the start.
    vi.advanceTimersByTime(120_000);
    window.dispatchEvent(new Event('online'));
    expect([loads(player).length, player.state.getState().problem]).toEqual([1, problem]);
    play(player);
    expect(loads(player)).toHaveLength(2);
  });

  test('without an address says so, and the one before ends', async () => {
    const player = open(live);
    streamAccess.mockResolvedValueOnce({ playlistId: 'plain', kind: 'direct', containerExtLive: 'ts' });
    tune(player, [channel(4, 'plain', null)], 0);
    expect(player.engine.stop).toHaveBeenCalled();
    await vi.advanceTimersByTimeAsync(0);
    // Buffering has to end along with the message, or the player would seem to be waiting still.
    expect(player.state.getState()).toMatchObject({ problem: 'noAddress', isBuffering: false });
  });

  describe('whose account answers late', () => {
    const LATE = { ...live, channels: [channel(5, 'late', null)] };
    const address = (password: string, ext = 'ts') => `http://tv/live/late/${password}/5.${ext}`;
    let answer: (access: StreamAccess) => void;
    beforeEach(() => {
      // Without this, an account cached by an earlier test would answer at once. The held promise
      // serves just one request; later ones get the default answer, whose password is "key".
      queryClient.clear();
      streamAccess.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
    });
    // Puts an account with an outdated password in the cache, so that the player can start before
    // the answer arrives.
    const know = () => queryClient.setQueryData(keys.streamAccess('late'), account('late', 'old'));

    test('waits, says so after 15 s, and asks anew', async () => {
      const player = open(LATE);
      // One millisecond before the limit the player still counts as buffering, and one later it
      // has failed without a single load.
      await vi.advanceTimersByTimeAsync(14_999);
      expect(player.state.getState()).toMatchObject({ problem: null, isBuffering: true });
      await vi.advanceTimersByTimeAsync(1);
      expect(player.state.getState().problem).toBe('failed');
      expect(loads(player)).toEqual([]);
      await vi.advanceTimersByTimeAsync(10_000);
      expect(loaded(player)).toBe(address('key'));
    });

    test('stays paused if its viewer has paused it meanwhile', async () => {
      const player = open(LATE);
      pause(player);
      answer(account('late'));
      await vi.advanceTimersByTimeAsync(0);
      expect(loaded(player)).toBe(address('key'));
      // The first call comes from the viewer's pause. The second follows the late load, which
      // would otherwise start playing against their wish.
      expect(player.engine.pause).toHaveBeenCalledTimes(2);
    });

    test('is dropped with who has left', async () => {
      const player = open(LATE);
      setInFront(player, false);
      answer(account('late'));
      await vi.advanceTimersByTimeAsync(0);
      // The answer arrives, but a player that is no longer in front must not take the connection
      // with it.
      expect(loads(player)).toEqual([]);
    });

    test('plays with what is known, and with what is new before it has failed', async () => {
      know();
      const player = open(LATE);
      fail(player, 'refused');
      fail(player, 'refused');
      // Both addresses with the old password are refused, but there is no message yet, because the
      // answer still on its way may bring another password. When it does, the round starts over
      // with ts.
      expect([loaded(player), player.state.getState().problem]).toEqual([address('old', 'm3u8'), null]);
      answer(account('late', 'new'));
      await vi.advanceTimersByTimeAsync(0);
      expect([loaded(player), player.state.getState().problem]).toEqual([address('new'), null]);
    });

    // In both cases two loads remain, ts and m3u8. The same password offers nothing new to try, so
    // the held-back message appears; a new one is no reason to reload a channel that plays.
    test.each([
      { name: 'fails once nothing else can come', password: 'old', isOn: false, problem: 'failed' },
      { name: 'isn’t disturbed when it is on', password: 'new', isOn: true, problem: null },
    ])('$name', async ({ password, isOn, problem }) => {
      know();
      const player = open(LATE);
      fail(player, 'refused');
      if (isOn) tell(player, { type: 'buffering', isBuffering: false });
      else fail(player, 'refused');
      answer(account('late', password));
      await vi.advanceTimersByTimeAsync(0);
      expect([loads(player).length, player.state.getState().problem]).toEqual([2, problem]);
    });
  });
});

test('the place in a film is sent now and then while it plays, and kept here in between', () => {
  const player = open(film);
  for (const positionSec of [20, 40, 60]) {
    at(player, positionSec);
    vi.advanceTimersByTime(20_000);
  }
  expect(saved()).toMatchObject([20, 40, 60].map((positionSec) => ({ positionSec })));
  const kept = keepPlace.mock.calls.map(([{ positionSec }]) => positionSec);
  // In each 20 s the place is kept three times on the device and sent once.
  expect(kept).toEqual([20, 20, 20, 40, 40, 40, 60, 60, 60]);
});

test('a film that was left standing doesn’t take back who went on with it elsewhere', () => {
  const player = open(film);
  at(player, 65);
  pause(player);
  const paused = progress.mock.lastCall;
  vi.advanceTimersByTime(3_600_000);
  endPlayer(player);
  // No reports go out during the hour of standing. Ending sends the place once more, with the same
  // content as at the pause, so it can't pass for something newer.
  expect(progress.mock.calls).toEqual([paused, paused]);
});

test('what a headset pauses stands as if its viewer had done it', () => {
  const player = open(film);
  const heard = vi.fn();
  listen(player, heard);
  at(player, 65);
  // The progress before this has already scrobbled a start, which would blur the list below.
  scrobble.mockClear();
  tell(player, { type: 'paused', isPaused: true });
  expect(player.state.getState().isPaused).toBe(true);
  expect(saved()).toMatchObject([{ positionSec: 65 }]);
  tell(player, { type: 'paused', isPaused: false });
  expect(scrobble.mock.calls.map(([{ action }]) => action)).toEqual(['pause', 'start']);
  // Listeners hear of the pause alone, not of going on.
  expect(heard.mock.calls).toEqual([['paused']]);
});

test('a film that has failed goes on at its place: at its start while nothing has played', () => {
  const player = open({ ...film, startPositionSec: 90 });
  fail(player);
  play(player);
  at(player, 200);
  fail(player);
  play(player);
  // The first two loads use the requested 90 s, as no progress had come by the first failure.
  // After progress at 200 s that place counts.
  expect(loads(player).map(({ startPositionSec }) => startPositionSec)).toEqual([90, 90, 200]);
  expect(player.state.getState()).toMatchObject({ problem: null, isPaused: false });
});

test('a jump before anything has played starts at the place where the film goes on', () => {
  const player = open({ ...film, startPositionSec: 90 });
  seekBy(player, 10);
  // The jump is reckoned from the requested 90 s, as the position is still unknown: 90 + 10, not 0
  // + 10.
  expect(player.engine.seek).toHaveBeenCalledWith(100);
});

test('an episode keeps its place when one only passes it, and has none of the one before', () => {
  const player = open(series);
  at(player, 590);
  playItem(player, 1);
  progress.mockClear();
  keepPlace.mockClear();
  // Reports fall due here before the new episode has told any progress. They must not save the 590
  // s of the one before under its name.
  vi.advanceTimersByTime(20_000);
  at(player, 3);
  vi.advanceTimersByTime(20_000);
  playItem(player, 2);
  // The 3 s seen of the second episode count as passing by, so an older place of it isn't
  // overwritten.
  expect([saved(), keepPlace.mock.calls]).toEqual([[], []]);
  at(player, 30);
  playItem(player, 1);
  expect(saved()).toEqual([expect.objectContaining({ canonicalRef: 'tmdbep:7:1:3', positionSec: 30 })]);
});

test('one look into an episode from its page tells nobody, until it has gone on for half a minute or is over', () => {
  // Playback starts 9 s before the first number, so at 300 and at 530. In the first pair 330 is 30
  // s past the start. In the second 540 is just 10 s past it, but 90 % of the 600 s, which counts
  // as watched to the end.
  for (const [lookedAt, watchedAt] of [
    [309, 330],
    [539, 540],
  ] as const) {
    const player = open({ ...series, startPositionSec: lookedAt - 9 });
    tell(player, { type: 'ready', durationSec: 600 });
    // Time on the clock doesn't count as watching; what matters is how far the position has moved
    // from the start.
    vi.advanceTimersByTime(20_000); // the picture is late
    at(player, lookedAt);
    vi.advanceTimersByTime(20_000);
    tell(player, { type: 'paused', isPaused: true });
    expect([saved(), keepPlace.mock.calls, scrobble.mock.calls]).toEqual([[], [], []]);
    at(player, watchedAt);
    endPlayer(player);
    expect(saved()).toMatchObject([{ canonicalRef: 'tmdbep:7:1:1', positionSec: watchedAt }]);
    // The start that was held back is told late, so that the stop doesn't stand alone.
    expect(scrobble.mock.calls.map(([{ action }]) => action)).toEqual(['start', 'stop']);
    // The second pair runs in the same test, before afterEach could clear the calls.
    vi.clearAllMocks();
  }
});

test('the series of an episode may come while it plays, and leaves it as it is', async () => {
  // The found series names the same episode by another reference and puts it second in its queue.
  const found = { ...series, canonicalRef: 'item:s:1:1', queueIndex: 1 };
  const player = open({ ...film, canonicalRef: 'tmdbep:7:1:9', inSeries: Promise.resolve(found) });
  await vi.advanceTimersByTimeAsync(0);
  at(player, 65);
  pause(player);
  // Still one load, and the place is saved under the reference the film was opened with, not the
  // one from the series.
  expect([loads(player).length, saved()]).toMatchObject([1, [{ canonicalRef: 'tmdbep:7:1:9' }]]);
  playItem(player, 2);
  // The queue has been taken over from the series all the same, so index 2 is its third episode.
  expect(loaded(player)).toBe('tv:e3');
});

test('an episode that was watched to its end stops once', () => {
  const player = open(series);
  at(player, 590);
  tell(player, { type: 'ended' });
  playItem(player, 1);
  // The end saves the full 600 s, not the 590 s of the last progress. Leaving the episode
  // afterwards must not scrobble a second stop.
  expect(saved()[0]).toMatchObject({ canonicalRef: 'tmdbep:7:1:1', positionSec: 600 });
  expect(scrobble.mock.calls.map(([{ action }]) => action)).toEqual(['start', 'stop']);
});

test('a replay lies over its channel, and tries its second address', () => {
  const player = open(live);
  const replay = { channel: channel(9), programme: { title: 'Quiz' } as never };
  startReplay(player, { type: 'vod', title: 'Quiz', url: 'tv:a', fallbackUrl: 'tv:b', replay });
  fail(player);
  // A replay with a second address goes on there at once, as a channel does, and the message waits
  // until that fails too.
  expect([loaded(player), player.state.getState().problem]).toEqual(['tv:b', null]);
  fail(player);
  expect(player.state.getState().problem).toBe('failed');
  // Stands for subtitles that were picked for the replay. Back on the channel they would run
  // against the wrong picture, so they have to be gone.
  player.subtitles.setState({ fileName: 'quiz.srt', lines: [] });
  returnToLive(player);
  expect([loaded(player), player.state.getState().replay]).toEqual(['tv:1', null]);
  expect(player.subtitles.getState()).toMatchObject({ fileName: null, lines: null });
  // Opened directly, with no channel beneath it; the channel to show then comes from the replay
  // itself.
  const alone = open({ type: 'vod', title: 'Quiz', url: 'tv:a', replay });
  expect(shownChannel(alone.state.getState())?.name).toBe('C9');
});

describe('another player on the device', () => {
  test('takes the connection once the film has saved its place, where it goes on later', () => {
    const first = open(film);
    at(first, 65);
    // The check runs inside stop, so it proves the order: the place has been saved by the moment
    // the engine lets go. Looking afterwards would show merely that both had happened.
    vi.mocked(first.engine.stop).mockImplementationOnce(() =>
      expect(saved()).toMatchObject([{ positionSec: 65 }]),
    );
    const second = open(live);
    expect(first.engine.stop).toHaveBeenCalled();
    expect(first.state.getState().isPaused).toBe(true);
    // Taking the connection works both ways: the film goes on from its 65 s and stops the channel,
    // which loads a second time once it is in front again.
    play(first);
    expect(loads(first).at(-1)).toMatchObject({ url: 'tv:film', startPositionSec: 65 });
    expect(second.engine.stop).toHaveBeenCalled();
    setInFront(second, true);
    expect(loads(second)).toHaveLength(2);
  });

  test('isn’t disturbed by a channel that broke off before', () => {
    const first = open(live);
    fail(first);
    const second = open(film);
    vi.advanceTimersByTime(60_000);
    window.dispatchEvent(new Event('online'));
    // The failed channel had an attempt waiting. Opening another player ends that wait, for the
    // timer as well as for the network event.
    expect(loads(first)).toHaveLength(1);
    expect(second.engine.stop).not.toHaveBeenCalled();
  });
});

test('whose session ends keeps the last place in their own name, and Trakt hears nothing of it', () => {
  // A session without a userId, so the place belongs to the device, which the owner "device:d"
  // shows.
  useAuthStore.setState({ session: { userId: null, deviceId: 'd' } as never });
  const player = open(film);
  at(player, 65);
  useAuthStore.setState({ session: null, status: 'loading' });
  // The owner is passed along explicitly because the session is already gone when the place is
  // sent.
  expect(sendPlace.mock.calls).toEqual([[expect.objectContaining({ positionSec: 65 }), 'device:d']]);
  // There is a start but no stop, unlike when a player is ended in the usual way.
  expect(scrobble.mock.calls.map(([{ action }]) => action)).toEqual(['start']);
  expect(player.engine.close).toHaveBeenCalled();
  endPlayer(player); // the interface goes only now
  // Ending a player that the lost session has already closed must not send its place again.
  expect(sendPlace).toHaveBeenCalledTimes(1);
});

test('the preferred language is selected once, and the viewer’s own choice stays', () => {
  const tracks = ['en', 'de'].map((language, index) => ({ index, language, title: null }));
  const player = open(film);
  const report = () =>
    tell(player, { type: 'audio', tracks, selected: player.state.getState().audio.selected ?? 0 });
  report();
  // Until the wishes are set, the player leaves the stream's own choice alone.
  expect(player.engine.selectAudio).not.toHaveBeenCalled(); // nothing is known of the user yet
  setWishes(player, { preferredAudioLang: 'de', preferredSubLang: 'off' });
  chooseAudio(player, 0);
  report();
  // The 1 is the preferred "de", chosen when the wishes arrive, and the 0 is the viewer's choice.
  // The report after it adds no third call, so the preference doesn't win back the track.
  expect(vi.mocked(player.engine.selectAudio).mock.calls).toEqual([[1], [0]]);
  expect(player.state.getState().audio.selected).toBe(0);
});

test('a channel that comes back speaks as its viewer has chosen by hand, else as they prefer', () => {
  const player = open(live);
  // Breaks the channel off, waits for the first attempt and lets the stream report its tracks anew
  // with the first one selected. The picture at the end sets the waits back, so that 10 s are
  // enough each time.
  const comeBack = (...languages: string[]) => {
    fail(player);
    vi.advanceTimersByTime(10_000);
    const tracks = languages.map((language, index) => ({ index, language, title: null }));
    for (const type of ['text', 'audio'] as const) tell(player, { type, tracks, selected: 0 });
    tell(player, { type: 'buffering', isBuffering: false });
    const { audio, text } = player.state.getState();
    return [audio.selected, text.selected];
  };
  setWishes(player, { preferredAudioLang: 'de', preferredSubLang: 'fr' });
  expect(comeBack('en', 'de', 'fr')).toEqual([1, 2]);
  expect(comeBack('en', 'de', 'fr')).toEqual([1, 2]);
  // These are indexes into en, de, fr, so the viewer picks French sound and English text.
  chooseAudio(player, 2);
  chooseText(player, 0);
  // The languages are remembered, not the indexes: French is now at 0 and English at 2.
  expect(comeBack('fr', 'de', 'en')).toEqual([0, 2]);
  chooseText(player, null);
  // Having turned the text off is a choice as well, so the preferred French text doesn't return.
  expect(comeBack('en', 'de', 'fr')).toEqual([2, null]);
  step(player, 1);
  // Choices by hand belong to the channel they were made on; after a step the preferences count
  // again, German sound and French text.
  expect(comeBack('en', 'de', 'fr')).toEqual([1, 2]);
});

test('subtitles in another than the preferred language can be turned on', () => {
  const player = open(film);
  const report = () => {
    const { selected } = player.state.getState().text;
    tell(player, { type: 'text', tracks: [{ index: 0, language: 'en', title: null }], selected });
  };
  // The stream has no German text, so the preference finds nothing to select.
  setWishes(player, { preferredAudioLang: null, preferredSubLang: 'de' });
  report();
  chooseText(player, 0);
  // This report could be mistaken for a reason to apply the preference again, which would turn the
  // chosen track off.
  report(); // the stream tells what it has after each choice
  expect(player.engine.selectText).toHaveBeenLastCalledWith(0);
  expect(player.state.getState().text.selected).toBe(0);
});
