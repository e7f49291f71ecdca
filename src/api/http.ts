import { brandInfo } from '@/app/brand';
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

type GetOptions = { signal?: AbortSignal };

export const http = {
  get: <Answer>(path: string, options: GetOptions = {}) => request<Answer>('GET', path, undefined, options),
  /** For answers of many megabytes, which would hold up the screen while they are parsed. */
  getLarge: <Answer>(path: string) => request<Answer>('GET', path, undefined, {}, fetchLargeJson),
  post: <Answer = void>(path: string, body?: object) => request<Answer>('POST', path, body),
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
export function getApiBase(): Promise<string> {
  apiBase ??= keyValueStore.get('tesk.api.base').then((stored) => stored ?? DEFAULT_API_BASE);
  return apiBase;
}

export function getToken(): Promise<string | null> {
  token ??= getSecret(TOKEN_KEY);
  return token;
}

/** Counts at once; done when it is stored as well. */
export async function setToken(value: string | null): Promise<void> {
  token = Promise.resolve(value);
  for (const listener of tokenListeners) listener();
  await setSecret(TOKEN_KEY, value);
}

export function onTokenChange(listener: () => void): () => void {
  tokenListeners.add(listener);
  return () => tokenListeners.delete(listener);
}

/** Called when the service says that the current session was ended elsewhere. */
export function setSessionRevokedHandler(handler: (() => void) | null) {
  sessionRevokedHandler = handler;
}

const TOKEN_KEY = 'tesk.auth.token';

let apiBase: Promise<string> | undefined;
let token: Promise<string | null> | undefined;
const tokenListeners = new Set<() => void>();
let sessionRevokedHandler: (() => void) | null = null;

const plainFetch = async (url: string, init: RequestInit) => {
  const response = await fetch(url, init);
  return { status: response.status, json: () => response.json() as Promise<unknown> };
};

async function request<Answer>(
  method: string,
  path: string,
  body?: object,
  { signal }: GetOptions = {},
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
  const failure = ApiError.safeParse(await response.json().catch(() => null)).data?.error;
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
