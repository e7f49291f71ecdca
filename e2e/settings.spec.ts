import { expect } from '@playwright/test';
import { test } from './service';
import { APP, expectHome, focusedIn, press } from './tv';

test('home follows its layout, and Back leads out of the settings step by step', async ({ page }) => {
  await page.goto(APP);
  await expectHome(page);
  await press(page, 'Left Down Down Down Enter');
  await expect(focusedIn(page, 'settings-hub')).toContainText('App language');
  await press(page, 'Down Enter Right');
  const first = page.getByTestId('home-layout').getByText('Trending movies');
  await expect(first).toBeVisible();
  await press(page, 'Down Right Right Enter');
  await expect(page.getByText('Saved')).toBeVisible();
  await expect(focusedIn(page, 'home-layout')).toContainText('Trending series');
  await press(page, 'Escape');
  await expect(focusedIn(page, 'settings-hub')).toContainText('Home layout');
  await press(page, 'Escape');
  await expect(page.getByTestId('settings-hub')).toBeHidden();
  await expect(page.locator('[data-focused], [aria-selected="true"]').first()).toBeVisible();
  const shelves = page.getByText(/^Trending (movies|series)$/);
  await expect(shelves.first()).toHaveText('Trending series');
});
