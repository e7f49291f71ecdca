import { devicePlatform } from './device';
import { keyValueStore } from './keyValueStore';
import { withLock } from './locks';

/** What the service knows this device by. The key stays the same for as long as the storage does. */
export async function deviceIdentity() {
  return {
    deviceKey: await withLock('device.key', deviceKey),
    platform: devicePlatform,
    model: browserName(),
  };
}

const KEY = 'tesk.device.key';

async function deviceKey(): Promise<string> {
  const known = await keyValueStore.get(KEY);
  if (known) return known;
  const fresh = Array.from(crypto.getRandomValues(new Uint8Array(16)), (byte) =>
    byte.toString(16).padStart(2, '0'),
  ).join('');
  await keyValueStore.set(KEY, fresh);
  return fresh;
}

function browserName(): string {
  const names = ['Edg', 'OPR', 'Firefox', 'Chrome', 'Safari'];
  const found = names.find((name) => navigator.userAgent.includes(`${name}/`));
  return { Edg: 'Edge', OPR: 'Opera' }[found ?? ''] ?? found ?? 'Browser';
}
