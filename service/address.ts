import { createSocket } from 'node:dgram';
import { once } from 'node:events';
import { isIP, isIPv6 } from 'node:net';
import { networkInterfaces } from 'node:os';

/** How others reach a service that listens on every address of this machine. */
export async function publicHostOf(host: string): Promise<string> {
  if (host !== '0.0.0.0' && host !== '::') return host;
  return homeAddress(networkInterfaces(), await routedAddress()) ?? host;
}

/** Virtual machines have adapters of their own, so the one that leads outside counts. No television is in a tunnel. */
export function homeAddress(adapters: ReturnType<typeof networkInterfaces>, routed?: string) {
  const addresses = Object.values(adapters)
    .flatMap((found) => found ?? [])
    .filter(({ internal, family }) => !internal && family === 'IPv4');
  const real = addresses.filter(({ mac }) => mac !== '00:00:00:00:00:00');
  const found = real.find(({ address }) => address === routed) ?? real[0] ?? addresses[0];
  return found?.address;
}

/** The address from which this machine would speak to others. Connecting such a socket sends nothing. */
async function routedAddress(): Promise<string | undefined> {
  const socket = createSocket('udp4');
  try {
    const connected = once(socket, 'connect');
    socket.connect(9, '203.0.113.1');
    await connected;
    return socket.address().address;
  } catch {
    return undefined; // there is no way out
  } finally {
    socket.close();
  }
}

export const hostInUrl = (host: string) => (isIPv6(host) ? `[${host}]` : host);

/** Whether a request names this machine itself, or its bare address: no foreign name leads there. */
export function isOwnHost(host = ''): boolean {
  const name = URL.canParse(`http://${host}`) ? new URL(`http://${host}`).hostname : '';
  return name === 'localhost' || isIP(name.replace(/^\[|\]$/g, '')) > 0;
}
