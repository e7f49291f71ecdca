/*
 * Runs `followLiveScores` on fake timers with a service made of just the parts it touches, and
 * counts the questions to the source as followers come and go.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { Owner, Service } from '../service';
import { followLiveScores } from './liveScores';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test('scores are asked for once a minute for all, and only while somebody follows them', async () => {
  let [followers, asked]: [Owner[], number] = [[], 0];
  const ask = async () => {
    asked += 1;
    return { status: 200, headers: new Headers(), body: { livescore: null } };
  };
  followLiveScores({
    sources: { sports: { url: '', key: '123', ask, refused: () => new Error() } },
    answers: {
      // Keeps nothing, so that each round really reaches `ask` and is counted.
      keep: (_key: string, _freshMs: number, load: () => Promise<unknown>) => load(),
      known: () => undefined,
    },
    followers: () => followers,
    now: Date.now,
    onClose: () => {},
  } as unknown as Service);
  // Returns the count since the start, not that of these minutes.
  const afterMinutes = async (minutes: number) => {
    await vi.advanceTimersByTimeAsync(minutes * 60_000);
    return asked;
  };
  expect(await afterMinutes(10)).toBe(0);
  followers = ['user:one', 'device:two'];
  // The first question comes at the first tick, after 1 second, and the tenth after 541 seconds;
  // two followers cause no more than one would.
  expect(await afterMinutes(10)).toBe(10);
  followers = [];
  expect(await afterMinutes(10)).toBe(10);
});
