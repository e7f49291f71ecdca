/*
 * Walks through the pages of movies and series with the remote's keys and checks where the focus
 * is, which category is open and which titles it shows. Tests that need a certain library or
 * preferences set them through the service first, with the page on about:blank, and only then open
 * the app. The others use the sample library. Rows and headings are compared as run-together text,
 * so "Drama2" is the category Drama with two titles.
 */
import { expect, type Page } from '@playwright/test';
import type { MovieCardDto } from '@/api/contracts/catalog';
import { film, openApp, replaceLists, type Send } from './ownLibrary';
import { test } from './service';
import { APP, expectHome, focusedIn, press } from './tv';

/** Gives what asks the service as the app's owner, while the app is away: it begins with what it has stored. */
async function start(page: Page, serviceUrl: string) {
  const send = await openApp(page, serviceUrl);
  await page.goto('about:blank');
  return send;
}

const categories = (page: Page) => page.getByTestId('categories');
const titles = (page: Page) => page.getByTestId('titles');
/**
 * "Continue1 / 1" is the category Continue, followed by the place among its titles: the first of
 * one.
 */
const heading = (page: Page) => page.getByTestId('titles-heading');

async function openMovies(page: Page) {
  await expectHome(page);
  // Escape leads from the home to the menu, where Movies is two steps down; series are one step
  // further.
  await press(page, 'Escape Down Down Enter');
  await expect(focusedIn(page, 'categories')).toBeVisible();
}

async function watchHalfAFilm(send: Send): Promise<MovieCardDto> {
  const [playlist] = await send('GET', '/playlists');
  const { items } = await send('GET', `/catalog/${playlist.id}/movies?limit=50`);
  // Progress is stored under a tmdb reference, so the film must have such an id. One of the first
  // 50 has to, or the next lines fail on undefined.
  const begun = items.find(({ tmdbId }: MovieCardDto) => tmdbId !== null);
  const watched = {
    kind: 'movie',
    canonicalRef: `tmdb:${begun.tmdbId}`,
    positionSec: 1800,
    durationSec: 3600,
  };
  await send('POST', '/progress', { items: [{ ...watched, updatedAt: new Date().toISOString() }] });
  return begun;
}

test('a first visit begins at the film that was half watched, and running on opens only the last category', async ({
  page,
  serviceUrl,
}) => {
  const begun = await watchHalfAFilm(await start(page, serviceUrl));
  await page.goto(APP);
  await openMovies(page);
  await expect(heading(page)).toHaveText('Continue1 / 1');
  await expect(titles(page)).toContainText(begun.canonicalTitle ?? begun.name);
  // Looks again after a second, because something that loads late could still move the focus or
  // open another category.
  await page.waitForTimeout(1000);
  await expect(focusedIn(page, 'categories')).toHaveText('Continue1');
  await expect(heading(page)).toHaveText('Continue1 / 1');
  // From inside the page, where 40 ms are 40 ms on a busy machine, too.
  const seen = await page.evaluate(async () => {
    const headings = new Set<string | null>();
    const title = document.querySelector('[data-testid="titles-heading"]')!;
    // Collects each name the heading takes on from now on. The one it has already isn't in the
    // set, as only changes are reported.
    const watch = new MutationObserver(() =>
      headings.add(title.firstElementChild!.firstElementChild!.textContent),
    );
    watch.observe(title, { characterData: true, childList: true, subtree: true });
    const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));
    for (let i = 0; i < 3; i++) {
      // Each step is a full press with its keyup, not one key held down. The steps are 40 ms
      // apart, quicker than a category is meant to open.
      for (const type of ['keydown', 'keyup'])
        window.dispatchEvent(new KeyboardEvent(type, { key: 'ArrowDown' }));
      await wait(40);
    }
    // Waits for the first change however long it takes, then 400 ms more, in which a second
    // heading would show up. Three steps have to give one name, not three.
    while (headings.size === 0) await wait(40);
    await wait(400);
    return [...headings];
  });
  expect(seen).toHaveLength(1);
});

test('in and out of the titles by arrows and by Back, and back from a film to its card', async ({ page }) => {
  await page.goto(APP);
  await openMovies(page);
  await press(page, 'Right');
  await expect(focusedIn(page, 'titles')).toBeVisible();
  await expect(categories(page)).not.toBeInViewport();
  await press(page, 'Down Right');
  const card = await focusedIn(page, 'titles').innerText();
  await press(page, 'Enter');
  await expect(page.locator('[data-focused]')).toHaveText('Play');
  await press(page, 'Escape');
  // The card was read with innerText, which keeps line breaks where the layout has them, so it has
  // to be compared the same way.
  await expect(focusedIn(page, 'titles')).toHaveText(card, { useInnerText: true });
  // Down Right left the focus in the second column: the first Left goes to the first column, the
  // second out to the categories.
  await press(page, 'Left Left');
  await expect(focusedIn(page, 'categories')).toBeVisible();
  // Nothing has been saved yet.
  await press(page, 'Up Up');
  await expect(focusedIn(page, 'categories')).toHaveText('Favorites0');
  await press(page, 'Right');
  // An empty category still gives the focus a place to go, and Left must lead back from it.
  await expect(page.locator('[data-focused]')).toHaveText('Nothing in this category.');
  await press(page, 'Left');
  await expect(focusedIn(page, 'categories')).toHaveText('Favorites0');
  await press(page, 'Down Down Right');
  await expect(focusedIn(page, 'titles')).toBeVisible();
  await press(page, 'Escape');
  await expect(focusedIn(page, 'categories')).toBeVisible();
  await press(page, 'Escape');
  await expect(page.locator('[data-focused]')).toHaveText('Movies');
  await press(page, 'Escape');
  await expect(focusedIn(page, 'trending_movies')).toBeVisible();
  // The next visit begins in the categories again.
  await openMovies(page);
});

test('series have a page like films', async ({ page }) => {
  await page.goto(APP);
  await expectHome(page);
  await press(page, 'Escape Down Down Down Enter');
  await expect(focusedIn(page, 'categories')).toBeVisible();
  await press(page, 'Up Up Up');
  await expect(heading(page)).toContainText('Series');
  await press(page, 'Right');
  // The name is the last line of a card; other texts may stand above it.
  const name = (await focusedIn(page, 'titles').innerText()).split('\n').at(-1)!;
  await press(page, 'Enter');
  await expect(page.getByText('Season 1').first()).toBeVisible();
  await expect(page.getByText(name).last()).toBeVisible();
});

/** A library of one's own in place of the sample. */
const useOwnList = (send: Send) =>
  replaceLists(send, [
    film('Plain film', 'group-title="Drama"'),
    film('Marked film', 'group-title="Drama" adult="1"'),
    film('Late film', 'group-title="XXX"'),
  ]);

/**
 * PUT gets the whole set of preferences, so the present ones are read first and the changes laid
 * over them.
 */
const setPreferences = async (send: Send, changes: object) =>
  send('PUT', '/preferences', { ...(await send('GET', '/preferences')), ...changes });

for (const { adultMode, rows } of [
  { adultMode: 'hidden', rows: /^All1.*Drama1$/s },
  { adultMode: 'open', rows: /^All3.*Drama2XXX1$/s },
]) {
  test(`adult films, ${adultMode}`, async ({ page, serviceUrl }) => {
    const send = await start(page, serviceUrl);
    await useOwnList(send);
    // Two steps, because the second has to name the PIN that the first one sets.
    await setPreferences(send, { adultMode: 'pin', newPin: '4711' });
    await setPreferences(send, { adultMode, currentPin: '4711' });
    await page.goto(APP);
    await openMovies(page);
    await expect(categories(page)).toHaveText(rows);
  });
}

test('locked adult films show nowhere, and everywhere after the PIN', async ({ page, serviceUrl }) => {
  const send = await start(page, serviceUrl);
  await useOwnList(send);
  await setPreferences(send, { newPin: '4711' });
  await page.goto(APP);
  await openMovies(page);
  // While locked, XXX keeps its row and its count, but All and Drama count only the plain film.
  await expect(categories(page)).toHaveText(/^All1.*Drama1XXX1$/s);
  // The page began at Drama, the first group, so XXX is one step down.
  await press(page, 'Down');
  await expect(focusedIn(page, 'categories')).toHaveText('XXX1');
  // Time enough for a category under the focus to open, so the titles still being Drama's means
  // something.
  await page.waitForTimeout(300);
  await expect(titles(page)).toHaveText(/Plain film$/); // the locked one doesn't preview
  await press(page, 'Right');
  await expect(page.getByText('Enter PIN')).toBeVisible();
  await press(page, 'Escape');
  await expect(focusedIn(page, 'categories')).toHaveText('XXX1');
  await press(page, 'Enter');
  await expect(page.getByText('Enter PIN')).toBeVisible();
  await page.keyboard.type('4711');
  await expect(focusedIn(page, 'titles')).toHaveText('Late film');
  await press(page, 'Escape');
  // The PIN unlocks more than the category it was asked for: the marked film is back in Drama, and
  // All counts three.
  await expect(categories(page)).toHaveText(/^All3.*Drama2XXX1$/s);
});

test('a hidden group leaves the page, not what was saved of it, and a pinned one comes first', async ({
  page,
  serviceUrl,
}) => {
  const send = await start(page, serviceUrl);
  await replaceLists(
    send,
    ['Plain', 'Funny', 'Scary'].map((kind) => film(`${kind} film`, `group-title="${kind}"`)),
  );
  const [{ id: playlistId }] = await send('GET', '/playlists');
  const { items } = await send('GET', `/catalog/${playlistId}/movies?limit=9`);
  const named = (wanted: string) => items.find(({ name }: MovieCardDto) => name === wanted);
  const saved = named('Plain film');
  // The film is saved by its item id, so this doesn't depend on its group being shown.
  await send('POST', '/follows', { entityType: 'movie', entityRef: `item:${saved.id}`, label: saved.name });
  await setPreferences(send, {
    hiddenGroups: [`${playlistId}:vod:${saved.categoryExtId}`],
    pinnedGroups: [`${playlistId}:vod:${named('Scary film').categoryExtId}`],
  });
  await page.goto(APP);
  await openMovies(page);
  // All counts two, without the hidden Plain, yet Favorites still holds its film. Scary stands
  // before Funny although it came later in the list.
  await expect(categories(page)).toHaveText('All2Favorites1Continue0Scary1Funny1');
  // With a film saved, the page begins at Favorites and not at the first group.
  await expect(heading(page)).toHaveText('Favorites1 / 1');
  await expect(titles(page)).toHaveText(/Plain film$/);
});
