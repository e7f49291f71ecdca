/*
 * Walks through the first start of the app with remote keys alone, from the choice of language
 * over adding a playlist to Home. openPlaylistStep leads to the playlist step and fill types into
 * its fields; both count on where the focus stands, so they have to run in that order. Answers
 * that matter for timing are held back with holdAnswers and let go by the test.
 */
import { expect, type Page } from '@playwright/test';
import { holdAnswers } from './holdAnswers';
import { offerSports } from './offerSports';
import { type SampleAccount, sampleAccount } from './sampleAccount';
import { test as base, withService } from './service';
import { APP, enterChannels, expectHome, expectMoving, focusedIn, press } from './tv';

/** A service without any list, and a provider somewhere else. */
const test = base.extend<{ provider: SampleAccount }, { emptyUrl: string }>({
  // biome-ignore lint/correctness/noEmptyPattern: the runner reads the names of what is needed
  emptyUrl: [({}, use) => withService('off', ({ url }) => use(url)), { scope: 'worker' }],
  // Asked for anew in each test, while the service behind emptyUrl is started once for each worker
  // and shared by its tests.
  provider: async ({ serviceUrl, request }, use) => use(await sampleAccount(serviceUrl, request)),
});
test.use({ isUnpacked: true });

const focused = (page: Page) => page.locator('[data-focused]');

/**
 * Waits for the expected focus after each move, so that no key is sent to a step that isn't drawn
 * yet. It ends on "Xtream", where fill can begin.
 */
async function openPlaylistStep(page: Page, url: string) {
  await page.goto(url + APP);
  await expect(focusedIn(page, 'languages')).toHaveText('English');
  await press(page, 'Right Right');
  await expect(focused(page)).toHaveText('Continue');
  await press(page, 'Enter');
  await expect(focused(page)).toHaveText('Use your phone');
  await press(page, 'Right Right');
  await expect(focused(page)).toHaveText('Skip for now');
  await press(page, 'Enter');
  await expect(focused(page)).toHaveText('Xtream');
}

/**
 * The fields must be given in their order on the screen, since each is reached by one Down from
 * the one before. The focus has to stand just above the first, and is left on the last.
 */
async function fill(page: Page, fields: Record<string, string>) {
  for (const [label, value] of Object.entries(fields)) {
    await press(page, 'Down Enter');
    await expect(page.getByLabel(label)).toBeFocused();
    await page.keyboard.type(value);
    await press(page, 'Down'); // ends the editing
  }
}

test('from an unpacked TV to its first channel, with nothing but the remote', async ({
  page,
  emptyUrl,
  provider,
}) => {
  await offerSports(page);
  // Held back until tellLeagues is called, so that the second Enter on the sport surely falls into
  // the wait.
  const tellLeagues = await holdAnswers(page, '**/sports/leagues?*');
  await openPlaylistStep(page, emptyUrl);
  await fill(page, { 'Server URL': provider.base, Username: provider.username, Password: 'wrong' });
  await press(page, 'Right');
  await expect(focused(page)).toHaveText('Add & continue');
  await press(page, 'Enter');
  await expect(page.getByText('The playlist rejected these credentials.')).toBeVisible();
  // This replaces the whole value; typing would have added to the wrong password that is still
  // there.
  await page.getByLabel('Password').fill(provider.password);
  await press(page, 'Down');
  await press(page, 'Enter');
  await expect(page.getByText('Pick a sport you follow')).toBeVisible();
  await press(page, 'Escape');
  await expect(focused(page)).toHaveText('Xtream'); // another one can be added, and it doesn't lead on by itself
  await press(page, 'Right Right Down');
  await expect(focused(page)).toHaveText('Skip for now');
  await press(page, 'Enter');
  await expect(focusedIn(page, 'choices')).toHaveText('Football');
  await press(page, 'Enter 300 Enter'); // the second while the leagues are on their way
  tellLeagues();
  await expect(page.getByText('Pick a league to follow')).toBeVisible();
  await expect(focusedIn(page, 'choices')).toBeVisible();
  await press(page, 'Enter');
  await expect(page.getByText('Pick your team')).toBeVisible();
  await expect(focusedIn(page, 'choices')).toBeVisible();
  await press(page, 'Enter');
  await expectHome(page);
  // Home must come again at once, which shows that the finished setup has been kept.
  await page.reload();
  await expectHome(page);
});

test('a list by its address will do, and its channels play', async ({ page, emptyUrl, provider }) => {
  await openPlaylistStep(page, emptyUrl);
  await press(page, 'Right Enter');
  await expect(page.getByLabel('M3U URL')).toBeVisible();
  // The same account as one address, with name and password in its query, so a single field is
  // enough.
  const list = `${provider.base}/get.php?username=${provider.username}&password=${provider.password}&type=m3u_plus`;
  await fill(page, { 'M3U URL': list });
  await press(page, 'Right Enter');
  await expectHome(page);
  await press(page, 'Escape Down Enter');
  await enterChannels(page);
  await press(page, 'Enter');
  await expectMoving(page);
});

test('who goes back while a list is being added stays where they are', async ({
  page,
  emptyUrl,
  provider,
}) => {
  await openPlaylistStep(page, emptyUrl);
  await fill(page, { 'Server URL': provider.base, Username: provider.username, Password: provider.password });
  // Only the POST that adds the list is held. Escape is pressed while it is under way, and its
  // success must then not lead on.
  const arrive = await holdAnswers(page, '**/playlists', 'POST');
  await press(page, 'Right Enter Escape');
  await expect(page.getByText('Connect your account')).toBeVisible();
  // Listened for before arrive() lets the answer go, or it could be missed. It can't be awaited
  // here, as it won't come until then.
  const listed = page.waitForResponse((answer) => answer.request().method() === 'POST');
  arrive();
  await listed;
  // Nothing is supposed to happen, so there is nothing to wait for; this gives a wrong step
  // forward the time to show.
  await page.waitForTimeout(500);
  await expect(page.getByText('Connect your account')).toBeVisible();
});

test.describe('in German', () => {
  test.use({ locale: 'de-DE' });

  test('the longest button shows all of its text', async ({ page, emptyUrl }) => {
    await page.goto(emptyUrl + APP);
    await expect(focusedIn(page, 'languages')).toHaveText('Deutsch');
    await press(page, 'Right Right Enter');
    const skip = page.getByText('Erst mal überspringen');
    await expect(skip).toBeVisible();
    // Text that is cut off is wider than its box: 320 in a box of 300 would give 20.
    expect(await skip.evaluate((text) => text.scrollWidth - text.clientWidth)).toBe(0);
  });
});
