/*
 * Holds the open WebSockets of one service in a single map and sends frames to them. `attach`
 * takes over the upgrade requests of an HTTP server and puts each new socket into the map without
 * a session. `receive` then gives it one after a good `auth` frame, and adds or drops topics as
 * the device asks. `push`, `followers` and `disconnect` go through the same map, so a socket that
 * closes has to leave it.
 */
import type { IncomingMessage, Server } from 'node:http';
import { type WebSocket, WebSocketServer } from 'ws';
import { SESSION_ENDED, WsClientMsg, type WsServerMsg } from '../src/api/contracts/socket';
import { sessionOf } from './accounts/sessions';
import { ownerOf, type Service, type Session } from './service';

/** Sockets that say nothing would fill the machine. */
const SIGN_IN_MS = 10_000;

type Client = { session: Session | null; topics: Set<string> };

/** The open sockets of one service. */
export function createSockets() {
  const clients = new Map<WebSocket, Client>();

  // A frame without a topic goes to `user`, so it too reaches only sockets that have subscribed to
  // that. Without `exceptDevice` no device is left out, as no device id equals undefined.
  const push: Service['push'] = ({ owner, topic = 'user', exceptDevice }, frame) => {
    for (const [socket, { session, topics }] of clients) {
      const isMeant = session && ownerOf(session) === owner && session.deviceId !== exceptDevice;
      if (isMeant && topics.has(topic)) socket.send(JSON.stringify(frame));
    }
  };

  const followers: Service['followers'] = (topic) => {
    const following = [...clients.values()].flatMap(({ session, topics }) =>
      session && topics.has(topic) ? ownerOf(session) : [],
    );
    // An owner with a television and a telephone on the same topic is named once.
    return [...new Set(following)];
  };

  const disconnect: Service['disconnect'] = (whose = {}) => {
    for (const [socket, { session }] of clients) {
      // A field that is left out matches every socket: `{}` closes even those without a session. A
      // `userId` of null is not left out; it matches sessions in which nobody has signed in.
      const isMeant =
        (whose.deviceId === undefined || session?.deviceId === whose.deviceId) &&
        (whose.userId === undefined || session?.userId === whose.userId);
      if (isMeant) socket.close();
    }
  };

  const attach = (server: Server, service: Service, isRefused: (request: IncomingMessage) => boolean) => {
    const sockets = new WebSocketServer({ noServer: true, maxPayload: 10_000 });
    server.on('upgrade', (request, connection, head) => {
      if (request.url !== '/ws' || isRefused(request)) return connection.destroy();
      request.socket.setKeepAlive(true, 60_000); // a television without power says no goodbye
      sockets.handleUpgrade(request, connection, head, (socket) => {
        const client: Client = { session: null, topics: new Set() };
        clients.set(socket, client);
        // Signing in doesn't stop the timer: it looks at the session only when it fires, and then
        // leaves a signed-in socket alone.
        const tooLong = setTimeout(() => client.session || socket.terminate(), SIGN_IN_MS);
        socket.on('message', (data) => receive(service, socket, client, String(data)));
        socket.on('close', () => {
          clearTimeout(tooLong);
          clients.delete(socket);
        });
        socket.on('error', () => {}); // it closes, and the device comes back
      });
    });
    service.onClose(() => {
      for (const socket of clients.keys()) socket.terminate();
    });
  };

  return { push, followers, disconnect, attach };
}

/** Nothing is told to a socket before its first frame has named a session that is good. */
function receive(service: Service, socket: WebSocket, client: Client, text: string) {
  const message = parse(text);
  const answer = (frame: WsServerMsg) => socket.send(JSON.stringify(frame));
  if (message?.t === 'auth') {
    const session = sessionOf(service, message.token);
    if (!session || session.revoked) return socket.close(SESSION_ENDED);
    client.session = session;
    return answer({ t: 'authok' });
  }
  // Ends a socket that asks for something before `auth`, and also a signed-in one whose frame
  // can't be read.
  if (!client.session || !message) return socket.close();
  if (message.t === 'sub') client.topics.add(message.topic);
  if (message.t === 'unsub') client.topics.delete(message.topic);
  if (message.t === 'ping') answer({ t: 'pong' });
}

/**
 * Text that isn't JSON and JSON of the wrong shape both give undefined, so `receive` has one case
 * to handle.
 */
function parse(text: string): WsClientMsg | undefined {
  try {
    return WsClientMsg.safeParse(JSON.parse(text)).data;
  } catch {
    return undefined;
  }
}
