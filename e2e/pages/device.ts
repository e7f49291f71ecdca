import { deviceIdentity } from '@/native/deviceIdentity';
import { afterInteractions } from '@/native/frames';
import { keyValueStore } from '@/native/keyValueStore';
import { withLock } from '@/native/locks';
import { getSecret, setSecret } from '@/native/protectedStore';

/** What only a real browser proves, for e2e/device.spec.ts to call. */
const device = { afterInteractions, deviceIdentity, getSecret, keyValueStore, setSecret, withLock };
export type Device = typeof device;

Object.assign(globalThis, { device });
