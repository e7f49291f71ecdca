import { createReadStream, statSync } from 'node:fs';
import { createServer, type RequestListener } from 'node:http';
import type { AddressInfo } from 'node:net';
import { expect, type Page } from '@playwright/test';
import type { PlaylistDto } from '@/api/contracts/playlists';
import { APP, expectHome } from './tv';

type Entry = { name: string; group: string; path: string };

/** Adds a list with one entry, beside the one that shows. Returns what ends its provider. */
export async function addOwnList(page: Page, serviceUrl: string, entry: Entry, stream: RequestListener) {
  const provider = createServer((request, response) => {
    if (request.url !== '/list.m3u') return stream(request, response);
    const address = `http://${request.headers.host}${entry.path}`;
    response.end(`#EXTM3U\n#EXTINF:-1 group-title="${entry.group}",${entry.name}\n${address}\n`);
  });
  await new Promise<void>((resolve) => provider.listen(0, 'localhost', resolve));
  const { port } = provider.address() as AddressInfo;
  const signedIn = page.waitForRequest((request) => !!request.headers().authorization);
  await page.goto(APP);
  const { authorization = '' } = (await signedIn).headers();
  const added = await page.request.post(`${serviceUrl}/api/v1/playlists`, {
    headers: { authorization },
    data: { name: 'My list', type: 'm3u', url: `http://localhost:${port}/list.m3u` },
  });
  expect(added.ok()).toBe(true);
  const { id } = await added.json();
  const list = async (): Promise<PlaylistDto[]> =>
    (await page.request.get(`${serviceUrl}/api/v1/playlists`, { headers: { authorization } })).json();
  await expect.poll(async () => (await list()).find((playlist) => playlist.id === id)?.status).toBe('ready');
  await page.reload();
  await expectHome(page);
  return () => {
    provider.close();
    provider.closeAllConnections();
  };
}

const FILM = 'service/sample/media/film.mp4';

/** A film of an hour, of which one can ask for any part. */
export const sendFilm: RequestListener = ({ headers }, response) => {
  const { size } = statSync(FILM);
  const [, from = '0', to = ''] = /bytes=(\d+)-(\d*)/.exec(headers.range ?? '') ?? [];
  const end = to === '' ? size - 1 : Number(to);
  response.writeHead(headers.range ? 206 : 200, {
    'Content-Type': 'video/mp4',
    'Accept-Ranges': 'bytes',
    'Content-Length': end - Number(from) + 1,
    ...(headers.range && { 'Content-Range': `bytes ${from}-${end}/${size}` }),
  });
  createReadStream(FILM, { start: Number(from), end })
    .on('error', () => {}) // the viewer has left
    .pipe(response);
};
