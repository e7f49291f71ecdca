import { existsSync, mkdirSync } from 'node:fs';
import { join } from 'node:path';
import fastifyStatic from '@fastify/static';
import type { FastifyInstance } from 'fastify';
import { legalTexts } from './legalTexts';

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
    // The page with drawn devices is for a desk: whoever came over the network is a device.
    app.get('/', ({ hostname }, reply) =>
      hostname === 'localhost' ? reply.sendFile('index.html') : reply.redirect('/app'),
    );
    // A television's codes lead to `/account`: to all that is easier on a phone or a computer.
    for (const path of ['/app', '/account']) app.get(path, (_request, reply) => reply.sendFile('app.html'));
  }

  for (const [path, html] of Object.entries(legalTexts()))
    app.get(path, (_request, reply) => reply.type('text/html; charset=utf-8').send(html));

  // Whoever builds packages for devices puts them here, with the manifest that offers them.
  const downloads = join(dataDir, 'downloads');
  mkdirSync(downloads, { recursive: true });
  await app.register(fastifyStatic, { root: downloads, prefix: '/downloads/', decorateReply: false });
}
