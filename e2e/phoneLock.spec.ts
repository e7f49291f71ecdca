import { expect } from '@playwright/test';
import { test } from './service';

test.use({ viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true });

test('adult content opens after the PIN, of which only digits count', async ({ page }) => {
  const answers = [
    { status: 403, json: { error: { code: 'pin_incorrect', message: 'errors.pin_incorrect' } } },
    { json: {} },
  ];
  await page.route('**/verify-pin', (route) => route.fulfill(answers.shift()!));
  await page.goto('/e2e/pages/phone.html?device=phone');
  await page.getByTestId('locked').tap();
  const field = page.getByRole('dialog').getByLabel('Enter PIN');
  const unlock = page.getByRole('button', { name: 'Unlock' });
  await expect(field).toBeFocused();
  await page.keyboard.type('12a3');
  await expect(field).toHaveValue('123');
  await expect(unlock).toBeDisabled();
  await page.keyboard.type('45');
  await expect(field).toHaveValue('1234');
  await unlock.tap();
  await expect(page.getByText('Incorrect PIN. Try again.')).toBeVisible();
  await expect(field).toHaveValue('');
  await expect(field).toBeFocused();
  await page.keyboard.type('4711');
  await page.keyboard.press('Enter');
  await expect(page.getByText('Page 1')).toBeVisible();
  await expect(page.getByRole('dialog')).toHaveCount(0);
});
