import { devices, expect } from '@playwright/test';
import { test } from './service';

const { defaultBrowserType: _, ...phone } = devices['Pixel 7'];
test.use(phone);

test('a bell and a follow are kept, and a bell that fails says so', async ({ page }) => {
  // The app tells this device where its service is.
  const registered = page.waitForResponse('**/auth/device');
  await page.goto('/app?device=phone');
  await registered;
  await page.goto('/e2e/pages/phoneSports.html?device=phone');
  const saved = (path: string) =>
    page.waitForResponse(
      (answer) => answer.url().endsWith(path) && answer.request().method() === 'POST' && answer.ok(),
    );
  const followed = saved('/follows');
  await page.getByRole('button', { name: 'Follow', exact: true }).tap();
  await followed;
  await page.route('**/reminders', (route) => route.abort());
  await page.getByLabel('Set reminder').tap();
  await expect(page.getByLabel('Reminder failed')).toBeVisible();
  await page.unroute('**/reminders');
  const reminded = saved('/reminders');
  await page.getByLabel('Reminder failed').tap();
  await reminded;
  await page.reload();
  await expect(page.getByLabel('Cancel reminder')).toBeVisible();
  await expect(page.getByRole('button', { name: 'Following' })).toBeVisible();
});
