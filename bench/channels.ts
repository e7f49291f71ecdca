/*
 * Measures live channels with stereo and with 5.1 sound in the bare player page: the time to the
 * first picture, the memory and connections that many changes leave, and the frames that decoding
 * costs. Each measurement starts a local provider and a page, zaps between the two streams, and
 * closes the page before the server. Stereo is the yardstick for the times and the frames.
 */
import { readFileSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import type { Browser, CDPSession, Page } from '@playwright/test';
import type { VideoPage } from '../e2e/pages/video';
import { median } from './median';
import { framesInTime } from './television';

const STREAMS = {
  '/aac': readFileSync('service/sample/media/live/1/clip.mpegts'),
  '/dolby': readFileSync('e2e/streams/channel.mpegts'),
};
type Name = keyof typeof STREAMS;

/** Channels whose connections stay open until the player ends them. */
async function startProvider() {
  // Holds the responses that haven't closed yet, so its size is the number of connections a player
  // still keeps.
  const open = new Set<unknown>();
  const server = createServer(({ url }, response) => {
    open.add(response);
    response.on('close', () => open.delete(response));
    response.writeHead(200, { 'Content-Type': 'video/mp2t', 'Access-Control-Allow-Origin': '*' });
    // The path is the key in STREAMS, so a channel's address has to end in exactly one of its
    // names. The response isn't ended here, which makes the clip behave like a live channel that
    // has gone quiet.
    response.write(STREAMS[url as Name]);
  });
  // Port 0 lets the system pick a free one, which is known only once the server listens.
  await new Promise<void>((resolve) => server.listen(0, 'localhost', resolve));
  return { server, open, address: `http://localhost:${(server.address() as AddressInfo).port}` };
}

/** From the order to the first picture, in the page itself. */
const zap = (page: Page, url: string) =>
  page.evaluate((address) => {
    const { engine, events } = (globalThis as unknown as { video: VideoPage }).video;
    events.length = 0;
    const startedAt = performance.now();
    engine.load({ url: address, isLive: true });
    return new Promise<number>((resolve) => {
      engine.element.requestVideoFrameCallback(() => resolve(performance.now() - startedAt));
    });
  }, url);

async function openPage(browser: Browser, url: string): Promise<Page> {
  const page = await browser.newPage();
  await page.goto(`${url}/e2e/pages/video.html`);
  // Browsers hold back playback with sound until somebody has touched the page.
  await page.mouse.click(1, 1);
  return page;
}

async function dolby(browser: Browser, url: string): Promise<string> {
  const { server, address } = await startProvider();
  const page = await openPage(browser, url);
  const times = { '/aac': [] as number[], '/dolby': [] as number[] };
  // The kinds take turns, so that whatever slows the machine for a while hits both alike. Of the
  // 21 rounds, 20 count.
  for (let i = 0; i < 21; i++)
    for (const name of ['/aac', '/dolby'] as const) {
      const ms = await zap(page, address + name);
      if (i > 0) times[name].push(ms); // the first one loads its player
      await page.waitForTimeout(200);
    }
  await page.close();
  // The page is closed first, since a connection it still held would keep the server from
  // finishing its close.
  server.close();
  const [aac, ac3] = [median(times['/aac']), median(times['/dolby'])];
  return `first picture of a channel with 5.1 sound: ${ac3.toFixed(0)} ms, ${(ac3 / aac).toFixed(2)} of one with stereo; at most 1.50`;
}

/** Asks the page's workers as well, which have heaps of their own. */
async function heapsOf(devtools: CDPSession): Promise<() => Promise<number>> {
  const workers: string[] = [];
  // Requests to workers travel as text inside other messages, so each answer is matched to its
  // question by id.
  const answers = new Map<number, (result: { usedSize: number }) => void>();
  let last = 0;
  devtools.on('Target.attachedToTarget', ({ sessionId }) => workers.push(sessionId));
  devtools.on('Target.receivedMessageFromTarget', ({ message }) => {
    const { id, result } = JSON.parse(message);
    // Events from a worker carry no id; they find no resolver here and are dropped.
    answers.get(id)?.(result);
  });
  // Both listeners are in place before this, because the sessions of the workers are known only
  // from the events it causes. Without flattening, a worker is reached through
  // Target.sendMessageToTarget and not by a session of its own.
  await devtools.send('Target.setAutoAttach', {
    autoAttach: true,
    waitForDebuggerOnStart: false,
    flatten: false,
  });
  const ask = (sessionId: string, method: string) =>
    new Promise<{ usedSize: number }>((resolve) => {
      last += 1;
      answers.set(last, resolve);
      const message = JSON.stringify({ id: last, method });
      void devtools.send('Target.sendMessageToTarget', { sessionId, message });
    });
  // Garbage is collected in the page and in each worker before its heap is read, so that only what
  // is still held counts. The sum is turned from bytes into megabytes.
  return async () => {
    await devtools.send('HeapProfiler.collectGarbage');
    let { usedSize } = await devtools.send('Runtime.getHeapUsage');
    for (const worker of workers) {
      await ask(worker, 'HeapProfiler.collectGarbage');
      usedSize += (await ask(worker, 'Runtime.getHeapUsage')).usedSize;
    }
    return usedSize / 1e6;
  };
}

/** What 200 changes between channels of either kind leave behind. The first ones still load and compile. */
async function leftovers(browser: Browser, url: string): Promise<string> {
  const { server, open, address } = await startProvider();
  const page = await openPage(browser, url);
  const heapMb = await heapsOf(await page.context().newCDPSession(page));
  const zapTimes = async (times: number) => {
    // Even turns take stereo, odd ones Dolby. As 60 and 200 are both even, both readings are taken
    // with a Dolby channel playing and can be compared.
    for (let i = 0; i < times; i++) await zap(page, address + (i % 2 ? '/dolby' : '/aac'));
    return heapMb();
  };
  const early = await zapTimes(60);
  const late = await zapTimes(200);
  // Counted while the page is still there, since closing it ends its connections too.
  const connections = open.size;
  await page.close();
  server.close();
  return `200 zaps to and from Dolby sound: ${late.toFixed(1)} MB in page and worker, ${(late / early).toFixed(2)} of that after the first 60, at most 1.10; ${connections} connection open, at most 1`;
}

/** Whether the page has time for its keys while sound is decoded. */
async function frames(browser: Browser, url: string): Promise<string> {
  const { server, address } = await startProvider();
  const page = await openPage(browser, url);
  await zap(page, `${address}/aac`);
  const stereo = await framesInTime(page, null);
  await zap(page, `${address}/dolby`);
  const { share, longest } = await framesInTime(page, null);
  await page.close();
  server.close();
  // Shares of 0.99 beside stereo and 0.97 beside 5.1 give 2.0 %. If 5.1 happens to do better, the
  // result is 0 and not negative.
  const missing = Math.max(0, 100 * (stereo.share - share));
  return `beside a channel with 5.1 sound: ${missing.toFixed(1)} % fewer frames in time than beside stereo, at most 3; the longest took ${longest.toFixed(0)} ms, at most 50`;
}

export const channels = [dolby, leftovers, frames];
