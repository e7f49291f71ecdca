/*
 * Flings long lists on a slowed phone and reports lost frames, the longest gap between frames, how
 * long rows stayed empty and how far the list went. Each fling opens a new page, starts a frame
 * loop inside it and sends swipes from outside while the loop runs. Every scene gets several runs,
 * whose medians are set against the lost frames of the first scene.
 */
import { setTimeout } from 'node:timers/promises';
import type { Browser, CDPSession } from '@playwright/test';
import { median } from './median';
import { slowToPhone } from './phoneSpeed';

const RUNS = 5;
const SWIPES = 6;
const FRAME_MS = 1000 / 60;

/** A thumb that lets go at full speed, after 100 ms. */
async function swipe(devtools: CDPSession, from: number, to: number) {
  const STEPS = 12;
  const STEP_MS = 8;
  const startedAt = Date.now();
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', step: number) =>
    devtools.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: type === 'touchEnd' ? [] : [{ x: 195, y: from + ((to - from) * step) / STEPS }],
      timestamp: (startedAt + step * STEP_MS) / 1000,
    });
  // The sends are gathered and awaited only at the end, since waiting for each answer would
  // stretch the gesture on a slowed page.
  const sent = [touch('touchStart', 0)];
  for (let step = 1; step <= STEPS; step++) {
    // Reckoned from the start and not from the step before, so that late timers don't add up.
    await setTimeout(Math.max(0, startedAt + step * STEP_MS - Date.now()));
    sent.push(touch('touchMove', step));
  }
  await Promise.all([...sent, touch('touchEnd', STEPS)]);
}

/**
 * Lost counts frames, longest and empty are milliseconds, and far is in pixels.
 */
type Flung = { lost: number; longest: number; empty: number; far: number };

async function fling(browser: Browser, url: string, scene: string): Promise<Flung> {
  const page = await browser.newPage({
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    isMobile: true,
  });
  await page.goto(`${url}/e2e/pages/flings.html?device=phone&scene=${scene}`);
  await page.getByText(/ 1$/).waitFor();
  await page.waitForTimeout(1000);
  const devtools = await slowToPhone(page);
  // Not awaited here: the loop has to run for its nine seconds while the swipes below are made.
  // They take under four, which leaves time to watch the list coast.
  const measured = page.evaluate(async (frameMs) => {
    const box = [...document.querySelectorAll('*')].find(
      ({ scrollHeight, clientHeight }) => clientHeight > 0 && scrollHeight > 100_000,
    )!;
    const result = { lost: 0, longest: 0, empty: 0, far: 0 };
    let last = await new Promise<number>(requestAnimationFrame);
    let emptySince = 0;
    const until = last + 9000;
    while (last < until) {
      const now = await new Promise<number>(requestAnimationFrame);
      // A gap of 50 ms spans three frames of 16.7 ms, of which two were lost.
      result.lost += Math.max(0, Math.round((now - last) / frameMs) - 1);
      result.longest = Math.max(result.longest, now - last);
      // Looks for a row at three heights down the middle of the screen. One of them without a row
      // is enough to count as empty.
      const rows = [60, 420, 780].map((y) => document.elementFromPoint(195, y)?.closest('li, [role=button]'));
      if (rows.every(Boolean)) emptySince = 0;
      else {
        // The stretch began after the last good frame, so it is counted from there, and it goes on
        // until all three points have rows again.
        emptySince ||= last;
        result.empty = Math.max(result.empty, now - emptySince);
      }
      last = now;
    }
    return { ...result, far: box.scrollTop };
  }, FRAME_MS);
  for (let i = 0; i < SWIPES; i++) {
    await swipe(devtools, 700, 200);
    await page.waitForTimeout(500);
  }
  const flung = await measured;
  await page.close();
  return flung;
}

const flinging = async (browser: Browser, url: string) => {
  const lines: string[] = [];
  let usual = 0;
  for (const [scene, name] of [
    ['flatList', "React Native's own list of 50,000 channels"],
    ['channels', 'ours'],
    ['posters', 'a wall of 100,000 posters'],
  ] as const) {
    const runs: Flung[] = [];
    for (let run = 0; run < RUNS; run++) runs.push(await fling(browser, url, scene));
    const of = (figure: keyof Flung) => median(runs.map((run) => run[figure]));
    // The first scene sets the measure for the others, so it has to stay at the head of the list.
    if (scene === 'flatList') usual = of('lost');
    lines.push(
      `flung, ${name}: ${of('lost')} frames lost (${(of('lost') / usual).toFixed(2)} of the usual; at most 0.5), ` +
        `the longest ${of('longest').toFixed(0)} ms, rows empty for ${of('empty').toFixed(0)} ms; over ${of('far').toFixed(0)} px`,
    );
  }
  return lines.join('\n');
};

export const flings = [flinging];
