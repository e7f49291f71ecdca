/*
 * Drives the TV app by keys and checks the panel that opens over a playing channel: its groups,
 * channels, programmes and buttons. Most tests begin with openPanel, which leaves the focus on the
 * playing channel, and move on from there. Where a server's answer matters, control or a route
 * changes it first. The last test plays from a list of its own and checks zapping without the
 * panel.
 */
import { expect, type Page } from '@playwright/test';
import { channel, openOwnList } from './ownLibrary';
import { placeOf } from './placeOf';
import { test } from './service';
import { storedText } from './storedText';
import { APP, enterChannels, expectHome, focusedIn, goTo, guideIsTakenIn, press, pressTo } from './tv';

/**
 * The first Enter on a channel plays it and the second opens the panel. Returns the channel's
 * name, for tests that must recognise it later.
 */
async function openPanel(page: Page) {
  // Starts watching before the page loads, so that the guide cannot arrive unnoticed; it is
  // awaited further down.
  const isTakenIn = guideIsTakenIn(page);
  await page.goto(APP);
  await expectHome(page);
  await press(page, 'Escape Down Enter');
  await expect(focusedIn(page, 'groups')).toBeVisible();
  await enterChannels(page);
  await isTakenIn;
  // The name is the second line of the row: "7" above "News" gives "News".
  const name = (await focusedIn(page, 'channels').innerText()).split('\n')[1]!;
  await press(page, 'Enter');
  await expect(page.getByTestId('channel-info')).toContainText(name);
  await press(page, 'Enter');
  await expect(focusedIn(page, 'panel-channels')).toContainText(name);
  return name;
}

const actions = (page: Page, name: string) =>
  page.getByTestId('panel-actions').locator(`[data-focused][aria-label="${name}"]`);

test('OK shows what else is on; a channel chosen there plays at once, and the panel leaves by itself', async ({
  page,
}) => {
  const first = await openPanel(page);
  await press(page, 'Down');
  const next = (await focusedIn(page, 'panel-channels').innerText()).split('\n')[1]!;
  expect(next).not.toBe(first);
  await press(page, 'Enter');
  // No key is pressed between these two checks, so the panel must hide by itself.
  await expect(page.getByTestId('panel')).toBeVisible();
  await expect(page.getByTestId('panel')).toBeHidden();
  await expect(page.getByTestId('channel-info')).toContainText(next);
});

test('the focus goes through all columns, and each step back leads to the channels', async ({ page }) => {
  const name = await openPanel(page);
  await press(page, 'Right');
  await expect(focusedIn(page, 'panel-programmes')).toBeVisible();
  await pressTo(page, 'Up', actions(page, 'Favorite'));
  await press(page, 'Right');
  await expect(actions(page, 'Audio')).toBeVisible();
  await press(page, 'Left');
  await expect(actions(page, 'Favorite')).toBeVisible();
  // The menu opens on top of the panel. Escape closes just the menu, and the focus has to return
  // to the button it came from.
  await press(page, 'Right F3');
  await expect(page.getByTestId('player-menu')).toBeVisible();
  await press(page, 'Escape');
  await expect(actions(page, 'Audio')).toBeVisible();
  await press(page, 'Left Left');
  await expect(focusedIn(page, 'panel-channels')).toContainText(name);
  await press(page, 'Left');
  // The live screen behind has groups as well.
  const group = page.getByTestId('panel').getByTestId('groups').locator('[aria-selected="true"]');
  await expect(group).toBeVisible();
  await press(page, 'Down');
  await expect(group).toContainText('All channels');
  await press(page, 'Down'); // the favorites: there are none
  await expect(page.getByText('No favorite channels yet.')).toBeVisible();
  await press(page, 'Right');
  await expect(group).toContainText('Favorites');
  await press(page, 'Up Right'); // faster than the channels come
  await expect(focusedIn(page, 'panel-channels')).toBeVisible();
  await expect(page.getByTestId('panel')).toContainText('All channels');
  // From the programmes, Escape steps back to the channels; it takes another one there to close
  // the panel.
  await press(page, 'Right Escape');
  await expect(focusedIn(page, 'panel-channels')).toBeVisible();
  await press(page, 'Escape');
  await expect(page.getByTestId('panel')).toBeHidden();
});

test('who is faster than the day of a channel comes to what is on, and back with Left', async ({
  page,
  control,
}) => {
  await openPanel(page);
  // Told after the panel is open, so that the failures hit the channels visited next and not the
  // opening.
  await control.tell('next', { operation: 'GET /catalog/*/epg/table', status: 500, times: 2 });
  // Sent without waiting in between, so Right and Left come before the programmes of the new
  // channel are there.
  await press(page, 'Down Down Down Right Left');
  await expect(focusedIn(page, 'panel-channels')).toBeVisible();
  await press(page, 'Down Right');
  await expect(focusedIn(page, 'panel-programmes')).toBeVisible();
});

test('a programme that is over plays from its second address too, and one leads back to what is on', async ({
  page,
}) => {
  // Each address with timeshift.php now answers 404, so the replay can start only from a different
  // one.
  await page.route('**/timeshift.php?**', (route) => route.fulfill({ status: 404 }));
  await openPanel(page);
  await press(page, 'Right');
  await expect(focusedIn(page, 'panel-programmes')).toBeVisible();
  await press(page, 'Up');
  // The row's first line is the start and its second the title. A start of 20:15 is later looked
  // for as "20:15–".
  const [start, title] = (await focusedIn(page, 'panel-programmes').innerText()).split('\n');
  await press(page, 'Enter');
  await expect(page.getByText('Replay', { exact: true })).toBeVisible();
  await expect(page.getByText(title!, { exact: true }).last()).toBeVisible(); // the panel may still be leaving
  await expect(page.getByText(`${start}–`)).toBeVisible();
  const video = page.locator('video');
  // A position beyond 0.2 seconds proves that the video runs and has not merely been loaded.
  await expect
    .poll(() => video.evaluate((element: HTMLVideoElement) => element.currentTime), { timeout: 15_000 })
    .toBeGreaterThan(0.2);
  // The length must be whole minutes plus less than a second: 1800.4 leaves 0.4 and passes, 1799.5
  // leaves 59.5 and fails.
  expect((await video.evaluate((element: HTMLVideoElement) => element.duration)) % 60).toBeLessThan(1);
  await press(page, 'Down Enter');
  await expect(page.getByTestId('channel-info')).toBeVisible();
});

test('OK on what is to come sets a reminder, and takes it back however soon', async ({ page, control }) => {
  await openPanel(page);
  await press(page, 'Right');
  await expect(focusedIn(page, 'panel-programmes')).toBeVisible();
  await press(page, 'Down Down'); // of what begins within minutes, one is reminded at once
  // The delay keeps the first request open while the second Enter arrives, so the removal is asked
  // for before the reminder has been stored.
  await control.tell('next', { operation: 'POST /reminders', delayMs: 400 });
  await press(page, 'Enter Enter');
  await expect(page.getByText('Reminder removed')).toBeVisible();
  await expect(page.getByText('OK to set a reminder')).toBeVisible();
  await press(page, 'Enter');
  await expect(page.getByText('Reminder set')).toBeVisible();
  await expect(page.getByText('Reminder on')).toBeVisible();
  // When the removal fails, the reminder has to be shown as on again.
  await control.tell('next', { operation: 'DELETE /reminders/*', status: 500 });
  await press(page, 'Enter');
  await expect(page.getByText("Couldn't update the reminder")).toBeVisible();
  await expect(page.getByText('Reminder on')).toBeVisible();
});

test('a reminder leaves the panel’s buttons free, and is stored as told', async ({ page, serviceUrl }) => {
  // This and the next waits are set up before the app starts, as they notice just what happens
  // afterwards. The header of this request lets the test post a reminder as the same user.
  const signedIn = page.waitForRequest((request) => !!request.headers().authorization);
  const hasFirstList = page.waitForResponse('**/reminders');
  const asksToBeTold = ({ payload }: { payload: string | Buffer }) => String(payload).includes('"user"');
  const isTold = page
    .waitForEvent('websocket')
    .then((socket) => socket.waitForEvent('framesent', asksToBeTold));
  await openPanel(page);
  // By now the app has its first list and has asked over its socket to be told of changes. A
  // reminder posted earlier could already be in that list, and the test would not show that it
  // arrives by message.
  await Promise.all([isTold, hasFirstList]);
  const { authorization = '' } = (await signedIn).headers();
  const set = await page.request.post(`${serviceUrl}/api/v1/reminders`, {
    headers: { authorization },
    data: { epgRef: 'news', title: 'The news', fireAt: new Date().toISOString() },
  });
  expect(set.ok()).toBe(true);
  const buttons = await placeOf(page.getByTestId('panel-actions'));
  const reminder = page.getByText('The news is starting');
  // y grows downwards, so the reminder starts below the lower edge of the buttons. With buttons at
  // 600 and 60 high, that means beyond 660.
  expect((await placeOf(reminder)).y).toBeGreaterThan(buttons.y + buttons.height);
  await press(page, 'Escape');
  await expect(page.getByTestId('panel')).toBeHidden();
  // Compared with the place measured earlier, since the buttons are gone along with the panel.
  expect((await placeOf(reminder)).y).toBeLessThan(buttons.y + buttons.height);
  await expect.poll(() => storedText(page)).toContain('fired'); // else the next start would tell it again
});

test('a locked group opens after the PIN, at its first channel', async ({ page, control }) => {
  await openPanel(page);
  await press(page, 'Left');
  // Both the live screen behind and the panel can match here; the panel's group comes last in the
  // document.
  const group = focusedIn(page, 'groups').last();
  await pressTo(page, 'Down', group.filter({ hasText: 'XXX' }));
  // The service is told to accept the PIN, so the digits themselves do not matter.
  await control.tell('next', { operation: 'POST /preferences/verify-pin', status: 200 });
  await press(page, 'Enter');
  await expect(page.getByText('Enter PIN')).toBeVisible();
  // Turns "1 2 3 4" into "Digit1 Digit2 Digit3 Digit4", the names of the keys.
  await press(page, '1 2 3 4'.replaceAll(/\d/g, 'Digit$&'));
  await expect(focusedIn(page, 'panel-channels')).toContainText('XXX');
});

test('zapping leaves out an adult channel of an ordinary group, where it asks for the PIN', async ({
  page,
  serviceUrl,
}) => {
  const group = 'group-title="News"';
  // All three share one group and just Dusk is marked as adult, so the mark on the channel is what
  // counts, not its group.
  await openOwnList(page, serviceUrl, [
    channel('Day', group),
    channel('Dusk', `${group} adult="1"`),
    channel('Noon', group),
  ]);
  await goTo(page, 'Live TV');
  await enterChannels(page);
  await press(page, 'Down Enter');
  await expect(page.getByText('Enter PIN')).toBeVisible();
  await press(page, 'Escape');
  await expect(focusedIn(page, 'channels')).toContainText('Dusk');
  await press(page, 'Up Enter');
  const info = page.getByTestId('channel-info');
  await expect(info).toContainText('Day');
  // While Day plays, Down changes the channel. Dusk is next in the list, yet Noon has to come.
  await press(page, 'Down');
  await expect(info).toContainText('Noon');
});
