/*
 * Searches from the phone layout and checks the order of the hits, the remembered searches, a
 * failing service and a list that is deleted meanwhile. The first two tests use the app itself and
 * reload it after filling the library. The last one uses the page made for testing, because it has
 * to go to the settings by `pages.navigate` while the search stays below.
 */
import { expect, type Page } from '@playwright/test';
import type { PlaylistDto } from '@/api/contracts/playlists';
import { addList, channel, openApp, replaceLists } from './ownLibrary';
import type { PhonePages } from './pages/phonePages';
import { openPage, openPhone } from './phonePages';
import { test } from './service';

declare const pages: PhonePages;

test.use({ viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true });

const PHONE = '/app?device=phone';

async function openSearch(page: Page) {
  await page.getByRole('button', { name: 'Search' }).first().tap();
  const field = page.getByRole('textbox', { name: 'Search' });
  await expect(field).toBeFocused();
  return field;
}

const found = (page: Page) => page.getByRole('list', { name: 'Channels' }).getByRole('button');

test('the best hits come first, those of another list too, and of nine searches eight are remembered', async ({
  page,
  serviceUrl,
}) => {
  const send = await openApp(page, serviceUrl, PHONE);
  await replaceLists(send, [channel('Cran'), channel('Dune'), channel('Andes')]);
  await addList(send, 'Other', [channel('Big An')]);
  await page.reload();
  const field = await openSearch(page);
  await field.fill('an');
  // A name that begins with the letters comes first, then one with a later word that does, then
  // one that has them inside. `Dune` doesn't have them.
  await expect(found(page)).toHaveText([/Andes/, /Big An/, /Cran/]);
  // Eight searches, which with "an" before them makes nine.
  for (let i = 1; i < 9; i++) {
    await field.fill(`search ${i}`);
    await field.press('Enter');
  }
  await field.fill('');
  // The pattern fits "an" too, so the comparison below would fail if that oldest search were still
  // remembered.
  const recent = page.getByRole('button', { name: /^(search \d|an)$/ });
  await expect(recent).toHaveText([8, 7, 6, 5, 4, 3, 2, 1].map((i) => `search ${i}`));
  await recent.last().tap();
  await expect(field).toHaveValue('search 1');
  await expect(field).toBeFocused();
});

test('a search that fails says so and not that there is nothing; what is at hand is found all the same', async ({
  page,
  serviceUrl,
  control,
}) => {
  const send = await openApp(page, serviceUrl, PHONE);
  await replaceLists(send, [channel('Andes')]);
  await page.reload();
  const field = await openSearch(page);
  // Two requests fail and later ones are served, so Retry can succeed at the end.
  await control.tell('next', { operation: 'GET /search', status: 500, times: 2 });
  await field.fill('ande');
  // The service has refused its part, so this hit comes from what the page already has.
  await expect(found(page)).toHaveText([/Andes/]);
  await expect(page.getByRole('button', { name: 'Retry' })).toBeVisible();
  await expect(page.getByText('No results')).toHaveCount(0);
  await page.getByRole('button', { name: 'Retry' }).tap();
  await expect(page.getByRole('button', { name: 'Retry' })).toHaveCount(0);
});

test('what was found in a list goes with it', async ({ page, serviceUrl }) => {
  const send = await openPhone(page, serviceUrl);
  await replaceLists(send, [channel('Andes')]);
  await addList(send, 'Other', [channel('Big An')]);
  await openPage(page, 'Search');
  await page.getByRole('textbox', { name: 'Search' }).fill('an');
  await expect(found(page)).toHaveText([/Andes/, /Big An/]);
  const lists = (await send('GET', '/playlists')) as PlaylistDto[];
  // The second list is `Other`, the one that was added last.
  await send('DELETE', `/playlists/${lists[1]!.id}`);
  await page.evaluate(() => pages.navigate('SettingsPlaylists'));
  // A single Delete button means that the page knows one list is left. Going back sooner could
  // show the old hits for a reason that isn't tested here.
  await expect(page.getByRole('button', { name: 'Delete' })).toHaveCount(1);
  await page.goBack();
  // The search page was never closed. It keeps its text but must drop `Big An`, whose list is
  // gone.
  await expect(found(page)).toHaveText([/Andes/]);
});
