/*
 * Makes the answer for a series as long as a test wants: it fetches the real episodes, then
 * answers with numbered copies of the first one, all in season 1.
 */
import type { Page } from '@playwright/test';
import type { EpisodesRes } from '@/api/contracts/catalog';

/** Each series has one season of so many episodes. */
export const lengthenSeries = (page: Page, count: number) =>
  page.route('**/episodes*', async (route) => {
    const { seasons }: EpisodesRes = await (await route.fetch()).json();
    // With no real episode the pattern is undefined, and the copies would have only id, season and
    // episode.
    const [pattern] = Object.values(seasons).flat();
    const season = Array.from({ length: count }, (_, i) => ({
      ...pattern,
      id: `e${i}`,
      season: 1,
      episode: i + 1,
    }));
    await route.fulfill({ json: { seasons: { 1: season } } });
  });
