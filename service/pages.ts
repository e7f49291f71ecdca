import { existsSync, mkdirSync } from 'node:fs';
import { join } from 'node:path';
import fastifyStatic from '@fastify/static';
import type { FastifyInstance } from 'fastify';

/** What people open in a browser: the app, the pages that it sends them to, and downloads. */
export async function servePages(app: FastifyInstance, appDir: string, dataDir: string) {
  if (existsSync(appDir)) {
    await app.register(fastifyStatic, {
      root: appDir,
      cacheControl: false,
      // Built files carry their content's hash in their names; the pages name the newest.
      setHeaders: (reply, path) =>
        void reply.header(
          'Cache-Control',
          path.endsWith('.html') ? 'no-cache' : 'public, max-age=31536000, immutable',
        ),
    });
    // A television's codes lead to `/account`: to all that is easier on a phone or a computer.
    for (const path of ['/app', '/account']) app.get(path, (_request, reply) => reply.sendFile('app.html'));
  }

  for (const [path, html] of Object.entries(TEXTS))
    app.get(path, (_request, reply) => reply.type('text/html; charset=utf-8').send(html));

  // Whoever builds packages for devices puts them here, with the manifest that offers them.
  const downloads = join(dataDir, 'downloads');
  mkdirSync(downloads, { recursive: true });
  await app.register(fastifyStatic, { root: downloads, prefix: '/downloads/', decorateReply: false });
}

const text = (title: string, ...paragraphs: string[]) => `<!doctype html>
<html lang="en">
  <meta charset="utf-8" />
  <meta name="viewport" content="width=device-width, initial-scale=1" />
  <title>${title} · Quenvix</title>
  <style>
    body { margin: 0 auto; max-width: 36em; padding: 3em 1.5em; background: #0b0e14; color: #9aa3b2;
      font: 17px/1.6 system-ui, sans-serif; }
    h1 { color: #f2f4f8; }
  </style>
  <h1>${title}</h1>
  ${paragraphs.map((paragraph) => `<p>${paragraph}</p>`).join('\n  ')}
</html>
`;

const TEXTS = {
  '/privacy': text(
    'Privacy',
    'This service runs on a machine of the person who gave you its address. There it keeps your e-mail address, your playlists, your favourites and reminders, what you have watched and how far, and which devices you use. Passwords and PINs can’t be read from it; those of your TV providers are kept encrypted.',
    'It asks your providers for their lists, guides, pictures and streams. It tells nobody else what you do.',
    'Delete your account in the settings, and all of this is erased.',
  ),
  '/terms': text(
    'Terms',
    'Quenvix brings no channels and no films. You add playlists of your own, and you answer for your right to watch what is in them.',
    'The software comes as it is, without any warranty.',
  ),
};
