import { createServer } from 'node:http';
import type { Server } from 'node:https';
import type { Socket } from 'node:net';

/** What every TLS connection begins with, and no request in plain http. */
const TLS = 22;

/** Sends plain http on to https at the same port: that is what a television makes of a typed address. */
export function leadToHttps(server: Server, closing: AbortSignal) {
  const takers = server.listeners('connection');
  const plain = createServer(({ headers, url }, response) => {
    response.writeHead(302, { Location: `https://${headers.host}${url}`, Connection: 'close' }).end();
  });
  const waiting = new Set<Socket>();
  closing.addEventListener('abort', () => {
    for (const socket of waiting) socket.destroy();
  });
  server.removeAllListeners('connection');
  server.on('connection', (socket: Socket) => {
    waiting.add(socket);
    socket.on('error', () => {}); // whoever has gone needs no answer
    socket.once('close', () => waiting.delete(socket));
    socket.once('readable', () => {
      const start: Buffer | null = socket.read(1);
      if (!start) return;
      socket.unshift(start);
      if (start[0] !== TLS) return void plain.emit('connection', socket);
      waiting.delete(socket);
      for (const take of takers) take.call(server, socket);
    });
  });
}
