/*
 * Checks which HTTP request a call of the api object turns into, and how a session answer is
 * validated. The global fetch is replaced by a mock that replies with the shared `answer`, which
 * beforeEach resets; a test that needs another reply sets it before calling.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { api } from './api';

// Vitest hoists this above the imports, so the api module loads with a store that holds no secret.
vi.mock('@/native/protectedStore', () => ({ getSecret: async () => null }));

const SESSION = { token: 't', deviceId: 'd', userId: null, email: null };
let answer: object;
const fetch = vi.fn(async (_url: string, _init: RequestInit) => Response.json(answer));

beforeEach(() => {
  answer = { items: [] };
  vi.stubGlobal('fetch', fetch.mockClear());
});

test.each([
  {
    call: () => api.playlists.remove('../a b'),
    sent: 'DELETE /playlists/..%2Fa%20b',
  },
  {
    call: () => api.catalog.epgWindow('p', ['a', 'b'], '2026-01-01T00:00:00Z', '2026-01-02T00:00:00Z'),
    sent: 'GET /catalog/p/epg/window?channels=a%2Cb&from=2026-01-01T00%3A00%3A00Z&to=2026-01-02T00%3A00%3A00Z',
  },
  {
    call: () => api.sports.sportCountryLeagues('ice hockey', 'Côte'),
    sent: 'GET /sports/ice%20hockey/leagues?country=C%C3%B4te',
  },
  {
    call: () => api.userSync.follows.remove({ entityType: 'channel', entityRef: 'p:7' }),
    sent: 'DELETE /follows?entityType=channel&entityRef=p%3A7',
  },
  {
    // The leading blank goes before the cut, so 120 x remain of 130; cutting first would leave
    // 119.
    call: () =>
      api.userSync.follows.create({ entityType: 'team', entityRef: '7', label: ` ${'x'.repeat(130)}` }),
    sent: `POST /follows {"entityType":"team","entityRef":"7","label":"${'x'.repeat(120)}"}`,
  },
  {
    call: () => api.userSync.follows.create({ entityType: 'team', entityRef: '7', label: '  ' }),
    sent: 'POST /follows {"entityType":"team","entityRef":"7"}',
  },
])('$sent', async ({ call, sent }) => {
  await call();
  const [url, { method, body }] = fetch.mock.lastCall!;
  // Drops the host before '/api/v1' and, for requests without one, the undefined body.
  expect([method, url.split('/api/v1')[1], body].filter(Boolean).join(' ')).toBe(sent);
});

test('a session is checked when it arrives, and only what is known of it is kept', async () => {
  answer = { ...SESSION, ip: '10.0.0.7' };
  expect(await api.auth.session()).toEqual(SESSION);
  answer = { ...SESSION, deviceId: undefined };
  await expect(api.auth.session()).rejects.toThrow('deviceId');
});
