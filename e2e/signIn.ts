import { expect, type Page } from '@playwright/test';
import type { Send } from './ownLibrary';
import type { Control } from './service';
import { APP } from './tv';

/**
 * Signs the TV, or what opens at another address, in to a new account. Gives what asks the service in its name.
 */
export async function signIn(page: Page, serviceUrl: string, { mailedCode }: Control, address = APP) {
  const sendAs =
    (token = ''): Send =>
    async (method, path, data) => {
      const headers = { authorization: token && `Bearer ${token}` };
      const answer = await page.request.fetch(`${serviceUrl}/api/v1${path}`, { method, headers, data });
      expect(answer.ok()).toBe(true);
      return answer.json().catch(() => null);
    };
  const email = `${crypto.randomUUID()}@example.com`;
  const phone = await sendAs()('POST', '/auth/device', { deviceKey: email, platform: 'web' });
  await sendAs(phone.token)('POST', '/auth/register/start', { email, password: 'password1' });
  const user = await sendAs(phone.token)('POST', '/auth/register/verify', { email, code: mailedCode() });
  const send = sendAs(user.token);
  await signInToo(page, serviceUrl + address, send);
  return send;
}

/** Signs another device in to the account that `send` asks for, as a phone does with its code. */
export async function signInToo(page: Page, url: string, send: Send) {
  const firstRequest = page.waitForRequest((request) => !!request.headers().authorization);
  await page.goto(url);
  const { authorization = '' } = (await firstRequest).headers();
  const answer = await page.request.post(new URL('/api/v1/auth/link-code', url).href, {
    headers: { authorization },
    data: {},
  });
  const { code } = await answer.json();
  await send('POST', '/auth/link/claim', { code });
  await page.reload();
}
