import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify';
import { z } from 'zod';
import { check } from './check';
import type { Service } from './service';

/**
 * Lets tests bring about what a healthy service never does. Only there when the service was started for
 * tests. All take JSON:
 *
 *   POST /test/next    { operation: 'GET /playlists', times?, delayMs?, status?, body?, hang? }
 *   DELETE /test/next                            what was told of requests that never came
 *   POST /test/socket  { refused: true }         closes the open sockets, and lets no new one in
 *   POST /test/clock   { moveMs: 60000 }         moves the service's clock
 *   POST /test/revoke  {}                        ends all sessions, as unlinking the devices does
 *   GET  /test/log                               the requests since the last look, as 'GET /playlists'
 *
 * An operation is a method and a path under /api/v1, where * stands for one part.
 */
export function testControl(app: FastifyInstance, service: Service, clock: { offsetMs: number }) {
  let areSocketsRefused = false;
  let rules: (z.infer<typeof Rule> & { pattern: RegExp })[] = [];
  let log: string[] = [];

  app.post('/test/next', ({ body }, reply) => {
    const rule = check(Rule, body);
    const pattern = new RegExp(`^${rule.operation.replaceAll('*', '[^/]+')}$`);
    rules = [...rules, { ...rule, pattern }];
    return reply.code(204).send();
  });
  app.delete('/test/next', (_request, reply) => {
    rules = [];
    return reply.code(204).send();
  });
  app.post('/test/socket', ({ body }, reply) => {
    areSocketsRefused = check(z.object({ refused: z.boolean() }), body).refused;
    service.disconnect();
    return reply.code(204).send();
  });
  app.post('/test/clock', ({ body }, reply) => {
    clock.offsetMs += check(z.object({ moveMs: z.number() }), body).moveMs;
    return reply.code(204).send();
  });
  app.post('/test/revoke', (_request, reply) => {
    service.db.exec('update sessions set revoked = 1');
    return reply.code(204).send();
  });
  app.get('/test/log', () => {
    const requests = log;
    log = [];
    return requests;
  });

  const beforeOperation = async (request: FastifyRequest, reply: FastifyReply) => {
    const operation = `${request.method} ${request.url.replace('/api/v1', '').split('?')[0]}`;
    log.push(`${operation}${request.headers.authorization ? '' : ' (no session)'}`);
    const rule = rules.find(({ pattern }) => pattern.test(operation));
    if (!rule) return;
    rule.times -= 1;
    rules = rules.filter(({ times }) => times > 0);
    if (rule.hang) return new Promise<void>(() => {});
    await new Promise((resolve) => setTimeout(resolve, rule.delayMs));
    if (rule.status) return reply.code(rule.status).send(rule.body ?? {});
  };

  return { beforeOperation, refusesSockets: () => areSocketsRefused };
}

const Rule = z.object({
  operation: z.string(),
  times: z.number().default(1),
  delayMs: z.number().default(0),
  status: z.number().optional(),
  body: z.unknown().optional(),
  hang: z.boolean().default(false),
});
