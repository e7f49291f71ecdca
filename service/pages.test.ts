/*
 * Starts the real server on a folder with two tiny pages and asks it over the network, to see
 * which page or redirect comes back. Each test has a server and a folder of its own, which go when
 * the test ends.
 */
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { get } from 'node:http';
import { get as getSecurely } from 'node:https';
import { connect } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { startServer } from './server';

/**
 * Port 0 lets the system choose a free one, so the address is known only from the `url` that comes
 * back.
 */
async function start(host: string) {
  const dataDir = mkdtempSync(join(tmpdir(), 'pages-'));
  const appDir = join(dataDir, 'app');
  mkdirSync(appDir);
  writeFileSync(join(appDir, 'index.html'), 'the desk');
  writeFileSync(join(appDir, 'app.html'), 'the app');
  const server = await startServer({ dataDir, port: 0, host, appDir, sample: 'off' });
  // The server closes before its folder is removed, since it works in there until then.
  onTestFinished(async () => {
    await server.close();
    rmSync(dataDir, { recursive: true });
  });
  return server.url;
}

/** The page, or where it leads to. */
const ask = (url: string, host?: string) =>
  new Promise<string | undefined>((resolve, reject) => {
    const options = { headers: host ? { Host: host } : {}, rejectUnauthorized: false };
    const request = (url.startsWith('https') ? getSecurely : get)(url, options, (response) => {
      // A promise settles once: where there is a redirect, its target wins and a body that follows
      // changes nothing. Of a page only the first piece counts, which is enough for texts this
      // short.
      if (response.headers.location) resolve(response.headers.location);
      response.on('data', (data) => resolve(String(data)));
    });
    request.on('error', reject);
  });

test('on the desk one sees a drawn device, and a device that came by the network is one', async () => {
  const url = await start('localhost');
  expect(await ask(url)).toBe('the desk');
  // The connection is the same as before; only the Host header differs, and by that the page is
  // chosen.
  expect(await ask(url, '192.168.1.5:4100')).toBe('/app');
  expect(await ask(`${url}/app`, '192.168.1.5:4100')).toBe('the app');
});

test('an address typed without https leads there, and who says nothing holds nobody up', async () => {
  const url = await start('127.0.0.1');
  const plain = url.replace('https', 'http');
  expect(await ask(`${plain}/account?code=1`)).toBe(`${url}/account?code=1`);
  expect(await ask(`${url}/app`)).toBe('the app');
  // This connection sends nothing and stays open on purpose. The server's close at the end of the
  // test has to finish all the same, or the cleanup runs out of time.
  const silent = connect(Number(new URL(url).port), '127.0.0.1');
  await new Promise((resolve) => silent.on('connect', resolve));
});
