import { isIP, isIPv6 } from 'node:net';
import { networkInterfaces } from 'node:os';

/** How others reach a service that listens on every address of this machine. */
export function publicHostOf(host: string): string {
  if (host !== '0.0.0.0' && host !== '::') return host;
  const addresses = Object.values(networkInterfaces()).flatMap((found) => found ?? []);
  return addresses.find(({ internal, family }) => !internal && family === 'IPv4')?.address ?? host;
}

export const hostInUrl = (host: string) => (isIPv6(host) ? `[${host}]` : host);

/** Whether a request names this machine itself, or its bare address: no foreign name leads there. */
export function isOwnHost(host = ''): boolean {
  const name = URL.canParse(`http://${host}`) ? new URL(`http://${host}`).hostname : '';
  return name === 'localhost' || isIP(name.replace(/^\[|\]$/g, '')) > 0;
}
