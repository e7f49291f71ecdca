import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { expect, type Page } from '@playwright/test';
import type { PlaylistDto } from '@/api/contracts/playlists';
import { APP, expectHome } from './tv';

export type Send = Awaited<ReturnType<typeof openApp>>;

/** Gives what asks the service in the user's name. */
export async function openApp(page: Page, serviceUrl: string, app = APP) {
  const signedIn = page.waitForRequest((request) => !!request.headers().authorization);
  await page.goto(app);
  const { authorization = '' } = (await signedIn).headers();
  return async (method: string, path: string, data?: object) => {
    const url = `${serviceUrl}/api/v1${path}`;
    const answer = await page.request.fetch(url, { method, headers: { authorization }, data });
    expect(answer.ok()).toBe(true);
    return answer.status() === 204 ? null : answer.json();
  };
}

export async function openHome(page: Page, serviceUrl: string) {
  const send = await openApp(page, serviceUrl);
  await expectHome(page);
  return send;
}

const entry = (name: string, attributes: string, extension: string) =>
  `#EXTINF:-1 ${attributes},${name}\nhttp://localhost/${encodeURIComponent(name)}.${extension}`;

export const film = (name: string, attributes = 'group-title="Films"') => entry(name, attributes, 'mp4');

export const channel = (name: string, attributes = 'group-title="News"') => entry(name, attributes, 'ts');

/** Adds a list of these films and channels. What is changed in them later comes when it is taken in anew. */
export async function addList(send: Send, name: string, entries: readonly string[]) {
  const provider = createServer((_request, response) => {
    response.end(['#EXTM3U', ...entries].join('\n'));
  });
  await new Promise<void>((resolve) => provider.listen(0, 'localhost', resolve));
  await addPlaylist(send, name, `http://localhost:${(provider.address() as AddressInfo).port}/list.m3u`);
  provider.unref();
}

/** Returns once it has been taken in. */
export async function addPlaylist(send: Send, name: string, url: string) {
  const { id } = (await send('POST', '/playlists', { name, type: 'm3u', url })) as PlaylistDto;
  const statusOf = (playlists: PlaylistDto[]) => playlists.find((playlist) => playlist.id === id)?.status;
  await expect.poll(async () => statusOf(await send('GET', '/playlists'))).toBe('ready');
}

/** The same with nothing else in the library. */
export async function replaceLists(send: Send, entries: readonly string[]) {
  const others = (await send('GET', '/playlists')) as PlaylistDto[];
  await addList(send, 'Mine', entries);
  for (const { id } of others) await send('DELETE', `/playlists/${id}`);
}

/** Opens the app with nothing in the library but these films and channels. */
export async function openOwnList(page: Page, serviceUrl: string, entries: readonly string[]) {
  const send = await openHome(page, serviceUrl);
  await replaceLists(send, entries);
  const taken = page.waitForResponse(/\/snapshot/);
  await page.reload();
  await taken;
  await expectHome(page);
  return send;
}
