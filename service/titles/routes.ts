/*
 * Serves the pages of titles and people, and the episodes of a series from one playlist. Handlers
 * check the path, take the locale from the query and leave the gathering to the title functions.
 * Episodes are grouped by season and sent as a stream of JSON text instead of one large string.
 */
import { Readable } from 'node:stream';
import { z } from 'zod';
import type { EpisodesRes } from '../../src/api/contracts/catalog';
import { TitleKind } from '../../src/api/contracts/titles';
import { check } from '../check';
import { parseItemId } from '../library/catalog';
import { ownPlaylist, waitForCatalog } from '../library/playlists';
import { listText, portionsOf } from '../portions';
import { localeOf } from '../preferences';
import type { Routes } from '../service';
import { completeEpisodes } from './episodes';
import { personOf, titleOf } from './titles';

/** A soap with ten thousand episodes would hold up everybody as a whole. */
async function* textOf(seasons: EpisodesRes['seasons']) {
  // The pieces must add up to valid JSON: the index puts a comma before each season but the first,
  // as in {"seasons":{"1":…,"2":…}}.
  yield '{"seasons":{';
  for (const [i, [season, episodes]] of Object.entries(seasons).entries()) {
    yield `${i > 0 ? ',' : ''}"${season}":`;
    yield* listText(portionsOf(episodes));
  }
  yield '}}';
}

/**
 * Path parameters arrive as text, so "7012" becomes 7012, while "0", "1.5" and "abc" are refused.
 */
const tmdbId = z.coerce.number().int().positive();
const TitleParams = z.object({ kind: TitleKind, tmdbId });
const PersonParams = z.object({ tmdbId });

export const routes: Routes = (app, service) => {
  app.get('/title/:kind/:tmdbId', ({ owner, params, query }) => {
    const title = check(TitleParams, params);
    return titleOf(service, { owner, locale: localeOf(query) }, title.kind, title.tmdbId);
  });

  app.get('/person/:tmdbId', ({ owner, params, query }) =>
    personOf(service, { owner, locale: localeOf(query) }, check(PersonParams, params).tmdbId),
  );

  app.get<{ Params: { playlistId: string; seriesId: string } }>(
    '/catalog/:playlistId/series/:seriesId/episodes',
    async ({ owner, params, query }, reply) => {
      const playlist = ownPlaylist(service, owner, params.playlistId);
      await waitForCatalog(service, playlist);
      // An id that cannot be parsed is taken for the provider's own, so a plain 5 works as well.
      const extId = parseItemId(params.seriesId)?.extId ?? params.seriesId;
      const seasons: EpisodesRes['seasons'] = {};
      for (const episode of await completeEpisodes(service, playlist, extId, localeOf(query))) {
        seasons[episode.season] ??= [];
        seasons[episode.season]!.push(episode);
      }
      return reply.type('application/json').send(Readable.from(textOf(seasons)));
    },
  );
};
