/*
 * Follows playback on the phone from the stage to the full screen and the small window, and checks
 * what runs on, what is kept and what ends. Live channels are redirected to a local server that
 * never finishes its answer, so its counts tell whether a stream was kept or fetched anew. For the
 * film whose languages matter, a route leads to a playlist with several of them. The live tests
 * have to compare the counts before they call `close`, which ends the connections itself.
 */
import { readFileSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { expect, type Page } from '@playwright/test';
import { holdAnswers } from './holdAnswers';
import type { PhonePages } from './pages/phonePages';
import { listedTitles, openPage, openPhone } from './phonePages';
import { test } from './service';

/**
 * Exists in the browser's page alone, so it can be used inside `evaluate` and not in the test's
 * own code.
 */
declare const pages: PhonePages;

test.use({ viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true });

const chooseChannel = (page: Page, name: string) =>
  page.getByRole('listitem').filter({ hasText: name }).getByRole('button').first().tap();

/** A button over the picture, where they go after a while. */
const press = (page: Page, name: string) =>
  expect(async () => {
    const button = page.getByRole('button', { name, exact: true });
    const beside = { position: { x: 60, y: 70 }, timeout: 5000 };
    // The picture is tapped just when the button is out of sight. Should the button go between
    // this look and the tap below, that tap gives up after 5 seconds and `toPass` starts over with
    // a new look.
    if (!(await button.isVisible())) await page.getByTestId('picture').tap(beside);
    await button.tap({ timeout: 5000 });
  }).toPass();
const video = (page: Page) => page.locator('video');
const position = (page: Page) => video(page).evaluate((element: HTMLVideoElement) => element.currentTime);

const isPaused = (page: Page) => video(page).evaluate((element: HTMLVideoElement) => element.paused);

/** Counts how often the picture has stood still since. */
const watchPauses = (page: Page) =>
  video(page).evaluateHandle((element) => {
    // The object stays in the browser, and the handle lets a test read its count later. It listens
    // to the one element that is there now; a video element put in its place would not be counted.
    const seen = { pauses: 0 };
    element.addEventListener('pause', () => (seen.pauses += 1));
    return seen;
  });

/** As a phone does when a page asks for it. */
async function turnWhenAsked(page: Page) {
  // Talks to the browser over its DevTools protocol, which Playwright offers for Chromium alone.
  const devtools = await page.context().newCDPSession(page);
  const hold = (isWide: boolean) =>
    devtools.send('Emulation.setDeviceMetricsOverride', {
      ...(isWide ? { width: 844, height: 390 } : { width: 390, height: 844 }),
      deviceScaleFactor: 1,
      mobile: true,
      screenOrientation: isWide
        ? { type: 'landscapePrimary', angle: 90 }
        : { type: 'portraitPrimary', angle: 0 },
      screenOrientationLockEmulation: true,
    } as never);
  // A lock counts as wide whichever way the page asked for, and its release turns the phone
  // upright again.
  devtools.on('Emulation.screenOrientationLockChanged' as never, ({ locked }: { locked: boolean }) =>
    hold(locked),
  );
  // Starts upright, and also switches on the emulation of orientation locks, without which the
  // listener above would hear nothing.
  await hold(false);
}

/** Every channel comes from a provider that counts its connections. */
async function openLive(page: Page, serviceUrl: string) {
  // The caller gets this same object, so its numbers go on changing while a test runs.
  const seen = { opened: 0, ended: 0 };
  const provider = createServer((_request, response) => {
    seen.opened += 1;
    response.on('close', () => (seen.ended += 1));
    // After the redirect the stream comes from another origin than the page, whose script may read
    // it only with this permission.
    response.writeHead(200, { 'Content-Type': 'video/mp2t', 'Access-Control-Allow-Origin': '*' });
    // Eight clips are written at once and `end` is never called, so the connection stays open
    // until the page lets go of it or `close` is called. That is what makes `ended` tell of a
    // dropped stream.
    for (let i = 0; i < 8; i++) response.write(readFileSync('service/sample/media/live/1/clip.mpegts'));
  });
  // Port 0 lets the system choose a free one, which can be asked for once the server listens.
  await new Promise<void>((resolve) => provider.listen(0, 'localhost', resolve));
  const { port } = provider.address() as AddressInfo;
  await page.route('**/provider/live/**', (route) =>
    route.fulfill({ status: 302, headers: { location: `http://localhost:${port}/` } }),
  );
  await openPhone(page, serviceUrl);
  await page.getByRole('tab', { name: 'Live TV' }).tap();
  const close = () => {
    // `close` by itself takes no new connections but waits for those still open, and these streams
    // would not end of their own accord.
    provider.closeAllConnections();
    provider.close();
  };
  return { seen, close };
}

test('a channel goes on from the page to the full screen, the small window and back, over one connection', async ({
  page,
  serviceUrl,
}) => {
  await turnWhenAsked(page);
  const { seen, close } = await openLive(page, serviceUrl);
  await chooseChannel(page, 'UK: Norvia HD');
  // Counting pauses starts when the channel is really running, so that nothing from its start gets
  // into the count.
  await expect.poll(() => position(page)).toBeGreaterThan(0.5);
  const stops = await watchPauses(page);
  const place = () => video(page).boundingBox();
  // The full width at 16 to 9: 390 × 9 / 16 = 219.375.
  await expect.poll(place).toEqual({ x: 0, y: 0, width: 390, height: 219.375 });

  const pause = page.getByRole('button', { name: 'Pause' });
  await expect(pause).toBeHidden();
  await page.getByTestId('picture').tap(); // where the button then comes up
  await expect(pause).toBeVisible();

  await press(page, 'Fullscreen');
  // Width and height have changed places, which happens because the page asked for a lock and
  // `turnWhenAsked` answered it.
  await expect.poll(place).toEqual({ x: 0, y: 0, width: 844, height: 390 });
  await page.goBack();
  await expect.poll(place).toEqual({ x: 0, y: 0, width: 390, height: 219.375 });
  await page.goBack();
  // The small window ends 12 pixels from the right edge (194 + 184 = 378 of 390) and 64 above the
  // bottom (676 + 104 = 780 of 844).
  await expect.poll(place).toEqual({ x: 194, y: 676, width: 184, height: 104 });
  const before = await position(page);
  // Measured from a place read after the change, so the picture must still be moving in the small
  // window and not just be shown there.
  await expect.poll(() => position(page)).toBeGreaterThan(before + 1);

  await page.getByTestId('mini-player').tap({ position: { x: 150, y: 20 } });
  await expect.poll(place).toEqual({ x: 0, y: 0, width: 390, height: 219.375 });
  // No pause on the element watched since the start and one connection that is still open:
  // together they show that the stream was carried along and not begun again.
  expect(await stops.evaluate(({ pauses }) => pauses)).toBe(0);
  expect(seen).toEqual({ opened: 1, ended: 0 });
  close();
});

test('what is chosen next ends the small window, and its own button closes it and opens nothing below', async ({
  page,
  serviceUrl,
}) => {
  const { seen, close } = await openLive(page, serviceUrl);
  await chooseChannel(page, 'UK: Norvia HD');
  await expect.poll(() => position(page)).toBeGreaterThan(0);
  await page.goBack();
  await chooseChannel(page, 'UK: Albion');
  // The second channel opens its own connection, and that of the first must be dropped rather than
  // run on unseen.
  await expect.poll(() => seen).toEqual({ opened: 2, ended: 1 });
  await expect(video(page)).toHaveCount(1);

  await press(page, 'Back');
  await chooseChannel(page, 'UK: Norvia HD'); // while the page before still fades
  // The same channel as at the beginning, but its stream had ended, so a third connection is due.
  await expect.poll(() => seen.opened).toBe(3);
  await expect.poll(() => position(page)).toBeGreaterThan(0.5);

  await page.goBack();
  await page.getByTestId('mini-player').getByRole('button', { name: 'Pause' }).tap();
  await expect.poll(() => isPaused(page)).toBe(true);
  await chooseChannel(page, 'UK: Norvia HD'); // whoever chooses it wants to see it
  await expect(page.getByTestId('stage')).toBeVisible();
  // The channel was paused in the small window. Choosing it in the list brings it back to the
  // stage and lets it play again.
  await expect.poll(() => isPaused(page)).toBe(false);
  await page.goBack();
  await page.getByTestId('mini-player').tap({ position: { x: 20, y: 20 } }); // a channel lies there
  await page.getByRole('tab', { name: 'Movies' }).tap();
  // Had the tap gone through to the channel below the window, a video would be here now.
  await expect(video(page)).toHaveCount(0);
  close();
});

test('a channel opens before its address is known, and Back leaves no small window of what hasn’t begun', async ({
  page,
  serviceUrl,
}) => {
  // Has to be in place before the channel is chosen, so that the page waits for the address until
  // `release` is called.
  const release = await holdAnswers(page, '**/stream-access');
  const { seen, close } = await openLive(page, serviceUrl);
  await chooseChannel(page, 'UK: Norvia HD');
  await expect(video(page)).toBeVisible();
  await page.goBack();
  // Nothing has played yet, so there is nothing to carry on in a small window.
  await expect(video(page)).toHaveCount(0);
  await chooseChannel(page, 'UK: Norvia HD');
  await expect(video(page)).toBeVisible();
  release();
  await expect.poll(() => position(page)).toBeGreaterThan(0);
  // Two choices but one connection: the one that was given up never got as far as the provider.
  expect(seen.opened).toBe(1);
  close();
});

test('a film keeps its place, its language and its texts in the small window and after it', async ({
  page,
  serviceUrl,
}) => {
  await page.route('**/provider/movie/**', (route) =>
    route.fulfill({ status: 302, headers: { location: '/provider/media/languages/master.m3u8' } }),
  );
  const { movies } = await listedTitles(await openPhone(page, serviceUrl));
  await openPage(page, 'MovieDetail', { film: movies[0] });
  await page.getByRole('button', { name: 'Play', exact: true }).tap();
  await expect.poll(() => position(page)).toBeGreaterThan(0.2);
  await press(page, 'Pause'); // the controls stay

  const bar = (await page.getByTestId('seek-bar').boundingBox())!;
  // Notes where the element stands at each seek, in the browser, so that the test can tell a
  // single jump from many.
  const jumps = await video(page).evaluateHandle((element: HTMLVideoElement) => {
    const places: number[] = [];
    element.addEventListener('seeking', () => places.push(element.currentTime));
    return places;
  });
  await page.mouse.move(bar.x + 20, bar.y + 20);
  await page.mouse.down();
  // Drags to 20%, then 90%, then back to the middle. The film must not follow while the button is
  // held down, and must jump once when it is let go.
  for (const share of [0.2, 0.9, 0.5]) await page.mouse.move(bar.x + bar.width * share, bar.y + 20);
  expect(await jumps.jsonValue()).toEqual([]);
  await page.mouse.up();
  await expect.poll(() => jumps.jsonValue()).toEqual([expect.any(Number)]);
  const [place = 0] = await jumps.jsonValue();
  // Far beyond the little that had played before, so this place can only come from the drag.
  expect(place).toBeGreaterThan(20);

  const sheet = page.getByRole('dialog');
  await press(page, 'Audio');
  await sheet.getByText('Türkçe').tap();
  await expect(sheet).toHaveCount(0);
  await press(page, 'Subtitles');
  // Moves the texts by one step, which is read again as +0.1 at the end.
  await sheet.getByRole('button', { name: 'Later' }).tap();
  // Awaited from before the tap, as the event could otherwise pass unheard. The `await` comes
  // later, when the file is handed over.
  const chosen = page.waitForEvent('filechooser');
  await sheet.getByText('Choose local').tap();
  // One text that lasts from 0 to a full hour, so it is due wherever the film stands and in spite
  // of the shift.
  const buffer = Buffer.from('1\n00:00:00,000 --> 01:00:00,000\nThe tide turns\n');
  await (await chosen).setFiles({ name: 'tide.srt', mimeType: 'text/plain', buffer });
  await expect(sheet).toHaveCount(0);
  await expect(page.getByTestId('captions')).toHaveText('The tide turns');

  await page.goBack();
  const window = page.getByTestId('mini-player');
  await expect(window.getByTestId('captions')).toHaveText('The tide turns');
  await window.getByRole('button', { name: 'Play' }).tap();
  await expect.poll(() => position(page)).toBeGreaterThan(place);
  await window.getByRole('button', { name: 'Pause' }).tap();
  await expect(window.getByRole('button', { name: 'Play' })).toBeVisible();
  // Read after the film is paused again. A running film would have moved on by the time the place
  // is compared for equality below.
  const left = await position(page);
  await window.tap({ position: { x: 150, y: 20 } });
  await expect(page.getByTestId('stage').getByTestId('captions')).toHaveText('The tide turns');
  expect(await position(page)).toBe(left);
  await press(page, 'Audio');
  await expect(sheet.getByRole('radio', { checked: true })).toContainText('Türkçe');
  // With the sheet open, Back closes it and leaves the stage where it is, as the next press on it
  // needs.
  await page.goBack();
  await expect(sheet).toHaveCount(0);
  await press(page, 'Subtitles');
  await expect(sheet).toContainText('+0.1');
  await expect(sheet.getByRole('radio', { checked: true })).toContainText('tide.srt');
});

test('Back leads to the film where Play was pressed, however one came there', async ({
  page,
  serviceUrl,
}) => {
  const [first, second] = (await listedTitles(await openPhone(page, serviceUrl))).movies;
  const play = page.getByRole('button', { name: 'Play', exact: true }).last(); // of the page on top
  await openPage(page, 'MovieDetail', { film: first });
  await play.tap();
  await expect(page.getByTestId('stage')).toBeVisible();
  // Goes to the second film from the stage of the first, without Back, so that stage must not turn
  // up again on the way back.
  await page.evaluate((film) => pages.navigate('MovieDetail', { film }), second!);
  await expect(page.getByText(second!.name).last()).toBeVisible();
  await play.tap();
  await expect.poll(() => position(page)).toBeGreaterThan(0.2);
  await page.goBack();
  await expect(page.getByTestId('mini-player')).toBeVisible();
  // Back has led to the second film's page, with its video in the small window and no stage in
  // between.
  await expect(page.getByTestId('stage')).toHaveCount(0);
  await expect(page.getByText(second!.name).last()).toBeVisible();

  // A trailer is heard alone.
  await page.getByRole('button', { name: 'Trailer' }).tap();
  await expect.poll(() => isPaused(page)).toBe(true);
  await page.goBack();
  // Closing the trailer lets the film in the small window go on, without a tap.
  await expect.poll(() => isPaused(page)).toBe(false);

  await page.goBack();
  await expect(page.getByText(first!.name).last()).toBeVisible();
  await expect(page.getByTestId('mini-player')).toBeVisible();
});
