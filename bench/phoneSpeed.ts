import type { CDPSession, Page } from '@playwright/test';
import { median } from './median';

/** What a phone of the middle class takes for the work below. */
const PHONE_MS = 150;

const WORK = `(() => {
  const startedAt = performance.now();
  const items = new Map();
  for (let i = 0; i < 60_000; i++) items.set('item ' + ((i * 7919) % 60_000), { i, name: String(i) });
  const sorted = [...items.values()].sort((a, b) => (a.name < b.name ? -1 : 1));
  JSON.parse(JSON.stringify(sorted));
  return performance.now() - startedAt;
})()`;

/** Slows a page down to such a phone, however fast this machine is: rented ones change that from minute to minute. */
export async function slowToPhone(page: Page): Promise<CDPSession> {
  const bare = await page.context().browser()!.newPage();
  const times: number[] = [];
  // The first ones are slower, before the browser has compiled the work.
  for (let run = 0; run < 15; run++) times.push(await bare.evaluate<number>(WORK));
  await bare.close();
  const devtools = await page.context().newCDPSession(page);
  await devtools.send('Emulation.setCPUThrottlingRate', {
    rate: Math.max(1, PHONE_MS / median(times.slice(5))),
  });
  return devtools;
}
