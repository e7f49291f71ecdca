export type DeviceKind = 'tv' | 'phone';

/** Where the app was opened, like a link that a phone has followed. */
export const startAddress = new URL(globalThis.location?.href ?? 'http://localhost');

/** Fixed by the page's address before any other module loads, so it may be read while modules load. */
export const deviceKind: DeviceKind =
  startAddress.pathname === '/account' || startAddress.searchParams.get('device') === 'phone'
    ? 'phone'
    : 'tv';

/** What the app is told it runs on; nothing else asks the toolkit. */
export const platform = { os: 'android', isTV: deviceKind === 'tv' } as const;

/** Like `de-AT`. */
export const deviceLanguage: string = globalThis.navigator?.language ?? '';
