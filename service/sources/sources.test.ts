import type { ServerResponse } from 'node:http';
import { expect, test, vi } from 'vitest';
import { testService } from '../testService';
import { testStandIn } from '../testStandIn';

const standIn = testStandIn(
  ({ pathname }) => pathname,
  () => ({ '/good': { fine: true }, '/page': '<html>', '/empty': '' }),
);
const { inside, moveClock } = testService('off', () => ({
  titles: { url: standIn.url(), key: 'secret-key' },
}));

const ask = (path: string) => inside().sources.titles!.ask(`${standIn.url()}${path}?api_key=secret-key`);

test('a trouble is told once, by name and reason, and never with a key', async () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  standIn.answers['/broken'] = (response: ServerResponse) => response.writeHead(500).end();
  standIn.answers['/cut'] = (response: ServerResponse) => response.destroy();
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

test('after a "too many" nothing is asked until the wait is over', async () => {
  vi.spyOn(console, 'warn').mockImplementationOnce(() => {});
  let asked = 0;
  standIn.answers['/busy'] = (response: ServerResponse) => {
    asked += 1;
    if (asked > 1) return response.end('{"fine":true}');
    response.writeHead(429, { 'Retry-After': '3600' }).end();
  };
  const busy = ask('/busy');
  await expect.poll(() => asked).toBe(1);
  const other = ask('/good');
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect(asked).toBe(1);
  await moveClock(3_600_000);
  expect(await busy).toMatchObject({ body: { fine: true } });
  expect(await other).toMatchObject({ body: { fine: true } });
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
  await expect.poll(keep).toBe(2);
  isDown = true;
  await moveClock(61_000);
  expect(await keep()).toBe(2);
  await moveClock(181 * 86_400_000);
  await expect(keep()).rejects.toThrow('down');
});
