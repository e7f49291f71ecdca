import { expect, type Page } from '@playwright/test';
import { test } from './service';
import { APP, expectHome, focusedIn, goTo } from './tv';

async function openAccount(page: Page) {
  await page.goto(APP);
  await expectHome(page);
  await goTo(page, 'Settings');
  await expect(focusedIn(page, 'settings-hub')).toContainText('Account');
}

/** What a phone's browser shows at the address of the TV's code. */
async function register(phone: Page, email: string, mailedCode: () => string) {
  await phone.getByLabel('E-mail').fill(email);
  await phone.getByRole('button', { name: 'Continue' }).click();
  await phone.getByLabel('Password', { exact: true }).fill('password1');
  await phone.getByLabel('Password (again)').fill('password1');
  await phone.getByRole('button', { name: 'Create account' }).click();
  await expect(phone.getByLabel('Verification code')).toBeVisible();
  await phone.getByLabel('Verification code').fill(mailedCode());
  await phone.getByRole('button', { name: 'Verify and start' }).click();
}

test('a phone registers, and signs the TV in by its code; the TV’s lists stay', async ({
  page,
  browser,
  serviceUrl,
  control,
}) => {
  await openAccount(page);
  const code = (await page.getByTestId('link-code').innerText()).toLowerCase();
  const phone = await browser.newPage({ viewport: { width: 390, height: 844 } });
  await phone.goto(`${serviceUrl}/account`);
  await register(phone, 'ann@example.com', control.mailedCode);
  const field = phone.getByLabel('TV code');
  await field.fill('wrong1');
  await phone.getByRole('button', { name: 'Link TV' }).click();
  await expect(phone.getByText('That code is invalid or has expired.')).toBeVisible();
  await field.fill(code); // with its blanks, in small letters
  await phone.getByRole('button', { name: 'Link TV' }).click();
  await expect(phone.getByText('TV linked')).toBeVisible();
  await expect(page.getByTestId('settings-hub')).toBeHidden();
  await expectHome(page);
  await goTo(page, 'Settings');
  await expect(focusedIn(page, 'settings-hub')).toContainText('ann@example.com');
  await expect(page.getByTestId('settings-hub').getByText('Playlists')).toBeVisible();
  await expect(phone.getByText('Sample TV').first()).toBeVisible();
  await phone.close();
});
