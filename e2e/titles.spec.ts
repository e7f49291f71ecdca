/*
 * Drives the pages of films, series and people in the TV app by key presses, and checks focus,
 * playback, marks and what a page leaves behind. Tests change the service's answers through
 * routes, then call openTitle, which cuts home down to one shelf of one kind and opens its first
 * card. Where timing matters, holdAnswers gives a function that the test calls once the late
 * answers may come, which fixes the order of keys and data. Keys go to whatever has the focus, so
 * a test waits for the expected button before it presses on.
 */
import { expect, type Page } from '@playwright/test';
import decodeQR from 'qr/decode.js';
import sharp from 'sharp';
import type { HomeRes, ShelfItem } from '@/api/contracts/home';
import type { PersonDetailDto } from '@/api/contracts/search';
import type { TitleDetailDto } from '@/api/contracts/titles';
import { holdAnswers } from './holdAnswers';
import { lengthenSeries } from './longSeries';
import { film, openHome, replaceLists } from './ownLibrary';
import { addOwnList, sendFilm } from './ownList';
import { placeOf } from './placeOf';
import { test } from './service';
import {
  APP,
  confirm,
  expectMoving,
  focusedIn,
  goToShelf,
  leavePlayer,
  press,
  pressTo,
  pressTwice,
  video,
} from './tv';
import { expectWholeLetters } from './wholeLetters';

const focused = (page: Page) => page.locator('[data-focused]');

/** Changes what the service says of titles. */
const changeDetail = (page: Page, change: (detail: TitleDetailDto) => object) =>
  page.route('**/title/**', async (route) => {
    // The real answer is fetched and handed to the change, so a test names only what differs.
    const detail = await (await route.fetch()).json();
    await route.fulfill({ json: change(detail) });
  });

/** Opens the first title of a kind on the home's first shelf of them. */
async function openTitle(page: Page, type: ShelfItem['type']) {
  await page.route('**/home?*', async (route) => {
    const home: HomeRes = await (await route.fetch()).json();
    // Takes the first shelf that holds the kind at all. If none does, shelf is undefined and the
    // next line throws.
    const [shelf] = home.shelves.filter(({ items }) => items.some((item) => item.type === type));
    const items = shelf!.items.filter((item) => item.type === type);
    // The fixed id is what focusedIn looks for below, whichever shelf the items came from.
    await route.fulfill({ json: { shelves: [{ ...shelf, id: 'titles', items }] } });
  });
  await page.goto(APP);
  await expect(focusedIn(page, 'titles')).toBeVisible();
  await press(page, 'Enter');
}

test('a film’s page stands at once; its facts come later and leave the buttons where they are', async ({
  page,
}) => {
  const tellFacts = await holdAnswers(page, '**/title/**');
  await openTitle(page, 'movie');
  await expect(focused(page)).toHaveText('Play');
  // Taken while the facts are held back. Taken after them, it would already include any shift that
  // they cause.
  const before = await placeOf(focused(page));
  tellFacts();
  // Only once the facts are drawn does comparing the places prove anything.
  await expect(page.getByText('Director: ')).toBeVisible();
  expect(await placeOf(focused(page))).toEqual(before);
});

test('a page that was left leaves nothing behind', async ({ page }) => {
  const devtools = await page.context().newCDPSession(page);
  const leave = async () => {
    await expect(focused(page)).toHaveText('Play');
    await press(page, 'Escape');
    await expect(focusedIn(page, 'titles')).toBeVisible();
  };
  // Nodes that are detached but not yet collected would count too, so garbage is collected before
  // each count.
  const nodes = async () => {
    await devtools.send('HeapProfiler.collectGarbage');
    return (await devtools.send('Memory.getDOMCounters')).nodes;
  };
  await openTitle(page, 'movie');
  await leave();
  // Counted after one whole visit, so that what the first opening creates for good isn't taken for
  // a leak.
  const first = await nodes();
  for (let i = 0; i < 6; i++) {
    await press(page, 'Enter');
    await leave();
  }
  // Growth is measured over six visits: if each kept 200 nodes, the count would rise by 1200 and
  // fail, while a single page still held passes.
  await expect.poll(nodes).toBeLessThan(first + 500); // a page has some hundred
});

test('OK twice on a film of home plays it: Play stands there until its copies are known', async ({
  page,
}) => {
  const tellFirst = await holdAnswers(page, '**/title/**');
  await openTitle(page, 'tmdbMovie');
  await expect(focused(page)).toHaveText('Play');
  const title = page.locator('[data-rails-at-top] [dir="auto"]').first();
  const before = await placeOf(title);
  // Both presses land while the answer is held back, so the film can start only from what the page
  // remembers of them.
  await press(page, 'Enter 400 Enter');
  tellFirst();
  await expectMoving(page);
  await leavePlayer(page);
  // The player is closed and the late facts are drawn before the title's place is compared with
  // the one from before them.
  await expect(page.getByText('Director: ')).toBeVisible();
  await expect(focused(page)).toHaveText('Play');
  await expect(page.getByText('Add to Favorites')).toBeVisible();
  expect(await placeOf(title)).toEqual(before);
});

test('a film without a copy leaves the focus to Favorites, which don’t hear the press meant for Play', async ({
  page,
}) => {
  await changeDetail(page, (detail) => ({ ...detail, availability: { inPlaylist: false, sources: [] } }));
  const tell = await holdAnswers(page, '**/title/**');
  await openTitle(page, 'tmdbMovie');
  await expect(focused(page)).toHaveText('Play');
  // Not awaited here: the promise resolves only after the focus has moved, which takes the answer
  // that tell lets through. Awaiting it at once would hang.
  const pressed = pressTwice(page);
  await page.evaluate('0'); // by then the page looks out for the focus
  tell();
  await pressed;
  // Had the second press been heard here, the button would already read "In Favorites".
  await expect(focused(page)).toHaveText('Add to Favorites');
  // After 400 ms the button does hear a press, so it was deaf for a moment only.
  await press(page, '400 Enter');
  await expect(focused(page)).toHaveText('In Favorites');
});

test('OK twice on a series plays it once its episodes are known, unless the user has moved on', async ({
  page,
}) => {
  const tellEpisodes = await holdAnswers(page, '**/series/*/episodes?*');
  await openTitle(page, 'series');
  await expect(focused(page)).toHaveText('Play');
  await press(page, 'Enter 400 Enter');
  tellEpisodes();
  await expectMoving(page);
  await leavePlayer(page);
  await expect(focused(page)).toContainText('S1 · E1');
  await expect(page.getByText('Add to Favorites')).toBeVisible();
  // Held anew for the next series: the keys below go back to home, one card to the right, and open
  // that one.
  const tellOthers = await holdAnswers(page, '**/series/*/episodes?*');
  await press(page, 'Escape Right Enter');
  await expect(focused(page)).toHaveText('Play');
  // The focus ends on Play again, but it has been away in between, and that has to cancel the wish
  // to play.
  await press(page, 'Enter Right Left');
  tellOthers();
  await expect(focused(page)).toHaveText('Play · S1 · E1');
  // A count of zero would pass at once, before a player had any time to open, so it is given half
  // a second.
  await page.waitForTimeout(500);
  await expect(video(page)).toHaveCount(0);
});

test('a film goes on where it was left, from its page', async ({ page }) => {
  await page.route('**/continue-watching', async (route) => {
    const { items } = await (await route.fetch()).json();
    // 300 of 3600 seconds are 8.3 percent, given here as 8. Every item gets this place, so it
    // doesn't matter which film was opened.
    const left = { positionSec: 300, durationSec: 3600, percent: 8 };
    await route.fulfill({
      json: { items: items.map((item: ShelfItem) => ({ ...item, data: { ...item.data, ...left } })) },
    });
  });
  await openTitle(page, 'movie');
  await expect(focused(page)).toHaveText('Play');
  await press(page, 'Enter');
  const positionSec = () =>
    page.locator('video').evaluate((video: HTMLVideoElement) => Math.floor(video.currentTime));
  await expect.poll(positionSec).toBeGreaterThan(1); // what the player knows can be older
  await leavePlayer(page);
  await expect(focused(page)).toHaveText('Resume');
  await press(page, 'Enter');
  // The place was 300; eight seconds less are allowed for a start a little before it. A start from
  // the beginning would have to play almost five minutes to get here, far beyond the timeout.
  await expect.poll(positionSec).toBeGreaterThanOrEqual(292);
});

test('a film that was watched to its end is marked on its page', async ({ page }) => {
  await openTitle(page, 'movie');
  await expect(focused(page)).toHaveText('Play');
  await press(page, 'Enter');
  await expectMoving(page);
  await video(page).evaluate((element: HTMLVideoElement) => {
    // The last second plays out by itself, so the film really ends, and the player has to close
    // without a key.
    element.currentTime = element.duration - 1;
  });
  await expect(video(page)).toHaveCount(0);
  await expect(focused(page)).toHaveText('Play');
  await press(page, 'Right Right');
  await expect(focused(page)).toHaveText('Watch status');
  await press(page, 'Enter');
  await expect(page.getByText('Watched', { exact: true })).toBeVisible();
});

test('a copy whose playlist gives no access isn’t played with another’s', async ({ page }) => {
  // Each source is followed by a twin in a list called "other", so one copy becomes two and there
  // is something to change.
  await changeDetail(page, (detail) => ({
    ...detail,
    availability: {
      inPlaylist: true,
      sources: detail.availability.sources.flatMap((source) => [
        source,
        { ...source, playlistId: 'other', itemId: 'other~m~1', playlistName: 'Other list' },
      ]),
    },
  }));
  await openTitle(page, 'movie');
  await expect(focused(page)).toHaveText('Play');
  await expect(page.getByText('Change', { exact: true })).toBeVisible();
  await press(page, 'Up Enter');
  await expect(page.getByText('Other list')).toBeVisible();
  // Waited for before the keys that cause it, since a request that has already gone out would be
  // missed.
  const asked = page.waitForRequest('**/playlists/other/stream-access');
  await press(page, 'Down Enter');
  await expect(focused(page)).toHaveText('Change');
  // The first Down and Enter chose the second copy; these go from Change back to the button that
  // plays it.
  await press(page, 'Down Enter');
  await asked;
  // Once the message is there the attempt is over, and the missing video shows that the first copy
  // didn't step in.
  await expect(page.getByText('No playable source found.')).toBeVisible();
  await expect(page.locator('video')).toHaveCount(0);
});

test('unnamed trailers are counted, and a phone can read the code of one', async ({ page }) => {
  // Without names, the page has to number them by their place: a, b and c become 1, 2 and 3.
  const trailers = ['a', 'b', 'c'].map((key) => ({ key, name: null, site: 'YouTube', type: 'Trailer' }));
  await changeDetail(page, (detail) => ({ ...detail, trailers }));
  await openTitle(page, 'movie');
  for (const n of [1, 2, 3]) await expect(page.getByText(`Trailer ${n}`)).toBeVisible();
  await press(page, 'Right Enter');
  const code = page.getByTestId('qr-code');
  // decodeQR throws on a picture it can't read, and toPass answers a throw like a failed
  // expectation, with another try and a new screenshot.
  await expect(async () => {
    const { data, info } = await sharp(await code.screenshot())
      .raw()
      .toBuffer({ resolveWithObject: true });
    expect(decodeQR({ ...info, data: Uint8Array.from(data) })).toBe('https://youtu.be/a');
  }).toPass(); // it fades in
  await press(page, 'Escape');
  await expect(focused(page)).toHaveText('Play');
});

test('Arabic names keep the dots below their letters', async ({ page }) => {
  await page.route('**/v1/person/*', async (route) => {
    const person: PersonDetailDto = await (await route.fetch()).json();
    // One credit and no crew leave a single film to bear the name. Its last letter has two dots
    // below the line, which a tight box would cut off.
    const cast = person.cast.slice(0, 1).map((credit) => ({ ...credit, title: 'علي' }));
    await route.fulfill({ json: { ...person, name: 'علي', cast, crew: [] } });
  });
  await openTitle(page, 'movie');
  await expect(page.getByTestId('Cast')).toBeVisible();
  await pressTo(page, 'Down', focusedIn(page, 'Cast'));
  await press(page, 'Enter');
  const names = page.getByText('علي', { exact: true }); // the person, and the film below
  await expect(names.nth(1)).toBeVisible();
  for (const name of [names.nth(0), names.nth(1)]) await expectWholeLetters(name);
});

test('a series goes on with the episode that was left, and marks come in batches', async ({ page }) => {
  await openTitle(page, 'series');
  await expect(focused(page)).toHaveText('Play · S1 · E1');
  await press(page, 'Right');
  await expect(focused(page)).toHaveText('Watch status');
  await press(page, 'Enter');
  await expect(focusedIn(page, 'manage-seasons')).toContainText('Season 1');
  const sent = page.waitForRequest('**/watched/batch');
  await page.getByText('Mark season watched').click();
  // One request carries the marks of several episodes, rather than one request for each.
  expect((await sent).postDataJSON().items.length).toBeGreaterThan(3);
  await expect(page.getByText('Mark season unwatched')).toBeVisible();
  await expect(focusedIn(page, 'manage-seasons')).toBeVisible(); // a second OK takes no mark away
  await press(page, 'Escape');
  await expect(focused(page)).toHaveText('Watch status');
  // With all of season 1 marked, the next episode to watch is the first of season 2.
  await expect(page.getByText('Play · S2 · E1')).toBeVisible();
});

test('facts that come late name more episodes, and leave the focus on those that are there', async ({
  page,
}) => {
  await changeDetail(page, (detail) => ({ ...detail, seasons: [{ season: 1, airedEpisodeCount: 400 }] }));
  const tellFacts = await holdAnswers(page, '**/title/**');
  await openTitle(page, 'series');
  await expect(focused(page)).toHaveText('Play · S1 · E1');
  await pressTo(page, 'Down', focusedIn(page, 'episodes'));
  await press(page, 'Right');
  await expect(focusedIn(page, 'episodes')).toContainText('E2');
  const tellMarks = await holdAnswers(page, '**/watched/status');
  // The marks are asked for after the facts have come, so this request tells that the page has
  // taken them in.
  const asked = page.waitForRequest('**/watched/status');
  tellFacts();
  await asked;
  // With the marks still held back, the focus gets a moment in which it could wrongly jump.
  await page.waitForTimeout(100);
  await expect(focusedIn(page, 'episodes')).toContainText('E2');
  tellMarks();
});

test('an episode that somebody has gone on with elsewhere doesn’t go back to its old place', async ({
  page,
}) => {
  // The route below reads this variable at each request, so a new value changes the next answer
  // without a new route.
  let positionSec = 60;
  await openTitle(page, 'series');
  await expect(focused(page)).toHaveText('Play · S1 · E1');
  await press(page, 'Enter');
  const position = () => video(page).evaluate((element: HTMLVideoElement) => element.currentTime);
  await expect.poll(position).toBeGreaterThan(0);
  await video(page).evaluate((element: HTMLVideoElement) => {
    element.currentTime = 40; // a mere look into it wouldn't count
  });
  await expect.poll(position).toBeGreaterThan(42); // what the player knows can be older
  await page.route('**/continue-watching', async (route) => {
    const { items } = await (await route.fetch()).json();
    // Of 600 seconds, 60 are 10 percent and 400 are about 67.
    const now = { positionSec, durationSec: 600, percent: positionSec / 6 };
    await route.fulfill({
      json: { items: items.map((item: ShelfItem) => ({ ...item, data: { ...item.data, ...now } })) },
    });
  });
  await leavePlayer(page);
  await expect(focused(page)).toHaveText('Resume · S1 · E1');
  // From here the service tells of a later place than the one the page was drawn with.
  positionSec = 400;
  await press(page, 'Enter');
  // Neither the 40 seconds reached here nor the former 60 would get past this; only a start near
  // 400 does.
  await expect.poll(position).toBeGreaterThan(391);
});

test('Retry keeps the focus while it asks, so that OK twice does nothing else', async ({ page, control }) => {
  const operation = 'GET /catalog/*/series/*/episodes';
  // Two failures meet the opening and two the first Retry, so only the second Retry, at the end,
  // gets the episodes.
  await control.tell('next', { operation, times: 4, status: 500 }); // each is asked for twice
  await openTitle(page, 'series');
  await expect(page.getByText('Retry')).toBeVisible();
  const tellEpisodes = await holdAnswers(page, '**/series/*/episodes?*');
  await press(page, 'Left Down Enter 100 Enter');
  tellEpisodes();
  await expect(focused(page)).toHaveText('Retry');
  // The second OK came while Retry was still asking; had it reached this button, its text would
  // have changed.
  await expect(page.getByText('Add to Favorites')).toBeVisible();
  await press(page, 'Enter');
  await expect(page.getByText('Play · S1 · E1')).toBeVisible();
});

test('600 episodes are marked in turn, and cleared only after a question', async ({ page }) => {
  await lengthenSeries(page, 600);
  // Without seasons, the facts can't name a number of episodes other than the 600.
  await changeDetail(page, (detail) => ({ ...detail, seasons: [] }));
  const batches: number[] = [];
  page.on('request', (request) => {
    if (request.url().endsWith('/watched/batch')) batches.push(request.postDataJSON().items.length);
  });
  await openTitle(page, 'series');
  await expect(focused(page)).toHaveText('Play · S1 · E1');
  await press(page, 'Right Enter');
  // The anchor matters: "600 of 600" also contains "0 of 600".
  await expect(page.getByText(/^0 of 600/).first()).toBeVisible();
  await page.getByText('Mark series watched').click();
  await expect(page.getByText('600 of 600').first()).toBeVisible();
  // 250 + 250 + 100 make 600. The comparison covers the order as well, so the short rest comes
  // last.
  expect(batches).toEqual([250, 250, 100]);
  await page.getByText('Mark series unwatched').click();
  await confirm(page, 'Every episode in this series will be marked unwatched');
  await expect(page.getByText(/^0 of 600/).first()).toBeVisible();
  await press(page, 'Escape');
  await expect(page.getByText('Play · S1 · E1')).toBeVisible();
});

test('a film of a list that isn’t the active one plays from its page, and goes on there', async ({
  page,
  serviceUrl,
}) => {
  await replaceLists(await openHome(page, serviceUrl), [film('First of all')]);
  const entry = { name: 'Tide of My Own (2024)', group: 'Films', path: '/movie/1.mp4' };
  const close = await addOwnList(page, serviceUrl, entry, sendFilm);
  // Attached is enough, since the shelf may still lie below the visible part of home.
  await expect(page.getByTestId('recently_added').getByText('Tide of My Own')).toBeAttached();
  await goToShelf(page, 'recently_added');
  // It came to the beginning, and the focus stays with the card that had it.
  await pressTo(page, 'Left', focusedIn(page, 'recently_added').getByText('Tide of My Own'));
  await press(page, 'Enter');
  await expect(focused(page)).toHaveText('Play');
  await press(page, 'Enter');
  await expectMoving(page);
  await video(page).evaluate((element: HTMLVideoElement) => {
    element.currentTime = 300;
  });
  // At 300 the position is above zero at once, so this waits until it has passed 300.2: the film
  // plays on from the new place before the player is left.
  await expectMoving(page);
  await leavePlayer(page);
  await expect(focused(page)).toHaveText('Resume');
  close();
});

test('from a face to all its titles, and back', async ({ page }) => {
  await openTitle(page, 'movie');
  // The row of faces has to exist before the keys go down to it.
  await expect(page.getByText('Cast', { exact: true })).toBeAttached();
  await expect(focused(page)).toHaveText('Play');
  await press(page, 'Down Down');
  // The card's text has several lines, of which the first is taken as the name.
  const name = (await focusedIn(page, 'Cast').innerText()).split('\n')[0]!;
  await press(page, 'Enter');
  // A person may have a biography, a cast list or both. Counting allows for both, where
  // toBeVisible would fail on two matches.
  await expect(page.getByTestId('biography').or(page.getByTestId('cast'))).not.toHaveCount(0);
  await expect(page.getByText(name).last()).toBeVisible();
  await press(page, 'Up');
  await press(page, 'Escape');
  await expect(focusedIn(page, 'Cast')).toContainText(name);
});
