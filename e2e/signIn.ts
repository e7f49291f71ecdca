import { expect, type Page } from '@playwright/test';
import type { Control } from './service';
import { APP } from './tv';

/**
 * Signs the TV, or what opens at another address, in to a new account, as a phone does with its code. Gives what
 * asks the service in its name.
 */
export async function signIn(page: Page, serviceUrl: string, { mailedCode }: Control, address = APP) {
  const firstRequest = page.waitForRequest((request) => !!request.headers().authorization);
  await page.goto(address);
  const post = async (path: string, authorization: string, data: object) => {
    const answer = await page.request.post(`${serviceUrl}/api/v1${path}`, {
      data,
      headers: { authorization },
    });
    expect(answer.ok()).toBe(true);
    return answer.json().catch(() => null);
  };
  const email = `${crypto.randomUUID()}@example.com`;
  const phone = await post('/auth/device', '', { deviceKey: email, platform: 'web' });
  await post('/auth/register/start', `Bearer ${phone.token}`, { email, password: 'password1' });
  const user = await post('/auth/register/verify', `Bearer ${phone.token}`, { email, code: mailedCode() });
  const { code } = await post('/auth/link-code', (await firstRequest).headers().authorization!, {});
  await post('/auth/link/claim', `Bearer ${user.token}`, { code });
  await page.reload();
  return async (method: string, path: string, data?: object) => {
    const headers = { authorization: `Bearer ${user.token}` };
    const answer = await page.request.fetch(`${serviceUrl}/api/v1${path}`, { method, headers, data });
    expect(answer.ok()).toBe(true);
    return answer.json().catch(() => null);
  };
}
