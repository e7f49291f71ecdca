/*
 * Checks the pages of films and series on a phone: where playback starts, which copy it takes, and
 * what the buttons say meanwhile. Most tests open the app with `openPhone`, take real titles from
 * `listedTitles`, write progress or watched marks straight to the service and then open a page
 * with `openPage`. Where only the start of playback matters, `holdPlayback` follows the opening of
 * the page, and `played` tells what would have been played. Changed answers and lists must be in
 * place before the page that is to show them is opened.
 */
import { expect, type Page } from '@playwright/test';
import type { TitleDetailDto } from '@/api/contracts/titles';
import { holdAnswers } from './holdAnswers';
import { lengthenSeries } from './longSeries';
import { film, replaceLists, type Send } from './ownLibrary';
import { holdPlayback, listedTitles, openPage, openPhone, played } from './phonePages';
import { placeOf } from './placeOf';
import { test } from './service';
import { expectMoving, video } from './tv';

test.use({ viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true });

/**
 * A string matches any part of the name, whatever its case, and a tap needs exactly one match.
 * Give a pattern where several buttons share a word.
 */
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name });

/** Changes what the service says of titles. */
const changeDetail = (page: Page, change: (detail: TitleDetailDto) => object) =>
  page.route('**/title/**', async (route) => {
    // The real answer goes through `change`, and what that returns is sent whole, so fields to be
    // kept have to be copied over.
    await route.fulfill({ json: change(await (await route.fetch()).json()) });
  });

/** As a player tells it. */
const leaveAt = (send: Send, place: object, positionSec: number, durationSec: number) =>
  send('POST', '/progress', {
    items: [{ ...place, positionSec, durationSec, updatedAt: new Date().toISOString() }],
  });

test('a film goes on where it was left, in the copy that was chosen', async ({ page, serviceUrl }) => {
  const send = await openPhone(page, serviceUrl);
  const { movies } = await listedTitles(send);
  const [movie, other] = movies;
  await changeDetail(page, (detail) => {
    const [source] = detail.availability.sources;
    // A second copy of the same film that points to the item of another film, so that `itemId`
    // tells below which of the two was played.
    const copy = {
      ...source,
      itemId: other!.id,
      extId: other!.extId,
      itemName: 'The other one',
      quality: '4k',
    };
    return { ...detail, availability: { inPlaylist: true, sources: [source, copy] } };
  });
  // 7200 - 6408 leaves 792 seconds, shown as 13 minutes. Playback is expected at 6400, eight
  // seconds before the place that was left.
  await leaveAt(send, { kind: 'movie', canonicalRef: `tmdb:${movie!.tmdbId}` }, 6408, 7200);
  await openPage(page, 'MovieDetail', { film: movie });
  await holdPlayback(page);
  await button(page, 'Change').tap();
  await page.getByRole('radio', { name: /The other one/ }).tap();
  await expect(page.getByText(/\/ The other one$/)).toBeVisible();
  await button(page, 'Resume · 13m left').tap();
  await expect.poll(() => played(page)).toMatchObject([{ startPositionSec: 6400, itemId: other!.id }]);

  // 6480 of 7200 seconds is 90 percent. The film then counts as seen and starts from 0, while
  // 6408, at 89 percent, was still resumed.
  await leaveAt(send, { kind: 'movie', canonicalRef: `tmdb:${movie!.tmdbId}` }, 6480, 7200);
  await openPage(page, 'MovieDetail', { film: movie });
  await holdPlayback(page);
  await button(page, 'Play').tap();
  await expect.poll(() => played(page)).toMatchObject([{ startPositionSec: 0 }]);
});

test('back from the player, the page offers the place where it was left', async ({ page, serviceUrl }) => {
  const send = await openPhone(page, serviceUrl);
  const { movies } = await listedTitles(send);
  await openPage(page, 'MovieDetail', { film: movies[1] });
  await button(page, 'Play').tap();
  await expectMoving(page);
  await video(page).evaluate((element: HTMLVideoElement) => {
    element.currentTime = 300;
  });
  // Playback has to go on from the new place before the page is left, or the jump may not have
  // taken effect.
  await expectMoving(page);
  await page.goBack();
  await expect(button(page, /^Resume · 5m left/)).toBeVisible();
});

test('what TMDB doesn’t know keeps its place as well', async ({ page, serviceUrl }) => {
  const send = await openPhone(page, serviceUrl);
  const series = 'group-title="Shows"';
  // The two episodes share a name and differ only in S01E01 and S01E02, so they are listed as one
  // show.
  await replaceLists(send, [
    film('Own film'),
    film('Own show S01E01', series),
    film('Own show S01E02', series),
  ]);
  // Read after the lists were replaced, because the references below are built from the new ids.
  const { movies, series: shows } = await listedTitles(send);
  const { playlistId, extId } = movies[0]!;
  // Without a TMDB number a film is known by its list and its id there, and an episode by the item
  // of its show with season and number, here 1 and 2.
  await leaveAt(send, { kind: 'movie', canonicalRef: `movie:${playlistId}:${extId}` }, 600, 7200);
  await leaveAt(send, { kind: 'episode', canonicalRef: `item:${shows[0]!.id}:1:2` }, 300, 2400);
  await openPage(page, 'MovieDetail', { film: movies[0] });
  await holdPlayback(page);
  await button(page, 'Resume · 110m left').tap();
  // 600 seconds less the same eight give 592, and 7200 - 600 leaves the 110 minutes on the button.
  await expect.poll(() => played(page)).toMatchObject([{ startPositionSec: 592 }]);
  await openPage(page, 'SeriesDetail', { series: shows[0] });
  await holdPlayback(page);
  await button(page, 'Resume · S1 · E2').tap();
  // `queueIndex` counts from 0, so 1 is the second episode.
  await expect.poll(() => played(page)).toMatchObject([{ startPositionSec: 292, queueIndex: 1 }]);
});

test('a title that no list has any more says so, with nothing to try again', async ({ page, serviceUrl }) => {
  const send = await openPhone(page, serviceUrl);
  // The titles are read before the lists are replaced, so they belong to entries that are gone by
  // the time their pages open.
  const { movies, series } = await listedTitles(send);
  await replaceLists(send, [film('Own film')]);
  // One has a TMDB number but was never in a list, the other has an entry but no number to look it
  // up by.
  const [known, unknown] = [
    { tmdbId: 5, title: 'Known elsewhere' },
    { ...series[0]!, tmdbId: null },
  ];
  for (const [name, params] of [
    ['MovieDetail', { film: movies[0] }],
    ['MovieDetail', { film: known }],
    ['SeriesDetail', { series: unknown }],
  ] as const) {
    await openPage(page, name, params);
    await expect(page.getByText('Not in your library yet.')).toBeVisible();
    await expect(button(page, /^(Play|Retry)/)).toHaveCount(0);
  }

  const { tmdbId } = series[0]!;
  const { seasons, title } = (await send('GET', `/title/series/${tmdbId}`)) as TitleDetailDto;
  // One mark for each aired episode of each season. Episodes count from 1, hence `i + 1`.
  const items = seasons!.flatMap(({ season, airedEpisodeCount }) =>
    Array.from({ length: airedEpisodeCount! }, (_, i) => ({
      kind: 'episode',
      canonicalRef: `tmdbep:${tmdbId}:${season}:${i + 1}`,
    })),
  );
  await send('PUT', '/watched/batch', { items, watched: true });
  // No list has the series any more, yet the mark for watched must still stand beside its title.
  await openPage(page, 'SeriesDetail', { series: { tmdbId, title } });
  const mark = page.getByRole('heading', { name: title }).locator('..').locator('svg');
  await expect(mark).toBeVisible();
});

test('two taps play once, and an answer after the page was left plays nothing', async ({
  page,
  serviceUrl,
}) => {
  const send = await openPhone(page, serviceUrl);
  const { movies } = await listedTitles(send);
  await openPage(page, 'MovieDetail', { film: movies[0] });
  await holdPlayback(page);
  const answer = () => page.waitForResponse(/continue-watching/);
  // The answer is held back until the returned function is called, which leaves time for a second
  // tap while the first still waits.
  const answerFirst = await holdAnswers(page, '**/continue-watching');
  const first = answer();
  await button(page, 'Play').tap();
  // `force` skips Playwright's wait for a button that can be used, so the tap is sent even if the
  // first one has disabled it.
  await button(page, 'Play').tap({ force: true });
  answerFirst();
  await first;
  await expect.poll(() => played(page)).toHaveLength(1);
  const answerSecond = await holdAnswers(page, '**/continue-watching');
  const second = answer();
  await button(page, 'Play').tap();
  // The page is left while the answer is still held, so it arrives when nobody waits for it.
  await page.goBack();
  answerSecond();
  await second;
  // Nothing can be awaited for something that must not happen, so a short time is given in which
  // it could. The one entry that remains is from the first half of the test.
  await page.waitForTimeout(300);
  expect(await played(page)).toHaveLength(1);
});

test('facts that come late, or not at first, leave the buttons where they are', async ({
  page,
  serviceUrl,
  control,
}) => {
  const send = await openPhone(page, serviceUrl);
  const { series } = await listedTitles(send);
  const { tmdbId, name: title } = series[0]!;
  // Only what a tile would know, so the page must keep room for facts it doesn't have yet.
  const stub = { tmdbId, title, year: null, posterUrl: null };
  // A request is tried twice.
  await control.tell('next', { operation: 'GET /title/series/*', status: 500, times: 2 });
  await openPage(page, 'SeriesDetail', { series: stub });
  const play = button(page, /^Play/);
  await expect(play).toBeDisabled();
  // Measured while the button is still disabled and the load has failed, to be compared once the
  // facts are there.
  const before = await placeOf(play);
  await button(page, 'Retry').tap();
  await expect(play).toHaveText('Play · S1 · E1');
  // Width and height are compared too, so the longer label may not make the button grow.
  expect(await placeOf(play)).toEqual(before);
  await expect(page.getByText('Couldn’t load this title.')).toHaveCount(0);
});

test('600 episodes are marked in turn, and cleared only after a question', async ({ page, serviceUrl }) => {
  const send = await openPhone(page, serviceUrl);
  const { series } = await listedTitles(send);
  await lengthenSeries(page, 600);
  // The detail names no seasons, so the number 600 can't be taken from it.
  await changeDetail(page, (detail) => ({ ...detail, seasons: [] }));
  const batches: number[] = [];
  page.on('request', (request) => {
    if (request.url().endsWith('/watched/batch')) batches.push(request.postDataJSON().items.length);
  });
  await openPage(page, 'SeriesDetail', { series: series[0] });
  await expect(page.getByRole('listitem').filter({ hasText: 'S1 · E1' }).first()).toBeVisible();
  // All 600 are in the list, but only those near the visible part may be in the document.
  expect(await page.getByRole('listitem').count()).toBeLessThan(60);
  await button(page, 'Watch status').tap();
  await button(page, 'Mark series watched').tap();
  await expect(page.getByText('600 of 600 episodes watched')).toBeVisible();
  // 250 + 250 + 100 are the 600 episodes: at most 250 go in one request.
  expect(batches).toEqual([250, 250, 100]);
  await button(page, 'Mark series unwatched').tap();
  const confirm = page.getByRole('dialog').getByRole('button', { name: 'Mark unwatched' });
  // A tap on the deaf button raises no error, so success is judged by the dialog being gone, and
  // both steps are repeated together.
  await expect(async () => {
    await confirm.tap({ timeout: 1000 }); // a first moment long it is deaf
    await expect(confirm).toHaveCount(0, { timeout: 1000 });
  }).toPass();
  // `exact` is needed: '600 of 600 episodes watched' ends in the same words and would match at
  // once.
  await expect(page.getByText('0 of 600 episodes watched', { exact: true })).toBeVisible();
});
