import { once } from 'node:events';
import { Readable } from 'node:stream';
import type { ReadableStream } from 'node:stream/web';
import { setTimeout as wait } from 'node:timers/promises';
import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify';
import { z } from 'zod';
import { check } from '../check';
import { Failure } from '../failure';
import { hashOf, newId } from '../ids';
import type { Routes, Service, Session } from '../service';
import type { StreamHeaders } from './catalog';
import { openOutside, resolveOutside } from './outside';
import { type PlaylistRow, playlistsOf } from './playlists';
import { unreachable } from './refusals';

/** A ticket that nobody has used for so long has ended. A film may stand still for an evening. */
const UNUSED_MS = 12 * 3_600_000;
const MAX_TICKETS = 500;
const HANG_UP_MS = [30, 200, 400];
const MAX_MANIFEST_LENGTH = 5_000_000;
/** More than the longest film has. A channel names new ones all day. */
const MAX_PARTS = 100_000;

type Ticket = {
  session: Session;
  url: string;
  /** What the list says that the stream asks its players for. */
  headers: StreamHeaders;
  /** The addresses that its manifests have named, by what stands for them here. Newest last. */
  parts: Map<string, string>;
  connections: Set<AbortController>;
  /** The last connection for a stream itself, also from before this one: its parts load side by side. */
  whole: AbortController | null;
  usedAt: number;
};

/** Newest last. */
const tickets = new Map<string, Ticket>();

/**
 * Passes providers' streams on to browsers, which may not read them from there. Only what belongs to a
 * playlist of the viewer gets a ticket.
 */
export const ticketRoutes: Routes = (app, service) => {
  app.post('/streams', ({ owner, session, body }) => {
    const { url } = check(z.object({ url: z.url({ protocol: /^https?$/ }) }), body);
    const playlist = playlistsOf(service, owner).find((playlist) =>
      belongsToPlaylist(service, playlist, url),
    );
    if (!playlist) throw new Failure(404, 'not_found', 'errors.not_found');
    // Many accounts allow one connection at a time.
    let before: AbortController | null = null;
    for (const [id, { session: holder, connections, whole, usedAt }] of tickets) {
      if (holder.deviceId === session.deviceId) before = whole;
      const isOld = connections.size === 0 && service.now() - usedAt > UNUSED_MS;
      if (holder.deviceId === session.deviceId || isOld || tickets.size >= MAX_TICKETS) end(id);
    }
    const id = newId();
    tickets.set(id, {
      session,
      url,
      headers: headersOf(service, playlist.id, url),
      parts: new Map(),
      connections: new Set(),
      whole: before,
      usedAt: service.now(),
    });
    return { path: `/relay/${id}` };
  });
};

type Relayed = { Params: { ticket: string; part?: string } };

export function relayRoutes(app: FastifyInstance, service: Service) {
  // Streams are packed already, and packing them again would hold them up.
  const options = { compress: false as const };
  app.get<Relayed>('/relay/:ticket', options, (request, reply) => pass(service, request, reply));
  app.get<Relayed>('/relay/:ticket/:part', options, (request, reply) => pass(service, request, reply));
}

/** Ends the streams of a user, or only those on one device. */
export function endStreams(userId: string, deviceId?: string) {
  for (const [id, { session }] of tickets) {
    if (session.userId === userId && (!deviceId || session.deviceId === deviceId)) end(id);
  }
}

function end(id: string) {
  for (const connection of tickets.get(id)?.connections ?? []) connection.abort();
  tickets.delete(id);
}

async function pass({ now }: Service, request: FastifyRequest<Relayed>, reply: FastifyReply) {
  const { ticket: id, part } = request.params;
  const ticket = tickets.get(id);
  const address = part === undefined ? ticket?.url : ticket?.parts.get(part);
  if (!ticket || !address) throw new Failure(404, 'not_found', 'errors.not_found');
  const connection = new AbortController();
  ticket.connections.add(connection);
  reply.raw.once('close', () => {
    connection.abort();
    ticket.connections.delete(connection);
    ticket.usedAt = now();
  });
  const earlier = part === undefined ? ticket.whole : null;
  if (part === undefined) ticket.whole = connection;
  earlier?.abort();

  const { range } = request.headers;
  const headers = { ...ticket.headers, 'Accept-Encoding': 'identity', ...(range && { Range: range }) };
  const ask = () => openOutside(address, connection.signal, headers);
  let { response, address: from } = await ask();
  // Many accounts allow one connection, and count one that has ended for a moment.
  for (const pauseMs of earlier ? HANG_UP_MS : []) {
    if (response.ok) break;
    await response.body?.cancel();
    await wait(pauseMs);
    ({ response, address: from } = await ask());
  }
  if (!response.ok || !response.body) {
    connection.abort();
    return reply.code(response.status).send();
  }
  reply.header('Cache-Control', 'no-store'); // an evening's television would fill the disk
  // Whatever a stranger sends under the app's own address, it is no page of the app.
  reply.header('Content-Security-Policy', 'sandbox');
  const body = Readable.fromWeb(response.body as ReadableStream);
  body.on('error', () => reply.raw.destroy()); // it was cut off there, so it is cut off here
  const manifest = await readManifest(body).catch(() => {
    connection.abort();
    throw unreachable();
  });
  if (manifest !== null) {
    return reply.type('application/vnd.apple.mpegurl').send(rewritten(manifest, new URL(from), id, ticket));
  }
  for (const header of ['content-type', 'content-length', 'content-range', 'accept-ranges']) {
    const value = response.headers.get(header);
    if (value) reply.header(header, value);
  }
  return reply.code(response.status).send(body);
}

/** Null for any other stream, which is told from its first bytes: names and types say little. */
async function readManifest(body: Readable): Promise<string | null> {
  await once(body, 'readable');
  const start: Buffer | null = body.read();
  if (start) body.unshift(start);
  if (!start || !/^\s*#EXTM3U/.test(start.toString('utf8', 0, 32))) return null;
  let text = '';
  for await (const piece of body.setEncoding('utf8')) {
    text += piece;
    if (text.length > MAX_MANIFEST_LENGTH) throw new Error('Too long for a manifest');
  }
  if (namesIn(text) > MAX_PARTS) throw new Error('Too many parts for a stream');
  return text;
}

const namesIn = (manifest: string) => manifest.match(/^[^#\r\n]|URI="/gm)?.length ?? 0;

/** All that a manifest names comes through here as well. */
function rewritten(manifest: string, from: URL, id: string, { parts }: Ticket): string {
  const pathOf = (name: string) => {
    const address = URL.canParse(name, from) ? resolveOutside(name, from).href : '';
    if (!/^https?:/.test(address)) return name; // like a key that stands in the manifest itself
    const part = hashOf(SALT + address);
    parts.delete(part);
    parts.set(part, address);
    return `/relay/${id}/${part}`;
  };
  const lines = manifest.split(/\r?\n/).map((line) => {
    if (line.startsWith('#')) return line.replace(/URI="([^"]+)"/g, (_, name) => `URI="${pathOf(name)}"`);
    return line.trim() && pathOf(line.trim());
  });
  for (const part of parts.keys()) {
    if (parts.size <= MAX_PARTS) break;
    parts.delete(part);
  }
  return lines.join('\n');
}

/** Without it, passwords could be tried against what stands for an address. */
const SALT = newId();

function headersOf({ library }: Service, playlistId: string, url: string): StreamHeaders {
  const json = library
    .prepare<[string, string], string>(
      'select json from streamHeaders where playlistId = ? and streamUrl = ?',
    )
    .pluck()
    .get(playlistId, url);
  return json ? JSON.parse(json) : {};
}

function belongsToPlaylist({ library }: Service, playlist: PlaylistRow, url: string): boolean {
  if (playlist.type === 'xtream' && url.startsWith(`${playlist.url.replace(/\/+$/, '')}/`)) return true;
  const isItem = library
    .prepare('select 1 from items where streamUrl = ? and playlistId = ?')
    .get(url, playlist.id);
  const isEpisode = () =>
    library
      .prepare('select 1 from episodes where playlistId = ? and instr(json, ?) > 0 limit 1')
      .get(playlist.id, JSON.stringify(url));
  return !!(isItem ?? isEpisode());
}
