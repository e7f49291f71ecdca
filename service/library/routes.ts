/*
 * Answers the app's HTTP requests for playlists, their catalogs and their TV guide. A handler that
 * names a playlist looks it up by the request's owner together with the id in the path. Catalog
 * handlers do this through `ready`, which also waits for the catalog, and check their query only
 * afterwards. Bulky answers are not built as objects here: packed files stream from the disk,
 * SQLite joins the pages of items, and the guide of all channels goes out in portions. The
 * language of a request may be noted in the catalog's row, which later requests compare with their
 * own.
 */
import { createReadStream, type ReadStream } from 'node:fs';
import type { FastifyReply, FastifyRequest } from 'fastify';
import { z } from 'zod';
import { PlaylistCreateReq } from '../../src/api/contracts/playlists';
import { check } from '../check';
import { sendPortions } from '../portions';
import { withReserve } from '../reserve';
import type { Routes } from '../service';
import { tellOtherDevices } from '../tellOtherDevices';
import type { CatalogFile } from './catalogFiles';
import { guideOf } from './guide';
import { routes as imageRoutes } from './images';
import { whenFree } from './library';
import {
  addPlaylist,
  describePlaylist,
  ownPlaylist,
  packedCatalog,
  playlistsOf,
  removePlaylist,
  streamAccessOf,
  waitForCatalog,
} from './playlists';
import { keepFresh, refreshPlaylist } from './refresh';

const HOUR_MS = 3_600_000;

type OfPlaylist = { Params: { playlistId: string } };

/**
 * Gives milliseconds since 1970, so that times can be added up and compared: 2024-01-01T00:00:00Z
 * becomes 1704067200000. Zod takes only the form with Z here, as offsets aren't switched on.
 */
const time = z.iso.datetime().transform((text) => Date.parse(text));
/** Twice as many as a screen asks for: a whole list's guide at once would hold up everybody for seconds. */
const MAX_CHANNELS = 200;
/** A day of the guide can have 25 hours. */
const MAX_WINDOW_MS = 48 * HOUR_MS;
/**
 * Empty parts are dropped before the count is checked: "a,,b" gives two ids and an empty text
 * gives none, which passes. A list that is too long is refused, not cut.
 */
const ids = z
  .string()
  .transform((text) => text.split(',').filter(Boolean))
  .pipe(z.array(z.string()).max(MAX_CHANNELS));

export const routes: Routes = (app, service) => {
  imageRoutes(app, service);
  const { library } = service;

  app.get('/playlists', ({ owner }) =>
    playlistsOf(service, owner).map((playlist) => describePlaylist(service, playlist)),
  );

  app.post('/playlists', async (request) => {
    const { owner, body } = request;
    const id = await addPlaylist(service, owner, check(PlaylistCreateReq, body));
    tellOtherDevices(service, request, 'playlists');
    // Looked up again by its new id, so the answer describes the playlist as it is stored, not as
    // it was sent.
    return describePlaylist(service, ownPlaylist(service, owner, id));
  });

  app.delete<OfPlaylist>('/playlists/:playlistId', (request, reply) => {
    const playlist = ownPlaylist(service, request.owner, request.params.playlistId);
    withReserve(service.dataDir, () => removePlaylist(service, playlist));
    tellOtherDevices(service, request, 'playlists');
    return reply.code(204).send();
  });

  app.post<OfPlaylist>('/playlists/:playlistId/refresh', ({ owner, params }, reply) => {
    // Not awaited: the 204 says that a refresh was started, not that it succeeded. The lookup of
    // the playlist still runs first, so an error thrown there reaches the caller.
    void refreshPlaylist(service, ownPlaylist(service, owner, params.playlistId).id);
    return reply.code(204).send();
  });

  app.get<OfPlaylist>('/playlists/:playlistId/stream-access', ({ owner, params }, reply) => {
    // The answer lets someone play the streams, so no cache on the way may keep it.
    reply.header('Cache-Control', 'no-store');
    return streamAccessOf(service, ownPlaylist(service, owner, params.playlistId));
  });

  /** The playlist that a catalog request names, once it can be answered from. */
  const ready = async ({ owner, params }: FastifyRequest<OfPlaylist>) => {
    const playlist = ownPlaylist(service, owner, params.playlistId);
    return { playlist, catalog: await waitForCatalog(service, playlist) };
  };

  /** The app saves its language nowhere, but asks in it. What is known of titles follows. */
  const tellIn = (playlistId: string, locale: string) => {
    const note = library.prepare('update catalogs set askedIn = ? where playlistId = ?');
    // Runs beside the request, which doesn't wait for it. `onStored` follows only after the row
    // has been written. If the write fails, `askedIn` keeps its former value, so the next request
    // in this language finds the difference again.
    whenFree(library, () => note.run(locale, playlistId))
      .then(() => service.onStored?.(playlistId))
      .catch(() => {}); // asked again next time
  };

  for (const file of ['snapshot', 'sync'] satisfies CatalogFile[]) {
    app.get<OfPlaylist>(`/catalog/:playlistId/${file}`, async (request, reply) => {
      const { playlist, catalog } = await ready(request);
      const { since, locale } = check(SnapshotQuery, request.query);
      if (locale && locale !== catalog.askedIn) tellIn(playlist.id, locale);
      // An app that already has this version gets a few bytes instead of the file. Without `since`
      // nothing matches, and `sync` is sent in full even if a version is given.
      if (file === 'snapshot' && since === catalog.version) return { current: true, version: since };
      return sendPacked(reply, createReadStream(await packedCatalog(service, playlist, catalog, file)));
    });
  }

  // The kinds are the letters by which the items table tells its rows apart. Both paths share one
  // handler, so a change to paging applies to movies and series alike.
  for (const [path, kind] of [
    ['movies', 'm'],
    ['series', 's'],
  ] as const) {
    app.get<OfPlaylist>(`/catalog/:playlistId/${path}`, async (request, reply) => {
      const { playlist, catalog } = await ready(request);
      // `category` falls back to null because better-sqlite3 can't bind undefined, and the query
      // reads null as no filter. A full page names its last position plus one as the next cursor:
      // 200 items at positions 0 to 199 give "200". If the list ends exactly there, one more
      // request gets an empty page with a null cursor.
      const { cursor, limit, category = null, locale } = check(PageQuery, request.query);
      // A phone, which asks for pages, doesn't take the catalog from a television in another language.
      if (locale && !catalog.askedIn) tellIn(playlist.id, locale);
      // Put together where it lies: to read the records and write them again takes twenty times as long.
      const answer = library
        .prepare<object, Buffer>(
          `select cast('{"items":[' || coalesce(group_concat(json, ',' order by position), '') || '],"nextCursor":'
             || iif(count(*) = @limit, '"' || (max(position) + 1) || '"', 'null') || '}' as blob)
           from (select json, position from items where playlistId = @playlistId and kind = @kind
             and position >= @cursor and (@category is null or categoryId = @category) order by position limit @limit)`,
        )
        .pluck()
        .get({ playlistId: playlist.id, kind, cursor, category, limit });
      // An aggregate without grouping returns a row even when nothing matches, so there is an
      // answer for an empty page too. It is finished JSON in a Buffer, which Fastify sends
      // unchanged; hence the type is set by hand.
      return reply.type('application/json').send(answer);
    });
  }

  app.get<OfPlaylist>('/catalog/:playlistId/epg', async (request) => {
    const { playlist } = await ready(request);
    const { channelExtId, from, to } = check(EpgQuery, request.query);
    const now = service.now();
    // Both defaults come from one reading of the clock, so a request without times gets exactly
    // the next 24 hours.
    return guideOf(service, playlist.id).entries(channelExtId, from ?? now, to ?? now + 24 * HOUR_MS);
  });

  app.get<OfPlaylist>('/catalog/:playlistId/epg/table', async (request) => {
    const { playlist } = await ready(request);
    // Only the channel matters here. The times may be given and must then be valid, but they don't
    // narrow the table.
    return guideOf(service, playlist.id).table(check(EpgQuery, request.query).channelExtId);
  });

  app.get<OfPlaylist>('/catalog/:playlistId/epg/window', async (request) => {
    const { playlist } = await ready(request);
    const { channels, from, to } = check(WindowQuery, request.query);
    // A window that is too long is shortened, not refused: from Monday 0:00 to Friday 0:00 ends on
    // Wednesday 0:00.
    return guideOf(service, playlist.id).window(channels, from, Math.min(to, from + MAX_WINDOW_MS));
  });

  app.get<OfPlaylist>('/catalog/:playlistId/epg/now', async (request) => {
    const { playlist } = await ready(request);
    return guideOf(service, playlist.id).now(check(NowQuery, request.query).channels);
  });

  app.get<OfPlaylist>('/catalog/:playlistId/epg/now-all', async (request, reply) => {
    const { playlist } = await ready(request);
    return sendPortions(reply, 'rows', guideOf(service, playlist.id).nowAll());
  });

  keepFresh(service);
};

const locale = z.string().max(10).optional();
/**
 * Query values arrive as text and are turned into numbers: "50" becomes 50. A limit of 0 or 1001
 * is refused. The schemas may stand below `routes` because handlers read them only when a request
 * comes, long after the module has loaded.
 */
const PageQuery = z.object({
  cursor: z.coerce.number().int().min(0).default(0),
  limit: z.coerce.number().int().min(1).max(1000).default(200),
  category: z.string().optional(),
  locale,
});

const SnapshotQuery = z.object({ since: z.string().optional(), locale });
const WindowQuery = z.object({ channels: ids, from: time, to: time });
const NowQuery = z.object({ channels: ids });
const EpgQuery = z.object({ channelExtId: z.string(), from: time.optional(), to: time.optional() });

/** Sent as it lies on the disk. */
const sendPacked = (reply: FastifyReply, file: ReadStream) =>
  reply.type('application/json').header('Content-Encoding', 'gzip').send(file);
