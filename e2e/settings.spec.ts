/*
 * Drives the TV app's settings in a browser, by remote keys and by clicks on visible text, against
 * a running service. A test first puts the page or account into a state, then walks into the
 * settings and checks both what is shown and where the focus stands. Key sequences count steps
 * from a known focus, so the expectation before them is also the wait that makes them land.
 * Failing or slow answers come from routes on the page, while `send` asks the service directly and
 * so plays the part of another device or reads what was really stored.
 */
import { expect, type Page } from '@playwright/test';
import { holdAnswers } from './holdAnswers';
import { addList, film, openHome, replaceLists } from './ownLibrary';
import { sampleAccount } from './sampleAccount';
import { test } from './service';
import { signIn } from './signIn';
import {
  APP,
  confirm,
  enterChannels,
  expectHome,
  focusedIn,
  goTo,
  playFilm,
  press,
  pressTwice,
  video,
} from './tv';
import { expectWholeLetters } from './wholeLetters';

/**
 * Needs a page that is already past loading, because it walks through the menu. The wait for
 * Account matters: the keys count from that row, and pressed earlier they would go to whatever had
 * the focus before. Callers go on counting keys from where this leaves off.
 */
async function openPlaylists(page: Page) {
  await goTo(page, 'Settings');
  await expect(focusedIn(page, 'settings-hub')).toContainText('Account');
  await press(page, 'Down Enter');
  await expect(page.getByText('Add playlist')).toBeVisible();
}

test('a library that can’t be had keeps nobody from the settings, where another list helps', async ({
  page,
  serviceUrl,
  request,
}) => {
  const account = await sampleAccount(serviceUrl, request);
  let badId = '';
  // The id of the account's own list is not known here, so the first one asked for becomes the bad
  // one and `||=` keeps it. If the app first asks for catalogue 42, each snapshot of 42 gets a
  // 502, and the list added later has another id and goes through.
  await page.route('**/catalog/*/snapshot*', (route) => {
    const [, id = ''] = /catalog\/([^/]+)/.exec(route.request().url()) ?? [];
    badId ||= id;
    return id === badId ? route.fulfill({ status: 502, json: {} }) : route.continue();
  });
  await page.goto(APP);
  await expect(page.getByText('Open Settings')).toBeVisible();
  // Opening the settings from the message starts on Playlists, not on Account as from the menu, so
  // `openPlaylists` can't be used here.
  await press(page, 'Right Enter');
  await expect(focusedIn(page, 'settings-hub')).toContainText('Playlists');
  await press(page, 'Right');
  await page.getByText('Add playlist').click();
  await page.getByText('M3U', { exact: true }).click();
  await page
    .getByLabel('M3U URL')
    .fill(`${account.base}/get.php?username=sample&password=${account.password}`);
  await page.getByText('Add playlist').click();
  await expectHome(page);
  // The route outlives the reload, so the first list still fails. Home must come up again from the
  // list that works.
  await page.reload();
  await expectHome(page);
});

test('a list that can’t be had is removed from the settings, also as the last one', async ({
  page,
  serviceUrl,
}) => {
  const send = await openHome(page, serviceUrl);
  const [{ id: sampleId }] = await send('GET', '/playlists');
  // The reverse of naming the bad list: whatever is not the sample fails. It stands before
  // `addList`, since the new list's id is unknown until then and no snapshot of it may get
  // through.
  await page.route('**/catalog/*/snapshot*', (route) =>
    route.request().url().includes(sampleId) ? route.continue() : route.fulfill({ status: 502, json: {} }),
  );
  await addList(send, 'Broken', [film('Never seen')]);
  // Each row has its own Delete, so the search stays inside the row of that name. The question
  // handed to `confirm` carries the name too, which ties the dialog to the right list.
  const remove = async (name: string) => {
    await page.getByTestId(`playlist ${name}`).getByText('Delete').click();
    await confirm(page, `Remove "${name}"?`);
  };
  // Leads from the full-page message back to the playlists. It is needed whenever the active list
  // is the one that can't be had, because the message then takes the place of the settings.
  const leaveMessage = async () => {
    await expect(page.getByText('Open Settings')).toBeVisible();
    await press(page, 'Right Enter');
    await expect(focusedIn(page, 'settings-hub')).toContainText('Playlists');
  };
  await openPlaylists(page);
  await page.getByTestId('playlist Broken').getByText('Make active').click();
  await leaveMessage();
  // Broken is the active list by now, so removing the other one ends at the message again. Only
  // the removal of the last list stays in the settings and shows them empty.
  await remove('Sample TV');
  await leaveMessage();
  await remove('Broken');
  await expect(page.getByText('No playlists yet.')).toBeVisible();
});

test('a list that could not be deleted stays, and so does its library', async ({ page }) => {
  // Other methods on the same address pass, so just the deletion fails. A single `*` doesn't cross
  // a slash, which leaves addresses below a playlist alone as well.
  await page.route('**/playlists/*', (route) =>
    route.request().method() === 'DELETE' ? route.fulfill({ status: 500, json: {} }) : route.continue(),
  );
  await page.goto(APP);
  await expectHome(page);
  await openPlaylists(page);
  // The button is checked before it is pressed: one step too few or too many would press a
  // neighbour, and the test would then fail somewhere less telling.
  await press(page, 'Right Right');
  await expect(page.locator('[data-focused]')).toHaveText('Delete');
  // The second press must not answer the question that the first one opens, as the next line still
  // has to find it.
  await pressTwice(page);
  await confirm(page, 'Its channels and titles will leave your library.');
  await expect(page.getByText('Network error. Check your connection.')).toBeVisible();
  // Home showing its library again is the second half of the promise: the refused deletion must
  // not have emptied it on the page either.
  await press(page, 'Escape Escape');
  await expectHome(page);
});

test('of two lists one shows; when it goes, the other takes its place, and after that nothing', async ({
  page,
  serviceUrl,
  request,
}) => {
  const { base, password } = await sampleAccount(serviceUrl, request);
  const remove = async (name: string) => {
    await page.getByTestId(`playlist ${name}`).getByText('Delete').click();
    await confirm(page, `Remove "${name}"?`);
  };
  await page.goto(APP);
  await expectHome(page);
  await openPlaylists(page);
  await page.getByText('Add playlist').click();
  await page.getByLabel('Name', { exact: true }).fill('Own');
  await page.getByLabel('Server URL').fill(base.replace('localhost', '127.0.0.1')); // else it is the list that is there
  await page.getByLabel('Username').fill('sample');
  await page.getByLabel('Password').fill(password);
  await page.getByText('Add playlist').click();
  // Two things after a successful add: the focus is back on the button that opened the form, and
  // the new row is scrolled fully into view, which is what a ratio of 1 asks for.
  await expect(page.locator('[data-focused]')).toHaveText('Add playlist');
  await expect(page.getByTestId('playlist Own')).toBeInViewport({ ratio: 1 });
  await expect(page.getByTestId('playlist Own')).toContainText('Active'); // nobody has chosen the sample
  // Own was the active list, so its removal switches to the sample and leads home. That is why the
  // settings have to be opened once more for the second removal.
  await remove('Own');
  await expectHome(page);
  await openPlaylists(page);
  await remove('Sample TV');
  await expect(page.getByText('No playlists yet.')).toBeVisible();
  // How many Escapes lead out depends on where the focus stood after the removal. `toPass` repeats
  // the block until it succeeds, so Escape is pressed as often as needed, and the short timeout
  // keeps a step that was not the last from waiting long.
  await expect(async () => {
    await press(page, 'Escape');
    await expect(page.getByTestId('settings-hub')).toBeHidden({ timeout: 500 });
  }).toPass();
  await press(page, 'Escape Down Enter');
  await expect(page.locator('[data-focused]')).toHaveText('Open Settings');
});

test('a form that is given up leaves the focus to the button that opened it', async ({ page }) => {
  await page.goto(APP);
  await expectHome(page);
  await openPlaylists(page);
  const focused = page.locator('[data-focused]');
  await press(page, 'Right Down');
  await expect(focused).toHaveText('Add playlist');
  await press(page, 'Enter');
  await expect(focused).toHaveText('Xtream');
  // Five steps down from the kind of list: Name, Server URL, Username, Password, then the row of
  // buttons, where Right goes on to Cancel. A field added to this form changes the count.
  await press(page, 'Down Down Down Down Down Right');
  await expect(focused).toHaveText('Cancel');
  await press(page, 'Enter');
  await expect(focused).toHaveText('Add playlist');
});

test('a first list that comes late, from a form that was given up, leaves the next form alone', async ({
  page,
  serviceUrl,
  request,
}) => {
  const { base, password } = await sampleAccount(serviceUrl, request);
  const send = await openHome(page, serviceUrl);
  await openPlaylists(page);
  // The lists go through the service and behind the page's back, one after the other. The page is
  // then told to refresh, so that the list added below really is the first.
  for (const { id } of await send('GET', '/playlists')) await send('DELETE', `/playlists/${id}`);
  await page.getByText('Refresh lists', { exact: true }).click();
  await expect(page.getByText('No playlists yet.')).toBeVisible();
  const address = page.getByLabel('M3U URL');
  // Just the POST is held, so the page can still read its lists. The returned function lets the
  // answer go, and it has to be called after the second form is filled.
  const tellAdded = await holdAnswers(page, '**/api/v1/playlists', 'POST');
  await page.getByText('Add playlist').click();
  await page.getByText('M3U', { exact: true }).click();
  await address.fill(`${base}/get.php?username=sample&password=${password}`);
  await page.getByText('Add playlist').click();
  // Cancel gives up the form but not the request, which is already on its way; the list will still
  // be added.
  await page.getByText('Cancel').click();
  await page.getByText('Add playlist').click();
  // M3U is not chosen a second time, so this also needs the reopened form to offer the M3U field
  // by itself.
  await address.fill('http://next');
  tellAdded();
  // The row reaching Ready proves that the late answer has arrived and been handled. Only then
  // does the check of the field say anything: the form is neither closed nor emptied.
  await expect(page.getByTestId('playlist M3U')).toContainText('Ready');
  await expect(address).toHaveValue('http://next');
  // One Escape more than from the bare list, because the form is still open.
  await press(page, 'Escape Escape Escape');
  await expectHome(page);
});

test('home follows its layout, and Back leads out of the settings step by step', async ({ page }) => {
  await page.goto(APP);
  await expectHome(page);
  await goTo(page, 'Settings');
  await expect(focusedIn(page, 'settings-hub')).toContainText('Account');
  await press(page, 'Down Down Down Down Down Enter');
  await expect(page.getByTestId('home-layout').getByText('Trending movies')).toBeVisible();
  // Right enters the layout, Down goes to the second row, and two more steps right reach the
  // button that moves it up. The focus must travel with the row, hence the check for Trending
  // series afterwards.
  await press(page, 'Right Down Right Right Enter');
  await expect(page.getByText('Saved')).toBeVisible();
  await expect(focusedIn(page, 'home-layout')).toContainText('Trending series');
  await press(page, 'Escape');
  await expect(focusedIn(page, 'settings-hub')).toContainText('Home layout');
  await press(page, 'Escape');
  await expect(page.getByTestId('settings-hub')).toBeHidden();
  await expect(page.locator('[data-focused], [aria-selected="true"]').first()).toBeVisible();
  // The pattern is anchored at both ends and fits just these two headings, so the first match in
  // page order tells which shelf now leads.
  const shelves = page.getByText(/^Trending (movies|series)$/);
  await expect(shelves.first()).toHaveText('Trending series');
});

test('quick pins on a slow service are all kept', async ({ page, serviceUrl, control }) => {
  await signIn(page, serviceUrl, control);
  // Saving takes at least 400 ms while reading stays quick, so the three pins below are set while
  // earlier saves are still under way. Answers that overwrote later choices, or saves built on old
  // state, would lose a pin.
  await page.route('**/preferences', async (route) => {
    if (route.request().method() === 'PUT') await page.waitForTimeout(400);
    await route.continue();
  });
  const openGroups = async () => {
    await expectHome(page);
    await goTo(page, 'Settings');
    await expect(focusedIn(page, 'settings-hub')).toContainText('Account');
    await press(page, 'Down Down Enter');
    await expect(page.getByTestId('group-settings')).toBeVisible();
  };
  await openGroups();
  await press(page, 'Right Down');
  await expect(focusedIn(page, 'group-settings')).toBeVisible();
  await press(page, 'Enter Down Enter Down Enter');
  const pins = page.getByTestId('group-settings').getByText('Pinned');
  await expect(pins).toHaveCount(3);
  // Waiting for Saved keeps the reload from cutting off a save. After it, the count comes from
  // what the service stored and no longer from what the page remembered.
  await expect(page.getByText('Saved')).toBeVisible();
  await page.reload();
  await openGroups();
  await expect(pins).toHaveCount(3);
});

test('to show more needs the PIN, and Back leads to the row that one came from', async ({
  page,
  serviceUrl,
  control,
}) => {
  const send = await signIn(page, serviceUrl, control);
  const preferences = await send('GET', '/preferences');
  // The preferences just read are spread into the request, so only the adult mode and the PIN
  // change. The page doesn't take part in this, and the reload makes it start from the new state.
  await send('PUT', '/preferences', { ...preferences, adultMode: 'hidden', newPin: '4711' });
  await page.reload();
  await expectHome(page);
  await goTo(page, 'Settings');
  const hub = focusedIn(page, 'settings-hub');
  await expect(hub).toContainText('Account');
  // The focus passes nine rows without an Enter, so none of them is opened. Escape from the pane
  // must then return to About, the row one came from, and not to the row the pane belongs to.
  await press(page, 'Down Down Down Down Down Down Down Down Down');
  await expect(hub).toContainText('About');
  await press(page, 'Right');
  await expect(page.locator('[data-focused]')).toHaveText('Sign out'); // the pane of what was chosen
  await press(page, 'Escape');
  await expect(hub).toContainText('About');
  await press(page, 'Up Enter');
  await page.getByText('Show', { exact: true }).click();
  const pin = page.getByLabel('Current PIN');
  await pin.fill('1234');
  await page.getByText('Verify').click();
  await expect(page.getByText('Current PIN is incorrect.')).toBeVisible();
  // Asks the service and not the page, since a screen could look right while the mode had already
  // been changed.
  expect((await send('GET', '/preferences')).adultMode).toBe('hidden');
  await pin.fill('4711');
  const answer = await holdAnswers(page, '**/verify-pin');
  // Both waits are set up before the step that triggers them, or a quick request or response could
  // be missed. The order is: request sent, form given up, answer released, answer received. Only
  // so does the right PIN arrive when nobody wants it any more.
  const asked = page.waitForRequest('**/verify-pin');
  await page.getByText('Verify').click();
  await asked;
  await page.getByText('Cancel').click();
  const answered = page.waitForResponse('**/verify-pin');
  answer();
  await answered;
  // Without this the last attempt would still run through the held route.
  await page.unroute('**/verify-pin');
  await page.getByText('Show', { exact: true }).click();
  await expect(pin).toHaveValue('');
  expect((await send('GET', '/preferences')).adultMode).toBe('hidden'); // the right PIN, but given up
  await pin.fill('4711');
  await page.getByText('Verify').click();
  await expect(pin).toBeHidden();
  await expect(page.locator('[data-focused]')).toHaveText('Show');
  expect((await send('GET', '/preferences')).adultMode).toBe('open');
});

test('to show more without a PIN sets the first one, and the next asks for it', async ({
  page,
  serviceUrl,
  control,
}) => {
  const send = await signIn(page, serviceUrl, control);
  await expectHome(page);
  await goTo(page, 'Settings');
  await page.getByTestId('settings-hub').getByText('Preferences', { exact: true }).click();
  await page.getByText('Show', { exact: true }).click();
  await expect(page.getByLabel('Current PIN')).toBeHidden();
  await page.getByLabel('New PIN (4 digits)').fill('4711');
  await page.getByLabel('Repeat new PIN').fill('4711');
  // Setting the first PIN also completes the Show that led here, which is why the mode is open
  // right after, with no second click.
  await page.getByText('Change PIN', { exact: true }).click();
  await expect(page.getByText('Saved')).toBeVisible();
  expect((await send('GET', '/preferences')).adultMode).toBe('open');
  await page.getByText('Change PIN', { exact: true }).click();
  await expect(page.getByLabel('Current PIN')).toBeVisible();
});

test('in Arabic, buttons and the menu keep the dots below their letters', async ({
  page,
  serviceUrl,
  control,
}) => {
  await signIn(page, serviceUrl, control);
  await expectHome(page);
  await goTo(page, 'Settings');
  // Found by test id because the visible labels change with the language. From the next choice on,
  // texts are looked up in Arabic.
  const hub = page.getByTestId('settings-hub');
  await hub.getByText('App language').click();
  await page.getByText('العربية').click();
  await hub.getByText('الصوت والترجمة').click();
  // This word and the one checked in the menu both end in a yeh, whose two dots hang below the
  // line. They are the first thing lost when a box is too low for its text.
  await expectWholeLetters(page.getByText('تلقائي', { exact: true }));
  await press(page, 'Escape');
  await expect(hub).toBeHidden();
  await press(page, 'Escape');
  await expect(page.locator('[data-focused]')).toHaveText('الرئيسية');
  await expectWholeLetters(page.getByText('قوائمي', { exact: true }));
});

// Both modes must stop what is playing, but they differ in what stays in the list: hidden takes
// the group away, so 0 are found, while pin keeps its name to be unlocked, so 1 is found.
for (const { does, adultMode, groups } of [
  { does: 'hides', adultMode: 'hidden', groups: 0 },
  { does: 'locks', adultMode: 'pin', groups: 1 },
])
  test(`what another device adds or ${does} reaches a television that is on, also while it plays`, async ({
    page,
    serviceUrl,
    control,
  }) => {
    const send = await signIn(page, serviceUrl, control);
    const preferences = await send('GET', '/preferences');
    await send('PUT', '/preferences', { ...preferences, adultMode: 'open' });
    await expectHome(page);
    await openPlaylists(page);
    const { id } = (await send('GET', '/playlists'))[0];
    // The second list is the same account under an M3U address, built from the access data of the
    // first, so it holds real channels. No reload follows: the open page has to notice it by
    // itself.
    const { base, username, password } = await send('GET', `/playlists/${id}/stream-access`);
    const url = `${base}/get.php?username=${username}&password=${password}`;
    await send('POST', '/playlists', { name: 'From the phone', type: 'm3u', url });
    await expect(page.getByText('From the phone')).toBeVisible();

    await press(page, 'Escape Escape');
    await goTo(page, 'Live TV');
    const adults = page.getByTestId('groups').getByText('Adults');
    await press(page, 'Up');
    await expect(adults).toBeVisible();
    await adults.click();
    await expect(page.getByTestId('channels-title')).toContainText('Adults');
    await enterChannels(page);
    await press(page, 'Enter');
    await expect(video(page)).toBeVisible();
    // `preferences` was read before the mode was opened and is sent whole, with just the mode of
    // this case replaced. A count of 0 asks that the video element is gone, not merely paused or
    // covered.
    await send('PUT', '/preferences', { ...preferences, adultMode });
    await expect(video(page)).toHaveCount(0);
    await expect(adults).toHaveCount(groups);
  });

test('a film that another device locks ends, and its page asks for the PIN', async ({
  page,
  serviceUrl,
  control,
}) => {
  const send = await signIn(page, serviceUrl, control);
  // The group title is what puts the film among the adult ones, so the later change of mode
  // applies to it.
  await replaceLists(send, [film('Night', 'group-title="XXX"')]);
  const preferences = await send('GET', '/preferences');
  await send('PUT', '/preferences', { ...preferences, adultMode: 'open' });
  await page.reload();
  await expectHome(page);
  await goTo(page, 'Movies');
  await expect(focusedIn(page, 'categories')).toBeVisible();
  await press(page, 'Right');
  await expect(focusedIn(page, 'titles')).toHaveText('Night');
  await playFilm(page);
  await expect(video(page)).toBeVisible();
  await send('PUT', '/preferences', { ...preferences, adultMode: 'pin' });
  await expect(video(page)).toHaveCount(0);
  // The viewer lands on the film's page and not on an error, and the PIN is asked for only when
  // Play is pressed again.
  await expect(page.locator('[data-focused]')).toHaveText('Play');
  await press(page, 'Enter');
  await expect(page.getByText('Enter PIN')).toBeVisible();
});

test('settings that can’t be had say so, and come with the button', async ({ page, serviceUrl, control }) => {
  let isBroken = true;
  // The flag is read at each request, so turning it off later lets Retry through without touching
  // the route. The sign-in itself doesn't use these two addresses and succeeds.
  await page.route(/\/(preferences|auth\/devices)$/, (route) =>
    isBroken ? route.fulfill({ status: 500, json: {} }) : route.continue(),
  );
  await signIn(page, serviceUrl, control);
  await expectHome(page);
  await goTo(page, 'Settings');
  const problem = page.getByText('Network error. Check your connection.');
  await expect(problem).toBeVisible();
  // A failed request must not pass for an empty answer, which would claim that there are no
  // devices.
  await expect(page.getByText('No linked devices')).toBeHidden();
  await page.getByText('Audio & subtitles').click();
  await expect(problem).toBeVisible();
  isBroken = false;
  await page.getByText('Retry').click();
  await expect(page.getByText('Preferred audio')).toBeVisible();
});
