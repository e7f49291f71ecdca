/*
 * Compares the phone's player with bare pages that do the least possible: the time to the first
 * picture when a channel is opened or changed, and the frames lost while something is dragged.
 * Each part takes its yardstick in the same browser and reports a ratio or a difference, so the
 * figures depend less on the machine. The first plays the very stream that the app has asked for
 * last, the second moves a plain box.
 */
import type { Browser, Locator, Page } from '@playwright/test';
import { endFirstRun } from '../e2e/tv';
import { median } from './median';
import { slowToPhone } from './phoneSpeed';
import { framesInTime, openBare } from './television';

const OPENINGS = 15;
const PHONE = { viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true };

async function openTab(browser: Browser, url: string, name: string): Promise<Page> {
  const page = await browser.newPage(PHONE);
  await endFirstRun(page.context());
  await page.goto(`${url}/app?device=phone`);
  await page.getByRole('tab', { name }).tap();
  await page.getByRole('listitem').first().waitFor();
  await page.waitForTimeout(3000); // until the list is stored
  return page;
}

/** From the press to the first frame, in the page itself. */
const press = (button: Locator) =>
  button.evaluate(async (pressed: HTMLElement) => {
    const startedAt = performance.now();
    pressed.click();
    // When the player is opened, its video element comes a little later, so it is looked for once
    // a frame. On a zap it is there already and the loop ends at once.
    while (!document.querySelector('video')) await new Promise(requestAnimationFrame);
    return new Promise<number>((resolve) => {
      document
        .querySelector('video')!
        .requestVideoFrameCallback(() => resolve(performance.now() - startedAt));
    });
  });

async function firstPicture(browser: Browser, url: string): Promise<string> {
  const page = await openTab(browser, url, 'Live TV');
  const streams: string[] = [];
  // Listens before the first tap, so that there is an address for the bare page in the first
  // round. The newest one is always at the end.
  page.on('request', (request) => request.url().includes('/live/') && streams.push(request.url()));
  const channel = page.getByRole('listitem').first().getByRole('button').first();
  await channel.tap(); // a browser makes no sound before
  await page.locator('video').waitFor();
  await page.waitForTimeout(1000);
  const bare = await openBare(browser, url);
  const ours = { opened: [] as number[], zapped: [] as number[] };
  const least = { opened: [] as number[], zapped: [] as number[] };
  // The bare page and the app take turns in each round, so that both meet the same state of the
  // machine.
  for (let i = 0; i < OPENINGS; i++) {
    // The first call starts from a page that is new or has been stopped, the second while the
    // stream is playing, just as the app opens a channel and then changes it.
    least.opened.push(await bare.zap(streams.at(-1)!));
    least.zapped.push(await bare.zap(streams.at(-1)!));
    await bare.stop();
    const next = page.getByRole('button', { name: 'Next channel' });
    // The button goes away with the other controls; a tap on the picture brings them back. It is
    // done before the clock starts.
    if (!(await next.isVisible())) await page.getByTestId('picture').tap({ position: { x: 60, y: 70 } });
    ours.zapped.push(await press(next));
    await page.getByRole('button', { name: 'Back', exact: true }).tap();
    // Without this wait, press could find the video that is just being closed and time a frame of
    // the wrong one.
    await page.locator('video').waitFor({ state: 'detached' });
    ours.opened.push(await press(channel));
    await page.waitForTimeout(250);
  }
  await Promise.all([page.close(), bare.close()]);
  // An app's median of 230 ms against 200 ms on the bare page gives 1.15, the most that is
  // allowed.
  const ratio = (which: 'opened' | 'zapped') => (median(ours[which]) / median(least[which])).toFixed(2);
  return `a phone's first picture takes ${ratio('opened')} of a bare page's, a zap ${ratio('zapped')}; at most 1.15`;
}

/** Moves a finger to and fro while frames are counted. */
async function dragged(page: Page, box: { x: number; y: number; width: number }) {
  const devtools = await slowToPhone(page);
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', x?: number) =>
    devtools.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: x === undefined ? [] : [{ x, y: box.y }],
    });
  await touch('touchStart', box.x);
  // Counting starts with the finger already down and goes on by itself, while the loop below keeps
  // moving until the flag is set.
  const counted = framesInTime(page, null);
  let isCounted = false;
  void counted.then(() => (isCounted = true));
  // The finger swings between both ends in 60 moves. With x 40 and width 200 it is at 240 for i =
  // 0, at 40 for i = 30 and at 240 again for i = 60. A negative width swings to the left of x.
  for (let i = 0; !isCounted; i++)
    await touch('touchMove', box.x + Math.abs((i % 60) - 30) * (box.width / 30));
  await touch('touchEnd');
  return counted;
}

async function drags(browser: Browser, url: string): Promise<string> {
  const bare = await browser.newPage(PHONE);
  // A box that does nothing but follow the finger. Without touch-action: none the browser could
  // take the drag for scrolling and end the pointer's moves.
  await bare.setContent(`<style>body { touch-action: none }</style><b style="position:fixed;width:184px;height:104px;background:#357"></b>
    <script>addEventListener('pointermove', ({ clientX }) => { document.querySelector('b').style.transform = 'translateX(' + clientX + 'px)' })</script>`);
  const box = await dragged(bare, { x: 40, y: 300, width: 200 });
  await bare.close();

  const page = await openTab(browser, url, 'Movies');
  await page.getByRole('listitem').first().getByRole('button').last().tap();
  await page.getByRole('button', { name: 'Play', exact: true }).tap();
  await page.locator('video').waitFor();
  await page.waitForTimeout(1500);
  const bar = (await page.getByTestId('seek-bar').boundingBox())!;
  // Swings along the whole width of the bar, a little below its upper edge.
  const along = await dragged(page, { x: bar.x, y: bar.y + 20, width: bar.width });
  await page.goBack();
  await page.getByTestId('mini-player').waitFor();
  await page.waitForTimeout(500);
  // From 340 leftwards to 140 and back, across the small window that going back has left.
  const window = await dragged(page, { x: 340, y: 690, width: -200 });
  await page.close();
  // If the box has 0.99 of its frames in time and the bar 0.97, the bar loses 2.0 %. Doing better
  // than the box counts as 0.
  const lost = ({ share }: typeof box) => Math.max(0, 100 * (box.share - share)).toFixed(1);
  return `dragging loses more frames than a plain box does: the bar ${lost(along)} %, the small window ${lost(window)} %; at most 3`;
}

export const phonePlayer = [firstPicture, drags];
