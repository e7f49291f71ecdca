/*
 * Gives fetchUpdateManifest a faked answer and checks what it takes, what it refuses and when it
 * finds nothing on offer. Each refused package differs in one field from a manifest that passes,
 * so the refusal has one cause.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { fetchUpdateManifest } from './updateManifest';

const BASE = 'https://tv.example/';
/**
 * The spaces around the digest get trimmed and its mixed case is kept; 32 pairs make the 64 hex
 * digits needed.
 */
const good = {
  versionCode: 20000,
  versionName: '2.0',
  url: '/downloads/2.apk',
  sha256: ` ${'aB'.repeat(32)} `,
};

afterEach(() => void vi.unstubAllGlobals());

const answer = (manifest: object, status = 200) =>
  vi.stubGlobal(
    'fetch',
    vi.fn(async () => new Response(JSON.stringify(manifest), { status })),
  );

test('a package of the service itself is taken', async () => {
  answer({ ...good, minVersionCode: 0 });
  expect(await fetchUpdateManifest(BASE)).toEqual({
    versionCode: 20000,
    versionName: '2.0',
    url: 'https://tv.example/downloads/2.apk',
    sha256: 'aB'.repeat(32),
    minVersionCode: null,
  });
});

test('a service below a path keeps its downloads there', async () => {
  answer(good);
  // The address begins with a slash, yet it is joined to the path of the base instead of replacing
  // it.
  expect((await fetchUpdateManifest(`${BASE}quenvix/`))?.url).toBe(
    'https://tv.example/quenvix/downloads/2.apk',
  );
  expect(fetch).toHaveBeenCalledWith(
    new URL('https://tv.example/quenvix/downloads/quenvix-latest.json'),
    expect.anything(),
  );
});

// The digest here has 31 pairs, so 62 digits instead of 64.
test.each<[string, object]>([
  ['from another host', { url: 'https://other.example/2.apk' }],
  ['not over https', { url: 'http://tv.example/2.apk' }],
  ['without a whole digest', { sha256: 'ab'.repeat(31) }],
  ['of another app', { package: 'com.other' }],
  ['without a version', { versionCode: '2' }],
])('a package %s is not', async (_name, change) => {
  answer({ ...good, ...change });
  await expect(fetchUpdateManifest(BASE)).rejects.toMatchObject({ messageKey: 'settings.updateFailed' });
});

test('a service without downloads has nothing newer; one that fails says nothing of it', async () => {
  answer({}, 404);
  expect(await fetchUpdateManifest(BASE)).toBeNull();
  // The body is a good manifest, so the status alone makes this fail.
  answer(good, 500);
  await expect(fetchUpdateManifest(BASE)).rejects.toThrow();
});
