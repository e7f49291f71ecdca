import { expect } from '@playwright/test';
import { placeOf } from './placeOf';
import { test } from './service';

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
  const shown = (await large.boundingBox())!;
  for (const side of ['x', 'y', 'width', 'height'] as const)
    expect(shown[side]).toBeCloseTo(2 * small[side], -0.5);
  expect(
    await page
      .frameLocator('iframe')
      .locator('body')
      .evaluate(() => [innerWidth, innerHeight]),
  ).toEqual([960, 540]);
  await page.setViewportSize({ width: 1400, height: 600 });
  await page.mouse.click(5, 300);
  await page.keyboard.press('Escape');
  await expect(page.frameLocator('iframe').getByText('Live TV')).toBeVisible();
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
  const loadedAs = async (device: string) => {
    const files: string[] = [];
    page.on('request', (request) => files.push(new URL(request.url()).pathname));
    await page.goto(`/app?device=${device}`, { waitUntil: 'networkidle' });
    return ['TvRoot', 'MobileRoot'].filter((root) => files.some((file) => file.includes(root)));
  };
  expect(await loadedAs('tv')).toEqual(['TvRoot']);
  expect(await loadedAs('phone')).toEqual(['MobileRoot']);
});
