/*
 * Types, speaks and moves through search as a user would, and compares what the page shows with
 * what the service was asked. Most tests set up a library of their own with known titles, then
 * open search by keys from home. Matches from the library appear while typing, and the service's
 * answer comes after a pause, so the tests wait for that answer wherever its content matters.
 * Waits for a response are begun before the typing or the clock that causes it.
 */
import { expect, type Page } from '@playwright/test';
import { channel, film, openHome, openOwnList } from './ownLibrary';
import { placeOf } from './placeOf';
import { test } from './service';
import { focusedIn, press } from './tv';

/**
 * The keys count on starting from home. The wait for the focus matters because the tests type
 * straight afterwards, and letters would otherwise go nowhere.
 */
async function openSearch(page: Page) {
  await press(page, 'Escape Up Enter');
  await expect(field(page)).toBeFocused();
}

const field = (page: Page) => page.getByRole('textbox', { name: 'Search' });

const found = (page: Page, kind: string) => page.getByTestId(`found-${kind}`).locator('[aria-selected]');

test('the library follows each letter, the service the pause, and Back undoes it step by step', async ({
  page,
  serviceUrl,
  control,
}) => {
  // Has to be there before the page loads, so that the typing pause is timed by a clock the test
  // can stop.
  await page.clock.install();
  const films = ['Backoffice', 'The Office', 'Office Space', 'Offside'];
  await openOwnList(
    page,
    serviceUrl,
    films.map((name) => film(name)),
  );
  await openSearch(page);
  // Reading the log also empties it, so the later looks show only what this search causes.
  await control.requests();
  await page.keyboard.type('of');
  await expect(found(page, 'movies')).toHaveCount(4);
  await page.clock.pauseAt(Date.now() + 1000); // the pause begins when the test says so
  await page.keyboard.type('fice');
  // "Offside" drops out with the longer text. The order goes from a title that begins with it,
  // over a later word that does, to one that has it in the middle of a word.
  await expect(found(page, 'movies')).toHaveText([/^Office Space/, /^The Office/, /^Backoffice/]);
  const searches = async () => (await control.requests()).filter((request) => request.includes('/search'));
  expect(await searches()).toEqual([]);
  // Begun before the clock runs again, or a quick answer could be missed.
  const answered = page.waitForResponse(/\/search\?/);
  await page.clock.resume();
  await answered; // what is found there is remembered
  expect(await searches()).toEqual(['GET /search']);

  // Three steps back: the first leaves the field but keeps its text, the second clears it and
  // shows the recent searches, and the third closes the page.
  await press(page, 'Escape');
  await expect(field(page)).not.toBeFocused();
  await expect(field(page)).toHaveValue('office');
  await press(page, 'Escape');
  await expect(field(page)).toHaveValue('');
  await expect(page.getByText('Recent searches')).toBeVisible();
  await expect(page.getByText('office', { exact: true })).toBeVisible();
  await press(page, 'Escape');
  await expect(field(page)).toBeHidden();
});

test('the lock holds in search, and after the PIN the service’s answer has all', async ({
  page,
  serviceUrl,
}) => {
  const send = await openOwnList(page, serviceUrl, [
    film('Night Train'),
    film('Night Shift', 'group-title="Films" adult="1"'),
    channel('News at nine'),
    channel('Night Channel', 'group-title="Late" adult="1"'),
  ]);
  await send('PUT', '/preferences', { ...(await send('GET', '/preferences')), newPin: '4711' });
  await openSearch(page);
  const answered = () => page.waitForResponse(/\/search\?/);
  const first = answered();
  await page.keyboard.type('night');
  // The locked film is in the service's answer, so it is the page that has to keep it out of the
  // results.
  expect(await (await first).text()).toContain('Night Shift');
  // Before the search is over, a missing film would prove nothing.
  await expect(page.getByText('Searching…')).toBeHidden();
  await expect(found(page, 'movies')).toHaveText([/^Night Train/]);
  // The one channel that matches is locked, and "News at nine" doesn't contain the text.
  await expect(found(page, 'channels')).toHaveCount(0);

  await press(page, 'Escape Escape Escape');
  await expect(field(page)).toBeHidden();
  await press(page, 'Escape Down Enter');
  await expect(focusedIn(page, 'groups')).toBeVisible();
  await press(page, 'Down Down Down Down Enter');
  await expect(page.locator('[data-focused]')).toHaveText('5');
  await page.keyboard.type('4711');
  await expect(page.getByText('Night Channel')).toBeVisible();
  await press(page, 'Escape Up Up Enter');
  await expect(field(page)).toBeFocused();
  await page.keyboard.type('night');
  // The same text as before now finds the locked film and the locked channel as well.
  await expect(found(page, 'movies')).toHaveText([/^Night Shift/, /^Night Train/]);
  await expect(found(page, 'channels')).toHaveText([/^Night Channel/]);
});

test('from the results to a page and back to its card, and up again to the field', async ({
  page,
  serviceUrl,
}) => {
  await openHome(page, serviceUrl);
  await openSearch(page);
  await page.keyboard.type('the');
  await expect(page.getByTestId('found-teams')).toBeVisible();
  await expect(found(page, 'movies').nth(2)).toBeVisible();
  await press(page, 'Enter Down');
  await expect(focusedIn(page, 'found-movies')).toBeVisible();
  await press(page, 'Right Right');
  const firstTitle = await placeOf(page.getByText('Movies in your library'));
  const card = await focusedIn(page, 'found-movies').innerText();
  await press(page, 'Enter');
  await expect(page.locator('[data-focused]')).toHaveText('Play');
  await press(page, 'Escape');
  // innerText has line breaks between the parts of a card, while toHaveText compares the text
  // without them, so they are taken out.
  await expect(focusedIn(page, 'found-movies')).toHaveText(card.replaceAll('\n', ''));
  await press(page, 'Up');
  await expect(page.locator('[data-focused]').getByRole('textbox')).toBeVisible();
  await press(page, 'Down Down Down Down');
  await expect(focusedIn(page, 'found-teams')).toBeVisible();
  // The title of the lower shelf must stand within half a pixel of where the first one stood, so
  // scrolling has not cut it off.
  expect((await placeOf(page.getByText('Teams', { exact: true }))).y).toBeCloseTo(firstTitle.y, 0); // whole, like the first
  await press(page, 'Enter');
  await expect(field(page)).toBeHidden();
  await press(page, 'Escape');
  await expect(page.getByTestId('leagues')).toBeVisible(); // Match Day
});

test('what is said is searched for; where nothing can listen, the page says so', async ({
  page,
  serviceUrl,
}) => {
  // Stands in for the browser's speech recognition and has to be set before the page's own scripts
  // look for it. The first start gives the test a function to speak with; later starts are
  // refused, as the flag stays false until the page loads again.
  await page.addInitScript(() => {
    let isAllowed = true;
    class Recognition {
      onresult?: (event: object) => void;
      onerror?: (event: object) => void;
      onend?: () => void;
      start() {
        const say = (transcript: string) => {
          this.onresult?.({ results: [[{ transcript }]] });
          this.onend?.();
        };
        if (isAllowed) Object.assign(window, { say });
        else setTimeout(() => this.onerror?.({ error: 'not-allowed' }));
        isAllowed = false;
      }
    }
    Object.assign(window, { SpeechRecognition: Recognition });
  });
  await openHome(page, serviceUrl);
  await openSearch(page);
  await press(page, 'Escape Right Enter');
  await expect(page.getByText('Cancel')).toBeVisible();
  await page.evaluate(() => (globalThis as unknown as { say: (text: string) => void }).say('the'));
  await expect(field(page)).toHaveValue('the');
  await expect(found(page, 'movies').first()).toBeVisible();
  await expect(page.getByText('Cancel')).toBeHidden();
  await press(page, 'Enter');
  await expect(page.getByText('Voice search is not available on this device.')).toBeVisible();
  // A failed attempt to listen leaves the earlier search as it was.
  await expect(field(page)).toHaveValue('the');
});
