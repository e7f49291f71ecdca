import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import type { Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { join } from 'node:path';
import compress from '@fastify/compress';
import fastifyStatic from '@fastify/static';
import fastify, { type FastifyError, type FastifyInstance } from 'fastify';
import selfsigned from 'selfsigned';
import packageJson from '../package.json' with { type: 'json' };
import { routes as accountRoutes, sessionRevoked, tokenOf } from './accounts/routes';
import { accountsSchema } from './accounts/schema';
import { sessionOf } from './accounts/sessions';
import { openDatabase } from './db';
import { Failure } from './failure';
import { createPlaylist } from './library/playlists';
import { routes as libraryRoutes } from './library/routes';
import { librarySchema, playlistsSchema } from './library/schema';
import { routes as followRoutes } from './person/follows';
import { routes as homeRoutes } from './person/home';
import { routes as preferenceRoutes } from './person/preferences';
import { routes as progressRoutes } from './person/progress';
import { routes as reminderRoutes } from './person/reminders';
import { personSchema } from './person/schema';
import { type Owner, ownerOf, type Service } from './service';
import { createSockets } from './socket';
import { testControl } from './testControl';
import { linksSchema } from './world/links';
import { providerRoutes, type SampleSize, sampleAccount } from './world/provider';
import { routes as worldRoutes } from './world/routes';

export type ServerOptions = {
  dataDir: string;
  /** Any free one when 0. */
  port: number;
  /** Only this machine unless a home network is named. */
  host?: string;
  /** The built app. */
  appDir: string;
  sample: SampleSize | 'off';
  forTests?: boolean;
};

export async function startServer({
  dataDir,
  port,
  host = 'localhost',
  appDir,
  sample,
  forTests = false,
}: ServerOptions) {
  const isOpen = host !== 'localhost';
  const clock = { offsetMs: 0 };
  const socket = { refused: false };
  const endings: (() => void)[] = [];
  const sockets = createSockets();
  const service: Service = {
    db: openDatabase(dataDir, 'service', accountsSchema + playlistsSchema + personSchema + linksSchema),
    library: openDatabase(dataDir, 'library', librarySchema),
    now: () => Date.now() + clock.offsetMs,
    dataDir,
    publicUrl: '',
    push: sockets.push,
    disconnect: sockets.disconnect,
    onClose: (end) => void endings.push(end),
  };

  const app = fastify({
    // Browsers give no encryption to plain http from another machine, and the app needs it.
    ...(isOpen && { https: await certificate(dataDir) }),
    bodyLimit: 2_000_000,
    forceCloseConnections: true,
  }) as unknown as FastifyInstance;
  app.setErrorHandler<FastifyError | Failure>((error, _request, reply) => {
    const { status, code, messageKey, details } = error instanceof Failure ? error : failureOf(error);
    return reply.code(status).send({ error: { code, message: messageKey, details } });
  });
  app.setNotFoundHandler(() => {
    throw new Failure(404, 'not_found', 'errors.not_found');
  });
  app.addHook('onClose', () => {
    for (const end of endings) end();
    service.db.close();
    service.library.close();
  });
  await app.register(compress, { threshold: 2048 });

  // The rooms need the address, and the address is known once the server listens: so the port first.
  const listening = port || (await freePort());
  service.publicUrl = `${isOpen ? 'https' : 'http'}://${isOpen ? host : 'localhost'}:${listening}`;
  const before = forTests ? testControl(app, service, clock, socket) : null;

  await app.register(
    async (api) => {
      if (before) api.addHook('onRequest', before);
      api.decorateRequest('owner', null as unknown as Owner);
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
      for (const routes of [
        accountRoutes,
        preferenceRoutes,
        followRoutes,
        reminderRoutes,
        progressRoutes,
        homeRoutes,
        libraryRoutes,
        worldRoutes,
      ]) {
        routes(api, service);
      }
    },
    { prefix: '/api/v1' },
  );

  if (sample !== 'off') {
    await app.register(async (provider) => providerRoutes(provider, service, sample), {
      prefix: '/provider',
    });
    service.onNewDevice = (owner) =>
      createPlaylist(service, owner, { name: 'Sample TV', type: 'xtream', ...sampleAccount(service) });
  }

  await serveApp(app, appDir);
  sockets.attach(app.server as Server, service, () => socket.refused);
  await app.listen({ port: listening, host: isOpen ? host : 'localhost' });
  return { url: service.publicUrl, service, close: () => app.close() };
}

async function serveApp(app: FastifyInstance, appDir: string) {
  if (!existsSync(appDir)) return;
  const isPage = (path: string) => path.endsWith('.html');
  await app.register(fastifyStatic, {
    root: appDir,
    cacheControl: false,
    // Built files carry their content's hash in their names; the pages name the newest.
    setHeaders: (reply, path) =>
      void reply.header('Cache-Control', isPage(path) ? 'no-cache' : 'public, max-age=31536000, immutable'),
  });
  app.get('/app', (_request, reply) => reply.sendFile('app.html'));
}

/** The framework's own refusals, in the form that the app reads. */
function failureOf({ statusCode = 500, message, stack }: FastifyError): Failure {
  if (statusCode === 413) return new Failure(413, 'payload_too_large', 'errors.payload_too_large');
  if (statusCode < 500) return new Failure(statusCode, 'bad_request', 'errors.bad_request');
  console.error(stack ?? message);
  return new Failure(500, 'internal', 'errors.internal');
}

async function freePort(): Promise<number> {
  const { createServer } = await import('node:net');
  const server = createServer();
  await new Promise<void>((resolve) => server.listen(0, 'localhost', resolve));
  const { port } = server.address() as AddressInfo;
  await new Promise((resolve) => server.close(resolve));
  return port;
}

async function certificate(dataDir: string): Promise<{ key: string; cert: string }> {
  const file = join(dataDir, 'certificate.json');
  if (!existsSync(file)) {
    const made = await selfsigned.generate([{ name: 'commonName', value: 'Quenvix' }], { keySize: 2048 });
    writeFileSync(file, JSON.stringify({ key: made.private, cert: made.cert }), { mode: 0o600 });
  }
  return JSON.parse(readFileSync(file, 'utf8'));
}
