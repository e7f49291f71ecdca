/*
 * Measures the television app in a real page: how soon the next channel's picture comes, how much
 * memory many zaps leave, and how evenly frames come while a key is held. Keys are dispatched and
 * timed inside the page, so the way from this process to the browser does not count. Speed and
 * smoothness are set against bare pages that only play streams or move boxes, and memory against
 * the same page earlier on. The helpers for bare playing and for frames are exported for other
 * measurements.
 */
import { createRequire } from 'node:module';
import type { Browser, Page } from '@playwright/test';
import { endFirstRun } from '../e2e/tv';
import { median } from './median';

const ZAPS = 20;

async function openHome(browser: Browser, url: string): Promise<Page> {
  const page = await browser.newPage({ viewport: { width: 960, height: 540 } });
  await endFirstRun(page.context());
  await page.goto(`${url}/app?device=tv`);
  await page.getByTestId('trending_movies').waitFor();
  await page.waitForTimeout(3000); // until the pictures are there and the catalog is stored
  return page;
}

/**
 * The keys work from where the focus is, so each step waits until the part before it is on screen.
 * Returns with a channel playing, which zap needs.
 */
async function openChannel(browser: Browser, url: string): Promise<Page> {
  const page = await openHome(browser, url);
  for (const key of ['Escape', 'ArrowDown', 'Enter']) await page.keyboard.press(key);
  await page.getByTestId('channels').waitFor();
  await page.waitForTimeout(500);
  for (const key of ['ArrowRight', 'Enter']) await page.keyboard.press(key);
  await page.locator('video').waitFor();
  await page.waitForTimeout(2000);
  return page;
}

/** From the key to the first frame of the next channel, in the page itself. */
const zap = (page: Page) =>
  page.evaluate(
    () =>
      new Promise<number>((resolve) => {
        const startedAt = performance.now();
        for (const type of ['keydown', 'keyup'])
          window.dispatchEvent(new KeyboardEvent(type, { key: 'ArrowDown' }));
        // Dispatching runs the key's handlers before it returns, so this finds the video element
        // as they have left it. There has to be one.
        document
          .querySelector('video')!
          .requestVideoFrameCallback(() => resolve(performance.now() - startedAt));
      }),
  );

/** A page that does nothing but play streams. */
export async function openBare(browser: Browser, url: string) {
  const page = await browser.newPage();
  // A small answer of the service itself: the page gets the same origin as the streams without
  // loading the app.
  await page.goto(`${url}/api/v1/health`);
  await page.addScriptTag({ path: createRequire(import.meta.url).resolve('mpegts.js') });
  /** In place of what plays. Tells how long the first picture takes. */
  const zap = (address: string) =>
    page.evaluate(async (stream) => {
      type Player = { attachMediaElement(element: Element): void; load(): void; destroy(): void };
      // The function runs in the page and cannot see this module's variables. What has to last
      // from one call to the next is kept on the page's global object.
      const bare = globalThis as unknown as {
        mpegts: { createPlayer(source: object, config: object): Player };
        stop?: () => void;
      };
      const element = document.createElement('video');
      // Browsers let muted video start without a click or key from the user.
      element.muted = true;
      document.body.append(element);
      const startedAt = performance.now();
      // After the clock has started: ending the previous stream is part of a zap.
      bare.stop?.();
      const player = bare.mpegts.createPlayer(
        { type: 'mpegts', isLive: true, url: stream },
        { enableStashBuffer: false },
      );
      // Removes itself as well, so that a second stop, or a zap after a stop, finds nothing to
      // end.
      bare.stop = () => {
        player.destroy();
        element.remove();
        delete bare.stop;
      };
      player.attachMediaElement(element);
      player.load();
      void element.play();
      return new Promise<number>((resolve) => {
        element.requestVideoFrameCallback(() => resolve(performance.now() - startedAt));
      });
    }, address);
  const stop = () => page.evaluate('globalThis.stop?.()');
  return { zap, stop, close: () => page.close() };
}

/** Beside a page that does nothing but play the same streams. */
async function zapping(browser: Browser, url: string): Promise<string> {
  const ours = await openChannel(browser, url);
  const streams: string[] = [];
  // Listens only once the first channel plays, so the first address collected is that of the zap
  // below.
  ours.on('request', (request) => request.url().includes('/live/') && streams.push(request.url()));
  await zap(ours);
  const address = streams[0]!;
  const bare = await openBare(browser, url);
  const times = { ours: [] as number[], bare: [] as number[] };
  for (let i = 0; i < ZAPS; i++) {
    // Not measured: it gives the next call a stream to replace, as the app has one when its key is
    // pressed.
    await bare.zap(address);
    // Only the number at the end changes: an address ending in 12.ts ends in 3.ts in the first
    // round and in 22.ts in the last.
    times.bare.push(await bare.zap(address.replace(/\d+\.ts$/, `${i + 3}.ts`)));
    // Ended before the app's turn, or its decoding would slow the app down.
    await bare.stop();
    times.ours.push(await zap(ours));
    await ours.waitForTimeout(250);
  }
  await Promise.all([ours.close(), bare.close()]);
  const [our, least] = [median(times.ours), median(times.bare)];
  return `key to the next channel's picture: ${our.toFixed(0)} ms, ${(our / least).toFixed(2)} of a bare page's; at most 1.15`;
}

/** What 200 zaps leave behind. */
async function heapAfterZaps(browser: Browser, url: string): Promise<string> {
  const page = await openChannel(browser, url);
  const devtools = await page.context().newCDPSession(page);
  const heapMb = async () => {
    // Without this, garbage that merely waits to be collected would count as kept.
    await devtools.send('HeapProfiler.collectGarbage');
    return (await devtools.send('Runtime.getHeapUsage')).usedSize / 1e6;
  };
  const zapTimes = async (times: number) => {
    for (let i = 0; i < times; i++) {
      await zap(page);
      await page.waitForTimeout(230);
    }
  };
  // The first 20 fill what is filled only once, such as compiled code. Only growth after them
  // counts: 33 MB after 30 MB is 1.10.
  await zapTimes(20);
  const early = await heapMb();
  await zapTimes(180);
  const late = await heapMb();
  await page.close();
  return `memory after 200 zaps: ${late.toFixed(1)} MB, ${(late / early).toFixed(2)} of that after 20; at most 1.10`;
}

type Frames = { share: number; longest: number };

/** The share of frames that came in time while a key was held. */
export const framesInTime = (page: Page, key: string | null, ms = 2500) =>
  page.evaluate(
    async ([held, ms]) => {
      const gaps: number[] = [];
      let last = performance.now();
      const endsAt = last + ms;
      if (held) window.dispatchEvent(new KeyboardEvent('keydown', { key: held })); // else its repeats don't count
      // About 30 repeats a second, as from a key that is held down. With no key the timer does
      // nothing and only the frames are counted.
      const repeat = setInterval(() => {
        if (held) window.dispatchEvent(new KeyboardEvent('keydown', { key: held, repeat: true }));
      }, 33);
      while (last < endsAt) {
        // Resolves with the time the browser gives the frame, so each gap is the distance between
        // two frames. The loop ends with the first frame at or after the end.
        const now = await new Promise<number>(requestAnimationFrame);
        gaps.push(now - last);
        last = now;
      }
      clearInterval(repeat);
      if (held) window.dispatchEvent(new KeyboardEvent('keyup', { key: held }));
      // A frame at 60 Hz takes 16.7 ms; up to 17.5 allows for small variations, while a skipped
      // frame makes a gap of about 33.
      return { share: gaps.filter((gap) => gap <= 17.5).length / gaps.length, longest: Math.max(...gaps) };
    },
    [key, ms] as const,
  );

/** What the machine can do: a page that only moves plain boxes. */
export async function boxesInTime(browser: Browser) {
  const bare = await browser.newPage({ viewport: { width: 960, height: 540 } });
  // Thirty boxes of 108 pixels with gaps of 10 are 3530 wide. Moved by 2000 they still reach to
  // 1530, past the view's 960, so the view stays filled all the time.
  await bare.setContent(
    `<style>@keyframes glide { to { transform: translateX(-2000px) } }
     div { display: flex; gap: 10px; animation: glide 2s linear infinite alternate }
     b { flex: none; width: 108px; height: 162px; background: #357 }</style><div>${'<b></b>'.repeat(30)}</div>`,
  );
  const boxes = await framesInTime(bare, null);
  await bare.close();
  return boxes;
}

export function smoothness(name: string, { share, longest }: Frames, boxes: Frames): string {
  // Shares of 0.99 for the boxes and 0.97 for the app give 2.0. An app that does better than the
  // boxes gives 0, not a negative number.
  const missing = Math.max(0, 100 * (boxes.share - share));
  return `a key held ${name}: ${missing.toFixed(1)} % fewer frames in time than plain boxes, at most 3; the longest took ${longest.toFixed(0)} ms, at most 50`;
}

async function gliding(browser: Browser, url: string): Promise<string> {
  // Measured and closed before the app opens, so that the two never draw at the same time.
  const boxes = await boxesInTime(browser);
  const page = await openHome(browser, url);
  const lines = [];
  for (const [name, key] of [
    ['along a rail', 'ArrowRight'],
    ['through the shelves', 'ArrowDown'],
  ] as const) {
    // Both keys go to the same page, so the second starts from where the first has left the focus.
    lines.push(smoothness(name, await framesInTime(page, key), boxes));
  }
  await page.close();
  return lines.join('\n');
}

export const television = [zapping, heapAfterZaps, gliding];
