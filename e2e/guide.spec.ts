/*
 * Drives the TV guide with the keys of a remote control. Every test begins with `openGuide`, which
 * goes from home to the live screen and opens the guide from a channel's sheet. From then on
 * `programme` finds the selected cell and `info` the text that tells more about it. With the focus
 * on a channel no programme is selected, so a count of 0 for `programme` stands for "on the
 * channel".
 */
import { expect, type Page } from '@playwright/test';
import { test } from './service';
import {
  APP,
  enterChannels,
  expectHome,
  expectMoving,
  focusedIn,
  guideIsTakenIn,
  leavePlayer,
  press,
  pressInSheet,
} from './tv';

/** From the sheet of the first channel. */
async function openGuide(page: Page) {
  // Called before the page loads and awaited only when the sheet is due, so that what it waits for
  // can't pass unseen during the start.
  const isTakenIn = guideIsTakenIn(page);
  await page.goto(APP);
  await expectHome(page);
  await press(page, 'Escape Down Enter');
  await expect(focusedIn(page, 'groups')).toBeVisible();
  await enterChannels(page);
  await isTakenIn;
  // The key stays down until the sheet is there. A fixed time could be too short on a slow
  // machine.
  await page.keyboard.down('Enter');
  await expect(page.getByText('TV Guide')).toBeVisible();
  await page.keyboard.up('Enter');
  await press(page, 'Down Down');
  await pressInSheet(page, 'TV Guide');
  // A time in the text shows that programmes have arrived, so the tests can read cells at once.
  await expect(info(page)).toContainText(/\d\d:\d\d/);
}

/** The cell with the focus; rows mark themselves as well. */
const programme = (page: Page) => focusedIn(page, 'guide').locator('[aria-selected="true"]');

/** Tells more about it. */
const info = (page: Page) => page.getByTestId('guide-info');

test('from live TV into the guide, along the day, and a reminder for what comes', async ({ page }) => {
  await openGuide(page);
  await press(page, 'Right Right');
  // Kept for comparison: after Down to the channel below and Up Right, the same programme has to
  // be selected again.
  const later = await programme(page).innerText();
  await press(page, 'Down');
  await expect(programme(page)).toHaveCount(0); // on the channel
  await press(page, 'Up Right');
  await expect(programme(page)).toHaveText(later, { useInnerText: true });
  await press(page, 'Enter');
  await expect(page.locator('[data-focused]')).toHaveText('Go to channel');
  await press(page, 'Down Down');
  await pressInSheet(page, 'Set a reminder');
  await expect(page.getByText('Reminder set')).toBeVisible();
  await expect(programme(page).locator('svg')).toHaveCount(1);
  await press(page, 'Enter Down Down');
  await pressInSheet(page, 'Cancel reminder');
  await expect(page.getByText('Reminder set')).toBeHidden();
});

test('the guide opens while no answer comes about favorites', async ({ page }) => {
  // The handler neither answers nor aborts, so the request stays open. An abort would be an error,
  // which the app could act on at once.
  await page.route(/\/follows$/, () => {});
  await openGuide(page);
  await expect(programme(page)).toBeVisible();
});

test('a click opens a programme far from the focus, also after a held key', async ({ page }) => {
  await openGuide(page);
  // A key that goes down again without coming up counts as a repeat: one press and two repeats.
  for (let i = 0; i < 3; i++) await page.keyboard.down('ArrowRight');
  await page.keyboard.up('ArrowRight');
  await page.mouse.click(500, 360, { delay: 100 });
  await expect(page.locator('[data-focused]')).toHaveText('Go to channel');
});

test('a favorite that is taken away in its own group still plays from the open sheet', async ({ page }) => {
  await openGuide(page);
  // The empty string skips the move, so the first round takes the row with the focus and the
  // second the one below. That makes the two favorites counted further down.
  for (const down of ['', 'Down']) {
    if (down) await press(page, down);
    await press(page, 'Enter Down');
    await pressInSheet(page, 'Add to Favorites');
    await press(page, 'Escape');
  }
  await press(page, 'Up Up Up Enter');
  await press(page, 'Up');
  await expect(focusedIn(page, 'groups')).toContainText('Favorites');
  await press(page, 'Enter');
  await expect(page.getByText(/Favorites\s+·\s+2/)).toBeVisible();
  await press(page, 'Down Down');
  // The first line of the row is skipped; the second is the channel's name.
  const [, name] = (await focusedIn(page, 'guide').first().innerText()).split('\n');
  await press(page, 'Enter Down');
  await pressInSheet(page, 'Remove from favorites');
  await press(page, 'Up');
  // The channel has just left the group under the sheet, yet the sheet has to play that one and
  // not the row that moved up.
  await pressInSheet(page, 'Go to channel');
  await expect(page.getByTestId('channel-info')).toContainText(name!);
  await expectMoving(page);
  await leavePlayer(page);
  // Of two favorites one is left. Removing it too empties the group, and then there is no
  // programme to tell about.
  await press(page, 'Enter Down');
  await pressInSheet(page, 'Remove from favorites');
  await press(page, 'Escape');
  await expect(page.getByText('No favorite channels yet.')).toBeVisible();
  await expect(info(page)).toBeHidden();
});

test('what was on yesterday plays again, and says so when it can’t', async ({ page, control }) => {
  await openGuide(page);
  await press(page, 'Up Left Enter Down Right');
  // A programme that runs across midnight counts as the day's first: 23:40 – 00:30 fits, and so
  // does 00:00 – 01:00.
  await expect(info(page)).toHaveText(/^(23:\d\d|00:00) – 0\d:\d\d/); // the first
  await press(page, 'Enter Down Down');
  // It fails twice because a request gets a second try, which would hide a single failure. The
  // next replay gets through.
  await control.tell('next', { operation: 'GET /playlists/*/stream-access', status: 500, times: 2 });
  await pressInSheet(page, 'Replay');
  await expect(page.getByText('Network error. Check your connection.')).toBeVisible();
  await press(page, 'Enter');
  await expect(page.getByText('Yesterday')).toBeVisible();
  await press(page, 'Right Enter Down Down');
  await pressInSheet(page, 'Replay');
  await expectMoving(page);
});

test('the guide begins now, also for one who comes back from a channel an hour later', async ({ page }) => {
  const evening = new Date();
  evening.setHours(20, 7);
  // Set before the page loads, so that the app starts in this evening. The clock runs on from
  // there, which is why the checks take a span of time.
  await page.clock.install({ time: evening });
  /** The test takes its time, but no ten minutes. */
  const expectOnAir = async (from: string, to: string) => {
    await expect(programme(page)).toHaveCount(1);
    await expect(async () => {
      const [start, stop] = (await info(page).innerText()).match(/\d\d:\d\d/g)!;
      // Times of two digits each can be compared as text as long as no midnight lies between. For
      // 20:07 to 20:17 a programme from 20:00 to 20:30 passes: 20:00 <= 20:17 and 20:07 < 20:30.
      // The text may lag behind the focus, so it is read again until it fits.
      expect([start! <= to, from < stop!]).toEqual([true, true]);
    }).toPass();
  };
  await openGuide(page);
  await expectOnAir('20:07', '20:17');
  await press(page, 'Enter');
  await pressInSheet(page, 'Go to channel');
  await expect(page.getByTestId('channel-info')).toBeVisible();
  // 3,900,000 ms are 65 minutes: 20:07 becomes 21:12, the start of the span expected below.
  await page.clock.fastForward(3_900_000);
  await leavePlayer(page);
  await expect(programme(page)).toHaveCount(0); // on the channel
  await press(page, 'Right');
  await expectOnAir('21:12', '21:22');
});
