/*
 * Exercises the service's HTTP client against faked storage and a faked global fetch. The storage
 * mocks read and change one shared record, so a test sets what is stored or makes storage fail,
 * and afterwards checks what was written. Each test gets a newly loaded client, because the client
 * keeps its address, token and clock offset in module variables. Requests are judged by what
 * reaches fetch, by the value or error that comes back, and by whether the revoked-session handler
 * is called.
 */
import { beforeEach, expect, test, vi } from 'vitest';

/**
 * Hoisted because vi.mock calls are moved above the imports, and their factories need this record.
 */
const stored = vi.hoisted(() => ({
  token: null as string | null,
  base: null as string | null,
  broken: false,
  full: false,
}));
vi.mock('@/native/protectedStore', () => ({
  getSecret: async () => {
    if (stored.broken) throw new Error('storage');
    return stored.token;
  },
  setSecret: async (_name: string, value: string | null) => {
    // Throws before the assignment, so a failed write leaves the former token stored.
    if (stored.full) throw new Error('full');
    stored.token = value;
  },
}));
vi.mock('@/native/keyValueStore', () => ({
  keyValueStore: {
    get: async () => {
      if (stored.broken) throw new Error('storage');
      return stored.base;
    },
  },
}));

let client: typeof import('./http');
const fetch = vi.fn<(url: string, init: RequestInit) => Promise<Response>>();
const onRevoked = vi.fn();

beforeEach(async () => {
  Object.assign(stored, { token: 'stored', base: null, broken: false, full: false });
  vi.stubGlobal(
    'fetch',
    fetch.mockReset().mockImplementation(async () => Response.json({ fine: true })),
  );
  // Without this the import below would hand back the module of the previous test, with its token
  // already read and its clock offset kept.
  vi.resetModules();
  client = await import('./http');
  client.setSessionRevokedHandler(onRevoked.mockReset());
});

const refusal = (status: number, error: object) => Response.json({ error }, { status });
const REVOKED = { code: 'session_revoked', message: 'errors.session_revoked' };

test('a request says who asks, and what it sends', async () => {
  stored.base = 'http://tv.example:4100/api/v1';
  fetch.mockResolvedValueOnce(new Response(null, { status: 204 }));
  expect(await client.http.post('/bare')).toBeUndefined();
  // From here no Authorization header may be sent. The second request also has a body, which is
  // what brings in Content-Type; the undefined field is dropped by JSON.stringify while the null
  // one stays.
  await client.setToken(null);
  expect(await client.http.put('/full', { kept: null, absent: undefined })).toEqual({ fine: true });
  expect(stored.token).toBeNull();
  expect(fetch.mock.calls).toMatchObject([
    ['http://tv.example:4100/api/v1/bare', { method: 'POST', body: undefined }],
    ['http://tv.example:4100/api/v1/full', { method: 'PUT', body: '{"kept":null}' }],
  ]);
  expect(fetch.mock.calls.map(([, { headers }]) => headers)).toEqual([
    { Accept: 'application/json', Authorization: 'Bearer stored' },
    { Accept: 'application/json', 'Content-Type': 'application/json' },
  ]);
});

test.each([
  {
    name: 'no answer',
    answer: () => Promise.reject(new TypeError('offline')),
    error: { status: 0, code: 'NETWORK', messageKey: 'errors.network' },
  },
  {
    name: 'a page of something in between',
    // The body isn't JSON, so parsing it fails and the code is made from the status: 502 gives
    // HTTP_502.
    answer: async () => new Response('<h1>Bad gateway</h1>', { status: 502 }),
    error: { status: 502, code: 'HTTP_502', messageKey: 'errors.network' },
  },
  {
    name: 'a refusal with details',
    answer: async () => refusal(400, { code: 'bad', message: 'errors.validation', details: ['name'] }),
    error: { status: 400, code: 'bad', messageKey: 'errors.validation', details: ['name'] },
  },
  {
    name: 'a refusal without a message',
    answer: async () => refusal(409, { code: 'device_limit' }),
    error: { status: 409, code: 'device_limit', messageKey: 'errors.network' },
  },
  {
    name: 'a wrong password',
    answer: async () => refusal(401, { code: 'wrong_password', message: 'errors.wrong_password' }),
    error: { status: 401, code: 'wrong_password' },
  },
  {
    name: 'a session that was ended elsewhere',
    answer: async () => refusal(401, REVOKED),
    error: { status: 401, code: 'session_revoked' },
    revoked: 1,
  },
])('$name becomes one kind of error', async ({ answer, error, revoked = 0 }) => {
  fetch.mockImplementationOnce(answer);
  // Turns the rejection into a value; if the request succeeded, its answer would fail the instance
  // check below.
  const failure = await client.http.get('/home').catch((thrown) => thrown);
  expect(failure).toBeInstanceOf(client.ApiRequestError);
  expect(failure).toMatchObject(error);
  // A 401 alone isn't enough: the wrong password has that status too, and the handler must stay
  // silent for it.
  expect(onRevoked).toHaveBeenCalledTimes(revoked);
});

test('a late answer to a former token leaves the new session alone', async () => {
  let answer = (_response: Response) => {};
  fetch.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
  const late = client.http.get('/home').catch((thrown) => thrown);
  // The request reads its token before it calls fetch. Waiting for the call makes sure that it
  // went out with "stored", so that "next" is really a later token.
  await vi.waitFor(() => expect(fetch).toHaveBeenCalled());
  await client.setToken('next');
  answer(refusal(401, REVOKED));
  expect(await late).toMatchObject({ code: 'session_revoked' });
  expect(onRevoked).not.toHaveBeenCalled();
});

test('storage that fails once is read again', async () => {
  stored.broken = true;
  await expect(client.http.get('/home')).rejects.toThrow('storage');
  stored.broken = false;
  // The failed read left neither the address nor the token cached, so this request reads both
  // anew.
  expect(await client.http.get('/home')).toEqual({ fine: true });
});

test('on a full disk the token that is stored still serves', async () => {
  stored.full = true;
  // Equal to what is stored, so no write is tried and the full disk doesn't matter; "next" differs
  // and has to be written.
  await client.setToken('stored');
  await expect(client.setToken('next')).rejects.toThrow('full');
});

test('the service’s time is known from its answers, but not from the moment that they take', async () => {
  vi.useFakeTimers({ now: Date.parse('2026-12-22T20:00:00Z') });
  const answerAt = (date: string) => async () => Response.json({}, { headers: { date } });
  // The rows build on each other, as the offset lasts between requests. 3 seconds behind is within
  // the slack of 10 and changes nothing; 25 hours ahead is taken over; the GET is ignored; the
  // last POST differs from the offset in force by 25 hours and brings it back to 0.
  for (const [method, date, time] of [
    ['post', 'Tue, 22 Dec 2026 19:59:57 GMT', '2026-12-22T20:00:00.000Z'],
    ['post', 'Wed, 23 Dec 2026 21:00:00 GMT', '2026-12-23T21:00:00.000Z'],
    ['get', 'Mon, 21 Dec 2026 20:00:00 GMT', '2026-12-23T21:00:00.000Z'], // out of a cache
    ['post', 'Tue, 22 Dec 2026 20:00:00 GMT', '2026-12-22T20:00:00.000Z'],
  ] as const) {
    fetch.mockImplementationOnce(answerAt(date));
    await client.http[method]('/any');
    expect(new Date(client.serviceNow()).toISOString()).toBe(time);
  }
  vi.useRealTimers();
});

test('a token that is set while the stored one is read stays', async () => {
  // Not awaited on purpose: the read is still pending when null is set, and must then return null
  // instead of the "stored" that it found.
  const read = client.getToken();
  await client.setToken(null);
  expect([await read, await client.getToken()]).toEqual([null, null]);
});

test.each([
  { params: undefined, query: '' },
  { params: { none: undefined }, query: '' },
  { params: { page: 1, none: undefined, 'a&b': 'ü c' }, query: '?page=1&a%26b=%C3%BC%20c' },
])('$params is asked as "$query"', ({ params, query }) => {
  expect(client.qs(params)).toBe(query);
});
