/*
 * Checks on the TV layout that home resumes what was watched from the very list it was watched in.
 * The first test starts two small providers that offer the same series and record which files are
 * fetched; the second adds a list of its own beside the open one. Lists are synced through the
 * service first and the page is reloaded afterwards, since home has to load them before its
 * shelves can be walked by key presses.
 */
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { expect, type Page } from '@playwright/test';
import type { PlaylistDto } from '@/api/contracts/playlists';
import { channel, openHome, replaceLists } from './ownLibrary';
import { addOwnList, sendFilm } from './ownList';
import { test } from './service';
import { expectHome, expectMoving, focusedIn, goToShelf, leavePlayer, press, video } from './tv';

const account = { auth: 1, exp_date: null };
const news = { stream_id: 1, name: 'News', category_id: 1 };

/** Has the same series as others, under numbers of its own, and tells which streams were asked for. */
async function startProvider(copies: Record<string, string>) {
  const played: string[] = [];
  const provider = createServer((request, response) => {
    // `request.url` holds only path and query; the host is there just to make it parse.
    const { pathname, searchParams } = new URL(request.url!, 'http://provider');
    if (pathname.startsWith('/series/')) {
      played.push(pathname.split('/').at(-1)!);
      return sendFilm(request, response);
    }
    const id = searchParams.get('series_id');
    // The ids carry the series number, so series 6 has the episodes 601 and 602, and a fetched
    // file tells which copy it belongs to.
    const episodes = [1, 2].map((number) => ({ id: `${id}0${number}`, episode_num: number, season: 1 }));
    const answers: Record<string, unknown> = {
      get_live_streams: [news],
      get_series: Object.entries(copies).map(([series_id, name]) => ({ series_id, name, tmdb: 4242 })),
      get_series_info: { episodes: { 1: episodes } },
    };
    const action = searchParams.get('action');
    // A request without an action is the login and gets the account; an action not listed above
    // gets an empty list.
    response.end(JSON.stringify(action ? (answers[action] ?? []) : { user_info: account, server_info: {} }));
  });
  await new Promise<void>((resolve) => provider.listen(0, 'localhost', resolve));
  const close = () => {
    provider.close();
    provider.closeAllConnections();
  };
  return { url: `http://localhost:${(provider.address() as AddressInfo).port}`, played, close };
}

const seek = (page: Page, sec: number) =>
  video(page).evaluate((element: HTMLVideoElement, to) => {
    // A negative number counts from the end: -5 in a film of 600 seconds goes to 595.
    element.currentTime = to < 0 ? element.duration + to : to;
  }, sec);

test('a series that two providers have goes on in the copy that was watched, and after an episode with the next', async ({
  page,
  serviceUrl,
}) => {
  const [first, second] = [
    await startProvider({ 5: 'Harbour HD', 6: 'Harbour 4K' }),
    await startProvider({ 9: 'Harbour FR' }),
  ];
  const send = await openHome(page, serviceUrl);
  const [sample] = (await send('GET', '/playlists')) as PlaylistDto[];
  // With the sample list gone, the shelves hold only what the two providers have.
  await send('DELETE', `/playlists/${sample!.id}`);
  for (const { url } of [first, second]) {
    const account = { name: 'Mine', type: 'xtream', url, username: 'me', password: 'word' };
    const { id } = await send('POST', '/playlists', account);
    await send('GET', `/catalog/${id}/sync`); // answered once it has been taken in
  }
  // Waiting begins before the reload, so that a quick answer isn't missed.
  const taken = page.waitForResponse(/\/snapshot/);
  await page.reload();
  await taken;
  await expectHome(page);

  // The list added last stands first, so one step to the right leads to a copy of the first
  // provider.
  await expect(focusedIn(page, 'recently_added')).toContainText('Harbour FR');
  await press(page, 'Right');
  await expect(focusedIn(page, 'recently_added')).toContainText('Harbour 4K');
  await press(page, 'Enter');
  const focused = page.locator('[data-focused]');
  await expect(focused).toHaveText('Play · S1 · E1');
  await press(page, 'Enter');
  await expectMoving(page);
  await seek(page, 300);
  await expectMoving(page);
  await leavePlayer(page);
  await expect(focused).toHaveText('Resume · S1 · E1');
  await press(page, 'Escape');

  const begun = page.getByTestId('continue_watching').locator('[aria-selected]');
  // One card only, although three copies of the series exist.
  await expect(begun).toHaveCount(1);
  await expect(begun).toContainText('S1 · E1');
  await goToShelf(page, 'continue_watching');
  // Forgets what was fetched so far, so that the check below sees only what the card on home
  // starts.
  first.played.length = 0;
  await press(page, 'Enter');
  await expect
    .poll(() => video(page).evaluate((element: HTMLVideoElement) => element.currentTime))
    .toBeGreaterThan(291);
  // 601 is the first episode of 'Harbour 4K', the copy chosen before. A set, because a player may
  // fetch one file in several requests. The second provider's record was never emptied, so nothing
  // was fetched from it in the whole test.
  expect([new Set(first.played), second.played]).toEqual([new Set(['601.mp4']), []]);

  // Five seconds before the end, so that the episode runs out by itself and the next one follows.
  await seek(page, -5);
  await expect(page.getByText('S1 · E2').first()).toBeVisible();
  await leavePlayer(page);
  await expect(begun).toContainText('S1 · E2');
  // The next episode takes the place of the finished one and doesn't add a second card.
  await expect(begun).toHaveCount(1);
  first.close();
  second.close();
});

test('a channel of another list than the open one plays from home', async ({ page, serviceUrl }) => {
  const send = await openHome(page, serviceUrl);
  await replaceLists(send, [channel('One')]);
  const entry = { name: 'My channel', group: 'Mine', path: '/stream' };
  const close = await addOwnList(page, serviceUrl, entry, sendFilm);
  const { id } = (await send('GET', '/playlists')).find(({ name }: PlaylistDto) => name === 'My list');
  const { extId } = (await send('GET', `/catalog/${id}/sync`)).channels[0];
  const updatedAt = new Date().toISOString();
  // A live channel has no place to return to, so position and duration are 0; the reference names
  // the list as well as the channel.
  const watched = { kind: 'live', canonicalRef: `channel:${id}:${extId}`, positionSec: 0, durationSec: 0 };
  // Written straight to the service, so the channel is among the recent ones without having been
  // played, and the list 'One' belongs to needn't be left.
  await send('POST', '/progress', { items: [{ ...watched, updatedAt }] });
  await page.reload();
  await goToShelf(page, 'live_recent');
  await press(page, 'Enter');
  await expectMoving(page);
  await expect(page.getByTestId('channel-info')).toContainText('My channel');
  close();
});
