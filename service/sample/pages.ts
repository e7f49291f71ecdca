/*
 * Registers the sample world's open pages: drawn pictures, subtitles and the page somebody sees
 * when linking an account. None of these routes asks for the provider's account, and what they
 * send depends on the path alone.
 */
import type { FastifyInstance } from 'fastify';
import { notFound } from '../failure';
import { drawArt } from './art/drawArt';
import { subtitleFile } from './subtitles';

/** What the sample world shows to anybody, whether its provider is there or not. */
export function samplePages(app: FastifyInstance) {
  app.get<{ Params: { kind: string; id: string } }>('/art/:kind/:id.svg', ({ params }, reply) => {
    const picture = drawArt(params.kind, params.id);
    if (!picture) throw notFound();
    // Seven days of caching apply to pictures that were drawn; for an unknown one the handler has
    // thrown by now.
    return reply.header('Cache-Control', 'public, max-age=604800').type('image/svg+xml').send(picture);
  });

  // An id that is no number falls back to 0.
  app.get<{ Params: { id: string } }>('/subtitles/:id.vtt', ({ params }, reply) =>
    reply.type('text/vtt').send(subtitleFile(Number(params.id) || 0)),
  );

  for (const path of ['/link', '/link/:code'])
    app.get(path, (_request, reply) =>
      reply.type('text/html; charset=utf-8').send(`<!doctype html>
<meta name="viewport" content="width=device-width, initial-scale=1" />
<title>Sample world</title>
<p style="max-width: 30em; margin: 3em auto; padding: 0 1.5em; font: 18px/1.6 system-ui, sans-serif">
Here you would allow the app to use your account. In the sample world that happens by itself: look at your
television again.</p>`),
    );
}
