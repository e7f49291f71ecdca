/*
 * Measures frames while the remote runs along a very long season and then down the list in which
 * its episodes are marked. The service's answers are rewritten on their way to the page, so the
 * routes have to stand before the page is loaded. Both runs share one page and one focus, which
 * makes their order matter, and both are reported together with the measurement of boxes taken
 * first.
 */
import type { Browser, Page } from '@playwright/test';
import type { EpisodesRes } from '@/api/contracts/catalog';
import type { HomeRes } from '@/api/contracts/home';
import { endFirstRun, focusedIn, press } from '../e2e/tv';
import { boxesInTime, framesInTime, smoothness } from './television';

const EPISODES = 1000;

/** The first series of the home, with a season as long as those of daily shows. */
async function openLongSeries(page: Page, url: string) {
  await page.route('**/home?*', async (route) => {
    const home: HomeRes = await (await route.fetch()).json();
    // Only the first shelf that has a series stays, with nothing but its series, so that Enter on
    // the first card is sure to open one. Its id becomes the name by which the focus is awaited
    // below.
    const [shelf] = home.shelves.filter(({ items }) => items.some(({ type }) => type === 'series'));
    const items = shelf!.items.filter(({ type }) => type === 'series');
    await route.fulfill({ json: { shelves: [{ ...shelf, id: 'titles', items }] } });
  });
  await page.route('**/episodes*', async (route) => {
    const { seasons }: EpisodesRes = await (await route.fetch()).json();
    const known = Object.values(seasons).flat();
    // The known episodes are repeated in turn: with 8 of them, i = 8 copies the first again, but
    // as e8 and episode 9. The ids must be new, or the copies would share one.
    const season = Array.from({ length: EPISODES }, (_, i) => ({
      ...known[i % known.length],
      id: `e${i}`,
      extId: `e${i}`,
      season: 1,
      episode: i + 1,
    }));
    await route.fulfill({ json: { seasons: { 1: season } } });
  });
  await page.goto(`${url}/app?device=tv`);
  await focusedIn(page, 'titles').waitFor();
  await page.waitForTimeout(3000); // until the catalog is stored
  await press(page, 'Enter');
  await page.getByTestId('episodes').waitFor();
  await page.waitForTimeout(2000);
}

async function alongEpisodes(browser: Browser, url: string): Promise<string> {
  const boxes = await boxesInTime(browser);
  const context = await browser.newContext({ viewport: { width: 960, height: 540 } });
  await endFirstRun(context);
  const page = await context.newPage();
  await openLongSeries(page, url);
  await press(page, 'Down');
  await focusedIn(page, 'episodes').waitFor();
  const right = await framesInTime(page, 'ArrowRight');
  // This path starts from the episode at which the first run left the focus.
  await press(page, 'Up Right Enter');
  await focusedIn(page, 'manage-seasons').waitFor();
  await press(page, 'Right');
  await focusedIn(page, 'manage-episodes').waitFor();
  const down = await framesInTime(page, 'ArrowDown');
  await context.close();
  return [
    smoothness(`along a season of ${EPISODES} episodes`, right, boxes),
    smoothness('down the list that marks them', down, boxes),
  ].join('\n');
}

export const titles = [alongEpisodes];
