import type { ServerResponse } from 'node:http';
import sharp from 'sharp';
import { beforeAll, expect, test, vi } from 'vitest';
import { testService } from '../testService';
import { newSubscriber, testProvider } from './testProvider';

const provider = testProvider();
const { answers } = provider;
const { url, moveClock } = testService('off');

const HOUR_MS = 3_600_000;

/** What ends a drawing that takes too long. Tests do it themselves: on a busy machine a good one can, too. */
const endings: (() => void)[] = [];
beforeAll(() => {
  const { setTimeout } = globalThis;
  vi.spyOn(globalThis, 'setTimeout').mockImplementation(((run: () => void, ms?: number, ...rest: []) => {
    if (ms === 8000) endings.push(run);
    return setTimeout(run, ms === 8000 ? HOUR_MS : ms, ...rest);
  }) as typeof setTimeout);
});

const addressOf = (path: string) => new URL(path, provider.url()).href;

const image = (path: string, width = 92) =>
  fetch(`${url()}/api/v1/img?w=${width}&u=${encodeURIComponent(addressOf(path))}`);

/** Adds a list that names the pictures. */
async function nameInList(paths: readonly string[]) {
  const entries = paths.map(
    (path) => `#EXTINF:-1 tvg-logo="${addressOf(path)}",${path}\nhttp://tv.example/live\n`,
  );
  answers['/list'] = `#EXTM3U\n${entries.join('')}`;
  const tv = await newSubscriber(url(), provider.url(), `pictures${paths.join()}`);
  await tv.channels(await tv.add({ type: 'm3u', url: `${provider.url()}/list` }));
}

const noise =
  '<feTurbulence baseFrequency="0.05" numOctaves="9"/><feMorphology radius="50" operator="dilate"/>';
const endless = `<svg xmlns="http://www.w3.org/2000/svg" width="3000" height="3000">
  <filter id="f" x="0" y="0" width="1" height="1">${noise.repeat(200)}</filter><rect width="3000" height="3000" filter="url(#f)"/></svg>`;
const plain =
  '<svg xmlns="http://www.w3.org/2000/svg" width="200" height="100"><rect width="9" height="9"/></svg>';

test('drawings without an end keep nobody from seeing others, and are tried once a day', async () => {
  const bad = ['/bad1.svg', '/bad2.svg', '/bad3.svg', '/bad4.svg'];
  const asked: string[] = [];
  const draws = (path: string, svg: string) => {
    answers[path] = (response: ServerResponse) => {
      asked.push(path);
      response.setHeader('Content-Type', 'image/svg+xml');
      response.end(svg);
    };
  };
  for (const path of bad) draws(path, endless);
  draws('/good.svg', plain);
  answers['/photo.png'] = (response: ServerResponse) => {
    response.setHeader('Content-Type', 'image/png');
    const photo = sharp({ create: { width: 400, height: 200, channels: 3, background: 'teal' } }).png();
    void photo.toBuffer().then((bytes) => response.end(bytes));
  };
  await nameInList([...bad, '/good.svg', '/photo.png']);

  const answered = Promise.all(bad.map((path) => image(path)));
  await expect.poll(() => endings.length).toBe(2);
  expect((await image('/photo.png')).status).toBe(200);
  for (let i = 0; i < bad.length; i++) {
    await expect.poll(() => endings.length).toBeGreaterThan(i);
    endings[i]!();
  }
  expect((await answered).map(({ status }) => status)).toEqual([404, 404, 404, 404]);
  expect((await image('/good.svg')).status).toBe(200);

  asked.length = 0;
  await moveClock(23 * HOUR_MS);
  expect((await image(bad[0]!, 300)).status).toBe(404);
  expect(asked).toEqual([]);
});

test.each([
  { what: 'a small photo', isBeside: false },
  { what: 'one of many pixels', side: 1100, isBeside: true },
  { what: 'one that comes in scans', progressive: true, isBeside: true },
  { what: 'one of many bytes', more: 1_000_000, isBeside: true },
])('$what is drawn beside the service: $isBeside', async (photo) => {
  const { what, side = 1000, progressive = false, more = 0, isBeside } = photo;
  const drawn = sharp({ create: { width: side, height: side, channels: 3, background: 'teal' } });
  const bytes = Buffer.concat([await drawn.jpeg({ progressive }).toBuffer(), Buffer.alloc(more)]);
  const path = `/${what.replaceAll(' ', '-')}`;
  answers[path] = (response: ServerResponse) => {
    response.setHeader('Content-Type', 'image/jpeg');
    response.end(bytes);
  };
  await nameInList([path]);
  endings.length = 0;
  expect((await image(path)).status).toBe(200);
  expect(endings).toHaveLength(isBeside ? 1 : 0);
});

test('a silent host is asked for six pictures at a time, and holds up no other', async () => {
  const silent = Array.from({ length: 8 }, (_, i) => `/silent${i}`);
  const asked: ServerResponse[] = [];
  for (const path of silent) answers[path] = (response: ServerResponse) => asked.push(response);
  answers['/other.svg'] = (response: ServerResponse) => {
    response.setHeader('Content-Type', 'image/svg+xml');
    response.end(plain);
  };
  const other = `${provider.url().replace('localhost', '127.0.0.1')}/other.svg`;
  await nameInList([...silent, other]);
  const answered = silent.map((path) => image(path));
  await expect.poll(() => asked.length).toBe(6);
  expect((await image(other)).status).toBe(200);
  expect(asked).toHaveLength(6);
  for (const path of silent) delete answers[path];
  for (const response of asked) response.end();
  await Promise.all(answered);
});

test('a picture that didn’t come is asked for again after ten minutes', async () => {
  let asked = 0;
  answers['/late.svg'] = (response: ServerResponse) => {
    response.statusCode = asked++ === 0 ? 503 : 200;
    response.setHeader('Content-Type', 'image/svg+xml');
    response.end(plain);
  };
  await nameInList(['/late.svg']);
  expect((await image('/late.svg')).status).toBe(404);
  expect((await image('/late.svg')).status).toBe(404);
  expect(asked).toBe(1);
  await moveClock(HOUR_MS / 6);
  expect((await image('/late.svg')).status).toBe(200);
});
