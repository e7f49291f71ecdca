/*
 * Tests live TV, from the groups through the channels into the player. `openLive` goes to the
 * groups of the service's sample list; `openOwnList` adds a list whose one stream is served by a
 * function of the test, which can count connections, break them off or limit what they send. The
 * function that `openOwnList` gives back is called at the end of each test that uses it. Elsewhere
 * routes hold back, refuse or count what the page asks for.
 */
import { readFileSync } from 'node:fs';
import type { RequestListener, ServerResponse } from 'node:http';
import { expect, type Page, type Request, type Route } from '@playwright/test';
import { addOwnList, sendFilm } from './ownList';
import { test } from './service';
import {
  APP,
  enterChannels,
  expectHome,
  expectMoving,
  focusedIn,
  goToShelf,
  guideIsTakenIn,
  leavePlayer,
  press,
  pressInSheet,
  pressTo,
  video,
} from './tv';

async function openLive(page: Page) {
  await page.goto(APP);
  await expectHome(page);
  await press(page, 'Escape Down Enter');
  await expect(focusedIn(page, 'groups')).toBeVisible();
}

test('from home to a channel, through its neighbours, and back to where it was started', async ({ page }) => {
  await openLive(page);
  await expect(page.getByText('UK | General · 20 channels')).toBeVisible(); // there is no history yet
  await press(page, 'Right Down');
  const started = (await focusedIn(page, 'channels').innerText()).split('\n');
  // The fifth channel, read from the list while it is in sight. Its number is typed in the player
  // later, and its name tells whether the right one came.
  const [number, last] = (
    await page.getByTestId('channels').locator('[aria-selected]').nth(4).innerText()
  ).split('\n');
  await press(page, 'Enter');
  const info = page.getByTestId('channel-info');
  await expect(info).toContainText(started[1]!);
  await expectMoving(page);
  await press(page, 'Down');
  await expect(info).not.toContainText(started[1]!);
  await expectMoving(page);
  await press(page, '250 Up');
  await expect(info).toContainText(started[1]!);
  // Waiting starts before the number is typed. The colon and the quote around the number keep it
  // exact: for 5, `:5"` is found neither in `:15"` nor in `:51"`.
  const isInHistory = page.waitForResponse(
    (answer) => answer.url().endsWith('/progress') && !!answer.request().postData()?.includes(`:${number}"`),
  );
  await page.keyboard.type(number!);
  await expect(info).toContainText(last!);
  // The service must have the channel in its history before the player is left, since the home
  // screen is to show it.
  await isInHistory;
  await leavePlayer(page);
  // The list returns to the channel that was opened from it, not to the last one that played.
  await expect(focusedIn(page, 'channels')).toContainText(started[1]!);
  await press(page, 'Escape Escape Up Enter');
  await expect(page.getByTestId('live_recent')).toContainText(last!);
  await goToShelf(page, 'live_recent');
  await expect(focusedIn(page, 'live_recent')).toContainText(last!);
  await press(page, 'Enter');
  await expect(info).toContainText(last!);
});

// The first case fails at once, the second leaves the request open for good. The app must neither
// stop at the error nor wait for the answer.
for (const { name, answer } of [
  { name: 'without an answer', answer: (route: Route) => route.abort() },
  { name: 'while no answer comes', answer: () => {} },
])
  test(`${name} about favorites and history, the channels play all the same`, async ({ page }) => {
    await page.route(/\/(follows|continue-watching)$/, answer);
    await openLive(page);
    await press(page, 'Right Enter');
    await expectMoving(page);
  });

test('running through the groups opens only the last one', async ({ page }) => {
  await openLive(page);
  // The first group has to be open already, or its title would be among the changes watched below.
  await expect(page.getByText('UK | General · 20 channels')).toBeVisible();
  // From inside the page, where 40 ms are 40 ms on a busy machine, too.
  const titles = await page.evaluate(async () => {
    const title = document.querySelector('[data-testid="channels-title"]')!;
    const seen = new Set<string | null>();
    // Notes each title that appears, even for a moment; looking at the end would miss the groups
    // opened on the way.
    const watch = new MutationObserver(() => seen.add(title.textContent));
    watch.observe(title, { characterData: true, childList: true, subtree: true });
    const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));
    for (let i = 0; i < 5; i++) {
      for (const type of ['keydown', 'keyup'])
        window.dispatchEvent(new KeyboardEvent(type, { key: 'ArrowDown' }));
      await wait(40);
    }
    // First until a title changes at all, then 400 ms more for any that come late. A group opened
    // on the way would make a second entry.
    while (seen.size === 0) await wait(40);
    await wait(400);
    return [...seen];
  });
  expect(titles).toHaveLength(1);
});

test('the logos of channels that were run past don’t hold up those in sight', async ({ page }) => {
  await openLive(page);
  await press(page, 'Up Up Up');
  await expect(page.getByText(/All channels\s+·/)).toBeVisible();
  // The images that are still under way. A request the page gives up counts as failed, so it
  // leaves the set as a finished one does.
  const awaited = new Set<Request>();
  page.on('request', (request) => request.resourceType() === 'image' && awaited.add(request));
  page.on('requestfinished', (request) => awaited.delete(request));
  page.on('requestfailed', (request) => awaited.delete(request));
  await page.route('**/art/**', () => {}); // none of them comes
  await press(page, 'Right');
  for (let i = 0; i < 80; i++) await page.keyboard.down('ArrowDown');
  await page.keyboard.up('ArrowDown');
  // Something has to be asked for first. Without this line the next one would hold before any logo
  // was requested.
  await expect.poll(() => awaited.size).toBeGreaterThan(0);
  // Some eighty rows were run past. Staying under 30 means that the requests of those out of sight
  // were given up.
  await expect.poll(() => awaited.size).toBeLessThan(30);
});

test('channels that the wheel brings into sight show what is on', async ({ page }) => {
  const isTakenIn = guideIsTakenIn(page);
  await openLive(page);
  // The programmes must have been taken in before the scrolling, so that a row without one is the
  // list's doing and not the guide's.
  await isTakenIn;
  await press(page, 'Up Up Up');
  await expect(page.getByText(/All channels\s+·/)).toBeVisible();
  const channels = page.getByTestId('channels');
  // The wheel acts where the mouse is, so it has to be over the list. The focus stays behind, and
  // the rows in sight are far from it.
  await channels.hover();
  await page.mouse.wheel(0, 4800);
  const row = channels.locator('[aria-selected]', { hasText: /^105/ });
  await expect.poll(() => row.innerText()).toMatch(/\n.+\n\S/); // its number, its name, the programme
});

test('favorites change under the open sheet, and it still plays the channel that it names', async ({
  page,
}) => {
  // Holds the key until the sheet shows, however long that takes, and only then lets go.
  const holdOk = async () => {
    await page.keyboard.down('Enter');
    await expect(page.getByText('Watch', { exact: true })).toBeVisible();
    await page.keyboard.up('Enter');
  };
  await openLive(page);
  await enterChannels(page);
  // Escape closes the sheet and Down goes on, so the second round takes the neighbour.
  for (const _ of ['first', 'second']) {
    await holdOk();
    await press(page, 'Down');
    await pressInSheet(page, 'Add to Favorites');
    await press(page, 'Escape Down');
  }
  await press(page, 'Escape Up Up');
  await expect(page.getByText('Favorites · 2 channels')).toBeVisible();
  await press(page, 'Right');
  const [, name] = (await focusedIn(page, 'channels').innerText()).split('\n');
  await holdOk();
  await press(page, 'Down');
  await pressInSheet(page, 'Remove from favorites');
  // The count falls from two to one while the sheet is still open, so the list beneath it has
  // already lost the channel.
  await expect(page.getByText('Favorites · 1 channel')).toBeVisible();
  // Up returns to Watch. It must play the channel the sheet was opened for, not the one that has
  // taken its row.
  await press(page, 'Up Enter');
  await expect(page.getByTestId('channel-info')).toContainText(name!);
});

test('a locked group asks for the PIN, and only the right one opens it', async ({ page, serviceUrl }) => {
  // Set up before the page loads, because the first request with an authorization belongs to the
  // start. It is read much later, for requests in the user's name.
  const signedIn = page.waitForRequest((request) => !!request.headers().authorization);
  await openLive(page);
  await pressTo(page, 'Down', focusedIn(page, 'groups').filter({ hasText: 'Adults' }));
  await page.waitForTimeout(500); // longer than it takes to open a group
  await expect(page.getByTestId('channels-title')).not.toContainText('Adults');
  await press(page, 'Enter');
  await expect(page.locator('[data-focused]')).toHaveText('5');
  await page.keyboard.type('12'); // the remote's digits count as well as the pad's
  // Two digits are typed, and Enter twice adds the focused 5 twice: 1, 2, 5, 5. The fourth digit
  // completes the PIN, which is checked without another key.
  await press(page, 'Enter Enter');
  await expect(page.getByText('No PIN has been set yet.')).toBeVisible();
  const { authorization = '' } = (await signedIn).headers();
  const preferences = `${serviceUrl}/api/v1/preferences`;
  const headers = { authorization };
  const now = await (await page.request.get(preferences, { headers })).json();
  // The present preferences are sent back whole, with the PIN added. The pad stays open meanwhile,
  // so the next attempt is told that the PIN is wrong and no longer that none is set.
  const set = await page.request.put(preferences, { headers, data: { ...now, newPin: '4711' } });
  expect(set.ok()).toBe(true);
  await page.keyboard.type('1234');
  await expect(page.getByText('Incorrect PIN. Try again.')).toBeVisible();
  // Leaving the pad returns to the same group, which still asks again.
  await press(page, 'Escape');
  await expect(focusedIn(page, 'groups')).toContainText('Adults');
  await press(page, 'Enter');
  await expect(page.locator('[data-focused]')).toHaveText('5');
  await page.keyboard.type('4711');
  await expect(page.getByTestId('channels-title')).toContainText('Adults');
});

test('a dead stream says so, and the next channel plays', async ({ page }) => {
  await openLive(page);
  let asked = 0;
  // Just stream 1 is dead, under both of its endings; the next channel's stream isn't touched.
  await page.route('**/provider/live/**/1.{ts,m3u8}', (route) => {
    asked += 1;
    return route.fulfill({ status: 404 });
  });
  await enterChannels(page);
  await press(page, 'Enter');
  await expect(page.getByText('Playback failed. Please try again.')).toBeVisible();
  expect(asked).toBe(3); // twice, and once at its other address
  await press(page, 'Enter');
  await expect(focusedIn(page, 'panel-channels')).toBeVisible();
  await expect(page.getByText('Playback failed. Please try again.')).toBeHidden(); // it would lie under the rows
  // Escape closes the rows over the picture. Down then changes the channel instead of moving in
  // them.
  await press(page, 'Escape Down');
  await expectMoving(page);
  await expect(page.getByText('Playback failed. Please try again.')).toBeHidden();
});

/** Adds a list of the user's own, whose only channel has the given stream, and opens the live screen on it. */
async function openOwnList(page: Page, serviceUrl: string, stream: RequestListener) {
  // A test further down looks for "/secret/" in the page, so the path and that check belong
  // together.
  const entry = { name: 'My channel', group: 'Mine', path: '/secret/stream' };
  const close = await addOwnList(page, serviceUrl, entry, stream);
  await press(page, 'Escape Down Enter');
  await expect(page.getByText('Mine').first()).toBeVisible(); // in place of the sample's
  // The groups may still be changing, so Down is pressed until the new group has the focus. The
  // short timeout ends a vain wait soon, and a press too many does no harm at the last group.
  await expect(async () => {
    await press(page, 'Down'); // its group is the last one
    await expect(focusedIn(page, 'groups')).toContainText('Mine', { timeout: 1000 });
  }).toPass();
  await expect(page.getByText('My channel')).toBeVisible();
  return close;
}

test('from one list to another above the groups', async ({ page, serviceUrl }) => {
  const close = await openOwnList(page, serviceUrl, sendFilm);
  await press(page, 'Up Up Up Up Enter');
  await expect(page.getByText('Switch list')).toBeVisible();
  await press(page, 'Down Enter');
  await expect(page.getByText('Sample TV')).toBeVisible();
  // Of the other list nothing may be left, neither its group nor its title.
  await expect(page.getByText('Mine')).toHaveCount(0);
  close();
});

test('a list of the user’s own plays and seeks, though its streams allow no other site', async ({
  page,
  serviceUrl,
}) => {
  const close = await openOwnList(page, serviceUrl, sendFilm);
  await enterChannels(page);
  await press(page, 'Up Down Enter'); // at its edges the list keeps the focus
  await expectMoving(page);
  // Right after the assignment the element reports 300 by itself. Only a later time, here beyond
  // 300.2, shows that it plays on from there.
  await video(page).evaluate((element: HTMLVideoElement) => {
    element.currentTime = 300;
  });
  await expect
    .poll(() => video(page).evaluate((element: HTMLVideoElement) => element.currentTime))
    .toBeGreaterThan(300.2);
  // The stream's own address must not stand in the page, even while it plays.
  expect(await page.content()).not.toContain('/secret/');
  close();
});

// With 3000 ms the picture is already moving when the stream breaks; with 0 it breaks right after
// the clip has been written.
for (const { when, afterMs } of [
  { when: 'while it plays', afterMs: 3000 },
  { when: 'before its first picture', afterMs: 0 },
])
  test(`a channel that breaks off ${when} comes back by itself, over one connection at a time`, async ({
    page,
    serviceUrl,
  }) => {
    const clip = readFileSync('service/sample/media/live/1/clip.mpegts');
    const open = new Set<ServerResponse>();
    let connections = 0;
    let mostOpen = 0;
    const close = await openOwnList(page, serviceUrl, (_request, response) => {
      connections += 1;
      open.add(response);
      // The highest number of connections open at once. It has to be noted at each new one, since
      // a short overlap would be over by the time the test looks.
      mostOpen = Math.max(mostOpen, open.size);
      response.on('close', () => open.delete(response));
      response.writeHead(200, { 'Content-Type': 'video/mp2t' });
      // The response isn't ended, so the connection stays open after the clip, as with a live
      // channel.
      response.write(clip);
      // Only the first connection is cut. The second stays, so a further one would mean the player
      // gave up a working stream.
      if (connections === 1) setTimeout(() => response.destroy(), afterMs);
    });
    await enterChannels(page);
    await press(page, 'Enter');
    await expectMoving(page);
    // No key is pressed before this: the player connects again of its own accord.
    await expect.poll(() => connections).toBe(2);
    await expectMoving(page);
    await expect(page.getByText('Playback failed. Please try again.')).toBeHidden();
    await leavePlayer(page);
    // Leaving the player has to close the stream as well, or a connection would stay in use behind
    // the list.
    await expect.poll(() => open.size).toBe(0);
    expect(mostOpen).toBe(1);
    close();
  });

test('of two windows the one that was chosen last plays, and the other one says so', async ({
  page,
  context,
  serviceUrl,
}) => {
  const clip = readFileSync('service/sample/media/live/1/clip.mpegts');
  let connections = 0;
  const close = await openOwnList(page, serviceUrl, (_request, response) => {
    connections += 1;
    response.writeHead(200, { 'Content-Type': 'video/mp2t' });
    // The first window says so once it has played what it has; the other one goes on.
    for (let i = 0; i < (connections === 1 ? 1 : 8); i++) response.write(clip);
  });
  await enterChannels(page);
  await press(page, 'Enter');
  await expectMoving(page);
  // A page of the same context shares its storage, so the second window belongs to the same user
  // and finds the same list.
  const other = await context.newPage();
  await other.goto(APP);
  await expectHome(other);
  await press(other, 'Escape Down Enter');
  await expect(other.getByTestId('channels').getByText('My channel')).toBeVisible();
  await enterChannels(other);
  await press(other, 'Enter');
  // Nothing was done in the first window; the message comes from the start in the other one.
  await expect(page.getByText('Playback has moved to another window or device.')).toBeVisible();
  await expectMoving(other);
  // One for each window. If the first one connected again, it would take the playback back, and
  // the two would go on taking it from each other.
  expect(connections).toBe(2);
  close();
});
