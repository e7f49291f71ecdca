/*
 * Checks how the interface sits in browser windows of different sizes and how pointer, keys and
 * focus work together there. In larger windows the interface runs in an iframe, so those tests
 * look for its elements through a frame locator, while mouse and keyboard act on the outer page.
 * Mouse positions are fixed pixels and fit only the viewport that the test has set before.
 */
import { expect } from '@playwright/test';
import { placeOf } from './placeOf';
import { test } from './service';
import { press } from './tv';

test('a television of any size shows the same picture', async ({ page }) => {
  await page.goto('/app?device=tv');
  const text = page.getByText('Trending movies');
  await expect(text).toBeVisible();
  const small = await placeOf(text);
  await page.setViewportSize({ width: 1920, height: 1080 });
  await page.reload();
  const large = page.frameLocator('iframe').getByText('Trending movies');
  await expect(large).toBeVisible();
  await placeOf(large);
  // The box is measured in the outer page, so it includes the scaling of the iframe, while inside
  // the frame the window still measures 960 by 540.
  const shown = (await large.boundingBox())!;
  for (const side of ['x', 'y', 'width', 'height'] as const)
    expect(shown[side]).toBeCloseTo(2 * small[side], -0.5);
  expect(
    await page
      .frameLocator('iframe')
      .locator('body')
      .evaluate(() => [innerWidth, innerHeight]),
  ).toEqual([960, 540]);
  // A 16:9 picture no taller than 600 is at most 1067 wide, which leaves room beside it in 1400.
  // The click at the left edge gives the focus to the outer page, and Escape still has to arrive
  // inside the frame.
  await page.setViewportSize({ width: 1400, height: 600 });
  await page.mouse.click(5, 300);
  await page.keyboard.press('Escape');
  await expect(page.frameLocator('iframe').getByText('Live TV')).toBeVisible();
});

test('a pointer does what OK does, and the arrows go on from there', async ({ page }) => {
  await page.route('**/provider/movie/**', (route) =>
    route.fulfill({ status: 302, headers: { location: '/provider/media/languages/master.m3u8' } }),
  );
  await page.setViewportSize({ width: 1920, height: 1080 });
  await page.goto('/app?device=tv');
  const tv = page.frameLocator('iframe');
  const clickPicture = () => page.mouse.click(960, 300);
  const selectedIn = (list: string) => tv.getByTestId(list).locator('[aria-selected="true"]');

  await tv.getByLabel('Live TV').click();
  const channels = tv.getByTestId('channels').locator('[aria-selected]');
  // The row's text has several lines, and the second is the one that the player shows again.
  const name = (await channels.nth(2).innerText()).split('\n')[1]!;
  await channels.nth(2).click();
  await expect(tv.getByTestId('channel-info')).toContainText(name);
  await clickPicture();
  await expect(selectedIn('panel-channels')).toContainText(name);
  // The arrow has to start from the channel that the pointer chose, so the selection leaves it.
  await press(page, 'Up');
  await expect(selectedIn('panel-channels')).not.toContainText(name);
  await page.mouse.click(1900, 300);
  await expect(tv.getByTestId('panel')).toBeHidden();
  await press(page, 'Escape Escape');

  await tv.getByLabel('Home').click();
  await tv.getByTestId('trending_movies').locator('[aria-selected]').first().click();
  // The first click starts the film, and the second must not pause it: isPaused is expected to be
  // false once the time moves.
  await tv.getByText('Play', { exact: true }).dblclick();
  const film = tv.locator('video');
  const isPaused = () => film.evaluate((element: HTMLVideoElement) => element.paused);
  await expect
    .poll(() => film.evaluate((element: HTMLVideoElement) => element.currentTime))
    .toBeGreaterThan(0);
  expect(await isPaused()).toBe(false);
  // Click and check are repeated together, because a click may do no more than show the controls.
  // The inner wait gives a click time to take effect before another one could undo it.
  await expect(async () => {
    await page.mouse.click(960, 786); // only brings the controls back if they have gone
    await expect.poll(isPaused, { timeout: 2000 }).toBe(true);
  }).toPass();
  const audio = tv.getByText('Audio', { exact: true });
  await audio.click();
  await tv.getByText('Türkçe').click();
  await expect(tv.getByTestId('player-menu')).toBeHidden();
  // After the choice by pointer the focus is still on the Audio button, so Enter opens the same
  // menu again.
  await press(page, 'Enter');
  await expect(selectedIn('player-menu')).toContainText('Türkçe');
  // The first click on the picture leaves the controls in place, the second takes them away.
  for (const isLeft of [true, false]) {
    await clickPicture();
    await expect(audio).toBeVisible({ visible: isLeft });
  }
});

test('the desk page shows a television or a phone, and its keys arrive', async ({ page }) => {
  await page.setViewportSize({ width: 1300, height: 900 });
  await page.goto('/');
  await expect(page.frameLocator('iframe').getByText('Trending movies')).toBeVisible();
  await page.mouse.click(5, 450);
  await page.keyboard.press('Escape');
  await expect(page.frameLocator('iframe').getByText('Live TV')).toBeVisible();
  await page.getByRole('button', { name: 'Phone' }).click();
  const phone = page.frameLocator('iframe').locator('body');
  const size = () => phone.evaluate(() => [innerWidth, innerHeight]);
  await expect.poll(size).toEqual([390, 844]);
  await page.getByRole('button', { name: 'Turn' }).click();
  // Turning swaps the two sides, from 390 by 844 to 844 by 390.
  await expect.poll(size).toEqual([844, 390]);
});

test.describe('on a German computer', () => {
  test.use({ locale: 'de-DE' });

  test('the desk page explains its keys in German', async ({ page }) => {
    await page.goto('/');
    await expect(page.getByRole('button', { name: 'Handy' })).toBeVisible();
    await expect(page.getByText('Farbtasten')).toBeVisible();
  });
});

test('each device loads only its own interface', async ({ page }) => {
  // Each call collects into a list of its own, so the second result holds nothing from the first
  // page. Waiting for a quiet network lets parts that load late be counted too.
  const loadedAs = async (device: string) => {
    const files: string[] = [];
    page.on('request', (request) => files.push(new URL(request.url()).pathname));
    await page.goto(`/app?device=${device}`, { waitUntil: 'networkidle' });
    return ['TvRoot', 'MobileRoot'].filter((root) => files.some((file) => file.includes(root)));
  };
  expect(await loadedAs('tv')).toEqual(['TvRoot']);
  expect(await loadedAs('phone')).toEqual(['MobileRoot']);
});
