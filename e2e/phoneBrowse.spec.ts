/*
 * Browses films on a phone against a running service whose playlists the tests write themselves.
 * The tests open the app first, replace its lists through the send function they get back, and
 * reload so that the page shows them. One checks that a large library is fetched piece by piece
 * and takes up new titles; the other follows an adult category from locked to unlocked to hidden,
 * over rails, tabs and search.
 */
import { expect, type Page } from '@playwright/test';
import type { PlaylistDto } from '@/api/contracts/playlists';
import { film, openApp, replaceLists } from './ownLibrary';
import { test } from './service';

test.use({ viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true });

const PHONE = '/app?device=phone';

const openMovies = (page: Page) => page.getByRole('tab', { name: 'Movies' }).tap();
const list = (page: Page, name: string) => page.getByRole('list', { name, exact: true });
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name });

test('only rails in reach ask for their titles, and all of a category can be reached, also what is new', async ({
  page,
  serviceUrl,
  control,
}) => {
  const send = await openApp(page, serviceUrl, PHONE);
  // Films 0 to 349 share the category Big, and 350 to 399 get one each, which makes 51 categories
  // for 400 films.
  const groupOf = (i: number) => `group-title="${i < 350 ? 'Big' : `Group ${i}`}"`;
  const films = Array.from({ length: 400 }, (_, i) => film(`Film ${i}`, groupOf(i)));
  await replaceLists(send, films);
  await page.reload();
  await openMovies(page);
  // Attached is enough here, as this rail may lie below the visible part.
  await expect(list(page, 'Group 352').getByRole('button')).toBeAttached();
  const listed = async () => ((await send('GET', '/playlists')) as [PlaylistDto])[0];
  const { id, contentHash } = await listed();
  const asked = (await control.requests()).filter((operation) => operation === `GET /catalog/${id}/movies`);
  // With 51 categories, one request for each would be far above this bound, so rails out of reach
  // can't have asked.
  expect(asked.length).toBeLessThan(8);

  await button(page, 'See all Big').first().tap();
  // The rail and the page opened from it have lists of the same name; the last one is that of the
  // page.
  const cards = list(page, 'Big').last().getByRole('listitem');
  // Counts the distinct left edges of the first four cards. With three columns the fourth card
  // stands under the first, so the set has 3 entries.
  const columns = () =>
    cards.evaluateAll((all) => new Set(all.slice(0, 4).map((one) => (one as HTMLElement).offsetLeft)).size);
  await expect.poll(columns).toBe(3);
  // The last card is looked up anew in each round, so scrolling goes on as the list grows. The
  // short timeout leads quickly to the next scroll until Film 349, the last of Big, is there.
  await expect(async () => {
    await cards.last().scrollIntoViewIfNeeded();
    await expect(button(page, 'Film 349')).toBeVisible({ timeout: 200 });
  }).toPass({ intervals: [100] });

  // Changes the same array that was handed over above; the refresh is expected to read it again.
  films.unshift(film('The new one', groupOf(0)));
  await send('POST', `/playlists/${id}/refresh`);
  // The new hash tells that the refresh is through; going back earlier could show the old list.
  await expect.poll(async () => (await listed()).contentHash).not.toBe(contentHash);
  await page.goBack();
  await expect(list(page, 'Big').getByRole('button', { name: 'The new one' })).toBeVisible();
  await button(page, 'See all Big').first().tap();
  await expect(list(page, 'Big').last().getByRole('button', { name: 'The new one' })).toBeVisible();
});

test('an adult category opens with the PIN and is locked after a restart; hidden, nothing of it is anywhere', async ({
  page,
  serviceUrl,
}) => {
  const send = await openApp(page, serviceUrl, PHONE);
  await replaceLists(send, [film('Harbour'), film('Night', 'group-title="XXX Adults"')]);
  const [{ id }] = (await send('GET', '/playlists')) as [PlaylistDto];
  const { moviesPage } = await send('GET', `/catalog/${id}/sync`);
  const { extId } = moviesPage.items.find(({ name }: { name: string }) => name === 'Night');
  // One minute of ten has been watched, which puts the film among those to continue.
  const begun = { kind: 'movie', canonicalRef: `movie:${id}:${extId}`, positionSec: 60, durationSec: 600 };
  await send('POST', '/progress', { items: [{ ...begun, updatedAt: new Date().toISOString() }] });
  // Read before the PIN is set and spread into both updates below, so the second one carries no
  // newPin.
  const preferences = await send('GET', '/preferences');
  await send('PUT', '/preferences', { ...preferences, adultMode: 'pin', newPin: '4711' });
  await page.reload();
  await openMovies(page);
  const pin = page.getByRole('textbox', { name: 'Enter PIN' });

  // The lock has to hold on this rail too, not just at the category itself.
  await list(page, 'Continue watching').last().getByRole('button', { name: 'Night' }).tap();
  await expect(pin).toBeVisible();
  // Cancelling must unlock nothing: the category is still named as locked in the next step.
  await button(page, 'Cancel').tap();
  await button(page, /Adults — Locked/).tap();
  await pin.fill('4711');
  await button(page, 'Unlock').tap();
  await expect(list(page, 'XXX Adults').getByRole('button', { name: 'Night' })).toBeVisible();

  await page.reload();
  await openMovies(page);
  await expect(button(page, /Adults — Locked/)).toBeVisible();

  await send('PUT', '/preferences', { ...preferences, adultMode: 'hidden' });
  await page.reload();
  await expect(button(page, 'Harbour')).toBeVisible();
  await expect(page.getByText('Night')).toHaveCount(0); // below other pages it would stay as it is
  await openMovies(page);
  await expect(page.getByText(/Night|Adults/)).toHaveCount(0);
  await expect(list(page, 'Films').getByRole('button', { name: 'Harbour' })).toBeVisible();
  await button(page, 'Search').last().tap();
  // A part of Night from within the word, which doesn't itself match /Night|Adults/, so a page
  // that repeats the query would not fail the check below.
  await page.getByRole('textbox').fill('ight');
  await expect(page.getByText('No results')).toBeVisible();
  await expect(page.getByText(/Night|Adults/)).toHaveCount(0);
});
