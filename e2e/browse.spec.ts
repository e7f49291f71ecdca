import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { expect, type Page } from '@playwright/test';
import type { MovieCardDto } from '../src/api/contracts/catalog';
import { test } from './service';
import { APP, expectHome, focusedIn, press } from './tv';

/** Starts the app and returns what asks the service as its owner. */
async function start(page: Page, serviceUrl: string) {
  const signedIn = page.waitForRequest((request) => !!request.headers().authorization);
  await page.goto(APP);
  const { authorization = '' } = (await signedIn).headers();
  return async <Answer>(method: string, path: string, data?: object): Promise<Answer> => {
    const url = `${serviceUrl}/api/v1${path}`;
    const answer = await page.request.fetch(url, { method, data, headers: { authorization } });
    expect(answer.ok(), `${method} ${path}`).toBe(true);
    return answer.status() === 204 ? (undefined as Answer) : answer.json();
  };
}
type Ask = Awaited<ReturnType<typeof start>>;

const categories = (page: Page) => page.getByTestId('categories');
const titles = (page: Page) => page.getByTestId('titles');
const heading = (page: Page) => page.getByTestId('titles-heading');

async function openMovies(page: Page) {
  await expectHome(page);
  await press(page, 'Escape Down Down Enter');
  await expect(focusedIn(page, 'categories')).toBeVisible();
}

async function watchHalfAFilm(ask: Ask): Promise<MovieCardDto> {
  const [playlist] = await ask<{ id: string }[]>('GET', '/playlists');
  const { items } = await ask<{ items: MovieCardDto[] }>('GET', `/catalog/${playlist!.id}/movies?limit=50`);
  const film = items.find(({ tmdbId }) => tmdbId !== null)!;
  const watched = {
    kind: 'movie',
    canonicalRef: `tmdb:${film.tmdbId}`,
    positionSec: 1800,
    durationSec: 3600,
  };
  await ask('POST', '/progress', { items: [{ ...watched, updatedAt: new Date().toISOString() }] });
  return film;
}

test('a first visit begins at the film that was half watched, and running on opens only the last category', async ({
  page,
  serviceUrl,
}) => {
  const film = await watchHalfAFilm(await start(page, serviceUrl));
  await page.reload();
  await openMovies(page);
  await expect(heading(page)).toHaveText('Continue1 / 1');
  await expect(titles(page)).toContainText(film.canonicalTitle ?? film.name);
  await page.waitForTimeout(1000);
  await expect(focusedIn(page, 'categories')).toHaveText('Continue1');
  await expect(heading(page)).toHaveText('Continue1 / 1');
  // From inside the page, where 40 ms are 40 ms on a busy machine, too.
  const seen = await page.evaluate(async () => {
    const headings = new Set<string | null>();
    const title = document.querySelector('[data-testid="titles-heading"]')!;
    const watch = new MutationObserver(() =>
      headings.add(title.firstElementChild!.firstElementChild!.textContent),
    );
    watch.observe(title, { characterData: true, childList: true, subtree: true });
    const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));
    for (let i = 0; i < 3; i++) {
      for (const type of ['keydown', 'keyup'])
        window.dispatchEvent(new KeyboardEvent(type, { key: 'ArrowDown' }));
      await wait(40);
    }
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
  await expect(focusedIn(page, 'titles')).toHaveText(card, { useInnerText: true });
  await press(page, 'Left Left');
  await expect(focusedIn(page, 'categories')).toBeVisible();
  // Nothing has been saved yet.
  await press(page, 'Up Up');
  await expect(focusedIn(page, 'categories')).toHaveText('Favorites0');
  await press(page, 'Right');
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
  const [name] = (await focusedIn(page, 'titles').innerText()).split('\n').slice(-1);
  await press(page, 'Enter');
  await expect(page.getByText('Season 1').first()).toBeVisible();
  expect(name).toBeTruthy();
});

const OWN_LIST = `#EXTM3U
#EXTINF:-1 group-title="Drama",Plain film
http://localhost/1.mp4
#EXTINF:-1 group-title="Drama" adult="1",Marked film
http://localhost/2.mp4
#EXTINF:-1 group-title="XXX",Late film
http://localhost/3.mp4
`;

/** A library of one's own in place of the sample. */
async function useOwnList(ask: Ask) {
  const provider = createServer((_request, response) => response.end(OWN_LIST));
  await new Promise<void>((resolve) => provider.listen(0, 'localhost', resolve));
  const { port } = provider.address() as AddressInfo;
  const [sample] = await ask<{ id: string }[]>('GET', '/playlists');
  const own = { name: 'My list', type: 'm3u', url: `http://localhost:${port}/list.m3u` };
  await ask('POST', '/playlists', own);
  await ask('DELETE', `/playlists/${sample!.id}`);
  const playlist = async () => (await ask<{ id: string; status: string }[]>('GET', '/playlists'))[0]!;
  await expect.poll(async () => (await playlist()).status).toBe('ready');
  provider.close();
  return (await playlist()).id;
}

const setPreferences = async (ask: Ask, changes: object) =>
  ask('PUT', '/preferences', { ...(await ask<object>('GET', '/preferences')), ...changes });

for (const { adultMode, rows } of [
  { adultMode: 'hidden', rows: /^All1.*Drama1$/s },
  { adultMode: 'open', rows: /^All3.*Drama2XXX1$/s },
]) {
  test(`adult films, ${adultMode}`, async ({ page, serviceUrl }) => {
    const ask = await start(page, serviceUrl);
    await useOwnList(ask);
    await setPreferences(ask, { adultMode: 'pin', newPin: '4711' });
    await setPreferences(ask, { adultMode, currentPin: '4711' });
    await page.reload();
    await openMovies(page);
    await expect(categories(page)).toHaveText(rows);
  });
}

test('locked adult films show nowhere, and everywhere after the PIN', async ({ page, serviceUrl }) => {
  const ask = await start(page, serviceUrl);
  await useOwnList(ask);
  await setPreferences(ask, { newPin: '4711' });
  await page.reload();
  await openMovies(page);
  await expect(categories(page)).toHaveText(/^All1.*Drama1XXX1$/s);
  await press(page, 'Down');
  await expect(focusedIn(page, 'categories')).toHaveText('XXX1');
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
  await expect(categories(page)).toHaveText(/^All3.*Drama2XXX1$/s);
});

test('a hidden group leaves the page, and what was saved of it stays', async ({ page, serviceUrl }) => {
  const ask = await start(page, serviceUrl);
  const playlistId = await useOwnList(ask);
  const { items } = await ask<{ items: MovieCardDto[] }>('GET', `/catalog/${playlistId}/movies?limit=9`);
  const film = items.find(({ name }) => name === 'Plain film')!;
  await ask('POST', '/follows', { entityType: 'movie', entityRef: `item:${film.id}`, label: film.name });
  await setPreferences(ask, { hiddenGroups: [`${playlistId}:vod:${film.categoryExtId}`] });
  await page.reload();
  await openMovies(page);
  await expect(categories(page)).toHaveText('All0Favorites1Continue0XXX1');
  await expect(heading(page)).toHaveText('Favorites1 / 1');
  await expect(titles(page)).toHaveText(/Plain film$/);
});
