/*
 * Checks the Match Day pages, from the list of leagues through match, league, sport and team pages
 * to the player and back. Where the matches matter, `playOnly` replaces them with examples and
 * returns `change`, which alters one of them while the page is open, as a live score would. Other
 * tests hold, abort or replace the answers below the sports address. Much of what is checked is
 * focus: where it lands, that late or changed data doesn't move it, and that Back returns to it.
 */
import { expect, type Page } from '@playwright/test';
import type { FixtureDetailDto } from '@/api/contracts/sports';
import { exampleFixture } from '@/data/sports/exampleFixture';
import { holdAnswers } from './holdAnswers';
import { placeOf } from './placeOf';
import { hoursFromNow, playOnly } from './playOnly';
import { test } from './service';
import { APP, expectHome, focusedIn, goTo, leavePlayer, press, pressTo, pressTwice } from './tv';

const focused = (page: Page) => page.locator('[data-focused]');

/**
 * Loads the app, so answers that are to be replaced from the first request on must be set up
 * before this call.
 */
async function openMatchDay(page: Page) {
  await page.goto(APP);
  await expectHome(page);
  await goTo(page, 'Match Day');
}

/**
 * At the fixed moment it is 21:30 in Tokyo and 05:30 in Los Angeles, both on 1 May, but the day
 * began at 15:00 UTC the day before in one and at 07:00 UTC in the other. A day cut by UTC would
 * hold other matches in both.
 */
const NEIGHBOURS = ['Asia/Tokyo', 'America/Los_Angeles'];
for (const timezoneId of NEIGHBOURS) {
  test.describe(timezoneId, () => {
    test.use({ timezoneId });
    test('today holds what begins on that day there, and what still runs', async ({ page }) => {
      const now = Date.parse('2026-05-01T12:30Z'); // no clock is changed on these days
      await page.clock.setFixedTime(now);
      // One match an hour from 48 hours before to 48 hours after now, each at half past. Any local
      // day in that span holds 24: in Tokyo those from 21 hours ago to 2 hours ahead, in Los
      // Angeles from 5 hours ago to 18 ahead.
      const hourly = Array.from({ length: 97 }, (_, i) =>
        exampleFixture({ id: `${i}`, leagueName: 'Hourly', startUtc: hoursFromNow(i - 48, now) }),
      );
      const live = {
        id: 'live',
        leagueName: 'Hourly',
        state: 'LIVE',
        startUtc: hoursFromNow(-30, now),
      } as const;
      await playOnly(page, [...hourly, exampleFixture(live)]);
      await openMatchDay(page);
      await expect(focusedIn(page, 'leagues')).toContainText('1 live');
      // The 24 of the day and the live one, which began 30 hours ago and so on an earlier day in
      // both zones. Tomorrow then shows 24, because the running match belongs to today alone.
      await expect(focusedIn(page, 'leagues')).toContainText('25');
      await press(page, 'Up Right Enter');
      await expect(page.getByTestId('leagues')).toHaveText(/^H?.*24Hourly/s);
      await press(page, 'Down');
      await expect(focusedIn(page, 'leagues')).toContainText('Hourly');
    });
  });
}

// All ten start at the same time, so nothing but the live state can put the single match before
// the nine.
test('one live match brings its league before nine others, until it ends', async ({ page }) => {
  const nine = Array.from({ length: 9 }, (_, i) =>
    exampleFixture({ id: `${i}`, leagueName: 'Many', startUtc: hoursFromNow(0) }),
  );
  const one = exampleFixture({ id: 'one', leagueName: 'Live one', state: 'LIVE', startUtc: hoursFromNow(0) });
  const change = await playOnly(page, [...nine, one]);
  await openMatchDay(page);
  await expect(focusedIn(page, 'leagues')).toContainText('Football · 1 live');
  await expect(page.getByTestId('sports')).toHaveText('1Football');
  await change('one', { minute: 90 });
  await change('one', { state: 'FT' });
  const cards = page.getByTestId('leagues').locator('[aria-selected]');
  await expect(cards.first()).toContainText('Many');
  // The card has moved down to second place and the focus has gone with it. The pattern ends right
  // after Football, so the count of live matches must have left the card too.
  await expect(focusedIn(page, 'leagues')).toHaveText(/Live oneFootball$/);
  await expect(page.getByTestId('sports')).toHaveText('Football');
});

test('answers that come late move nothing, and who has gone down to the matches finds them', async ({
  page,
}) => {
  const answer = await holdAnswers(page, '**/sports/**');
  await openMatchDay(page);
  const days = page.getByTestId('days');
  await expect(days).toBeVisible();
  const place = await placeOf(days);
  // Pressed while there is nothing below the days yet. The wish to go down has to be remembered
  // until the leagues arrive.
  await press(page, 'Down');
  answer();
  await expect(focusedIn(page, 'leagues')).toBeVisible();
  // The row of sports has to be there before the place is measured again; a row pushing in above
  // the days is just what would shift them.
  await expect(page.getByTestId('sports')).toContainText('Football');
  expect(await placeOf(days)).toEqual(place);
});

test('another day waits for its own matches only, not for what runs now', async ({ page }) => {
  await page.route('**/sports/live', () => {}); // never answered
  await openMatchDay(page);
  // Today can't be listed without the live matches, so the focus stays on the days. The next day
  // needs no live answer and must show its leagues while that request is still open.
  await expect(focusedIn(page, 'days')).toBeVisible();
  await press(page, 'Right Enter');
  await expect(page.getByTestId('leagues')).toBeVisible();
});

test('OK pressed twice on a team opens its page and follows nobody', async ({ page }) => {
  await openMatchDay(page);
  await expect(focusedIn(page, 'leagues')).toBeVisible();
  await press(page, 'Enter');
  await expect(focusedIn(page, 'tabs')).toBeVisible();
  await press(page, 'Right Right Right Enter');
  await expect(page.getByTestId('teams')).toBeVisible();
  await press(page, 'Down Enter');
  await expect(focused(page)).toHaveText('Follow');
  // The first visit only serves to fetch the team. On the second one the page opens at once, and
  // the second press could hit its focused Follow button. A whole-text match on Follow fails if
  // that had turned into Following.
  await press(page, 'Escape');
  await expect(focusedIn(page, 'teams')).toBeVisible();
  await pressTwice(page); // its answer is at hand now
  await expect(page.getByText('Founded')).toBeVisible();
  await expect(focused(page)).toHaveText('Follow');
});

test('names of any length stay beside the score', async ({ page }) => {
  const match = exampleFixture({
    id: 'm',
    homeTeam: 'Sportgemeinschaft Niederrheinhausen-Mönchengladbach',
    awayTeam: 'Wanderers & Donaudampfschifffahrtsgesellschaft',
    state: 'LIVE',
    scoreHome: 12,
    scoreAway: 10,
    startUtc: hoursFromNow(0),
  });
  await playOnly(page, [match], { statistics: { Fouls: { home: 1, away: 2 } }, highlightUrl: 'https://x.y' });
  await openMatchDay(page);
  await expect(focusedIn(page, 'leagues')).toBeVisible();
  await press(page, 'Enter');
  const stars = page.getByLabel('Follow');
  // Listed from left to right as they should appear, because the loop below compares neighbours in
  // this order.
  const parts = [
    page.getByText(match.homeTeam, { exact: true }),
    stars.first(),
    page.getByText('12 – 10'),
    stars.last(),
    page.getByText(match.awayTeam, { exact: true }),
  ];
  await expect(parts[4]!).toBeVisible();
  const boxes = await Promise.all(parts.map(placeOf));
  // Five parts give four pairs, and the last part has no neighbour to compare with. A name at x
  // 100 that is 300 wide asks the star after it to begin at 400 or later.
  for (const [i, { x, width }] of boxes.slice(0, -1).entries())
    expect(x + width).toBeLessThanOrEqual(boxes[i + 1]!.x);

  await expect(focusedIn(page, 'match-cards')).toBeVisible();
  await press(page, 'Right Right Up');
  await expect(focused(page)).toHaveAccessibleName(match.homeTeam);
});

test('a match that runs since yesterday stands once in its league, under today and without a bell', async ({
  page,
}) => {
  const league = { leagueId: '4001', leagueName: 'Harbour League' };
  const change = await playOnly(page, [
    exampleFixture({
      ...league,
      id: 'late',
      homeTeam: 'Owls',
      state: 'LIVE',
      minute: 80,
      startUtc: hoursFromNow(-25),
    }),
    exampleFixture({ ...league, id: 'next', homeTeam: 'Larks', startUtc: hoursFromNow(30) }),
  ]);
  await openMatchDay(page);
  await expect(focusedIn(page, 'leagues')).toBeVisible();
  await press(page, 'Enter');
  const rows = page.getByTestId('board').locator('[aria-selected]');
  // A second entry for the running match, under the day on which it began, would raise this count.
  await expect(rows).toHaveCount(4);
  await expect(rows.nth(0)).toHaveText('Today1');
  await expect(rows.nth(1)).toContainText('– : –');
  // Beside a match that already runs there is no bell to step to, so Right leaves the focus on
  // Owls. The match still to come is tried with the same step and an Enter.
  await press(page, 'Down Right');
  await expect(focusedIn(page, 'board')).toContainText('Owls');
  await press(page, 'Down Right Enter');
  await expect(focusedIn(page, 'board')).toContainText('Larks');
  await change('late', { scoreHome: 2, scoreAway: 1 });
  await expect(rows.nth(1)).toContainText('2 – 1');
});

test('a league that is followed on its page stands among the favorites, and the focus where it was', async ({
  page,
}) => {
  await openMatchDay(page);
  await expect(focusedIn(page, 'leagues')).toBeVisible();
  await expect(page.getByTestId('sports')).toContainText('Football');
  await press(page, 'Up Up Enter');
  await expect(page.getByTestId('popular')).toBeVisible();
  const card = focusedIn(page, 'popular');
  await pressTo(page, 'Down', card);
  await press(page, 'Right');
  // Read before the page is left: `card` is looked up anew at each use and will point to another
  // league once this one has moved to the favorites.
  const [name] = (await card.innerText()).split('\n');
  const place = page.getByTestId('popular').locator('[aria-selected]');
  await press(page, 'Enter');
  await expect(page.getByText('Follow', { exact: true })).toBeVisible();
  await press(page, 'Up Enter');
  await expect(page.getByText('Following')).toBeVisible();
  await press(page, 'Escape');
  await expect(page.getByTestId('favorites')).toContainText(name!);
  await expect(page.getByTestId('popular')).not.toContainText(name!);
  // The followed league has left this list, so the second place now holds a different one. The
  // focus keeps the place and doesn't follow the league up or jump to the start.
  await expect(place.nth(1)).toHaveAttribute('aria-selected', 'true');
  await expect(card).toBeInViewport({ ratio: 0.9 });
});

test('a channel that shows the match plays from its page, and Back leads through all that was open', async ({
  page,
}) => {
  await page.goto(APP);
  await expectHome(page);
  await press(page, 'Up Enter');
  await expect(focusedIn(page, 'match-cards')).toContainText('My channels');
  await press(page, 'Enter Right');
  const [channel, group] = (await focusedIn(page, 'channels').innerText()).trim().split('\n');
  expect(group).toBeTruthy();
  await press(page, 'Enter');
  const info = page.getByTestId('channel-info');
  await expect(info).toContainText(channel!);
  await leavePlayer(page);
  // Back has to retrace each level: from the player to the channels with the same one focused,
  // then to the match, and at the very end to the row on home that the match was opened from.
  await expect(focused(page)).toHaveAttribute('data-testid', 'channels');
  await expect(focusedIn(page, 'channels')).toContainText(channel!);
  await press(page, 'Escape');
  await expect(focused(page)).toHaveAttribute('data-testid', 'match-cards');

  // From the broadcasters it leads to the match at once.
  await press(page, 'Right Enter');
  await expect(focusedIn(page, 'countries')).toContainText('in your library');
  await press(page, 'Enter');
  await expect(focusedIn(page, 'stations')).toContainText('In your library');
  await press(page, 'Enter');
  await expect(info).toBeVisible();
  await leavePlayer(page);
  await expect(focused(page)).toHaveAttribute('data-testid', 'match-cards');
  await press(page, 'Escape');
  await expect(focused(page)).toHaveAttribute('data-testid', 'fixtures');
});

test('an adult channel of a match asks for the PIN, and one without an address says so in the list', async ({
  page,
}) => {
  const channel = { playlistId: 'other', channelId: 'x', groupName: null, logoUrl: null, confidence: 1 };
  await page.route('**/sports/fixtures/*/channels', (route) =>
    route.fulfill({
      json: [
        { ...channel, extId: '', channelName: 'Nowhere TV' },
        { ...channel, channelId: 'y', extId: '7', channelName: 'Late TV', adult: true },
      ],
    }),
  );
  // Names the playlist and a kind but gives no address to play from, which is what makes the first
  // channel fail. The failure has to show in the list, without leaving it for the player.
  await page.route('**/playlists/other/stream-access', (route) =>
    route.fulfill({ json: { playlistId: 'other', kind: 'direct' } }),
  );
  await page.goto(APP);
  await expectHome(page);
  await press(page, 'Up Enter');
  await expect(focusedIn(page, 'match-cards')).toContainText('My channels');
  await press(page, 'Enter Enter');
  await expect(page.getByText("This channel couldn't be tuned from here.")).toBeVisible();
  await press(page, 'Right Enter');
  await expect(focused(page)).toHaveText('5');
});

test('goals stand among the events as soon as they are in the score', async ({ page }) => {
  // 23.99 hours are 23 hours, 59 minutes and 24 seconds, so the match stands under Tomorrow and
  // the countdown begins at 23:59. The pattern below takes anything from 23:50 on, which leaves
  // minutes for a slow run.
  const match = exampleFixture({ id: 'm', startUtc: hoursFromNow(23.99) });
  // Changed after it was handed over, so the test relies on `playOnly` reading this same object at
  // each request and not a copy.
  const details: Partial<FixtureDetailDto> = {};
  const change = await playOnly(page, [match], details);
  await openMatchDay(page);
  await page.getByTestId('days').getByText('Tomorrow').click();
  await page.getByTestId('leagues').getByText('Other').click();
  await expect(page.getByText(/^23:5\d:\d\d$/)).toBeVisible();
  await press(page, 'Up');
  await expect(focused(page)).toHaveText('Set reminder');
  await press(page, 'Left');
  await expect(focused(page)).toHaveAccessibleName('Follow');
  for (const [goals, player] of ['Ayla Reed', 'Bo Lind', 'Cem Oran'].entries()) {
    const goal = { minute: goals, type: 'Goal', team: 'home', player, assist: null, detail: null } as const;
    // The event is added before the score changes, so that whoever asks for details on seeing the
    // new score finds the goal. In the first round `goals` is 0 and the score becomes 1 – 0, in
    // the third it is 2 and the score 3 – 0.
    details.events = [...(details.events ?? []), goal];
    await change('m', { state: 'LIVE', minute: goals, scoreHome: goals + 1, scoreAway: 0 });
    await expect(page.getByText(`${goals + 1} – 0`)).toBeVisible();
    await expect(page.getByTestId('match-cards')).toContainText(player);
  }
});

test('where the service knows no sport, the page says what it is for, and each visit asks again', async ({
  page,
}) => {
  const sports = '**/sports/**';
  await page.route(sports, (route) => route.fulfill({ json: [] }));
  await openMatchDay(page);
  await expect(page.getByText('Matches, leagues and live scores will appear here.')).toBeVisible();
  await expect(page.getByTestId('days')).toBeHidden();
  await press(page, 'Left');
  await expect(focused(page)).toHaveText('Match Day');
  // Going to another page and back is what makes a new visit. The route is lifted in between, so
  // the days can appear only if the page asks again and doesn't keep the empty answer.
  await press(page, 'Up Enter');
  await page.unroute(sports);
  await goTo(page, 'Match Day');
  await expect(page.getByTestId('days')).toBeVisible();
});

test('a page whose requests all fail says so, tries again, and lets Back out', async ({ page }) => {
  await openMatchDay(page);
  await expect(focusedIn(page, 'leagues')).toBeVisible();
  // The first page must be complete before requests begin to fail; otherwise the failure would hit
  // Match Day itself and not the pages opened from it.
  await expect(page.getByTestId('sports')).toContainText('Football');
  await page.route('**/sports/**', (route) => route.abort());
  const notice = page.getByText('Check your connection and try again.');
  // Two ways out of the list: straight into the focused league, and up to the sport above it. Each
  // must offer Retry with the focus on it, and Escape must bring back the list that had loaded.
  for (const open of ['Enter', 'Up Up Enter']) {
    await press(page, open);
    await expect(focused(page)).toHaveText('Retry');
    await expect(notice).toBeVisible();
    await press(page, 'Escape');
    await expect(notice).toBeHidden();
  }
  await press(page, 'Down Right Enter'); // another day, on the same page
  await expect(notice).toBeVisible();
  // Here the day was changed within the page, so the focus stays among the days, and Retry has to
  // be reachable by a step down.
  await press(page, 'Down');
  await expect(focused(page)).toHaveText('Retry');
});
