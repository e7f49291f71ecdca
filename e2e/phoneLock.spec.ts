/*
 * Checks the PIN prompt from two sides. The first test uses a page made for testing and answers
 * the PIN requests itself, to look closely at the field. The second goes through the service,
 * changes the adult mode past the page while a film plays, and expects the film to give way to the
 * prompt.
 */
import { expect } from '@playwright/test';
import { film, replaceLists } from './ownLibrary';
import { test } from './service';
import { signIn } from './signIn';

test.use({ viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true });

test('adult content opens after the PIN, of which only digits count', async ({ page }) => {
  // Handed out in order, one for each request: first refused, then accepted. A third request would
  // find none and fail.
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
  // Three digits must send nothing. A request here would use up the refusal that the first full
  // PIN is meant to get.
  await page.keyboard.press('Enter');
  await page.keyboard.type('45');
  // Of the 4 and the 5 typed after 123, the 4 completes the PIN and the 5 is dropped.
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

test('a film that another device locks stops for the PIN, and its page asks as well', async ({
  page,
  serviceUrl,
  control,
}) => {
  const send = await signIn(page, serviceUrl, control, '/app?device=phone');
  await replaceLists(send, [film('Night', 'group-title="XXX"')]);
  const preferences = await send('GET', '/preferences');
  await send('PUT', '/preferences', { ...preferences, adultMode: 'open' });
  await page.reload();
  await page.getByRole('tab', { name: 'Movies' }).tap();
  await page.getByRole('button', { name: 'Night' }).tap();
  const play = page.getByRole('button', { name: 'Play', exact: true });
  await play.tap();
  await expect(page.locator('video')).toBeVisible();
  // No reload follows, so the open page has to learn of the new mode by itself, in the middle of
  // the film.
  await send('PUT', '/preferences', { ...preferences, adultMode: 'pin' });
  const pin = page.getByRole('textbox', { name: 'Enter PIN' });
  await expect(pin).toBeVisible();
  await page.getByRole('button', { name: 'Cancel' }).tap();
  await expect(page.locator('video')).toHaveCount(0);
  // Cancelling unlocks nothing: Play on the film's own page leads to the prompt again.
  await play.tap();
  await expect(pin).toBeVisible();
});
