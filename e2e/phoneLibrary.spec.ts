/*
 * Checks the personal lists on a phone: favorites, history, reminders and the Trakt watchlist.
 * Favorites and reminders are stored in the service first, while history and watchlist answers
 * come from routes in the test, which can page, fail or be held back at will. Several tests depend
 * on catching the page between a tap and its answer, so holds and listeners are set up before the
 * tap. What they have in common is that a list must recover by itself or say what went wrong,
 * without losing or repeating rows.
 */
import { expect, type Page } from '@playwright/test';
import type { ChannelDto } from '@/api/contracts/catalog';
import type { HistoryItemDto } from '@/api/contracts/userData';
import { holdAnswers } from './holdAnswers';
import { listedTitles, openPage, openPhone, PHONE_PAGES } from './phonePages';
import { test } from './service';
import { signIn } from './signIn';
import { tapTwice } from './tapTwice';

test.use({ viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true });

const rows = (page: Page) => page.getByRole('listitem');

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name });

test('favorites open what they name; one that is dropped goes at once, and returns when refused', async ({
  page,
  serviceUrl,
  control,
}) => {
  const send = await openPhone(page, serviceUrl);
  const { movies, series } = await listedTitles(send);
  const { channels } = (await send('GET', `/catalog/${movies[0]!.playlistId}/sync`)) as {
    channels: ChannelDto[];
  };
  const [channel] = channels;
  const follows = [
    // As a television saves it, and as a phone does.
    ['movie', `item:${movies[0]!.id}`],
    ['series', `tmdb:${series[0]!.tmdbId}`],
    ['channel', `${channel!.playlistId}:${channel!.extId}`],
  ];
  // Stored one after the other, so the service gets them in a fixed order.
  for (const [entityType, entityRef] of follows) await send('POST', '/follows', { entityType, entityRef });
  await openPage(page, 'MyFavorites');
  const film = rows(page).filter({ hasText: movies[0]!.canonicalTitle! });
  // Three favorites and two headings make five rows.
  await expect(rows(page)).toHaveCount(5); // with two headings
  await film.getByRole('button').first().tap();
  await expect(button(page, 'Favorited')).toBeVisible();
  await page.goBack();

  await control.tell('next', { operation: 'DELETE /follows', status: 500 });
  // Keeps the answer back until refuse is called, so that the row can be seen to go before the
  // service has said no.
  const refuse = await holdAnswers(page, '**/follows?*', 'DELETE');
  await film.getByRole('button', { name: 'Remove from favorites' }).tap();
  await expect(film).toHaveCount(0);
  refuse();
  // The refusal has to bring the row back.
  await expect(film).toHaveCount(1);

  await page.waitForTimeout(400); // so long after a row has gone, no other can be removed
  // A quick second tap must not remove the row that moves up: one of five rows goes, and the
  // service still holds two follows.
  await tapTwice(button(page, 'Remove from favorites').first());
  await expect(rows(page)).toHaveCount(4);
  await expect.poll(async () => (await send('GET', '/follows')).items.length).toBe(2);
});

test('the history folds a day of one series, goes on until it fills the page, and stops where that fails', async ({
  page,
  serviceUrl,
}) => {
  await openPhone(page, serviceUrl);
  // The extra fields are spread last and so replace the defaults, such as the kind.
  const item = (id: string, more: Partial<HistoryItemDto>) => ({
    id,
    kind: 'movie',
    title: id,
    tmdbId: null,
    watchedAt: new Date().toISOString(),
    ...more,
  });
  // Forty episodes of one series on one day fold into a single row. That leaves the screen nearly
  // empty, so the page has to ask on, first for the three films and then for the part that fails.
  const soap = Array.from({ length: 40 }, (_, i) =>
    item(`e${i}`, { kind: 'episode', title: 'A soap', subtitle: `Episode ${i}` }),
  );
  const films = Array.from({ length: 3 }, (_, i) => item(`Film ${i}`, {}));
  let isBroken = true;
  let asked = 0;
  await page.route('**/history?*', (route) => {
    const cursor = new URL(route.request().url()).searchParams.get('cursor');
    if (!cursor) return route.fulfill({ json: { items: soap, nextCursor: '1' } });
    if (cursor === '1') return route.fulfill({ json: { items: films, nextCursor: '2' } });
    // Counts only requests for the third part, as the first two have returned by now.
    asked += 1;
    if (isBroken) return route.fulfill({ status: 500, json: {} });
    return route.fulfill({ json: { items: [item('The first one', {})], nextCursor: null } });
  });
  await openPage(page, 'History');
  await expect(rows(page).filter({ hasText: 'A soap' })).toContainText('40 episodes');
  await expect(button(page, 'Retry')).toBeVisible();
  await expect(rows(page).filter({ hasText: 'Film 2' })).toBeVisible();
  const tries = asked;
  // A failed part must not be asked for again and again; in a second and a half the count has to
  // stay the same.
  await page.waitForTimeout(1500);
  expect(asked).toBe(tries);
  isBroken = false;
  await button(page, 'Retry').tap();
  await expect(rows(page).filter({ hasText: 'The first one' })).toBeVisible();
  await expect(button(page, 'Retry')).toHaveCount(0);
  // The folded row has to open and show its single episodes.
  await button(page, /A soap/).tap();
  await expect(rows(page).filter({ hasText: 'Episode 0' })).toBeVisible();
});

test('the history goes on, also when its end was reached while it was being renewed', async ({
  page,
  serviceUrl,
}) => {
  await openPhone(page, serviceUrl);
  const watchedAt = new Date().toISOString();
  const film = (id: string) => ({ id, kind: 'movie', title: id, tmdbId: null, watchedAt });
  let films = Array.from({ length: 40 }, (_, i) => film(`Film ${i}`));
  let renew = () => {};
  // Already resolved, so the first load isn't held up. The handler reads the variable on every
  // request, so a promise put in later holds the requests after it.
  let renewal = Promise.resolve();
  await page.route('**/history?*', async (route) => {
    // Later parts are never held, only the renewal of the first one.
    if (route.request().url().includes('cursor'))
      return route.fulfill({ json: { items: [film('The first one')], nextCursor: null } });
    await renewal;
    await route.fulfill({ json: { items: films, nextCursor: '1' } });
  });
  await page.route('**/history/remove', (route) => route.fulfill({ status: 204 }));
  await openPage(page, 'History');
  await expect(rows(page).filter({ hasText: 'Film 1' }).first()).toBeVisible();
  // The renewed first part lacks the film that is about to be removed, as a real answer would.
  films = films.slice(1);
  renewal = new Promise((resolve) => {
    renew = resolve;
  });
  // The removal makes the page renew its history; once this request is out, the renewal is known
  // to be waiting.
  const asked = page.waitForRequest('**/history?*');
  await button(page, 'Remove from history').first().tap();
  await asked;
  // Reaches the end of the list while the renewal still hangs. Nothing scrolls afterwards, so the
  // next part must be asked for without a new scroll.
  await page
    .getByRole('list', { name: 'Watch history' })
    .locator('xpath=../..')
    .evaluate((view) => view.scrollTo(0, view.scrollHeight));
  await expect(rows(page).getByRole('progressbar')).toBeInViewport();
  renew();
  await expect(rows(page).filter({ hasText: 'The first one' })).toBeVisible();
});

test('a device that was signed out from another one says so once', async ({ page, serviceUrl, control }) => {
  const send = await signIn(page, serviceUrl, control, PHONE_PAGES);
  const { movies } = await listedTitles(send);
  await send('POST', '/follows', { entityType: 'movie', entityRef: `item:${movies[0]!.id}` });
  await openPage(page, 'MyFavorites');
  await page.route('**/follows*', async (route) => {
    // The session is ended just before the removal goes on, so this very request is the one to
    // find the device signed out.
    if (route.request().method() === 'DELETE') await control.tell('revoke');
    await route.continue();
  });
  await button(page, 'Remove from favorites').tap();
  await expect(page.getByRole('dialog')).toBeVisible();
  await expect(page.getByRole('tablist')).toBeVisible(); // of the next session
  // count() reads once, whereas toHaveCount would try again until a second message had gone.
  expect(await page.getByText('The account owner removed it.').count()).toBe(1); // a second one would go by itself
});

test('a reminder names the time when it begins', async ({ page, serviceUrl }) => {
  const send = await openPhone(page, serviceUrl);
  // A day ahead, so that 23:55 is still to come at whatever hour the test runs.
  const fireAt = new Date(Date.now() + 86_400_000);
  fireAt.setHours(23, 55, 0, 0);
  await send('POST', '/reminders', {
    epgRef: 'list:1:x',
    title: 'The late show',
    leadTimeSec: 240,
    fireAt: fireAt.toISOString(),
  });
  await openPage(page, 'Reminders');
  // The row names the start, not the time of the reminder: 23:55 plus 240 seconds is 23:59.
  await expect(rows(page).filter({ hasText: 'The late show' })).toContainText('23:59');
  await button(page, 'Cancel reminder').tap();
  await expect(page.getByText('No reminders yet')).toBeVisible();
});

test('Trakt’s list comes by itself once it is copied; what no list has says so', async ({
  page,
  serviceUrl,
  control,
}) => {
  const send = await signIn(page, serviceUrl, control, PHONE_PAGES);
  const { movies } = await listedTitles(send);
  const { tmdbId } = movies[0]!;
  const listed = { rank: 1, listedAt: new Date().toISOString(), kind: 'movie', traktId: 1, imdbId: null };
  const items = [{ ...listed, id: '1', title: 'Far away', year: 1999, tmdbId, playable: false, card: null }];
  let isCopied = false;
  // The first answer says that nothing has been copied yet, later ones carry the list. The test
  // doesn't touch the page in between, so it has to ask again by itself.
  await page.route('**/trakt/watchlist', (route) => {
    const copied = isCopied ? { snapshotAt: new Date().toISOString(), total: 1, items } : NOT_COPIED;
    isCopied = true;
    return route.fulfill({ json: { connected: true, ...copied } });
  });
  // Takes the real answer of the service and changes only the availability, so a film from the
  // library looks like one that no list has.
  await page.route('**/title/**', async (route) => {
    const detail = await (await route.fetch()).json();
    await route.fulfill({ json: { ...detail, availability: { inPlaylist: false, sources: [] } } });
  });
  await openPage(page, 'TraktWatchlist');
  await expect(page.getByText('Preparing your Trakt Watchlist…')).toBeVisible();
  await expect(page.getByText('Not available in your library')).toBeVisible();
  await button(page, 'Far away').tap();
  await expect(page.getByText('Not in your library yet.')).toBeVisible();
  await expect(button(page, /^Play/)).toHaveCount(0);
});

/**
 * Can stand below its use, because it is read only when a request arrives, long after the module
 * has been loaded.
 */
const NOT_COPIED = { snapshotAt: null, total: 0, items: [] };
