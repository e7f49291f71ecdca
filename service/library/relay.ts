import { Readable } from 'node:stream';
import type { ReadableStream } from 'node:stream/web';
import { setTimeout as wait } from 'node:timers/promises';
import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify';
import type { Response } from 'undici';
import { z } from 'zod';
import { check } from '../check';
import { Failure, notFound } from '../failure';
import { hashOf, newId } from '../ids';
import type { Routes, Service, Session } from '../service';
import { limited } from './bytes';
import type { StreamHeaders } from './catalog';
import { MAX_NAMES, readManifest, renamed } from './manifest';
import { openOutside, resolveOutside } from './outside';
import { listOf, type PlaylistRow, playlistsOf } from './playlists';
import { unreachable } from './refusals';

/** A ticket that nobody has used for so long has ended. A film may stand still for an evening. */
const UNUSED_MS = 12 * 3_600_000;
const MAX_TICKETS = 500;
/** HLS has no connection between two of its pieces. */
const BETWEEN_PIECES_MS = 30_000;
/** Many accounts allow one connection, and count one that has ended for a moment, or for some seconds. */
const STILL_COUNTED_MS = 5000;
/** Few, since some providers lock accounts that ask on and on: first those who say that it was too often. */
const PAUSES_MS = { short: [30, 200, 400], long: [1000, 1000, 1500, 1000], tooOften: [1000, 3000] };
/**
 * Others end the older connection for a new one. Then the older player opens its own again, and so on: each lasts a
 * moment. Those that end by themselves last longer, at some providers ten seconds.
 */
const TAKEN_WITHIN_MS = 3000;
/** Once can be a channel that breaks off by itself. */
const TAKEN_OFTEN = 2;

type Connection = { ending: AbortController; hasCome: boolean };

type Ticket = {
  path: string;
  session: Session;
  /** The list that it is of, whoever else has that. */
  list: string;
  url: string;
  /** What the list says that the stream asks its players for. */
  headers: StreamHeaders;
  /** The addresses that its manifests have named, by what stands for them here. Newest last. */
  parts: Map<string, string>;
  connections: Set<Connection>;
  /** The last connection for the stream itself: its parts load side by side. */
  whole: Connection | null;
  usedAt: number;
  wasRead: boolean;
  /** When a connection ended that a provider may still count, also one of the stream before this one. */
  endedAt: number;
  /** When its user wanted it, however often it has broken off since. */
  askedAt: number;
  openedAt: number;
  /** How often in a row it was ended a moment after it was opened, when a newer one had come. */
  timesTaken: number;
};

/** Newest last. */
const tickets = new Map<string, Ticket>();

const Opening = z.object({
  url: z.url({ protocol: /^https?$/ }),
  /** The path of the last answer, when a stream that broke off is opened again: it isn't taken from anybody. */
  former: z.string().optional(),
});

/**
 * Passes providers' streams on to browsers, which may not read them from there. Only what belongs to a
 * playlist of the viewer gets a ticket.
 */
export const ticketRoutes: Routes = (app, service) => {
  app.post('/streams', ({ owner, session, body }) => {
    const { url, former } = check(Opening, body);
    const playlist = playlistsOf(service, owner).find((playlist) =>
      belongsToPlaylist(service, playlist, url),
    );
    if (!playlist) throw notFound();
    const now = service.now();
    const last = [...tickets.values()].find((ticket) => ticket.session.deviceId === session.deviceId);
    const before = former && last?.path === former ? last : undefined;
    if (before ? isTaken(before, now) : last && former && isInUse(last, now)) throw replaced();
    if (last) end(last); // many accounts allow one connection at a time
    makeRoom(now);
    const id = newId();
    const path = `/relay/${id}`;
    tickets.set(id, {
      path,
      session,
      list: listOf(playlist),
      url,
      headers: headersOf(service, playlist.id, url),
      parts: new Map(),
      connections: new Set(),
      whole: null,
      usedAt: now,
      wasRead: false,
      endedAt: last ? lastCountedAt(last, now) : Number.NEGATIVE_INFINITY,
      askedAt: before?.askedAt ?? now,
      openedAt: now,
      timesTaken: before?.timesTaken ?? 0,
    });
    return { path };
  });
};

const isInUse = ({ connections, usedAt }: Ticket, now: number) =>
  connections.size > 0 || now - usedAt < BETWEEN_PIECES_MS;

const replaced = () => new Failure(409, 'replaced', 'errors.conflict');

/** What has been wanted since, over the same account. */
const newerThan = ({ list, askedAt }: Ticket) =>
  [...tickets.values()].filter((other) => other.list === list && other.askedAt > askedAt);

/** Two devices would take the only connection of their account from each other for ever: the newer one has it. */
const isTaken = (ticket: Ticket, now: number) =>
  ticket.timesTaken >= TAKEN_OFTEN && newerThan(ticket).some((other) => isInUse(other, now));

function noteLoss(ticket: Ticket, now: number) {
  const wasShort = now - ticket.openedAt < TAKEN_WITHIN_MS;
  const wasTaken = wasShort && newerThan(ticket).some(({ openedAt }) => openedAt >= ticket.openedAt);
  ticket.timesTaken = wasTaken ? ticket.timesTaken + 1 : 0;
}

const lastCountedAt = ({ connections, endedAt }: Ticket, now: number) =>
  [...connections].some(({ hasCome }) => hasCome) ? now : endedAt;

/** First goes what was never read, then what was read longest ago. */
function makeRoom(now: number) {
  const readAt = ({ connections, wasRead, usedAt }: Ticket) => {
    if (!wasRead) return 0;
    return connections.size > 0 ? now : usedAt;
  };
  const all = [...tickets.values()].sort((one, other) => readAt(one) - readAt(other));
  const isOld = ({ connections, usedAt }: Ticket) => connections.size === 0 && now - usedAt > UNUSED_MS;
  for (const [i, ticket] of all.entries()) if (i <= all.length - MAX_TICKETS || isOld(ticket)) end(ticket);
}

type Relayed = { Params: { ticket: string }; Querystring: { part?: string } };

export function relayRoutes(app: FastifyInstance, service: Service) {
  // Streams are packed already, and packing them again would hold them up.
  const options = { compress: false as const };
  for (const path of ['/relay/:ticket', '/relay/:ticket/:name'])
    app.get<Relayed>(path, options, (request, reply) => pass(service, request, reply));
}

/** Ends the streams of a user, or only those on one device. */
export function endStreams(userId: string, deviceId?: string) {
  for (const ticket of tickets.values()) {
    const { session } = ticket;
    if (session.userId === userId && (!deviceId || session.deviceId === deviceId)) end(ticket);
  }
}

function end({ path, connections }: Ticket) {
  for (const { ending } of connections) ending.abort();
  tickets.delete(path.slice('/relay/'.length));
}

async function pass({ now }: Service, request: FastifyRequest<Relayed>, reply: FastifyReply) {
  const { part } = request.query;
  const ticket = tickets.get(request.params.ticket);
  const address = part === undefined ? ticket?.url : ticket?.parts.get(part);
  if (!ticket) throw new Failure(410, 'not_found', 'errors.not_found'); // only another ticket helps
  if (!address) throw notFound();
  if (part === undefined && isTaken(ticket, now())) throw replaced();
  const countedUntil = lastCountedAt(ticket, now()) + STILL_COUNTED_MS;
  const connection: Connection = { ending: new AbortController(), hasCome: false };
  const { signal } = connection.ending;
  ticket.connections.add(connection);
  reply.raw.once('close', () => {
    connection.ending.abort();
    ticket.connections.delete(connection);
    ticket.usedAt = now();
    if (connection.hasCome) ticket.endedAt = now();
  });
  if (part === undefined) {
    ticket.whole?.ending.abort();
    ticket.whole = connection;
    if (ticket.parts.size === 0) ticket.openedAt = now(); // a manifest is asked for all the time
  }

  const { range } = request.headers;
  const headers = { ...ticket.headers, 'Accept-Encoding': 'identity', ...(range && { Range: range }) };
  const ask = () => openOutside(address, signal, headers);
  let { response, address: from } = await ask();
  const askAgain = async (pausesMs: readonly number[]) => {
    for (const pauseMs of pausesMs) {
      if (response.ok || part !== undefined || now() >= countedUntil) return;
      if (response.status === 429 && pausesMs !== PAUSES_MS.tooOften) return;
      await response.body?.cancel();
      await wait(pauseMs, undefined, { signal }).catch(() => {}); // who has left asks in vain
      ({ response, address: from } = await ask());
    }
  };
  await askAgain(PAUSES_MS.short);
  if (response.status !== 404) await askAgain(PAUSES_MS.long);
  if (response.status === 429) await askAgain(PAUSES_MS.tooOften);
  if (!response.ok || !response.body) {
    ticket.endedAt = Number.NEGATIVE_INFINITY; // that wasn't why
    connection.ending.abort();
    return reply.code(response.status < 600 ? response.status : 502).send(); // some providers make up their own
  }
  connection.hasCome = true;
  ticket.wasRead = true;
  reply.header('Cache-Control', 'no-store'); // an evening's television would fill the disk
  // Whatever a stranger sends under the app's own address, it is no page of the app.
  reply.header('Content-Security-Policy', 'sandbox');
  const body = Readable.fromWeb(response.body as ReadableStream);
  const isEndless = !response.headers.has('content-length');
  const noteEnd = () => signal.aborted || noteLoss(ticket, now());
  if (isEndless) body.once('end', noteEnd);
  body.on('error', () => {
    noteEnd();
    reply.raw.destroy(); // it was cut off there, so it is cut off here
  });
  const manifest = await readManifest(body).catch(() => {
    connection.ending.abort();
    throw unreachable();
  });
  if (manifest !== null) {
    const own = Readable.from(withOwnNames(manifest, new URL(from), ticket));
    return reply.type('application/vnd.apple.mpegurl').send(own);
  }
  return sendAsItCame(reply, response, body);
}

/** What is longer than it says would be taken for the answer to the browser's next question. */
function sendAsItCame(reply: FastifyReply, { status, headers }: Response, body: Readable) {
  const type = headers.get('content-type');
  if (type) reply.header('Content-Type', type);
  const wasPacked = !/^(identity)?$/i.test(headers.get('content-encoding') ?? '');
  if (wasPacked) return reply.send(body); // its length and range are those of the packed one
  for (const name of ['content-length', 'content-range', 'accept-ranges']) {
    const value = headers.get(name);
    if (value) reply.header(name, value);
  }
  const length = headers.get('content-length');
  return reply.code(status).send(length ? Readable.from(limited(body, Number(length))) : body);
}

/** All that a manifest names comes through here as well. */
function withOwnNames(manifest: string, from: URL, { path, parts }: Ticket) {
  const oldest = parts.keys();
  return renamed(manifest, (name) => {
    const address = URL.canParse(name, from) ? resolveOutside(name, from).href : '';
    if (!/^https?:/.test(address)) return name; // like a key that stands in the manifest itself
    const part = hashOf(SALT + address);
    parts.delete(part);
    parts.set(part, address);
    if (parts.size > 2 * MAX_NAMES) parts.delete(oldest.next().value!); // those of the last one are still asked for
    // Many addresses are new in each list. Players know a piece again by its name, without what follows `?`.
    return `${path}/${hashOf(SALT + lastNameOf(name))}?part=${part}`;
  });
}

/** Without an expression: one that looks for the last slash takes hours for a name of megabytes. */
function lastNameOf(name: string): string {
  const [path = ''] = name.split('?', 1);
  return path.slice(path.lastIndexOf('/') + 1);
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
      .prepare(`select 1 from episodes where json ->> 'streamUrl' = ? and playlistId = ?`)
      .get(url, playlist.id);
  return !!(isItem ?? isEpisode());
}
