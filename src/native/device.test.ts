/*
 * Runs the device detection against a table of user agents, finger counts and addresses. The
 * module settles its constants while it loads, so a case first puts its globals in place and then
 * imports a fresh copy.
 */
import { afterEach, expect, test, vi } from 'vitest';

afterEach(() => vi.unstubAllGlobals());

/**
 * `Mobile` in `rest` is all that tells the phone's agent from the tablet's; the tablet becomes a
 * `phone` by its touch points.
 */
const chrome = (system: string, rest = 'Safari/537.36') =>
  `Mozilla/5.0 (${system}) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/94.0.4606.128 ${rest}`;

// The laptop's ten fingers don't make it a phone: they count only beside `Macintosh`, or `Android`
// with no `TV` after it.
test.each([
  { name: 'an LG', agent: chrome('Web0S; Linux/SmartTV'), kind: 'tv', platform: 'webos' },
  {
    name: 'a Samsung that counts its remote as fingers',
    agent: chrome('SMART-TV; LINUX; Tizen 6.5'),
    touch: 5,
    kind: 'tv',
    platform: 'tizen',
  },
  {
    name: 'an Android television',
    agent: chrome('Linux; Android 11; BRAVIA 4K VH2'),
    kind: 'tv',
    platform: 'androidtv',
  },
  {
    name: 'an Android phone',
    agent: chrome('Linux; Android 13; K', 'Mobile Safari/537.36'),
    touch: 5,
    kind: 'phone',
    platform: 'android',
  },
  {
    name: 'an Android tablet',
    agent: chrome('Linux; Android 13; K'),
    touch: 5,
    kind: 'phone',
    platform: 'android',
  },
  {
    name: 'an iPhone',
    agent: 'Mozilla/5.0 (iPhone; CPU iPhone OS 17_5 like Mac OS X) Version/17.5 Mobile/15E148 Safari/604.1',
    touch: 5,
    kind: 'phone',
    platform: 'ios',
  },
  {
    name: 'an iPad',
    agent: 'Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15_7) Version/17.5 Safari/605.1.15',
    touch: 5,
    kind: 'phone',
    platform: 'ios',
  },
  {
    name: 'a laptop with a touchscreen',
    agent: chrome('Windows NT 10.0; Win64; x64'),
    touch: 10,
    kind: 'tv',
    platform: 'web',
  },
  {
    name: 'a computer that a television’s code leads on',
    agent: chrome('X11'),
    address: '/account?code=1',
    kind: 'phone',
    platform: 'web',
  },
  {
    name: 'the drawn television, looked at on a phone',
    agent: 'Mobile',
    address: '/app?device=tv',
    kind: 'tv',
    platform: 'androidtv',
  },
])(
  '$name is a $kind, listed as $platform',
  async ({ agent, touch = 0, address = '/app', kind, platform }) => {
    // Without this, the import below would hand back the constants of the case before.
    vi.resetModules();
    vi.stubGlobal('navigator', { userAgent: agent, maxTouchPoints: touch });
    vi.stubGlobal('location', { href: `https://192.168.1.5:4100${address}` });
    const { deviceKind, devicePlatform } = await import('./device');
    expect({ deviceKind, devicePlatform }).toEqual({ deviceKind: kind, devicePlatform: platform });
  },
);
