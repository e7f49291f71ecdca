import type { ServerResponse } from 'node:http';
import Database from 'better-sqlite3';
import { expect, test, vi } from 'vitest';
import { testService } from '../testService';
import { testStandIn } from '../testStandIn';
import { answersSchema, createAnswers } from './answers';

const standIn = testStandIn(
  ({ pathname }) => pathname,
  () => ({ '/good': { fine: true }, '/page': '<html>', '/empty': '' }),
);
const { inside, moveClock } = testService('off', () => ({
  titles: { url: standIn.url(), key: 'secret-key' },
}));

const ask = (path: string, isUrgent = true) =>
  inside().sources.titles!.ask(`${standIn.url()}${path}?api_key=secret-key`, { isUrgent });

test('a trouble is told once, by name and reason, and never with a key', async () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  standIn.answers['/broken'] = (response: ServerResponse) => response.writeHead(500).end();
  standIn.answers['/cut'] = (response: ServerResponse) => response.destroy();
  // `/broken` is asked twice and fails twice, but is told once. `/empty` below is no failure, so
  // it adds no warning.
  for (const path of ['/broken', '/broken', '/page', '/cut'])
    await expect(ask(path)).rejects.toMatchObject({ status: 502, code: 'integration_upstream' });
  expect(await ask('/empty')).toMatchObject({ status: 200, body: undefined });
  expect(warn.mock.calls.flat()).toEqual([
    'TMDB answers 500',
    'TMDB answers with something else than data',
    'TMDB does not answer',
  ]);
  warn.mockRestore();
});

test('after a "too many" nothing is asked for an hour at most, and nobody who is waiting is held up', async () => {
  vi.spyOn(console, 'warn').mockImplementationOnce(() => {});
  let asked = 0;
  standIn.answers['/busy'] = (response: ServerResponse) => {
    asked += 1;
    if (asked > 1) return response.end('{"fine":true}');
    // The year asked for here is cut to an hour, which is why moving the clock by 3,600,000 ms is
    // enough further down.
    response.writeHead(429, { 'Retry-After': '31536000' }).end();
  };
  const busy = ask('/busy', false);
  await expect.poll(() => asked).toBe(1);
  const other = ask('/good', false);
  // Urgent by default, so it fails at once: the hour left is far more than the three seconds that
  // somebody waits. The two questions that aren't urgent stay in the queue.
  await expect(ask('/busy')).rejects.toMatchObject({ code: 'integration_upstream' });
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect(asked).toBe(1);
  await moveClock(3_600_000);
  expect(await busy).toMatchObject({ body: { fine: true } });
  expect(await other).toMatchObject({ body: { fine: true } });
});

test('a clock that is set back holds nothing up', async () => {
  await moveClock(7_200_000);
  // 35 is all that this source may be asked in a second. Were these starts kept after the clock
  // goes back, the next question would wait two hours for its turn.
  await Promise.all(Array.from({ length: 35 }, () => ask('/good')));
  await moveClock(-7_200_000);
  expect(await ask('/good')).toMatchObject({ status: 200 });
});

test('an answer is given again at once, renewed behind, and outlives a failure', async () => {
  const { answers } = inside();
  let version = 1;
  let isDown = false;
  const load = async () => {
    if (isDown) throw new Error('down');
    return version;
  };
  const keep = () => answers.keep('trending', 60_000, load);
  expect(await keep()).toBe(1);
  version = 2;
  expect(await keep()).toBe(1);
  await moveClock(61_000);
  expect(await keep()).toBe(1);
  // The call before gave the old answer and began the renewal; polling waits until that is stored.
  await expect.poll(keep).toBe(2);
  isDown = true;
  await moveClock(61_000);
  expect(await keep()).toBe(2);
  await moveClock(181 * 86_400_000);
  // After 181 days the stored answer is past the limit of 180 and no longer found, so the failure
  // of `load` reaches the caller.
  await expect(keep()).rejects.toThrow('down');
});

test('nothing is kept for more than half a year, however long the service runs', async () => {
  const db = new Database(':memory:').exec(answersSchema);
  let day = 0;
  const answers = createAnswers(db, () => day * 86_400_000);
  // The loop sets the outer `day`, which the clock reads. Storing on day 182 drops what is older
  // than day 2, so `day 1` goes and `day 100` stays.
  for (day of [1, 100, 182]) await answers.keep(`day ${day}`, 1, async () => 'told');
  expect(db.prepare('select key from answers order by at').pluck().all()).toEqual(['day 100', 'day 182']);
  db.pragma('query_only = true'); // as when the disk is full
  expect(await answers.keep('day 183', 1, async () => 'told')).toBe('told');
});
