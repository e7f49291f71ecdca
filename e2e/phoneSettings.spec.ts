/*
 * Goes through the account pages on a phone: adult content, home layout, password and account,
 * Trakt, adding a playlist and managing groups. What the page shows is often compared with what
 * the service has stored, read through `send`, since a switch that looks right may not have been
 * saved. Routes are used to slow nothing down but to watch requests, to hold back a confirmation
 * or to enlarge a catalog.
 */
import { expect, type Page } from '@playwright/test';
import { test } from './service';
import { signIn, signInToo } from './signIn';
import { APP } from './tv';

test.use({ viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true });

/** What a television's code leads to. */
const SETTINGS = '/account';

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const open = (page: Page, name: string) => page.getByText(name, { exact: true }).tap();
const expectText = (page: Page, text: string) => expect(page.getByText(text)).toBeVisible();

/** A dialog that has just opened takes no answer yet. */
async function confirm(page: Page, answer: string) {
  const dialog = page.getByRole('dialog');
  await expect(dialog).toBeVisible();
  // A tap that comes too early does nothing, so it is repeated until the dialog is gone. The look
  // before the tap skips it when an earlier one has worked after all, and the short time limits
  // keep one round from using up the whole wait.
  await expect(async () => {
    if (await dialog.isVisible()) await dialog.getByRole('button', { name: answer }).tap({ timeout: 1000 });
    await expect(dialog).toHaveCount(0, { timeout: 1000 });
  }).toPass();
}

test('adult content: a first PIN, which is then asked for before more is shown', async ({
  page,
  serviceUrl,
  control,
}) => {
  const send = await signIn(page, serviceUrl, control, SETTINGS);
  // Asks the service anew at each call, so it tells what is stored and not what the page shows.
  const modeNow = async () => (await send('GET', '/preferences')).adultMode;
  await open(page, 'Preferences');
  const choose = (mode: string) => page.getByRole('radio', { name: mode }).tap();
  // Hiding needs no PIN. Showing does, and as none exists yet, the page first has one made.
  await choose('Hide');
  await expectText(page, 'Saved');
  await choose('Show');
  await page.getByLabel('New PIN (4 digits)').fill('4711');
  await page.getByLabel('Repeat new PIN').fill('4711');
  await button(page, 'Change PIN').tap();
  await expect(page.getByRole('radio', { name: 'Show' })).toBeChecked();
  await expectText(page, 'Saved');
  expect(await modeNow()).toBe('open');
  await choose('Hide');
  // Polled, because the "Saved" of the step before may still be on the page and proves nothing
  // about this one.
  await expect.poll(modeNow).toBe('hidden');
  await choose('Show');
  await expectText(page, 'switch to “Show”');
  await page.getByLabel('Current PIN').fill('1234');
  await button(page, 'Verify').tap();
  await expectText(page, 'Current PIN is incorrect.');
  // A wrong PIN must leave the stored mode alone, not just show the message.
  expect(await modeNow()).toBe('hidden');
  await page.getByLabel('Current PIN').fill('4711');
  await button(page, 'Verify').tap();
  await expect(page.getByRole('radio', { name: 'Show' })).toBeChecked();
  await expectText(page, 'Saved');
  expect(await modeNow()).toBe('open');
});

test('a shelf that is moved down three times at once is saved three times, in turn, and the TV follows', async ({
  page,
  browser,
  serviceUrl,
  control,
}) => {
  const send = await signIn(page, serviceUrl, control, SETTINGS);
  const tv = await browser.newPage({ viewport: { width: 960, height: 540 } });
  // The television is signed in to the same account, so it should take over what the phone saves.
  await signInToo(tv, serviceUrl + APP, send);
  const firstOnTv = tv.getByText(/^(Trending|New in)/).first();
  await expect(firstOnTv).toHaveText('Trending movies');
  const places: number[] = [];
  // Counts the saves under way. Within this test the name hides the helper `open`, which is why
  // the page is entered with `getByText` below.
  let open = 0;
  await page.route('**/preferences', async (route) => {
    if (route.request().method() !== 'PUT') return route.continue();
    open += 1;
    // Fails if a second save is sent before the service has answered the first, as then the older
    // layout could win.
    expect(open).toBe(1);
    const { homeLayout } = route.request().postDataJSON();
    places.push(homeLayout.findIndex(({ shelfId }: { shelfId: string }) => shelfId === 'trending_movies'));
    const response = await route.fetch();
    // Lowered before the page gets its answer, because the page may send the next save as soon as
    // it has it.
    open -= 1;
    await route.fulfill({ response });
  });
  await page.getByText('Home layout').tap();
  const shelf = page.getByText('Trending movies').locator('..');
  for (let i = 0; i < 3; i++) await shelf.getByRole('button', { name: 'Move down' }).tap();
  // One step more with each save, so the shelf stood at 4 and no move was skipped or merged into
  // another. The numbers are places in the whole saved layout, counted from 0.
  await expect.poll(() => places).toEqual([5, 6, 7]);
  // The television has not been reloaded; it follows by itself.
  await expect(firstOnTv).toHaveText('Trending series');
  await tv.close();
});

test('a changed password is changed, another phone can be signed out, and the account deleted', async ({
  page,
  serviceUrl,
  control,
}) => {
  const send = await signIn(page, serviceUrl, control, SETTINGS);
  await open(page, 'Account management');
  await open(page, 'Change password');
  await page.getByLabel('Current password').fill('password1');
  await page.getByLabel('New password').fill('password2');
  await page.getByLabel('Confirm password').fill('password2');
  await button(page, 'Change password').tap();
  await expectText(page, 'Password updated.');
  await button(page, 'Sign out').tap();
  await confirm(page, 'Sign out');
  await expect(button(page, 'Sign out')).toHaveCount(0);
  // `send` used the session that has just been signed out, so its requests are now refused, while
  // the page's own session goes on.
  await expect(send('GET', '/preferences')).rejects.toThrow();
  await button(page, 'Delete account').tap();
  await confirm(page, 'Delete account');
  await page.getByLabel('Password', { exact: true }).fill('password2');
  // Small letters are accepted, though the label asks for capitals.
  await page.getByLabel('Type DELETE').fill('delete');
  await button(page, 'Delete permanently').tap();
  await expect(page.getByText('Account management')).toHaveCount(0);
  // Shows that the sign-in is really gone, and not just the view of the account.
  await page.reload();
  await expectText(page, 'Not signed in');
});

test('Trakt’s code may be confirmed while the phone forgets the page', async ({
  page,
  serviceUrl,
  control,
}) => {
  await signIn(page, serviceUrl, control, SETTINGS);
  // Until this is true the poll is answered with "pending" and doesn't reach the service.
  let isConfirmed = false;
  await page.route('**/device-code/*/poll', (route) =>
    isConfirmed ? route.continue() : route.fulfill({ json: { status: 'pending' } }),
  );
  await open(page, 'Trakt');
  await button(page, 'Connect').tap();
  await expectText(page, 'Waiting for authorization…');
  // Set just before the reload, so the page that starts afresh has to find out about the
  // confirmation.
  isConfirmed = true;
  await page.reload();
  await open(page, 'Trakt');
  await expectText(page, 'Connected as');
});

test('whoever types sees the field and its button, however little the keyboard leaves', async ({ page }) => {
  await page.setViewportSize({ width: 320, height: 568 });
  await page.goto(SETTINGS);
  await open(page, 'Playlists');
  await open(page, 'Add playlist');
  await page.getByLabel('Password', { exact: true }).tap();
  // Stands in for the keyboard, which takes 268 of the 568 pixels. The field was tapped before, so
  // it has the focus when the room shrinks.
  await page.setViewportSize({ width: 320, height: 300 });
  // A ratio of 1 asks for the whole element to be in view, not just an edge of it.
  await expect(page.getByLabel('Password', { exact: true })).toBeInViewport({ ratio: 1 });
  await expect(button(page, 'Add playlist')).toBeInViewport({ ratio: 1 });
});

test('among thousands of groups, a pin draws one row anew', async ({ page, serviceUrl, control }) => {
  await page.route('**/catalog/*/sync*', async (route) => {
    const catalog = await (await route.fetch()).json();
    // The rest of the catalog stays as the service gave it. Counting from 10,000 gives the names
    // equally many digits, so "Group 10002", with the id 2, is not also part of a longer name.
    const categories = Array.from({ length: 5000 }, (_, i) => ({
      id: `${i}`,
      kind: 'live',
      name: `Group ${10_000 + i}`,
      adult: false,
    }));
    await route.fulfill({ json: { ...catalog, categories } });
  });
  const send = await signIn(page, serviceUrl, control, SETTINGS);
  await open(page, 'Manage groups');
  const pin = page.getByRole('listitem').filter({ hasText: 'Group 10002' }).getByRole('switch').first();
  await expect(pin).toHaveAccessibleName('Pin');
  await page.evaluate(() => {
    // Collects the ids of rows that change from now on. The first drawing is over, as the pin has
    // already been found.
    const drawn = new Set<string>();
    // Put on the global object so that the later `evaluate`, which shares no variables with this
    // one, can read it.
    Object.assign(globalThis, { drawn });
    new MutationObserver((changes) => {
      for (const { target } of changes) {
        // A change of characters is reported on the text node, which has no `closest`, so the
        // search starts from its parent. Changes outside a row are left out.
        const row = (target instanceof Element ? target : target.parentElement)?.closest('li');
        if (row) drawn.add(row.dataset.id!);
      }
    }).observe(document.body, { subtree: true, childList: true, attributes: true, characterData: true });
  });
  await pin.tap();
  await expect(pin).toHaveAccessibleName('Pinned');
  await expectText(page, 'Saved');
  // Had the list been redrawn as a whole, the ids of other rows would be here as well.
  expect(await page.evaluate(() => [...(globalThis as unknown as { drawn: Set<string> }).drawn])).toEqual([
    '2',
  ]);
  // The reference starts with the list's id, which the test doesn't know, so just its end is
  // compared.
  expect((await send('GET', '/preferences')).pinnedGroups).toEqual([expect.stringMatching(/:live:2$/)]);
});
