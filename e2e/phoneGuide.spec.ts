/*
 * Plays channels, episodes and past programmes on a phone and checks what stands around the
 * picture: neighbouring channels, the guide, reminders, seasons and the panels over a full
 * picture. The tests open the phone app through shared helpers, set up follows or preferences over
 * the service, and only then open the page that has to show them. Where the sample guide can't
 * give a certain case, the guide request is answered by the test instead. Playback counts as
 * working once the video's own time moves on.
 */
import { expect, type Page } from '@playwright/test';
import type { ChannelDto } from '@/api/contracts/catalog';
import type { EpgEntryDto } from '@/api/contracts/guide';
import type { ReminderDto } from '@/api/contracts/userData';
import type { Send } from './ownLibrary';
import { listedTitles, openPage, openPhone } from './phonePages';
import { test } from './service';

test.use({ viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true });

/**
 * Waits until the tab bar is covered, because rows() matches list items anywhere and would
 * otherwise still find those of the channel list.
 */
const openChannel = async (page: Page, name: string) => {
  await page.getByRole('tab', { name: 'Live TV' }).tap();
  await rows(page).filter({ hasText: name }).getByRole('button').first().tap();
  await expect(page.getByRole('tab', { name: 'Live TV' })).toBeHidden(); // with its own rows
};
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name });
const rows = (page: Page) => page.getByRole('listitem');
const heading = (page: Page, name: string | RegExp) => page.getByRole('heading', { name });
/**
 * The button bears the name of the day that is shown, so the caller has to pass the current day
 * first and the wanted one second.
 */
const chooseDay = async (page: Page, shown: string, other: string) => {
  await button(page, shown).tap();
  await page.getByRole('radio', { name: other }).tap();
};
const replay = (page: Page) => button(page, 'Play from archive');
/**
 * Also fails when there are two videos, since evaluate accepts a single match only.
 */
const position = (page: Page) =>
  page.locator('video').evaluate((element: HTMLVideoElement) => element.currentTime);

test('below a channel stand the others, and its own programmes to be reminded of or seen again', async ({
  page,
  serviceUrl,
}) => {
  const send = await openPhone(page, serviceUrl);
  await openChannel(page, 'UK: Norvia HD');
  // The channel that plays has to be scrolled into sight among its neighbours.
  await expect(rows(page).filter({ hasText: 'UK: Norvia HD' })).toBeInViewport();
  await button(page, /^UK \| General/).tap();
  await page.getByRole('radio', { name: /^DE \| General/ }).tap();
  await rows(page).filter({ hasText: 'DE: Kanal Birke HD' }).getByRole('button').tap();
  await expect(heading(page, 'DE: Kanal Birke HD')).toBeVisible();
  await expect(button(page, /^DE \| General/)).toBeVisible();

  await page.getByRole('tab', { name: 'Guide' }).tap();
  // The guide must open at what is on now, not at the start of the day.
  await expect(rows(page).filter({ hasText: 'LIVE' })).toBeInViewport();
  // Tomorrow's programmes are still to come, so even the first of them can have a reminder.
  await chooseDay(page, 'Today', 'Tomorrow');
  const first = rows(page).first();
  await first.getByRole('button', { name: 'Set reminder' }).tap();
  await expect(first.getByRole('button', { name: 'Remove reminder' })).toBeVisible();
  const reminders = async () => ((await send('GET', '/reminders')) as { items: ReminderDto[] }).items;
  // The button alone doesn't prove that the service has stored the reminder, so the service is
  // asked until it has.
  await expect.poll(async () => (await reminders()).length).toBe(1);
  const [{ fireAt, epgRef }] = (await reminders()) as [ReminderDto];
  // The start is itself full of colons, so everything after the second one is joined again:
  // "a:b:2030-05-01T12:30:00Z" splits into five parts, of which the last three give
  // "2030-05-01T12:30:00Z".
  const start = epgRef!.split(':').slice(2).join(':');
  // The reminder is due 300,000 ms, that is five minutes, before the start.
  expect(Date.parse(start) - Date.parse(fireAt)).toBe(300_000);

  await chooseDay(page, 'Tomorrow', 'Yesterday');
  await replay(page).nth(1).tap(); // the first may have begun the day before
  await expect(page.getByText(/^Yesterday · /)).toBeVisible();
  await expect.poll(() => position(page)).toBeGreaterThan(0.3);
  // The replay has to take the place of the live picture, not run beside it.
  await expect(page.locator('video')).toHaveCount(1);
  await button(page, 'Back to live').tap();
  await expect(heading(page, 'DE: Kanal Birke HD')).toBeVisible();
});

test('an episode of another season plays, and its season stays open', async ({ page, serviceUrl }) => {
  const { series } = await listedTitles(await openPhone(page, serviceUrl));
  await openPage(page, 'SeriesDetail', { series: series[0] });
  const play = button(page, /^Play · S1 · E1/);
  await play.tap();
  await expect(play).toBeHidden(); // with its own episodes
  const season = (number: number) => page.getByRole('button', { name: `Season ${number}`, exact: true });
  await expect(season(1)).toHaveAttribute('aria-pressed', 'true');
  await season(2).tap();
  const second = rows(page).filter({ hasText: 'S2 · E2' }).getByRole('button');
  await second.tap();
  await expect(second).toHaveAttribute('aria-pressed', 'true');
  // Starting an episode must not throw the list back to the first season.
  await expect(season(2)).toHaveAttribute('aria-pressed', 'true');
  await page.getByRole('tab', { name: 'Details' }).tap();
  await expect(page.getByText('S2 · E2', { exact: true })).toBeVisible();
});

test('over the full picture lie the channels and the guide, until Back or a choice', async ({
  page,
  serviceUrl,
}) => {
  await openPhone(page, serviceUrl);
  await openChannel(page, 'UK: Norvia HD');
  await expect(rows(page).first()).toBeVisible();
  // Width and height change places, as when the phone is turned, which brings the full picture.
  await page.setViewportSize({ width: 844, height: 390 });
  // The controls may go away again at any moment. The picture is tapped only while the button
  // can't be seen, as a further tap might hide it, and the short timeout starts a new round when
  // it vanishes in between.
  const press = (name: string) =>
    expect(async () => {
      const control = page.getByRole('button', { name, exact: true });
      if (!(await control.isVisible()))
        await page.getByTestId('picture').tap({ position: { x: 150, y: 200 } });
      await control.tap({ timeout: 2000 });
    }).toPass();
  await press('Guide');
  await expect(rows(page).filter({ hasText: 'LIVE' })).toBeInViewport();
  // Back takes away the guide but not the player: the next press still finds its controls.
  await page.goBack();
  await expect(rows(page)).toHaveCount(0);
  await press('Channels');
  await expect(heading(page, 'TV Channels')).toBeVisible();
  await page.getByRole('radio', { name: 'DE | General' }).tap();
  await page.getByRole('button', { name: /DE: Kanal Birke HD/ }).tap();
  // A choice closes the panel by itself, and upright again the page must name the new channel.
  await expect(heading(page, 'TV Channels')).toHaveCount(0);
  await page.setViewportSize({ width: 390, height: 844 });
  await expect(heading(page, 'DE: Kanal Birke HD')).toBeVisible();
});

test('the guide opens on a favorite, finds channels by number, and plays what was on yesterday', async ({
  page,
  serviceUrl,
}) => {
  const send = await openPhone(page, serviceUrl);
  const channels = await channelsOf(send);
  const favorite = channels.find(({ name }) => name === 'FR: Lumière HD')!;
  // Has to be stored before the guide is opened, which then starts with this channel.
  await send('POST', '/follows', { entityType: 'channel', entityRef: refOf(favorite) });
  await openPage(page, 'Guide');
  await button(page, 'Select channel · FR: Lumière HD').tap();
  // The blanks around the number must not matter. The digit counts anywhere in a channel's number,
  // so 17 and 70 are found too, with 17 in second place.
  await page.getByPlaceholder('Search channels…').fill(' 7 ');
  const found = page.getByRole('dialog').getByRole('listitem');
  await expect(found.nth(1)).toHaveText(/^17/);
  await expect(found.filter({ hasText: /^70/ })).toBeVisible();
  await found.first().getByRole('button').tap();
  await expect(button(page, /^Select channel · NL: Tulp HD/)).toBeVisible();

  await chooseDay(page, 'Today', 'Yesterday');
  await replay(page).nth(1).tap();
  await expect(page.getByText(/^Yesterday · /)).toBeVisible();
  await expect.poll(() => position(page)).toBeGreaterThan(0.3);
  await button(page, 'Back to live').tap();
  await expect(heading(page, 'NL: Tulp HD')).toBeVisible();
});

test('a programme of a locked channel asks for the PIN before it plays again', async ({
  page,
  serviceUrl,
}) => {
  const send = await openPhone(page, serviceUrl);
  const preferences = await send('GET', '/preferences');
  await send('PUT', '/preferences', { ...preferences, adultMode: 'pin', newPin: '4711' });
  const locked = (await channelsOf(send)).find(({ name }) => name.startsWith('XXX'))!;
  // Making the locked channel a favorite is what brings the guide to open on it, as in the test
  // above.
  await send('POST', '/follows', { entityType: 'channel', entityRef: refOf(locked) });
  // Gives a time relative to now, so at(-2) to at(-1) is a programme that ended a minute ago.
  const at = (minutes: number) => new Date(Date.now() + minutes * 60_000).toISOString();
  const late: EpgEntryDto = {
    channelExtId: locked.extId,
    start: at(-2),
    stop: at(-1),
    title: 'Late',
    description: null,
    archived: true,
  };
  // With a single entry in the table there is just one replay button, which the tap below relies
  // on.
  await page.route('**/epg/table?**', (route) =>
    route.fulfill({ json: { entries: [late], refreshedAt: at(0), stale: false, pending: false } }),
  );
  await openPage(page, 'Guide');
  await replay(page).tap();
  await expect(page.getByRole('textbox', { name: 'Enter PIN' })).toBeVisible();
  // Nothing may have begun to play behind the question for the PIN.
  await expect(page.locator('video')).toHaveCount(0);
});

test('a guide that can’t be had says so, and comes when it can', async ({ page, serviceUrl }) => {
  await openPhone(page, serviceUrl);
  await page.route('**/epg/table?**', (route) => route.fulfill({ status: 500, json: {} }));
  await openPage(page, 'Guide');
  await expect(page.getByText("Couldn't load the guide")).toBeVisible();
  await expect(button(page, 'Retry')).toBeVisible();
  // Retry is not tapped: once requests get through again, the guide has to come by itself.
  await page.unroute('**/epg/table?**');
  await expect(rows(page).filter({ hasText: 'LIVE' })).toBeVisible();
});

/**
 * Takes the channels of the first playlist only, and fails when the service has none.
 */
async function channelsOf(send: Send): Promise<ChannelDto[]> {
  const [{ id }] = await send('GET', '/playlists');
  return (await send('GET', `/catalog/${id}/sync`)).channels;
}

/**
 * The form in which a follow names a channel, such as "p1:42" for channel 42 of list p1.
 */
const refOf = ({ playlistId, extId }: ChannelDto) => `${playlistId}:${extId}`;
