/*
 * Tests the watchlist page with its favorites, history and reminders. A test mostly begins with
 * `openHome` or `openOwnList`, which give it `send`; with that it saves favorites and progress
 * straight at the service. `openWatchlist` then goes from home to the tile of the favorites, from
 * where the keys lead to the other tiles and into the lists. Where the service can't easily be
 * brought into a state, such as a broken second page, a route answers in its place.
 */
import { expect, type Page } from '@playwright/test';
import type { HistoryItemDto } from '@/api/contracts/userData';
import { holdAnswers } from './holdAnswers';
import { film, openHome, openOwnList } from './ownLibrary';
import { test } from './service';
import { expectHome, focusedIn, goTo, press, pressTwice } from './tv';

/** From home, where the tile of the favorites then has the focus. */
async function openWatchlist(page: Page) {
  await goTo(page, 'Watchlist');
  await expect(page.locator('[data-focused]')).toContainText('Quenvix Favorites');
}

const rows = (page: Page, list: string) => page.getByTestId(list).locator('[aria-selected]');

/**
 * Taken from `openHome`, so it follows that function; what `openOwnList` gives has to fit it as
 * well.
 */
type Send = Awaited<ReturnType<typeof openHome>>;

/**
 * Reports each title as watched to its end, 600 of 600 seconds, in one request. All of them get
 * the present time, so they fall on the same day of the history.
 */
const finish = (send: Send, kind: string, refs: readonly string[]) =>
  send('POST', '/progress', {
    items: refs.map((canonicalRef) => ({
      kind,
      canonicalRef,
      positionSec: 600,
      durationSec: 600,
      updatedAt: new Date().toISOString(),
    })),
  });

test('a saved film and a saved series of the same number open their own pages, and leave one by one', async ({
  page,
  serviceUrl,
  control,
}) => {
  // Both entries carry the same number, and S01E01 makes the second one a series. The number alone
  // can't tell them apart; the kind has to count as well.
  const send = await openOwnList(page, serviceUrl, [
    film('Harbour', 'tmdb="4700001"'),
    film('Falconer S01E01', 'tmdb="4700001"'),
  ]);
  // One after the other, not at once: the list shows the latest first, so the series saved last
  // stands above the film.
  for (const [entityType, label] of [
    ['movie', 'Harbour'],
    ['series', 'Falconer'],
  ])
    await send('POST', '/follows', { entityType, entityRef: 'tmdb:4700001', label });
  await page.reload();
  await expectHome(page);
  await openWatchlist(page);
  await press(page, 'Enter');
  await expect(rows(page, 'favorites')).toHaveText([/Falconer.*Series/, /Harbour.*Film/]);
  await press(page, 'Enter');
  await expect(page.getByText('Season 1')).toBeVisible();
  // Back from the series, one row down and into the film, whose page has Play and no seasons.
  await press(page, 'Escape Down Enter');
  await expect(page.locator('[data-focused]')).toHaveText('Play');
  await press(page, 'Escape');

  // The deletion is to fail, and `holdAnswers` keeps the request waiting before that. Otherwise
  // "Loading…" could be gone before it is seen.
  await control.tell('next', { operation: 'DELETE /follows', status: 500 });
  const refuse = await holdAnswers(page, '**/follows?*', 'DELETE');
  await press(page, 'Right Enter');
  await expect(focusedIn(page, 'favorites')).toContainText('Loading…');
  refuse();
  await expect(focusedIn(page, 'favorites')).toContainText('Retry');
  await pressTwice(page); // the second time on what moved up
  // The first press removes Harbour, and Falconer moves up under the focus. Had the second press
  // counted for it, it would no longer simply offer Remove.
  await expect(rows(page, 'favorites')).toHaveText([/Falconer.*Remove/]);
  await expect(focusedIn(page, 'favorites')).toContainText('Falconer');
});

// With a PIN the locked film is left out, so one text remains. When open, both show; the order of
// the two isn't fixed, so each row may be either.
for (const { adultMode, texts } of [
  { adultMode: 'pin', texts: [/Plain/] },
  { adultMode: 'open', texts: [/Locked|Plain/, /Locked|Plain/] },
])
  test(`favorites, history and their counts while adult content is "${adultMode}"`, async ({
    page,
    serviceUrl,
  }) => {
    // The service's own preferences with one field replaced, so that the rest stays valid for the
    // app.
    await page.route('**/preferences', async (route) =>
      route.fulfill({ json: { ...(await (await route.fetch()).json()), adultMode } }),
    );
    const send = await openOwnList(page, serviceUrl, [film('Plain'), film('Locked', 'adult="1"')]);
    const [playlist] = await send('GET', '/playlists');
    const { items } = await send('GET', `/catalog/${playlist.id}/movies`);
    const refs = items.map(({ id }: { id: string }) => `item:${id}`);
    for (const entityRef of refs) await send('POST', '/follows', { entityType: 'movie', entityRef });
    await finish(send, 'movie', refs);
    await openWatchlist(page);
    // The tile's text ends in its count without a space, such as "Favorites1". The hidden film
    // must not be counted, or the number would give it away.
    await expect(page.locator('[data-focused]')).toHaveText(`Quenvix Favorites${texts.length}`);
    await press(page, 'Enter');
    await expect(rows(page, 'favorites')).toHaveText(texts);
    await press(page, 'Escape Right Right Enter');
    // The heading of the day is a row like the others, so there is one row more than there are
    // titles.
    await expect(rows(page, 'history')).toHaveText([/Today/, ...texts]);
  });

test('the episodes of a day are one entry, and are removed together', async ({ page, serviceUrl }) => {
  const send = await openHome(page, serviceUrl);
  const [playlist] = await send('GET', '/playlists');
  const { items } = await send('GET', `/catalog/${playlist.id}/series?limit=1`);
  await send('GET', `/catalog/${playlist.id}/series/${items[0].id}/episodes`);
  await finish(
    send,
    'episode',
    [1, 2, 3].map((episode) => `item:${items[0].id}:1:${episode}`),
  );
  await openWatchlist(page);
  await press(page, 'Right Right Enter');
  await expect(focusedIn(page, 'history')).toContainText('3 episodes');
  await press(page, 'Enter');
  await expect(rows(page, 'episodes')).toHaveCount(3);
  await press(page, 'Escape');
  await expect(focusedIn(page, 'history')).toContainText('3 episodes');
  // Listening starts before the key; the request could otherwise be gone already.
  const removed = page.waitForRequest(/\/history\/remove/);
  await press(page, 'Right Enter');
  // One request names all three episodes. Removing just the one in front would leave the entry
  // with two.
  expect((await removed).postDataJSON().ids).toHaveLength(3);
  await expect(page.getByText('Nothing here yet.')).toBeVisible();
});

test('the history opens films and series that only their playlist knows', async ({ page, serviceUrl }) => {
  // The names come without a number from outside, so the pages have to be found through the
  // playlist itself.
  const send = await openOwnList(page, serviceUrl, [film('Harbour'), film('Falconer S01E01')]);
  const [{ id: listId }] = await send('GET', '/playlists');
  const [harbour] = (await send('GET', `/catalog/${listId}/movies`)).items;
  const [falconer] = (await send('GET', `/catalog/${listId}/series`)).items;
  // Two forms of reference: the film by its playlist and external id, the episode by the series'
  // item id, season and episode. The history has to open both.
  await finish(send, 'movie', [`movie:${listId}:${harbour.extId}`]);
  await finish(send, 'episode', [`item:${falconer.id}:1:1`]);
  await openWatchlist(page);
  await press(page, 'Right Right Enter');
  // Finished last, so it stands first.
  await expect(focusedIn(page, 'history')).toContainText('Falconer');
  await press(page, 'Enter');
  await expect(page.getByText('Season 1')).toBeVisible();
  await press(page, 'Escape Down Enter');
  await expect(page.locator('[data-focused]')).toHaveText('Play');
  // A page underneath may hold the same text out of sight, so only visible ones count.
  await expect(page.getByText('Harbour').filter({ visible: true }).first()).toBeVisible();
});

test('a page of the history that fails is asked for again when the user comes to the end', async ({
  page,
  serviceUrl,
}) => {
  // Four rows are so few that the end is near from the start, and the app asks for the next page
  // without a key.
  const items = Array.from(
    { length: 4 },
    (_, i): Partial<HistoryItemDto> => ({
      id: `${i}`,
      kind: 'movie',
      title: `Film ${i}`,
      watchedAt: new Date().toISOString(),
    }),
  );
  // Counts only requests with a cursor, those for the second page. The first page is always
  // answered.
  let asked = 0;
  let isBroken = true;
  await page.route('**/history?*', (route) => {
    const isNext = route.request().url().includes('cursor=');
    asked += Number(isNext);
    if (isNext && isBroken) return route.fulfill({ status: 500 });
    return route.fulfill({
      json: isNext
        ? { items: [{ ...items[0], id: 'last', title: 'The first film' }], nextCursor: null }
        : { items, nextCursor: 'next' },
    });
  });
  await openHome(page, serviceUrl);
  await openWatchlist(page);
  await press(page, 'Right Right Enter');
  await expect(focusedIn(page, 'history')).toContainText('Film 0');
  await expect.poll(() => asked).toBe(2); // with the second try of every request
  // Time enough for a loop of requests to show itself. After a failure the app must leave it at
  // the two tries and wait for the user.
  await page.waitForTimeout(1500);
  expect(asked).toBe(2);
  isBroken = false;
  // Three steps lead from Film 0 to Film 3, the last one there is. Getting there asks for nothing
  // yet; the next Down, at the end, does.
  await press(page, 'Down Down Down');
  await expect(focusedIn(page, 'history')).toContainText('Film 3');
  expect(asked).toBe(2);
  await press(page, 'Down');
  await expect(rows(page, 'history').getByText('The first film')).toBeVisible();
});

test('a reminder says how long it is until then, and leads to its match', async ({ page, serviceUrl }) => {
  // Filled when the page asks for its reminders, and read after the row has been shown, so it is
  // set by then.
  let homeTeam = '';
  await page.route('**/reminders', async (route) => {
    const { authorization = '' } = route.request().headers();
    // Asks with the page's own authorization for the real matches, so that the reminder leads to
    // one the app can open.
    const answer = await page.request.get(`${serviceUrl}/api/v1/sports/fixtures`, {
      headers: { authorization },
    });
    const match = (await answer.json()).find(({ state }: { state: string }) => state === 'NS');
    homeTeam = match.homeTeam;
    // 3,580,000 ms are 59 minutes and 40 seconds. The row must round this to "in 1 h".
    const fireAt = new Date(Date.now() + 3_580_000).toISOString();
    const reminder = { id: '1', status: 'scheduled', fixtureId: match.id, title: homeTeam, fireAt };
    await route.fulfill({ json: { items: [reminder] } });
  });
  await openHome(page, serviceUrl);
  await openWatchlist(page);
  await press(page, 'Down');
  await expect(page.locator('[data-focused]')).toHaveText('Reminders1');
  await press(page, 'Enter');
  await expect(focusedIn(page, 'reminders')).toHaveText(/Match.*in 1 h/);
  await press(page, 'Enter');
  await expect(page.getByTestId('reminders')).toBeHidden();
  await expect(page.getByText(homeTeam).filter({ visible: true }).first()).toBeVisible();
  await press(page, 'Escape');
  // Back doesn't return to the reminders: the match was opened on its own page's stack, above the
  // leagues.
  await expect(page.getByTestId('leagues')).toBeVisible(); // Match Day
});
