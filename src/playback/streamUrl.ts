import { api } from '@/api/api';
import { ApiRequestError, getApiBase } from '@/api/http';
import { StreamFailure } from '@/native/video/failure';

/** Providers don't let a browser read their streams, so the service passes them on, one for each device. */
export async function openableUrl(url: string, again: boolean): Promise<string> {
  const service = new URL(await getApiBase());
  if (new URL(url).origin === service.origin) return url;
  try {
    const { path } = await api.playlists.openStream({ url, former: again ? lastPath : undefined });
    lastPath = path;
    return new URL(path, service).href;
  } catch (error) {
    const isReplaced = error instanceof ApiRequestError && error.code === 'replaced';
    throw isReplaced ? new StreamFailure('replaced') : error;
  }
}

/** By it the service tells this page from the device's others. */
let lastPath: string | undefined;
