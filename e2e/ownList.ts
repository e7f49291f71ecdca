/*
 * Gives the app a playlist of a single entry from a small server that runs within the test. That
 * server writes the list itself and leaves every other request to the handler it was given, for
 * which sendFilm can serve. The list is added and ready before the page is loaded anew, so that
 * the app starts with it.
 */
import { createReadStream, statSync } from 'node:fs';
import { createServer, type RequestListener } from 'node:http';
import type { AddressInfo } from 'node:net';
import type { Page } from '@playwright/test';
import { addPlaylist, openApp } from './ownLibrary';
import { expectHome } from './tv';

type Entry = { name: string; group: string; path: string };

/** Adds a list with one entry, beside those that are there. Returns what ends its provider. */
export async function addOwnList(page: Page, serviceUrl: string, entry: Entry, stream: RequestListener) {
  const provider = createServer((request, response) => {
    if (request.url !== '/list.m3u') return stream(request, response);
    // The entry points back to this server under whatever host the list was asked from, so the
    // port needn't be known here.
    const address = `http://${request.headers.host}${entry.path}`;
    response.end(`#EXTM3U\n#EXTINF:-1 group-title="${entry.group}",${entry.name}\n${address}\n`);
  });
  await new Promise<void>((resolve) => provider.listen(0, 'localhost', resolve));
  const { port } = provider.address() as AddressInfo;
  const send = await openApp(page, serviceUrl);
  await addPlaylist(send, 'My list', `http://localhost:${port}/list.m3u`);
  await page.reload();
  await expectHome(page);
  return () => {
    provider.close();
    // Closing the server only refuses new connections; a stream that is still being sent has to be
    // cut off.
    provider.closeAllConnections();
  };
}

const FILM = 'service/sample/media/film.mp4';

/** A film of an hour, of which one can ask for any part. */
export const sendFilm: RequestListener = ({ headers }, response) => {
  const { size } = statSync(FILM);
  const [, from = '0', to = ''] = /bytes=(\d+)-(\d*)/.exec(headers.range ?? '') ?? [];
  // Both ends of a range count, hence the 1 added to the length below: "bytes=100-199" gives 100
  // bytes, and "bytes=100-" runs to the last one, at size - 1.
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
