import { lookup } from 'node:dns';
import { createWriteStream } from 'node:fs';
import { BlockList, isIP } from 'node:net';
import { pipeline } from 'node:stream/promises';
import { Agent, fetch, type Response } from 'undici';
import { limited } from './bytes';
import { refuseFailed, unreachable } from './refusals';

const MAX_REDIRECTS = 5;
/** A provider that says nothing for so long is given up. */
const SILENCE_MS = 120_000;

type Limits = { signal: AbortSignal; maxBytes: number; accept?: string };

/** Fetches an address that a user gave, and never more than the caller has room for. */
export async function fetchOutside(address: string, { signal, maxBytes, accept = '*/*' }: Limits) {
  const { response } = await openOutside(address, signal, { Accept: accept });
  return { response, body: limited(response.body ?? [], maxBytes) };
}

/** Fetches into a file what would be too much for the memory. */
export async function saveOutside(address: string, file: string, limits: Limits): Promise<void> {
  const { response, body } = await fetchOutside(address, limits);
  refuseFailed(response);
  await pipeline(body, createWriteStream(file));
}

/**
 * Only over http and https and never to where machines are set up, at every redirect again. The address
 * that answered comes with the sign-in that it may hold. A failure never tells the address.
 */
export async function openOutside(
  address: string,
  signal: AbortSignal,
  headers: Record<string, string>,
): Promise<{ response: Response; address: string }> {
  let url = new URL(address);
  for (let hop = 0; hop <= MAX_REDIRECTS; hop++) {
    if (!/^https?:$/.test(url.protocol) || isLinkLocal(url.hostname.replace(/^\[|\]$/g, '')))
      throw unreachable();
    const [bare, signIn] = signInOf(url);
    const response = await fetch(bare, {
      dispatcher: agent,
      redirect: 'manual',
      signal,
      headers: { ...headers, ...signIn },
    }).catch(() => {
      throw unreachable();
    });
    const next = response.headers.get('location');
    if (response.status < 300 || response.status >= 400 || !next) return { response, address: url.href };
    await response.body?.cancel();
    if (!URL.canParse(next, url)) throw unreachable();
    url = resolveOutside(next, url);
  }
  throw unreachable();
}

/** An address that another one names. A sign-in goes along, but only to the same host. */
export function resolveOutside(name: string, from: URL): URL {
  const url = new URL(name, from);
  if (url.host === from.host && !url.username) {
    url.username = from.username;
    url.password = from.password;
  }
  return url;
}

function signInOf(url: URL): [bare: URL, headers: Record<string, string>] {
  if (!url.username) return [url, {}];
  const bare = new URL(url);
  bare.username = bare.password = '';
  const account = `${plain(url.username)}:${plain(url.password)}`;
  return [bare, { Authorization: `Basic ${Buffer.from(account).toString('base64')}` }];
}

function plain(part: string): string {
  try {
    return decodeURIComponent(part);
  } catch {
    return part; // a password with a percent sign in it
  }
}

/** Where clouds and devices tell their own secrets. Tuners and list tools live elsewhere. */
const linkLocal = new BlockList();
linkLocal.addSubnet('169.254.0.0', 16, 'ipv4');
linkLocal.addSubnet('fe80::', 10, 'ipv6');

const isLinkLocal = (host: string) =>
  isIP(host) > 0 && linkLocal.check(host, isIP(host) === 6 ? 'ipv6' : 'ipv4');

/** A name counts by the address that is really connected to: its next answer could be another. */
const agent = new Agent({
  headersTimeout: SILENCE_MS,
  bodyTimeout: SILENCE_MS,
  connect: {
    lookup: (host, options, done) =>
      lookup(host, { ...options, all: true }, (error, found = []) => {
        const [first, ...others] = found.filter(({ address }) => !isLinkLocal(address));
        if (!first) return done(error ?? new Error('No address to connect to'), '');
        if (options.all) return done(null, [first, ...others]);
        done(null, first.address, first.family);
      }),
  },
});
