/*
 * Drives the player by remote control keys and checks what is seen, heard, stored and asked for
 * again. Films and channels are redirected at their provider address, either to sample media or to
 * a small server inside the test that counts connections. Those routes are set before playback
 * starts, because the player asks for the address only then. Positions are polled from the video
 * element itself, as playback runs on while the test looks.
 */
import { readFileSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { expect, type Page } from '@playwright/test';
import { openApp, openHome } from './ownLibrary';
import { test } from './service';
import { storedText } from './storedText';
import {
  APP,
  enterChannels,
  expectHome,
  expectMoving,
  focusedIn,
  goToShelf,
  leavePlayer,
  playFilm,
  press,
} from './tv';

test('a film in two languages, with its texts over the picture', async ({ page }) => {
  await page.goto(APP);
  await expectHome(page);
  await page.route('**/provider/movie/**', (route) =>
    route.fulfill({ status: 302, headers: { location: '/provider/media/languages/master.m3u8' } }),
  );
  await page.route('**/tur.vtt', (route) =>
    route.fulfill({ body: 'WEBVTT\n\n00:00.000 --> 01:00.000\n<i>Çay</i> &amp; simit\n' }),
  );
  await playFilm(page);
  const video = page.locator('video');
  await expect
    .poll(() => video.evaluate((element: HTMLVideoElement) => element.currentTime))
    .toBeGreaterThan(0.5);
  const menu = page.getByTestId('player-menu');
  await press(page, 'F2');
  await expect(menu).toContainText('English');
  await press(page, 'Down Enter 500 F2');
  await expect(menu.locator('[aria-selected="true"]')).toContainText('Türkçe');
  await press(page, 'Escape F3 Down Down Enter');
  // The tags are dropped and the entity is decoded: "<i>Çay</i> &amp; simit" has to show as "Çay &
  // simit".
  await expect(page.getByTestId('captions')).toHaveText('Çay & simit');
  await press(page, 'F4');
  await expect(menu).toContainText('360p');
});

test('a film begins with subtitles in the preferred language', async ({ page }) => {
  // The service's real answer passes through with one field changed. The route stands before the
  // page is opened, or the first preferences could arrive unchanged.
  await page.route('**/preferences', async (route) => {
    const response = await route.fetch();
    await route.fulfill({ response, json: { ...(await response.json()), preferredSubLang: 'tr' } });
  });
  await page.route('**/provider/movie/**', (route) =>
    route.fulfill({ status: 302, headers: { location: '/provider/media/languages/master.m3u8' } }),
  );
  await page.route('**/tur.vtt', (route) =>
    route.fulfill({ body: 'WEBVTT\n\n00:00.000 --> 01:00.000\nÇay\n' }),
  );
  await page.goto(APP);
  await expectHome(page);
  await playFilm(page);
  await expect(page.getByTestId('captions')).toHaveText('Çay');
});

test('subtitles from outside show over the running film, and can be moved', async ({
  page,
  serviceUrl,
  control,
}) => {
  // Puts a userId into the service's own answer and leaves the rest of it, such as the token, as
  // it came.
  await page.route(/\/auth\/(device|session)$/, async (route) => {
    const response = await route.fetch();
    await route.fulfill({ response, json: { ...(await response.json()), userId: 'somebody' } });
  });
  // Each download takes the next text from the list, so the same subtitle opened twice gets two
  // different answers: the first ends in the error message, the second in the caption. The second
  // is in SRT form, with commas in its times and CRLF line ends.
  const texts = ['', '1\r\n0:00:00,000 --> 00:10:00,000\r\n<i>The tide</i> turns\r\n'];
  await page.route('**/provider/subtitles/*', (route) => route.fulfill({ body: texts.shift() }));
  const send = await openHome(page, serviceUrl);
  await send('POST', '/integrations/subtitles/login', { username: 'somebody', password: 'secret' });
  await playFilm(page);
  await expect
    .poll(() => page.locator('video').evaluate((element: HTMLVideoElement) => element.currentTime))
    .toBeGreaterThan(0.2);
  const menu = page.getByTestId('player-menu');
  const selected = menu.locator('[aria-selected="true"]');
  await press(page, 'F3');
  await expect(menu).toContainText('Online subtitles');
  // The failure is meant for one search only, so the same keys first bring the network error and
  // then the two results.
  await control.tell('next', { operation: 'POST /integrations/subtitles/search', status: 500 });
  await press(page, 'Down Enter');
  await expect(menu).toContainText('Network error. Check your connection.');
  await press(page, 'Down Enter');
  await expect(menu).toContainText('2 results');
  await press(page, 'Down');
  await expect(selected).toContainText('English');
  await press(page, 'Enter');
  // The menu stays open on the failed entry, which is why a single Enter is enough to try it
  // again.
  await expect(menu).toContainText('The subtitle file could not be opened.');
  await press(page, 'Enter');
  await expect(menu).toBeHidden();
  await expect(page.getByTestId('captions')).toHaveText('The tide turns');
  await press(page, 'F3');
  await expect(selected).toContainText('Online subtitles');
  await press(page, 'Up Up Right');
  await expect(selected).toContainText('+0.1');
  await press(page, 'Down Enter');
  await expect(page.getByTestId('captions')).toBeHidden();
});

test('a film goes on where it was left, a little earlier', async ({ page }) => {
  await page.goto(APP);
  await expectHome(page);
  await playFilm(page);
  const video = page.locator('video');
  const position = () => video.evaluate((element: HTMLVideoElement) => element.currentTime);
  await expect.poll(position).toBeGreaterThan(0.2);
  // The film is left at about 101 and has to start again from 92 up to, but not including, 97:
  // some four to nine seconds earlier.
  await video.evaluate((element: HTMLVideoElement) => {
    element.currentTime = 100.9;
  });
  await expect.poll(position).toBeGreaterThan(100.8);
  await press(page, 'Enter 200');
  await leavePlayer(page); // paused: that is reported, and again on leaving
  await expect(page.locator('[data-focused]')).toHaveText('Resume');
  await press(page, 'Escape');
  await expect(page.getByTestId('continue_watching')).toBeAttached();
  await expect(focusedIn(page, 'trending_movies')).toBeInViewport({ ratio: 0.9 }); // where it was
  await goToShelf(page, 'continue_watching');
  await press(page, 'Enter');
  // Gives where the latest stretch of playback began. The current time would not do, as it has
  // already moved on when the test reads it. Until something has played the result is 0, which
  // keeps the poll below waiting.
  const begunAt = () =>
    video.evaluate(({ played }: HTMLVideoElement) =>
      played.length > 0 ? played.start(played.length - 1) : 0,
    );
  await expect.poll(begunAt).toBeGreaterThanOrEqual(92);
  // Checked only after the lower bound has been reached, since the 0 from before playback would
  // pass this one too.
  expect(await begunAt()).toBeLessThan(97);
});

test('a film that a reload interrupts goes on where it was', async ({ page }) => {
  await page.goto(APP);
  await expectHome(page);
  await page.waitForTimeout(2500); // what was begun until now is stored
  await playFilm(page);
  const video = page.locator('video');
  const position = () => video.evaluate((element: HTMLVideoElement) => element.currentTime);
  await expect.poll(position).toBeGreaterThan(0.2);
  await video.evaluate((element: HTMLVideoElement) => {
    element.currentTime = 200;
  });
  // The pattern takes a stored position from 200 to 209, whatever quotes or colons stand between
  // name and number. The reload must wait for it, or there would be no such position to go on
  // from.
  await expect.poll(() => storedText(page)).toMatch(/positionSec\W+20\d/); // every five seconds
  await page.reload();
  await expectHome(page);
  await press(page, 'Enter');
  await expect(page.locator('[data-focused]')).toHaveText('Resume');
  await press(page, 'Enter');
  // With at least 200 stored, this allows a step back of less than eight seconds, and a film that
  // starts from the beginning fails.
  await expect.poll(position).toBeGreaterThan(192);
});

/**
 * Goes from a freshly loaded home to the first playing channel by keys alone, so it depends on
 * where the focus is when home appears. The wait for the groups keeps the next keys from landing
 * on the page before.
 */
async function openChannel(page: Page) {
  await page.goto(APP);
  await expectHome(page);
  await press(page, 'Escape Down Enter');
  await expect(focusedIn(page, 'groups')).toBeVisible();
  await enterChannels(page);
  await press(page, 'Enter');
}

test('a channel that falls silent is opened again, and says so when nothing helps', async ({ page }) => {
  const clip = readFileSync('service/sample/media/live/1/clip.mpegts');
  // A quarter of the clip is enough for a picture to start and soon run out.
  const beginning = clip.subarray(0, clip.length / 4);
  let connections = 0;
  const provider = createServer((_request, response) => {
    connections += 1;
    response.writeHead(200, { 'Content-Type': 'video/mp2t', 'Access-Control-Allow-Origin': '*' });
    // Only the first connection gets any data, and no response is ended. To the player the stream
    // is therefore silent, not finished, and the later connections stay silent from the start.
    if (connections === 1) response.write(beginning);
  });
  await new Promise<void>((resolve) => provider.listen(0, 'localhost', resolve));
  const { port } = provider.address() as AddressInfo;
  await page.route('**/provider/live/**', (route) =>
    route.fulfill({ status: 302, headers: { location: `http://localhost:${port}/` } }),
  );
  // Installed before the page loads, so that the player's own timers run on the clock that the
  // test moves forward below.
  await page.clock.install();
  await openChannel(page);
  const video = page.locator('video');
  await expect
    .poll(() => video.evaluate((element: HTMLVideoElement) => element.currentTime))
    .toBeGreaterThan(0.2);
  // All that came has been shown: a picture while the clock jumps would be a sign of life.
  await expect.poll(() => video.evaluate((element: HTMLVideoElement) => element.readyState)).toBeLessThan(3);
  // The waits build on each other: 10 seconds of silence bring the second connection, 15 more the
  // third, and 16 more the message. Each poll for the count lets the real connection arrive before
  // the clock moves on; otherwise the next jump could pass before the player has begun to wait
  // again.
  await page.clock.runFor(10_000);
  await expect.poll(() => connections).toBe(2);
  await expect(page.getByText('Playback failed. Please try again.')).toBeHidden();
  await page.clock.runFor(15_000);
  await expect.poll(() => connections).toBe(3); // at its other address
  await page.clock.runFor(16_000);
  await expect(page.getByText('Playback failed. Please try again.')).toBeVisible();
  // The silent responses are never ended by the test, so their connections have to be cut for the
  // server to close.
  provider.closeAllConnections();
  provider.close();
});

test('a channel whose picture can’t be shown is heard, says so, and is left as any other', async ({
  page,
}) => {
  // Latin-1 turns each byte into one character and back again, so the clip survives the
  // replacement. Read as UTF-8, its bytes would be damaged. The replacement is as long as what it
  // replaces, so nothing in the stream shifts.
  const clip = readFileSync('service/sample/media/live/1/clip.mpegts').toString('latin1');
  const other = clip.replaceAll('\x1b\xe1\x00', '\x02\xe1\x00'); // says that its picture is of another kind
  await page.route('**/provider/live/**', (route) =>
    route.fulfill({ contentType: 'video/mp2t', body: Buffer.from(other, 'latin1') }),
  );
  await openChannel(page);
  await expect(page.getByText("This device can't show the picture (MPEG-2).")).toBeVisible();
  // The message alone is not enough: the time has to move too, which shows that playback goes on
  // without the picture.
  await expect
    .poll(() => page.locator('video').evaluate((element: HTMLVideoElement) => element.currentTime))
    .toBeGreaterThan(0.2);
  await leavePlayer(page);
  await expect(focusedIn(page, 'channels')).toBeVisible();
});

test('the language of one’s choice is heard on each channel that has it, and another until the next one', async ({
  page,
  serviceUrl,
}) => {
  let connections = 0;
  const provider = createServer((_request, response) => {
    connections += 1;
    response.writeHead(200, { 'Content-Type': 'video/mp2t', 'Access-Control-Allow-Origin': '*' });
    // Five copies in a row give the player enough to play while the test works through the menu.
    // The response stays open, as a live channel would.
    for (let i = 0; i < 5; i++) response.write(readFileSync('e2e/streams/channel.mpegts'));
  });
  await new Promise<void>((resolve) => provider.listen(0, 'localhost', resolve));
  const { port } = provider.address() as AddressInfo;
  await page.route('**/provider/live/**', (route) =>
    route.fulfill({ status: 302, headers: { location: `http://localhost:${port}/` } }),
  );
  const send = await openApp(page, serviceUrl);
  // The current preferences are read first and sent back whole, with only the audio language
  // changed.
  await send('PUT', '/preferences', { ...(await send('GET', '/preferences')), preferredAudioLang: 'en' });
  await openChannel(page);
  const heard = page.getByTestId('player-menu').locator('[aria-selected="true"]');
  await expectMoving(page);
  await press(page, 'F2');
  await expect(heard).toContainText('English');
  // Picks the other language by hand, for the channel that is running.
  await press(page, 'Up Enter 300 F2');
  await expect(heard).toContainText('Deutsch · 5.1');
  await press(page, 'Escape Down');
  // A second connection shows that the next channel has really been opened. Without this wait the
  // menu could still be that of the first.
  await expect.poll(() => connections).toBe(2);
  await expectMoving(page);
  await press(page, 'F2');
  // The choice made by hand ended with its channel, and the preferred language counts again.
  await expect(heard).toContainText('English');
  provider.closeAllConnections();
  provider.close();
});
