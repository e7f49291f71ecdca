/*
 * Drives the Live TV tab of the phone layout in a browser, mostly with lists that a test has just
 * put into the library. What a test needs goes in through `send`, past the page, which is then
 * reloaded before its rows are looked at, so that the outcome doesn't hang on whether the page
 * hears of such changes. Taps then go through the rows, the bar that names the open group and the
 * star at the end of a row. Failures are staged either at the service, with `control`, or by a
 * route in the browser.
 */
import { expect, type Page, type Route } from '@playwright/test';
import { holdAnswers } from './holdAnswers';
import { addList, channel, openApp, replaceLists } from './ownLibrary';
import { test } from './service';
import { tapTwice } from './tapTwice';

// `tap()` throws in a context without touch, so `hasTouch` has to stay as long as these tests tap.
test.use({ viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true });

const PHONE = '/app?device=phone';

/** With nothing in the library but these. Gives what asks the service. */
async function openLive(page: Page, serviceUrl: string, entries: readonly string[]) {
  // The order matters: `send` exists once the app is open, the lists are replaced through it, and
  // the reload makes the page read the new ones.
  const send = await openApp(page, serviceUrl, PHONE);
  await replaceLists(send, entries);
  await reload(page);
  return send;
}

async function reload(page: Page) {
  await page.reload();
  await page.getByRole('tab', { name: 'Live TV' }).tap();
}

const rows = (page: Page) => page.getByRole('listitem');
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name });

/** From the bar that names the open one. */
async function chooseGroup(page: Page, open: string | RegExp, name: string | RegExp) {
  // The bar's button carries the count after the name, as in "News 3", so callers match the start
  // of the name. A pattern that fits two buttons fails, as a tap wants exactly one.
  await button(page, open).tap();
  await page.getByRole('radio', { name }).tap();
}

test('channels stand by number, and only where one has one is there a place for it', async ({
  page,
  serviceUrl,
}) => {
  // `None` gives no group and yet counts in "News 3", with `Last` and `One`; `Alone` is the one
  // channel outside it.
  await openLive(page, serviceUrl, [
    channel('Last', 'tvg-chno="99999" group-title="News"'),
    channel('None'),
    channel('One', 'tvg-chno="1" group-title="News"'),
    channel('Alone', 'group-title="Plain"'),
  ]);
  await chooseGroup(page, /^News 3/, 'All channels');
  // An array checks number and order of the rows as well. 1 comes before 99999 though it is listed
  // later, then those without a number by name. `\D*` lets no digit stand before the name.
  await expect(rows(page)).toHaveText([/^1.*One$/, /^99999.*Last$/, /^\D*Alone$/, /^\D*None$/]);
});

test('a star answers at once, and returns when the service refuses', async ({
  page,
  serviceUrl,
  control,
}) => {
  await openLive(page, serviceUrl, [channel('One'), channel('Two')]);
  // A row's first button opens the channel and its last one is the star.
  const star = rows(page).filter({ hasText: 'Two' }).getByRole('button').last();
  // Meant for the next such request, so the second tap on the star further down is accepted.
  await control.tell('next', { operation: 'POST /follows', status: 500 });
  const refuse = await holdAnswers(page, '**/follows', 'POST');
  await star.tap();
  // The service's answer is still held here, so the new name can come from nothing but the page
  // itself.
  await expect(star).toHaveAccessibleName(/^Remove from/);
  refuse();
  await expect(star).toHaveAccessibleName(/^Add to/);
  await star.tap();
  await chooseGroup(page, /^News/, /^Favorites/);
  await expect(rows(page)).toHaveText([/Two$/]);
});

test('two quick taps on a star take one channel out of Favorites', async ({ page, serviceUrl }) => {
  const send = await openLive(page, serviceUrl, [channel('One'), channel('Three'), channel('Two')]);
  for (const name of ['One', 'Three', 'Two'])
    await rows(page).filter({ hasText: name }).getByRole('button').last().tap();
  await chooseGroup(page, /^News/, /^Favorites/);
  // After the first tap `One` leaves the list and `Three` moves up to where the finger is. The
  // second tap must not take that one out too, so two of the three remain.
  await tapTwice(button(page, /^Remove from/).first());
  await expect(rows(page)).toHaveText([/Three$/, /Two$/]);
  // Polled, because the rows change before the service has necessarily dealt with the request.
  await expect.poll(async () => (await send('GET', '/follows')).items.length).toBe(2);
});

test('an adult group opens with the PIN, and so does an adult channel in another one', async ({
  page,
  serviceUrl,
}) => {
  const send = await openLive(page, serviceUrl, [
    channel('Day'),
    channel('Dusk', 'group-title="News" adult="1"'),
    channel('Night', 'group-title="XXX Adults"'),
  ]);
  // Read once and spread into both later writes, so that each changes the adult settings and
  // leaves the other preferences as they were.
  const preferences = await send('GET', '/preferences');
  await send('PUT', '/preferences', { ...preferences, adultMode: 'pin', newPin: '4711' });
  await reload(page);
  // With a PIN set, `Dusk` is still listed in its ordinary group, but a tap on it asks first.
  await expect(rows(page)).toHaveText([/Day$/, /Dusk$/]);
  await rows(page).last().getByRole('button').first().tap();
  await expect(page.getByRole('textbox', { name: 'Enter PIN' })).toBeVisible();
  await button(page, 'Cancel').tap();
  await chooseGroup(page, /^News/, 'All channels');
  // All channels together leave out both the adult channel and the adult group, without asking.
  await expect(rows(page)).toHaveText([/Day$/]);
  await chooseGroup(page, /^All channels/, /Adults/);
  await page.getByRole('textbox', { name: 'Enter PIN' }).fill('4711');
  await button(page, 'Unlock').tap();
  await expect(rows(page)).toHaveText([/Night$/]);

  // The group is offered again after a reload, which shows that `pin` locks it and doesn't hide
  // it.
  await reload(page);
  await button(page, /^News/).tap();
  await expect(page.getByRole('radio', { name: /Adults/ })).toBeVisible();
  await send('PUT', '/preferences', { ...preferences, adultMode: 'hidden' });
  await reload(page);
  // `hidden` goes further than `pin`: `Dusk` is now missing from its own group as well.
  await expect(rows(page)).toHaveText([/Day$/]);
  await button(page, /^News/).tap();
  // Waits until the choice of groups is open. Without this the count of 0 below would also be met
  // by a page that has drawn no groups yet.
  await expect(page.getByRole('radio', { name: /^All channels/ })).toBeVisible();
  await expect(page.getByRole('radio', { name: /Adults/ })).toHaveCount(0);
});

test('the next channel is none of a hidden group, unless one of it plays', async ({ page, serviceUrl }) => {
  const unwanted = 'group-title="Unwanted"';
  const send = await openLive(page, serviceUrl, [
    channel('One'),
    channel('Two', unwanted),
    channel('Three', unwanted),
    channel('Four'),
  ]);
  const [{ id }] = await send('GET', '/playlists');
  const { channels } = await send('GET', `/catalog/${id}/sync`);
  // The service gives out these ids, and both references below are built from them: list and
  // channel for the follow, list, kind and group for the hidden group.
  const { extId, categoryExtId } = channels.find(({ name }: { name: string }) => name === 'Two');
  await send('POST', '/follows', { entityType: 'channel', entityRef: `${id}:${extId}`, label: 'Two' });
  const preferences = await send('GET', '/preferences');
  await send('PUT', '/preferences', { ...preferences, hiddenGroups: [`${id}:live:${categoryExtId}`] });
  await reload(page);
  // Waits for the new name before it returns, so that the next tap starts from the channel just
  // reached and not from the one before.
  const next = async (name: string) => {
    await button(page, 'Next channel').tap();
    await expect(page.getByRole('heading', { name })).toBeVisible();
  };
  await rows(page).filter({ hasText: 'Two' }).getByRole('button').first().tap();
  // `Three` isn't followed and its group is hidden, yet it is listed while a channel of that group
  // plays.
  await expect(rows(page).filter({ hasText: 'Three' })).toBeVisible();
  await next('Three');
  // This step leaves the hidden group. From here `Three` is gone from the rows, and going on runs
  // from `Four` round to `One` and then straight to `Four`, past `Two` and `Three`.
  await next('Four');
  await expect(rows(page).filter({ hasText: 'One' })).toBeVisible();
  await expect(rows(page).filter({ hasText: 'Three' })).toHaveCount(0);
  await next('One');
  await next('Four');
});

test('another list shows its own channels, under all of them where it lacks the group', async ({
  page,
  serviceUrl,
}) => {
  const send = await openLive(page, serviceUrl, [channel('One')]);
  await addList(send, 'Other', [channel('Two', 'group-title="Else"')]);
  await reload(page);
  await expect(rows(page)).toHaveText([/One$/]);
  await button(page, /^Switch list/).tap();
  await page.getByRole('radio', { name: /^Other/ }).tap();
  await expect(rows(page)).toHaveText([/Two$/]);
  // `Other` has no News group, which was open until now, so the page falls back to all channels,
  // of which there is 1.
  await expect(button(page, /^All channels 1/)).toBeVisible();
});

test('a list that can’t be had says so, and comes when asked for again', async ({ page }) => {
  // Kept in a constant because `unroute` has to be given the same function to take this route away
  // and no other.
  const refuse = (route: Route) => route.fulfill({ status: 500, json: {} });
  await page.route('**/sync', refuse);
  await page.goto(PHONE);
  await page.getByRole('tab', { name: 'Live TV' }).tap();
  await expect(button(page, 'Retry')).toBeVisible();
  // Checked after Retry is there, when the page has already settled on how it shows the failure.
  await expect(page.getByText('Nothing to watch yet')).toHaveCount(0);
  await page.unroute('**/sync', refuse);
  await button(page, 'Retry').tap();
  await expect(rows(page).first()).toBeVisible();
});

test('a long name of a group leaves the count of its channels whole', async ({ page, serviceUrl }) => {
  const group = 'group-title="A group that no phone has enough room for"';
  // Twelve, so that the count has two digits that could be torn apart when the name takes all the
  // room.
  const entries = Array.from({ length: 12 }, (_, i) => channel(`Channel ${i}`, group));
  await openLive(page, serviceUrl, entries);
  const count = button(page, /^A group/).getByText('12', { exact: true });
  const lines = () =>
    count.evaluate((element) => {
      // A range over the text gives one rectangle for each line it runs over. "12" broken into "1"
      // and "2" would give two.
      const digits = document.createRange();
      digits.selectNodeContents(element);
      return digits.getClientRects().length;
    });
  expect(await lines()).toBe(1);
});
