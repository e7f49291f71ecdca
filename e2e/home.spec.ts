/*
 * Tests the home screen by keys, against answers that a test holds back, changes or refuses.
 * `changeShelves` rewrites the service's real answer, and `holdAnswers` keeps requests waiting
 * until the function it returns is called; both are set up before the page loads, because home
 * asks as it starts. Where the focus is can be read from `data-focused` or from the selected card
 * of a shelf, which stays marked while the focus is elsewhere. The test of the layers uses a small
 * page of its own instead of the app.
 */
import { expect, type Page } from '@playwright/test';
import type { HomeRes, ShelfDto } from '@/api/contracts/home';
import { holdAnswers } from './holdAnswers';
import { placeOf } from './placeOf';
import { hoursFromNow } from './playOnly';
import { test } from './service';
import { signIn } from './signIn';
import { storedText } from './storedText';
import { APP, expectHome, focusedIn, goTo, press, pressTo } from './tv';

test('the first start prepares the library, and then a card has the focus without a key', async ({
  page,
}) => {
  // Without this the snapshot could arrive before the text about the preparation has been seen.
  const tellLibrary = await holdAnswers(page, '**/snapshot*');
  await page.goto(APP);
  await expect(page.getByText('Preparing your library…')).toBeVisible();
  tellLibrary();
  await expectHome(page);
  // The last line of the card's text is its title. The billboard stands before the shelves in the
  // page, so the first match below is the billboard's.
  const title = await focusedIn(page, 'trending_movies').innerText();
  await expect(page.getByText(title.split('\n').at(-1)!).first()).toBeVisible(); // on the billboard
});

test('Down pages through the shelves; Up above the first goes to the matches, where it was left', async ({
  page,
}) => {
  await page.goto(APP);
  await expectHome(page);
  await press(page, 'Right Right Down');
  await expect(focusedIn(page, 'trending_series')).toBeInViewport({ ratio: 0.9 });
  // The focus has left the first shelf altogether; two shelves must not both show it.
  await expect(focusedIn(page, 'trending_movies')).toHaveCount(0);
  await press(page, 'Up');
  // Two steps to the right of card 0 lead to card 2. The shelf keeps that card selected while the
  // focus is in another shelf, and both ways back have to find it.
  const rows = page.getByTestId('trending_movies').locator('[aria-selected]');
  await expect(rows.nth(2)).toHaveAttribute('aria-selected', 'true');
  await press(page, 'Up Right');
  const match = focusedIn(page, 'fixtures');
  const name = await match.innerText();
  await press(page, 'Down');
  await expect(rows.nth(2)).toHaveAttribute('aria-selected', 'true');
  await press(page, 'Up');
  // The locator is looked up anew, so this is the match that has the focus now. Only the first
  // line is compared; the others may change in the meantime.
  expect((await match.innerText()).split('\n')[0]).toBe(name.split('\n')[0]);
});

test('of two presses in quick succession, none is lost', async ({ page }) => {
  await page.goto(APP);
  await expectHome(page);
  // Both presses are sent from inside the page in one call. Two calls from the test would have a
  // round trip between them, which gives the app time to finish the first.
  const pressTwice = (key: string) =>
    page.evaluate(async (pressed) => {
      for (const type of ['keydown', 'keyup', 'keydown', 'keyup']) {
        document.dispatchEvent(new KeyboardEvent(type, { key: pressed, bubbles: true }));
        await null; // as between real keys, what is urgent gets drawn
      }
    }, key);
  // Two steps down from trending_movies pass trending_series and end at recently_added. If one
  // press were lost, the focus would stand in trending_series.
  await pressTwice('ArrowDown');
  await expect(focusedIn(page, 'recently_added')).toBeInViewport({ ratio: 0.9 });
  await pressTwice('ArrowUp');
  await expect(focusedIn(page, 'trending_movies')).toBeInViewport({ ratio: 0.9 });
});

/** The service's shelves, as a test wants them. */
const changeShelves = (page: Page, change: (shelves: ShelfDto[]) => ShelfDto[]) =>
  page.route('**/home?*', async (route) => {
    // The real answer is fetched and handed to `change`, so the shelves keep the service's form.
    // Nothing but the shelves is passed on to the page.
    const home: HomeRes = await (await route.fetch()).json();
    await route.fulfill({ json: { shelves: change(home.shelves) } });
  });

test('without matches, the arrows end at the first and the last shelf', async ({ page }) => {
  // With the matches gone, trending_movies is the first shelf, and Up has nowhere to go from it.
  await changeShelves(page, (shelves) => shelves.filter(({ layout }) => layout !== 'fixture'));
  await page.goto(APP);
  await expectHome(page);
  await press(page, 'Up 300');
  await expect(focusedIn(page, 'trending_movies')).toBeVisible();
  await pressTo(page, 'Down', focusedIn(page, 'recently_added'));
  await press(page, 'Down 300');
  await expect(focusedIn(page, 'recently_added')).toBeInViewport({ ratio: 0.9 });
});

test('the title on the billboard stays in its place, whatever stands around it', async ({ page }) => {
  // The extremes: a title with next to nothing around it, and one with an original title and 30 ×
  // 13 = 390 characters of overview.
  const facts = [
    { title: 'Alone' },
    { title: 'In company', originalTitle: 'En compagnie', overview: 'Two friends. '.repeat(30) },
  ];
  // Relies on the order of the service's shelves: matches first, then films.
  await changeShelves(page, ([matches, films]) => {
    const items = films!.items.slice(0, 2).map((item, i) => ({
      ...item,
      data: { ...item.data, originalTitle: null, overview: 'Short.', ...facts[i] },
    }));
    return [matches!, { ...films!, items: items as ShelfDto['items'] }];
  });
  await page.goto(APP);
  await expectHome(page);
  const top = async (title: string) => {
    // The card shows the title from the start; a second one appears when the billboard has
    // followed the focus. Measuring earlier could find the card in place of the billboard.
    await expect(page.getByText(title).nth(1)).toBeVisible(); // on the billboard and on the card
    return (await placeOf(page.getByText(title).first())).y;
  };
  const former = await top('Alone');
  await press(page, 'Right');
  expect(await top('In company')).toBe(former);
});

test('the side rail opens at the page that shows, and gives the focus back', async ({ page }) => {
  await page.goto(APP);
  await expectHome(page);
  // Right first, so that card 1 has the focus. Coming back to card 0 would then be noticed.
  await press(page, 'Right Escape');
  await expect(page.locator('[data-focused]')).toHaveText('Home');
  await press(page, 'Enter');
  const rows = page.getByTestId('trending_movies').locator('[aria-selected]');
  await expect(rows.nth(1)).toHaveAttribute('aria-selected', 'true');
});

/**
 * Gives back the promise of the expectation, so a caller has to await it.
 */
const expectFocus = (page: Page, name: string) =>
  expect(page.locator('[data-focused]')).toHaveAttribute('data-testid', name);

test('Back twice at once closes the page over home and leads to the menu', async ({ page }) => {
  await page.goto(APP);
  await expectHome(page);
  await press(page, 'Enter');
  await expect(page.getByText('Watch status')).toBeVisible();
  // Both presses run in one go, without a pause in which the page could draw. The first has to
  // close the page over home and the second, already meant for home, has to open the menu.
  await page.evaluate(() => {
    for (const type of ['keydown', 'keyup', 'keydown', 'keyup'])
      window.dispatchEvent(new KeyboardEvent(type, { key: 'Escape' }));
  });
  await expect(page.locator('[data-focused]')).toHaveText('Home');
});

test('three layers close one by one, each as it was left', async ({ page }) => {
  // Each layer adds its own index to the id of the item that opened it, and starts at 0. So
  // p14-12-3-0 is the first item in the layer of item 3, which lies over item 12, which lies over
  // item 14.
  await page.goto('/e2e/pages/layers.html');
  // `down(3)` becomes "Down Down Down", which `press` takes as three keys.
  const down = (times: number) => press(page, Array(times).fill('Down').join(' '));
  await expectFocus(page, 'p0');
  await down(14);
  const row = page.getByTestId('p14');
  // Measured before a layer covers it. At the end the row must stand at the very same place, which
  // shows that the lowest layer hasn't scrolled in the meantime.
  const place = await placeOf(row);
  await press(page, 'Enter');
  await expectFocus(page, 'p14-0');
  await down(12);
  await press(page, 'Enter');
  await expectFocus(page, 'p14-12-0');
  await down(3);
  await press(page, 'Enter');
  await expectFocus(page, 'p14-12-3-0');
  await press(page, 'Escape');
  await expectFocus(page, 'p14-12-3');
  await press(page, 'Escape');
  await expectFocus(page, 'p14-12');
  // The focus alone isn't enough: the item has to be in sight again without another key.
  await expect(page.getByTestId('p14-12')).toBeInViewport({ ratio: 0.9 });
  await press(page, 'Escape');
  await expectFocus(page, 'p14');
  expect(await placeOf(row)).toEqual(place);
});

test('after a restart without an answer, home shows what it showed, in another language too', async ({
  page,
}) => {
  await page.goto(APP);
  await expectHome(page);
  const films = page.getByTestId('trending_movies');
  const titles = await films.innerText();
  // What home shows is stored a little later than it is drawn. A reload before that would find
  // nothing to fall back on once the requests fail.
  await expect.poll(() => storedText(page)).toContain('shelves');
  await page.route('**/home?*', (route) => route.abort());
  await page.reload();
  await expectHome(page);
  await expect(films).toContainText(titles, { useInnerText: true }); // more are drawn as it rests
  await goTo(page, 'Settings');
  await page.getByTestId('settings-hub').getByText('App language').click();
  // The wait begins before the click that causes the request, or the failure could be over before
  // anyone listens. The language in the address tells it from earlier failed requests.
  const failed = page.waitForEvent('requestfailed', (request) => request.url().includes('locale=de'));
  await page.getByText('Deutsch').click();
  await press(page, 'Escape Escape');
  // Until the request has failed, the old shelves would be there anyway. The check below means
  // something only after that.
  await failed;
  await expect(films).toContainText(titles.split('\n').at(-1)!);
});

test('a slow home leaves the focus in the menu, where the user has gone', async ({ page }) => {
  // Held back so that the user can reach the menu before there is a card to focus.
  const tellHome = await holdAnswers(page, '**/home?*');
  await page.goto(APP);
  await expect(page.getByText('Live TV')).toBeAttached();
  await press(page, 'Escape Down');
  await expect(page.locator('[data-focused]')).toHaveText('Live TV');
  tellHome();
  await expect(page.getByTestId('trending_movies')).toBeVisible();
  // The shelf is drawn by now, so an app that moves the focus to the first card on arrival would
  // have done it.
  await expect(page.locator('[data-focused]')).toHaveText('Live TV');
  await press(page, 'Right');
  await expect(focusedIn(page, 'trending_movies')).toBeVisible();
});

test('what is begun and saved on a phone stands on the home of a television that is on', async ({
  page,
  serviceUrl,
  control,
}) => {
  // `send` talks to the service for the same user from outside the page, as a phone would. The
  // page isn't reloaded after this, so whatever appears below has reached it while it was on.
  const send = await signIn(page, serviceUrl, control);
  await expectHome(page);
  const [{ id }] = await send('GET', '/playlists');
  const { channels, moviesPage } = await send('GET', `/catalog/${id}/sync`);
  const channel = channels[20];
  const film = moviesPage.items[20];
  // 60 of 600 seconds: begun, but far from the end, so there is something to continue.
  const place = { positionSec: 60, durationSec: 600, updatedAt: new Date().toISOString() };
  const canonicalRef = `movie:${id}:${film.extId}`;
  // Checked before anything is sent, so that the shelf below can come only from the progress.
  await expect(page.getByText('Continue watching')).toHaveCount(0);
  await send('POST', '/progress', { items: [{ kind: 'movie', canonicalRef, ...place }] });
  await expect(page.getByText('Continue watching')).toBeVisible();
  await send('POST', '/follows', { entityType: 'channel', entityRef: `${id}:${channel.extId}` });
  await goTo(page, 'Live TV');
  await expect(page.getByTestId('groups').getByText(/^Favorites/)).toBeVisible();
  await expect(page.getByTestId('groups').locator('[aria-selected]', { hasText: 'Favorites' })).toContainText(
    '1',
  );
});

test('the billboard of a channel follows its programmes', async ({ page }) => {
  // Installed before the page loads, so that the app's timers run on the clock that is moved
  // below.
  await page.clock.install();
  // The playlist's id "p" has to match the address of the programme route below.
  const channel = { id: '1', playlistId: 'p', extId: '1', name: 'News', logoUrl: null };
  const items = [{ type: 'channel', data: channel }] as ShelfDto['items'];
  // One shelf with one channel is left, so the billboard can show nothing else.
  await changeShelves(page, ([shelf]) => [{ ...shelf!, id: 'channels', layout: 'channel', items }]);
  const programme = (title: string, from: number, to: number) => ({
    channelExtId: '1',
    title,
    description: null,
    start: hoursFromNow(from),
    stop: hoursFromNow(to),
  });
  // Early runs from an hour ago until an hour from now, Late from then on. Two hours later the
  // time lies within Late. The answer is the same throughout, so the billboard has to move on by
  // the clock.
  await page.route('**/catalog/p/epg?*', (route) =>
    route.fulfill({ json: [programme('Early', -1, 1), programme('Late', 1, 9)] }),
  );
  await page.goto(APP);
  await expect(page.getByText(/^Now · Early/)).toBeVisible();
  await page.clock.fastForward('02:00:00');
  await expect(page.getByText(/^Now · Late/)).toBeVisible();
});
