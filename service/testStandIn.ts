import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { afterAll, beforeAll, beforeEach } from 'vitest';

type Answering = (response: ServerResponse, request: IncomingMessage) => unknown;

/**
 * A server in the place of somebody else's. It answers whatever a test puts into `answers`, which begins
 * anew for each test; a function answers for itself.
 */
export function testStandIn(
  nameOf: (url: URL) => string,
  beginning: (url: string) => Record<string, unknown>,
) {
  const answers: Record<string, unknown> = {};
  const server = createServer((request, response) => {
    const answer = answers[nameOf(new URL(request.url!, 'http://stand-in'))];
    if (typeof answer === 'function') return (answer as Answering)(response, request);
    response.statusCode = answer === undefined ? 404 : 200;
    response.end(typeof answer === 'string' || Buffer.isBuffer(answer) ? answer : JSON.stringify(answer));
  });
  const url = () => `http://localhost:${(server.address() as AddressInfo).port}`;
  beforeAll(() => new Promise<void>((resolve) => void server.listen(0, resolve)));
  afterAll(() => {
    server.closeAllConnections();
    server.close();
  });
  beforeEach(() => {
    for (const name of Object.keys(answers)) delete answers[name];
    Object.assign(answers, beginning(url()));
  });
  return { url, answers };
}
