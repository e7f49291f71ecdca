/*
 * Builds the whole service from one set of options, starts it and returns its address with a way
 * to close it. Data, clock, sources and sockets are gathered in one service object, which the
 * route groups and the sample provider share. A request passes the host check first, then for the
 * API the session check, then its route; what a route throws comes back through one error handler
 * in a single JSON form. Hooks run in the order in which they are added, so their place matters.
 */
import type { IncomingHttpHeaders, Server } from 'node:http';
import type { Server as HttpsServer } from 'node:https';
import { type AddressInfo, createServer } from 'node:net';
import compress from '@fastify/compress';
import fastify, { type FastifyError, type FastifyInstance, type FastifyReply } from 'fastify';
import packageJson from '../package.json' with { type: 'json' };
import { routes as accountRoutes, sessionRevoked, tokenOf } from './accounts/routes';
import { sessionOf } from './accounts/sessions';
import { hostInUrl, isOwnHost, publicHostOf } from './address';
import { certificateFile, readCertificate } from './certificate';
import { openDataFolder } from './dataFolder';
import { Failure, notFound } from './failure';
import { createPlaylist } from './library/playlists';
import { relayRoutes, ticketRoutes } from './library/relay';
import { routes as libraryRoutes } from './library/routes';
import { keepMatching } from './matching/matching';
import { isTooDeep } from './nesting';
import { servePages } from './pages';
import { routes as followRoutes } from './person/follows';
import { routes as historyRoutes } from './person/history';
import { routes as homeRoutes } from './person/home';
import { routes as progressRoutes } from './person/progress';
import { routes as reminderRoutes } from './person/reminders';
import { routes as watchedRoutes } from './person/watched';
import { leadToHttps } from './plainHttp';
import { routes as preferenceRoutes } from './preferences';
import { samplePages } from './sample/pages';
import {
  followAddress,
  providerRoutes,
  removeSampleLists,
  type SampleSize,
  sampleAccount,
} from './sample/provider';
import { sampleSites } from './sample/sites';
import { followScores } from './sample/sports';
import { routes as searchRoutes } from './search';
import { ownerOf, type Routes, type Service } from './service';
import { createSockets } from './socket';
import { createAnswers } from './sources/answers';
import type { SourceKeys } from './sources/keys';
import { createSources } from './sources/source';
import { routes as sportRoutes } from './sports/routes';
import { isDiskFull } from './startProblem';
import { routes as subtitleRoutes } from './subtitles/routes';
import { testControl } from './testControl';
import { routes as titleRoutes } from './titles/routes';
import { routes as traktRoutes } from './trakt/routes';

export type ServerOptions = {
  dataDir: string;
  /** Any free one when 0. */
  port: number;
  /** Only this machine unless a home network is named. */
  host?: string;
  /** The built app. */
  appDir: string;
  sample: SampleSize | 'off';
  /** Without a key for it, a public source is never asked. */
  sourceKeys?: SourceKeys;
  forTests?: boolean;
};

export async function startServer({
  dataDir,
  port,
  host = 'localhost',
  appDir,
  sample,
  sourceKeys = {},
  forTests = false,
}: ServerOptions) {
  // Browsers give no encryption to plain http from another machine, and the app needs it.
  const publicHost = await publicHostOf(host);
  // False on localhost; elsewhere what reading the certificate returns. The scheme of the public
  // address, the server options and the host check all hang on whether it is truthy.
  const https = host !== 'localhost' && readCertificate(await certificateFile(dataDir, publicHost));
  const { db, library, answers, close: closeData } = openDataFolder(dataDir);
  // The rooms need the address before the service listens.
  const address = { host, port: port || (await freePort()) };
  const publicUrl = `${https ? 'https' : 'http'}://${hostInUrl(publicHost)}:${address.port}`;
  // An object rather than a number, because the test control gets the same one: a changed offsetMs
  // shows at once in now(), which the service hands out.
  const clock = { offsetMs: 0 };
  const closing = new AbortController();
  const endings: (() => void)[] = [];
  const sockets = createSockets();
  const now = () => Date.now() + clock.offsetMs;
  const service: Service = {
    db,
    library,
    answers: createAnswers(answers, now),
    sources: createSources(sourceKeys, now, closing.signal),
    sample: sampleSites,
    now,
    dataDir,
    publicUrl,
    push: sockets.push,
    followers: sockets.followers,
    disconnect: sockets.disconnect,
    closing: closing.signal,
    onClose: (end) => void endings.push(end),
  };

  keepMatching(service);

  const app = fastify({
    ...(https && { https }),
    bodyLimit: MAX_BODY_BYTES,
    requestTimeout: REQUEST_MS,
    forceCloseConnections: true,
    // Errors met before routing, such as the path '/%E0%A4%A', skip the error handler below and
    // would otherwise go out in the framework's own form.
    frameworkErrors: (error, _request, reply) => sendFailure(error, reply),
  }) as unknown as FastifyInstance;
  app.setErrorHandler<FastifyError | Failure>((error, _request, reply) => {
    // Who waited for a list is let go, and what fails from then on is no news.
    if (closing.signal.aborted) return reply.code(503).send();
    return sendFailure(error, reply);
  });
  // The two 'error' settings make the parser refuse a body with a '__proto__' key or a
  // 'constructor' that carries a 'prototype'.
  const parseJson = app.getDefaultJsonParser('error', 'error');
  // The body arrives as raw bytes so that its nesting can be judged before JSON is parsed; one
  // that is too deep never reaches the parser.
  app.addContentTypeParser<Buffer>('application/json', { parseAs: 'buffer' }, (request, body, done) => {
    if (isTooDeep(body)) return done(new Failure(400, 'bad_request', 'errors.bad_request'));
    return parseJson(request, body.toString(), done);
  });
  app.setNotFoundHandler(() => {
    throw notFound();
  });
  // Open sockets first, or the server would wait for them.
  app.addHook('preClose', async () => {
    // The endings run before the signal aborts, so they still find it unaborted.
    for (const end of endings) end();
    closing.abort();
  });
  // Runs once the server has stopped listening, so no new request can come upon closed data.
  app.addHook('onClose', async () => closeData());
  // A website can give its own name this machine's address, and would then be let in by the browser as ours.
  // Over https no certificate fits such a name.
  const isForeign = ({ headers }: { headers: IncomingHttpHeaders }) => !https && !isOwnHost(headers.host);
  // Added to the app itself, so it covers pages and provider paths as well as the API. The headers
  // are set first and thus go out with a 421 too: over plain http a request for
  // 'rebound.example:4100' ends here.
  app.addHook('onRequest', async (request, reply) => {
    // No other site lays its own buttons over the app, and nothing is a page that doesn't say so.
    reply.headers({
      'Content-Security-Policy': "frame-ancestors 'self'",
      'X-Content-Type-Options': 'nosniff',
    });
    if (isForeign(request)) return reply.code(421).type('text/plain').send(`Quenvix is at ${publicUrl}\n`);
  });
  await app.register(compress, { threshold: 2048 });

  const control = forTests ? testControl(app, service, clock) : null;
  await app.register(
    async (api) => {
      // Goes in ahead of the session check that serveApi adds, and so runs before it.
      if (control) api.addHook('onRequest', control.beforeOperation);
      serveApi(api, service);
    },
    { prefix: '/api/v1' },
  );
  relayRoutes(app, service);
  await app.register(async (pages) => samplePages(pages), { prefix: '/provider' });
  followScores(service);
  if (sample !== 'off') {
    await app.register(async (provider) => providerRoutes(provider, service, sample), {
      prefix: '/provider',
    });
    followAddress(service);
    service.onNewDevice = (owner) =>
      createPlaylist(service, owner, { name: 'Sample TV', type: 'xtream', ...sampleAccount(service) });
  } else removeSampleLists(service);
  await servePages(app, appDir, dataDir);
  if (https) leadToHttps(app.server as unknown as HttpsServer, closing.signal);
  // Sockets get the host check handed to them separately. Outside tests control is null, the
  // comparison yields false, and only the host decides.
  sockets.attach(
    app.server as Server,
    service,
    (request) => isForeign(request) || control?.refusesSockets() === true,
  );

  const close = () => app.close();
  try {
    await app.listen(address);
  } catch (error) {
    // Closing also runs the hooks above, so a taken port doesn't leave the data folder open.
    await close();
    throw error;
  }
  return { url: service.publicUrl, service, close };
}

/** Whoever sends more has a reason, which its route tells. */
const MAX_BODY_BYTES = 200_000;
/** A request that takes longer to arrive is given up, or half ones would hold their connections for good. */
const REQUEST_MS = 120_000;

const ROOMS: Routes[] = [
  accountRoutes,
  preferenceRoutes,
  followRoutes,
  reminderRoutes,
  progressRoutes,
  historyRoutes,
  watchedRoutes,
  homeRoutes,
  libraryRoutes,
  ticketRoutes,
  titleRoutes,
  sportRoutes,
  traktRoutes,
  subtitleRoutes,
  searchRoutes,
];

function serveApi(api: FastifyInstance, service: Service) {
  // The no-store header is set before the early return, so public paths under '/auth/' get it as
  // well. A revoked session is told apart from a missing one. On success, session and owner are
  // put on the request, where handlers such as the search read the owner.
  api.addHook('onRequest', async (request, reply) => {
    if (request.routeOptions.url?.includes('/auth/')) reply.header('Cache-Control', 'no-store');
    if (request.routeOptions.config.isPublic) return;
    const session = sessionOf(service, tokenOf(request) ?? '');
    if (session?.revoked) throw sessionRevoked();
    if (!session) throw new Failure(401, 'unauthorized', 'errors.unauthorized');
    Object.assign(request, { session, owner: ownerOf(session) });
  });
  api.get('/health', { config: { isPublic: true } }, () => ({ version: packageJson.version }));
  api.get('/config', { config: { isPublic: true } }, () => ({ publicUrl: service.publicUrl }));
  for (const routes of ROOMS) routes(api, service);
}

function sendFailure(error: FastifyError | Failure, reply: FastifyReply) {
  const { status, code, messageKey, details } = error instanceof Failure ? error : failureOf(error);
  return reply.code(status).send({ error: { code, message: messageKey, details } });
}

/** The framework's own refusals, in the form that the app reads. */
function failureOf({ statusCode = 500, code, message, stack }: FastifyError): Failure {
  // Has to come before the general case: 413 is below 500 and would become 'bad_request'. A 414,
  // by contrast, keeps its status and takes that code.
  if (statusCode === 413) return new Failure(413, 'payload_too_large', 'errors.payload_too_large');
  if (statusCode < 500) return new Failure(statusCode, 'bad_request', 'errors.bad_request');
  // Reached only from 500 upwards, which is also what an error without a status counts as. A full
  // disk is answered with 507 and not logged; the rest is logged and answered without its details.
  if (isDiskFull(code)) return new Failure(507, 'disk_full', 'errors.disk_full');
  console.error(stack ?? message);
  return new Failure(500, 'internal', 'errors.internal');
}

/**
 * Listens on port 0, which makes the system choose a free port, reads the number and lets go of
 * it, because the service itself has to listen there.
 */
async function freePort(): Promise<number> {
  const server = createServer();
  await new Promise<void>((resolve) => server.listen(0, 'localhost', resolve));
  const { port } = server.address() as AddressInfo;
  await new Promise((resolve) => server.close(resolve));
  return port;
}
