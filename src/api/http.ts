import { z } from 'zod';
import { brandInfo } from '@/brand';
import { keyValueStore } from '@/native/keyValueStore';
import { fetchLargeJson } from '@/native/largeJson';
import { getSecret, setSecret } from '@/native/protectedStore';
import { ApiError } from './contracts/common';

/** The one error of the service's client. `messageKey` is a text key that a screen can show as it is. */
export class ApiRequestError extends Error {
  override name = 'ApiRequestError';

  constructor(
    /** 0 when no answer came. */
    readonly status: number,
    readonly code: string,
    readonly messageKey: string,
    readonly details?: unknown,
  ) {
    super(messageKey);
  }
}

export type Abortable = { signal?: AbortSignal };

export const http = {
  get: <Answer>(path: string, options: Abortable = {}) => request<Answer>('GET', path, undefined, options),
  /** For answers of many megabytes, which would hold up the screen while they are parsed. */
  getLarge: <Answer>(path: string, options: Abortable = {}) =>
    request<Answer>('GET', path, undefined, options, fetchLargeJson),
  post: <Answer = void>(path: string, body?: object, options: Abortable = {}) =>
    request<Answer>('POST', path, body, options),
  put: <Answer = void>(path: string, body?: object) => request<Answer>('PUT', path, body),
  del: <Answer = void>(path: string) => request<Answer>('DELETE', path),
};

/** A query string; absent values are left out, null is sent as "null". */
export function qs(params: Record<string, unknown> = {}): string {
  const pairs = Object.entries(params)
    .filter(([, value]) => value !== undefined)
    .map(([name, value]) => `${encodeURIComponent(name)}=${encodeURIComponent(String(value))}`);
  return pairs.length > 0 ? `?${pairs.join('&')}` : '';
}

export const DEFAULT_API_BASE = `https://${brandInfo.domain}/api/v1`;

/** Read once; a stored address replaces the built-in one. */
export async function getApiBase(): Promise<string> {
  apiBase ??= (await keyValueStore.get('tesk.api.base')) ?? DEFAULT_API_BASE;
  return apiBase;
}

export async function getToken(): Promise<string | null> {
  const stored = token === undefined ? await getSecret(TOKEN_KEY) : null;
  // One that was set in the meantime is newer.
  if (token === undefined) token = stored;
  return token;
}

/** Counts at once; done when it is stored as well. */
export async function setToken(value: string | null): Promise<void> {
  const isOther = value !== token;
  token = value;
  if (isOther) for (const listener of tokenListeners) listener();
  // What is there already needs no room on a full disk.
  if (value !== (await getSecret(TOKEN_KEY))) await setSecret(TOKEN_KEY, value);
}

/** Another tab may have signed in or out meanwhile. True when it has left another token. */
export async function rereadToken(): Promise<boolean> {
  const stored = await getSecret(TOKEN_KEY);
  if (stored === null || stored === token) return false;
  await setToken(stored);
  return true;
}

export function onTokenChange(listener: () => void): () => void {
  tokenListeners.add(listener);
  return () => tokenListeners.delete(listener);
}

/** The time by the service's clock: a television's own can be off by hours. */
export const serviceNow = () => Date.now() + clockOffsetMs;

/** Called when the service says that the current session was ended elsewhere. */
export function setSessionRevokedHandler(handler: (() => void) | null) {
  sessionRevokedHandler = handler;
}

const TOKEN_KEY = 'tesk.auth.token';

/** Both are undefined until they have been read. */
let apiBase: string | undefined;
let token: string | null | undefined;
const tokenListeners = new Set<() => void>();
let sessionRevokedHandler: (() => void) | null = null;

/** Whatever stands between the app and the service may leave parts out. */
const Refusal = z.object({ error: ApiError.shape.error.partial() });

/** Smaller differences are the time that an answer takes. */
const CLOCK_SLACK_MS = 10_000;
let clockOffsetMs = 0;

const plainFetch = async (url: string, init: RequestInit) => {
  const response = await fetch(url, init);
  const offsetMs = Date.parse(response.headers.get('date') ?? '') - Date.now();
  // Other answers can come out of a cache.
  if (init.method === 'POST' && Math.abs(offsetMs - clockOffsetMs) > CLOCK_SLACK_MS) clockOffsetMs = offsetMs;
  return { status: response.status, json: () => response.json() as Promise<unknown> };
};

async function request<Answer>(
  method: string,
  path: string,
  body?: object,
  { signal }: Abortable = {},
  send: typeof plainFetch = plainFetch,
): Promise<Answer> {
  const [base, bearer] = await Promise.all([getApiBase(), getToken()]);
  const headers: Record<string, string> = { Accept: 'application/json' };
  if (body) headers['Content-Type'] = 'application/json';
  if (bearer) headers.Authorization = `Bearer ${bearer}`;
  const response = await send(base + path, {
    method,
    headers,
    body: body && JSON.stringify(body),
    signal,
  }).catch(() => {
    throw new ApiRequestError(0, 'NETWORK', 'errors.network');
  });
  if (response.status === 204) return undefined as Answer;
  if (response.status >= 200 && response.status < 300) return (await response.json()) as Answer;
  const failure = Refusal.safeParse(await response.json().catch(() => null)).data?.error;
  // A late answer to a former token says nothing about the session that replaced it.
  if (response.status === 401 && failure?.code === 'session_revoked' && (await getToken()) === bearer) {
    sessionRevokedHandler?.();
  }
  throw new ApiRequestError(
    response.status,
    failure?.code ?? `HTTP_${response.status}`,
    failure?.message ?? 'errors.network',
    failure?.details,
  );
}
