import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { expect, type Page } from '@playwright/test';
import type { PlaylistDto } from '@/api/contracts/playlists';
import { APP, expectHome } from './tv';

/** Opens the app, and gives what asks the service in its user's name. */
export async function openHome(page: Page, serviceUrl: string) {
  const signedIn = page.waitForRequest((request) => !!request.headers().authorization);
  await page.goto(APP);
  const { authorization = '' } = (await signedIn).headers();
  await expectHome(page);
  return async (method: string, path: string, data?: object) => {
    const url = `${serviceUrl}/api/v1${path}`;
    const answer = await page.request.fetch(url, { method, headers: { authorization }, data });
    expect(answer.ok()).toBe(true);
    return answer.status() === 204 ? null : answer.json();
  };
}

const entry = (name: string, attributes: string, extension: string) =>
  `#EXTINF:-1 ${attributes},${name}\nhttp://localhost/${encodeURIComponent(name)}.${extension}`;

export const film = (name: string, attributes = 'group-title="Films"') => entry(name, attributes, 'mp4');

export const channel = (name: string, attributes = 'group-title="News"') => entry(name, attributes, 'ts');

/** The same with nothing in the library but these films and channels. */
export async function openOwnList(page: Page, serviceUrl: string, entries: readonly string[]) {
  const provider = createServer((_request, response) => {
    response.end(['#EXTM3U', ...entries].join('\n'));
  });
  await new Promise<void>((resolve) => provider.listen(0, 'localhost', resolve));
  const url = `http://localhost:${(provider.address() as AddressInfo).port}/list.m3u`;
  const send = await openHome(page, serviceUrl);
  const [sample] = (await send('GET', '/playlists')) as PlaylistDto[];
  await send('POST', '/playlists', { name: 'Mine', type: 'm3u', url });
  await send('DELETE', `/playlists/${sample!.id}`);
  await expect.poll(async () => (await send('GET', '/playlists'))[0].status).toBe('ready');
  provider.close();
  const taken = page.waitForResponse(/\/snapshot/);
  await page.reload();
  await taken;
  await expectHome(page);
  return send;
}
