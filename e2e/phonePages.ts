import { expect, type Page } from '@playwright/test';
import type { MovieCardDto, SeriesCardDto } from '@/api/contracts/catalog';
import type { PlaylistDto } from '@/api/contracts/playlists';
import type { VodPlayback } from '@/playback/request';
import { openApp, type Send } from './ownLibrary';
import type { PhonePages } from './pages/phonePages';

declare const pages: PhonePages;

export const PHONE_PAGES = '/e2e/pages/phonePages.html?device=phone';

const isReady = (page: Page) => expect(page.getByRole('tablist')).toBeVisible();

/** Gives what asks the service in the user's name. */
export async function openPhone(page: Page, serviceUrl: string): Promise<Send> {
  const send = await openApp(page, serviceUrl, PHONE_PAGES);
  await isReady(page);
  return send;
}

/** In an app that has just been started, the page that has this name. */
export async function openPage(page: Page, name: string, params?: object) {
  await page.reload();
  await isReady(page);
  await page.evaluate(([to, how]) => pages.navigate(to, how), [name, params] as const);
  await expect(page.getByRole('tablist')).toBeHidden(); // with the rows of home
}

/** From here on nothing plays; `played` tells what would have. */
export const holdPlayback = (page: Page) => page.evaluate(() => pages.notePlayback());

export const played = (page: Page) => page.evaluate(() => pages.played as VodPlayback[]);

/** What the user's first list has. */
export async function listedTitles(send: Send) {
  const [playlist] = (await send('GET', '/playlists')) as PlaylistDto[];
  const [movies, series] = await Promise.all(
    ['movies', 'series'].map((kind) => send('GET', `/catalog/${playlist!.id}/${kind}?limit=30`)),
  );
  return { movies: movies.items as MovieCardDto[], series: series.items as SeriesCardDto[] };
}
