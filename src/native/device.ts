export type DeviceKind = 'tv' | 'phone';

/** Fixed by the page's address before any other module loads, so it may be read while modules load. */
export const deviceKind: DeviceKind =
  new URLSearchParams(globalThis.location?.search).get('device') === 'phone' ? 'phone' : 'tv';

/** What the app is told it runs on; nothing else asks the toolkit. */
export const platform = { os: 'android', isTV: deviceKind === 'tv' } as const;
