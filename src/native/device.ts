export type DeviceKind = 'tv' | 'phone';

/** Where the app was opened, like a link that a phone has followed. */
export const startAddress = new URL(globalThis.location?.href ?? 'http://localhost');

/** The drawn devices of the desk say which they are. Fixed before any other module loads, so that all may read it. */
export const deviceKind: DeviceKind =
  startAddress.pathname === '/account' ? 'phone' : kindOf(startAddress.searchParams.get('device'));

function kindOf(named: string | null): DeviceKind {
  if (named) return named === 'phone' ? 'phone' : 'tv';
  const { userAgent = '', maxTouchPoints = 0 } = globalThis.navigator ?? {};
  // Tablets don't call themselves mobile. Some televisions have fingers too: their remotes.
  const isTablet = maxTouchPoints > 1 && /Macintosh|Android(?!.*TV)/.test(userAgent);
  return isTablet || /Mobi/.test(userAgent) ? 'phone' : 'tv';
}

/** What the app is told it runs on; nothing else asks the toolkit. */
export const platform = { os: 'android', isTV: deviceKind === 'tv' } as const;

/** By which its user tells it from their others. A computer is a browser, whichever interface it shows. */
export const devicePlatform = platformOf(startAddress.searchParams.has('device'));

function platformOf(isDrawn: boolean): 'androidtv' | 'android' | 'ios' | 'tizen' | 'webos' | 'web' {
  const { userAgent = '', maxTouchPoints = 0 } = globalThis.navigator ?? {};
  if (!isDrawn) {
    if (/Tizen/.test(userAgent)) return 'tizen';
    if (/Web0S/.test(userAgent)) return 'webos';
    if (/iPhone|iPad/.test(userAgent) || (/Macintosh/.test(userAgent) && maxTouchPoints > 1)) return 'ios';
    if (/Macintosh|Windows|X11/.test(userAgent)) return 'web';
  }
  return deviceKind === 'tv' ? 'androidtv' : 'android';
}

/** Like `de-AT`. */
export const deviceLanguage: string = globalThis.navigator?.language ?? '';
