import { readdirSync, readFileSync } from 'node:fs';
import type { IncomingMessage, ServerResponse } from 'node:http';
import { join } from 'node:path';
import { json } from 'node:stream/consumers';
import { beforeEach, expect, test, vi } from 'vitest';
import { AuthSession } from '../../src/api/contracts/auth';
import { OpenSubtitlesStatusDto, SubtitleDownloadDto } from '../../src/api/contracts/integrations';
import { type TestDevice, testService } from '../testService';
import { testStandIn } from '../testStandIn';
import { addressFor, queryOf, tryKey } from './askOpenSubtitles';
import { download } from './files';
import { moveCues } from './moveCues';
import { resultsOf, searchOf } from './openSubtitles';

const FILE = 'WEBVTT\n\n00:00:01.000 --> 00:00:03.500\nThe tide turns.\n';

/** What has been asked, in order. */
let asked: string[] = [];
let validToken = 'token-1';

/**
 * Makes an answer with a fixed status. Strings go out as they are, which allows bodies that are
 * not JSON; anything else is serialised.
 */
const answer = (status: number, body: unknown) => (response: ServerResponse) => {
  response.statusCode = status;
  response.end(typeof body === 'string' ? body : JSON.stringify(body));
};

/** For those who are signed in there. */
const signedIn = (body: object) => (response: ServerResponse, request: IncomingMessage) => {
  const isValid = request.headers.authorization === `Bearer ${validToken}`;
  // A refused request is noted with a suffix, so counting the plain path '/download' counts only
  // downloads that were granted.
  asked.push(`${request.url}${isValid ? '' : ' refused'}`);
  answer(isValid ? 200 : 401, body)(response);
};

const standIn = testStandIn(
  ({ pathname }) => pathname,
  (url) => ({
    '/login': async (response: ServerResponse, request: IncomingMessage) => {
      // Noted before the password is looked at, so failed logins count too.
      asked.push('/login');
      const { password } = (await json(request)) as { password: string };
      if (password !== 'open-sesame')
        return answer(401, { message: 'Error, invalid username/password' })(response);
      const user = { allowed_downloads: 20, level: 'Sub leecher', user_id: 1, vip: false };
      answer(200, { token: validToken, base_url: 'api.opensubtitles.com', user, status: 200 })(response);
    },
    '/infos/user': signedIn({
      data: {
        allowed_downloads: 20,
        downloads_count: 3,
        remaining_downloads: 17,
        level: 'Sub leecher',
        vip: false,
      },
    }),
    '/download': signedIn({ link: `${url}/file`, file_name: 'a.vtt', remaining: 16 }),
    '/file': FILE,
  }),
);

const { inside, dataDir, newDevice, moveClock } = testService('off', () => ({
  subtitles: { url: standIn.url(), key: 'app-key' },
}));

// Only the list and the token start afresh. Linked accounts, kept answers and a moved clock carry
// over to the next test.
beforeEach(() => {
  asked = [];
  validToken = 'token-1';
});

const ask = (tv: TestDevice, method: string, path: string, body?: object) =>
  tv.call(method, `/integrations/subtitles${path}`, body);
const status = (tv: TestDevice) => tv.get(OpenSubtitlesStatusDto, '/integrations/subtitles/status');
const logIn = (tv: TestDevice, password = 'open-sesame') =>
  ask(tv, 'POST', '/login', { username: 'ada', password });

/**
 * Registers a device and logs it in, failing at once if the login does, so that a test does not
 * stumble over it later.
 */
async function linked(name: string) {
  const tv = await newDevice(name);
  expect(await logIn(tv)).toMatchObject({ status: 200 });
  return tv;
}

/**
 * Goes the way of a player: the download route gives an address, which is then fetched without the
 * device's session.
 */
async function fileOf(tv: TestDevice, file: object): Promise<string> {
  const { url } = SubtitleDownloadDto.parse((await ask(tv, 'POST', '/download', file)).body);
  return (await fetch(url)).text();
}

test('a file is downloaded once, and served again and moved without another', async () => {
  const tv = await linked('subtitles-once');
  expect(await status(tv)).toMatchObject({ connected: true, username: 'ada', remainingDownloads: 17 });
  const { deviceId } = await tv.get(AuthSession, '/auth/session');
  const fetchFile = () => download(inside(), `device:${deviceId}`, { fileId: 9001, offsetMs: 0 });
  // Both calls start before either has an answer, so the single download counted below also shows
  // that simultaneous requests share one.
  await Promise.all([fetchFile(), fetchFile()]);
  expect(await fileOf(tv, { fileId: 9001 })).toBe(FILE);
  // 1500 ms later, 00:00:01.000 becomes 00:00:02.500 and 00:00:03.500 becomes 00:00:05.000.
  expect(await fileOf(tv, { fileId: 9001, offsetMs: 1500 })).toContain('00:00:02.500 --> 00:00:05.000');
  const downloads = () => asked.filter((path) => path === '/download').length;
  expect(downloads()).toBe(1);
  expect(await status(tv)).toMatchObject({ remainingDownloads: 16 });
  await ask(tv, 'DELETE', '/cache');
  // What it was told of the file still holds, so not even this counts.
  expect(await fileOf(tv, { fileId: 9001 })).toBe(FILE);
  expect(downloads()).toBe(1);
});

test('an address for a player ends, and tells nobody else of the file', async () => {
  const tv = await linked('subtitles-ticket');
  const { url } = SubtitleDownloadDto.parse((await ask(tv, 'POST', '/download', { fileId: 5 })).body);
  // Puts the file's id where the ticket stands: knowing the id must not be enough to get the file.
  expect((await fetch(url.replace(/[^/]+$/, '5'))).status).toBe(404);
  // One millisecond more than an hour, after which the address has to be gone.
  await moveClock(3_600_001);
  expect((await fetch(url)).status).toBe(404);
});

test('a file that fails to come can be fetched again without another download', async () => {
  const tv = await linked('subtitles-again');
  // The download is granted, but its link leads to a page instead of subtitles. The second try
  // must use the same link again, as a new one would count against the quota.
  standIn.answers['/file'] = '<html>Busy</html>';
  expect(await ask(tv, 'POST', '/download', { fileId: 77 })).toMatchObject({ code: 'subtitle_file' });
  standIn.answers['/file'] = FILE;
  expect(await fileOf(tv, { fileId: 77 })).toBe(FILE);
  expect(asked.filter((path) => path === '/download')).toHaveLength(1);
});

test('nobody has to sign in twice, until their password is another', async () => {
  const tv = await linked('subtitles-renewal');
  // The token from linking is now refused, so both downloads below need a new one at the same
  // moment, and one login has to do for the two.
  validToken = 'token-2';
  asked = [];
  await Promise.all([fileOf(tv, { fileId: 11 }), fileOf(tv, { fileId: 12 })]);
  expect(asked.filter((path) => path === '/login')).toHaveLength(1);
  validToken = 'token-3';
  // From here the stored password fails as well. The first download finds that out with one login;
  // the second must fail without trying another.
  standIn.answers['/login'] = (response: ServerResponse) => {
    asked.push('/login');
    answer(401, {})(response);
  };
  asked = [];
  for (const fileId of [13, 14])
    expect((await ask(tv, 'POST', '/download', { fileId })).status).toBeGreaterThan(400);
  expect(asked.filter((path) => path === '/login')).toHaveLength(1);
  expect(await status(tv)).toMatchObject({ available: true, connected: false });
  await moveClock(3_600_001); // this password is refused for all tests until then
});

test('a wrong password is told, and not tried again', async () => {
  const tv = await newDevice('subtitles-wrong');
  // Sends the same wrong password twice. Both get the same answer, yet the site hears of it once.
  for (let i = 0; i < 2; i++)
    expect(await logIn(tv, 'guessed')).toMatchObject({
      status: 422,
      message: 'errors.opensubtitles_credentials_invalid',
    });
  expect(asked).toEqual(['/login']);
  expect(await status(tv)).toMatchObject({ connected: false });
});

test('no password, token or key lies open in the data', async () => {
  await linked('subtitles-sealed');
  // Moves what is still in the write-ahead log into the database file, so that the search below
  // covers it.
  inside().db.pragma('wal_checkpoint(truncate)');
  for (const name of readdirSync(dataDir()).filter((file) => file.includes('.db'))) {
    // Latin-1 turns each byte into one character, so plain text can be found anywhere in a binary
    // file.
    const bytes = readFileSync(join(dataDir(), name), 'latin1');
    // The file's name stands on both sides so that a failure shows which file it was.
    for (const secret of ['open-sesame', 'token-1', 'app-key'])
      expect([name, bytes.includes(secret)]).toEqual([name, false]);
  }
});

test('each trouble has its own answer, and the link stays', async () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const tv = await linked('subtitles-troubles');
  const wanted = { kind: 'movie', languages: ['en'] };
  // The 429 comes last because the service then waits before it asks again, which would spoil any
  // case after it.
  for (const [i, { there, code }] of [
    { there: answer(406, { requests: 20, remaining: 0, reset_time_utc: '' }), code: 'subtitle_quota' },
    { there: answer(403, { message: 'You cannot consume this service' }), code: 'integration_unavailable' },
    { there: answer(500, {}), code: 'integration_upstream' },
    { there: answer(200, '<html>'), code: 'integration_upstream' },
    { there: answer(200, ''), code: 'integration_upstream' },
    { there: (response: ServerResponse) => response.destroy(), code: 'integration_upstream' },
    { there: answer(429, {}), code: 'rate_limited' },
  ].entries()) {
    standIn.answers['/download'] = there;
    // Each round takes a new file id, so that nothing kept from an earlier round can answer in
    // place of the site.
    expect(await ask(tv, 'POST', '/download', { fileId: 100 + i })).toMatchObject({ code });
  }
  expect(await status(tv)).toMatchObject({ connected: true });
  await moveClock(10_000); // the wait that it asked for
  standIn.answers['/subtitles'] = '';
  expect((await ask(tv, 'POST', '/search', { ...wanted, tmdbId: 7012 })).body).toEqual({ items: [] });
  // Compared whole and in order: the used-up quota writes no warning, the six other troubles write
  // one each, and the search adds none.
  expect(warn.mock.calls.flat()).toEqual([
    'OpenSubtitles refuses its key',
    'OpenSubtitles answers 500',
    'OpenSubtitles answers with something else than data',
    'OpenSubtitles answers with nothing',
    'OpenSubtitles does not answer',
    'OpenSubtitles asks to wait',
  ]);
  warn.mockRestore();
});

test('the key is known to work, or not', async () => {
  // Silences a single warning; later ones would be printed again.
  vi.spyOn(console, 'warn').mockImplementationOnce(() => {});
  standIn.answers['/infos/languages'] = { data: [{ language_code: 'pt-PT', language_name: 'Portuguese' }] };
  expect(await tryKey(inside())).toBe(true);
  standIn.answers['/infos/languages'] = answer(403, {});
  expect(await tryKey(inside())).toBe(false);
  standIn.answers['/infos/languages'] = answer(500, {});
  // A 500 says nothing about the key, so this has to reject instead of giving false.
  await expect(tryKey(inside())).rejects.toThrow();
});

// Only a plain host under opensubtitles.com is followed. The others have the name in the wrong
// place, or a slash or @ that would change which host is meant, and fall back to the usual
// address, as null does.
test.each([
  { told: 'vip-api.opensubtitles.com', goesTo: 'https://vip-api.opensubtitles.com/api/v1' },
  { told: 'opensubtitles.com.example', goesTo: 'https://api.opensubtitles.com/api/v1' },
  { told: 'example/.opensubtitles.com', goesTo: 'https://api.opensubtitles.com/api/v1' },
  { told: 'me@x.opensubtitles.com', goesTo: 'https://api.opensubtitles.com/api/v1' },
  { told: null, goesTo: 'https://api.opensubtitles.com/api/v1' },
])('told to ask $told, the key goes to $goesTo', ({ told, goesTo }) => {
  expect(addressFor('https://api.opensubtitles.com/api/v1', told)).toBe(goesTo);
});

test('a search is sent in the form that the site reads at once', () => {
  const episode = {
    kind: 'episode',
    tmdbId: 7001,
    seasonNum: 1,
    episodeNum: 3,
    languages: ['pt', 'de'],
  } as const;
  // Names are in alphabetical order and pt has become two languages. The list is copied because
  // `as const` makes it read-only, which the request type does not take.
  expect(queryOf(searchOf({ ...episode, languages: [...episode.languages] }))).toBe(
    '?ai_translated=exclude&episode_number=3&foreign_parts_only=exclude&languages=de,pt-br,pt-pt&order_by=download_count&parent_tmdb_id=7001&season_number=1',
  );
  // Without an id the title itself is sent, in lower case and with a plus for the space, together
  // with the type.
  expect(queryOf(searchOf({ kind: 'movie', query: 'Low Tide', languages: ['en'] }))).toBe(
    '?ai_translated=exclude&foreign_parts_only=exclude&languages=en&order_by=download_count&query=low+tide&type=movie',
  );
});

test('results come without what is broken or in parts', () => {
  const file = { file_id: 9001, cd_number: 1, file_name: null };
  const attributes = {
    language: 'pt-BR',
    release: 'Low.Tide',
    download_count: 412,
    ratings: 8,
    votes: 0,
    files: [file],
  };
  // Of four entries one stays: the second has two files, the third lacks a language and a file,
  // and the last is null. The file without a name takes that of the release, and a rating of 8
  // from 0 votes becomes null.
  const results = resultsOf({
    data: [
      { attributes },
      { attributes: { ...attributes, files: [file, file] } },
      { attributes: { files: [] } },
      null,
    ],
  });
  expect(results).toEqual([
    {
      fileId: 9001,
      fileName: 'Low.Tide',
      language: 'pt-br',
      release: 'Low.Tide',
      hearingImpaired: false,
      downloadCount: 412,
      rating: null,
    },
  ]);
});

test('cues move, and those before the beginning go', () => {
  const file =
    '1\r\n00:00:01,000 --> 00:00:02,000\r\nGone\r\n\r\n2\r\n00:59:59,900 --> 01:00:01,000\r\nAt 10:20:30.400\r\n';
  // 00:59:59,900 plus 200 ms carries over into the next hour, and the comma becomes a point. The
  // time in the spoken line must stay, as only the arrow line is moved.
  expect(moveCues(file, 200)).toContain('01:00:00.100 --> 01:00:01.200\r\nAt 10:20:30.400');
  const earlier = moveCues(file, -2500);
  // The first cue ends at 2000 ms, which -2500 takes below zero, so it goes as a whole.
  expect(earlier).not.toContain('Gone');
  expect(earlier).toContain('00:59:57.400 --> 00:59:58.500');
  const noTime = `${'1'.repeat(500_000)} --> 2`; // would take minutes to look through from each digit on
  expect(moveCues(noTime, 200)).toBe(noTime);
});
