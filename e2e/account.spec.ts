/*
 * Takes a phone's browser and a TV's page through one account: registering by e-mail, linking the
 * TV by the code it shows, signing out and linking again. The phone is a second page of its own,
 * while both talk to the same service, so what one does has to show on the other. Registration
 * goes through shared helpers, which take the mailed code from the test's control of the service.
 * The last tests cover interrupted registrations and televisions with a wrong clock.
 */
import { expect, type Page } from '@playwright/test';
import { test } from './service';
import { APP, confirm, expectHome, focusedIn, goTo } from './tv';

async function openAccount(page: Page) {
  await page.goto(APP);
  await expectHome(page);
  await goTo(page, 'Settings');
  await expect(focusedIn(page, 'settings-hub')).toContainText('Account');
}

/** What a phone's browser shows at the address of the TV's code. */
async function register(phone: Page, email: string, mailedCode: () => string) {
  await startToRegister(phone, email);
  const code = phone.getByLabel('Verification code');
  // The code is fetched by a function and only here, because it is mailed during the steps before;
  // a value handed in at the call would have been read too early.
  await code.fill(mailedCode());
  await phone.keyboard.press('Enter');
  await expect(code).toBeHidden();
}

async function startToRegister(phone: Page, email: string) {
  await phone.getByLabel('E-mail').fill(email);
  await phone.getByRole('button', { name: 'Continue' }).click();
  await expect(phone.getByLabel('Password (again)')).toBeVisible();
  // Goes back from the passwords and on again without typing: the address has to be in its field
  // still, or Continue wouldn't lead here a second time.
  await phone.goBack();
  await phone.getByRole('button', { name: 'Continue' }).click();
  await choosePassword(phone);
  await expect(phone.getByLabel('Verification code')).toBeVisible();
}

async function choosePassword(phone: Page) {
  // Without exact, "Password" would also match the label "Password (again)", and a locator that
  // finds two fields fails.
  await phone.getByLabel('Password', { exact: true }).fill('password1');
  await phone.getByLabel('Password (again)').fill('password1');
  await phone.getByRole('button', { name: 'Create account' }).click();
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
  // Registering has to leave the phone signed in; this hint would mean that it is not.
  await expect(phone.getByText('Sign in first to link a TV.')).toBeHidden();
  await phone.getByText('Link a TV').click();
  const field = phone.getByLabel('TV code');
  // A wrong code comes first, to show that the same field takes the right one afterwards.
  await field.fill('wrong1');
  await phone.getByRole('button', { name: 'Link TV' }).click();
  await expect(phone.getByText('That code is invalid or has expired.')).toBeVisible();
  await field.fill(code); // with its blanks, in small letters
  await phone.getByRole('button', { name: 'Link TV' }).click();
  await expect(phone.getByText('TV linked')).toBeVisible();
  // Nothing is pressed on the TV here: it leaves the settings by itself once the phone has linked
  // it.
  await expect(page.getByTestId('settings-hub')).toBeHidden();
  await expectHome(page);
  await goTo(page, 'Settings');
  await expect(focusedIn(page, 'settings-hub')).toContainText('ann@example.com');
  await expect(page.getByTestId('settings-hub').getByText('Playlists')).toBeVisible();
  await phone.getByText('Playlists', { exact: true }).click();
  await expect(phone.getByText('Sample TV')).toBeVisible();
  await phone.close();
});

test('after signing out, the TV shows a code that signs it in again', async ({
  page,
  browser,
  serviceUrl,
  control,
}) => {
  const phone = await browser.newPage({ viewport: { width: 390, height: 844 } });
  await phone.goto(`${serviceUrl}/account`);
  await register(phone, 'bob@example.com', control.mailedCode);
  await expect(phone.getByText('bob@example.com')).toBeVisible();
  await openAccount(page);
  await expect(page.getByTestId('link-code')).toBeVisible();
  // The other way in: e-mail and password typed on the TV itself, without its code.
  await page.getByText('Use this TV').click();
  await page.getByLabel('E-mail').fill('bob@example.com');
  await page.getByLabel('Password').fill('password1');
  await page.getByText('Sign in', { exact: true }).click();
  await expect(page.getByTestId('settings-hub')).toBeHidden();
  await expectHome(page);
  await goTo(page, 'Settings');
  await page.getByText('Sign out', { exact: true }).first().click();
  await confirm(page, 'need to sign in again');
  await expect(page.locator('[data-focused]')).toHaveText('Open Settings'); // the lists are the account's
  await goTo(page, 'Settings');
  // Read only now, as the code has to be one shown after signing out.
  const code = await page.getByTestId('link-code').innerText();
  // The code is displayed with blanks, which are taken out for the address. The phone is still
  // signed in from registering, so the button is all that is left to press.
  await phone.goto(`${serviceUrl}/account?code=${code.replace(/ /g, '')}`);
  await phone.getByRole('button', { name: 'Link TV' }).click();
  await expect(phone.getByText('TV linked')).toBeVisible();
  await phone.close();
});

test('who looks for their code elsewhere finds the page as it was, and can get another', async ({
  browser,
  serviceUrl,
  control,
}) => {
  const phone = await browser.newPage({ viewport: { width: 390, height: 844 } });
  await phone.goto(`${serviceUrl}/account`);
  await startToRegister(phone, 'eve@example.com');
  // The reload stands for leaving to look for the mail: the page has to come back at the step of
  // the code, with the address it was sent to.
  await phone.reload();
  await expect(phone.getByText('eve@example.com')).toBeVisible();
  await phone.getByText('Get a new code').click();
  await choosePassword(phone);
  await expect(phone.getByText('A code has just been sent.')).toBeVisible();
  // Moves the clock by 61 seconds instead of waiting. The passwords stay filled in, so the same
  // button that was just turned down now leads on to the code.
  await control.tell('clock', { moveMs: 61_000 });
  await phone.getByRole('button', { name: 'Create account' }).click();
  const code = phone.getByLabel('Verification code');
  await expect(code).toBeVisible();
  await code.fill(control.mailedCode());
  await phone.keyboard.press('Enter');
  await expect(phone.getByText('Enter the code shown on your TV')).toBeVisible();
  await phone.close();
});

for (const { when, days } of [
  { when: 'years behind', days: -20_000 },
  { when: 'a day ahead', days: 1 },
]) {
  test(`a television whose clock is ${when} shows a code that can be used`, async ({ page }) => {
    // Installed before the page loads, so that the app reads the wrong time from its first moment
    // on.
    await page.clock.install({ time: Date.now() + days * 86_400_000 });
    await openAccount(page);
    await expect(page.getByTestId('link-code')).toBeVisible();
    // Lets ten seconds of the page's timers pass at once; a code judged by the TV's own clock
    // could have been given up by then.
    await page.clock.runFor(10_000);
    await expect(page.getByText('Waiting for your phone…')).toBeVisible();
  });
}
