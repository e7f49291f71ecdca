import { ApiRequestError } from '@/api/http';
import { brandInfo } from '@/brand';
import { APP_VERSION_CODE } from '@/native/appVersion';

export type UpdateManifest = {
  versionName: string;
  versionCode: number;
  url: string;
  sha256: string;
  /** Builds below this one must update. */
  minVersionCode: number | null;
};

/**
 * The newest build that the service at `base` offers; null when there is none. Fails when that can't be learnt,
 * or isn't to be trusted.
 */
export async function fetchUpdateManifest(base: string): Promise<UpdateManifest | null> {
  const headers = { 'Cache-Control': 'no-cache' };
  const response = await fetch(under(base, '/downloads/quenvix-latest.json'), { headers });
  if (response.status === 404) return null;
  const manifest = response.ok ? checked(await response.json().catch(() => ({})), base) : null;
  if (!manifest) throw new ApiRequestError(response.status, 'update_refused', 'settings.updateFailed');
  return manifest;
}

export const isNewer = ({ versionCode }: UpdateManifest) => versionCode > APP_VERSION_CODE;

export const isBelowMinimum = ({ minVersionCode }: UpdateManifest) =>
  minVersionCode !== null && APP_VERSION_CODE < minVersionCode;

/** The service may stand below a path of its host. */
const under = (base: string, address: string) =>
  new URL(/^https?:/i.test(address) ? address : `${base.replace(/\/+$/, '')}/${address.replace(/^\/+/, '')}`);

/** A package is only taken from the service itself, over https, and with a digest to check it by. */
function checked(manifest: Record<string, unknown>, base: string): UpdateManifest | null {
  const { versionCode, versionName, minVersionCode } = manifest;
  const sha256 = String(manifest.sha256 ?? '').trim();
  if (typeof versionCode !== 'number' || typeof manifest.url !== 'string') return null;
  if (typeof manifest.package === 'string' && manifest.package !== brandInfo.appId.android) return null;
  const url = under(base, manifest.url);
  if (!/^[0-9a-f]{64}$/i.test(sha256) || url.protocol !== 'https:' || url.origin !== new URL(base).origin)
    return null;
  return {
    versionCode,
    versionName: typeof versionName === 'string' ? versionName : '',
    url: url.href,
    sha256,
    minVersionCode: typeof minVersionCode === 'number' && minVersionCode > 0 ? minVersionCode : null,
  };
}
