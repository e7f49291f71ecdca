import { api } from '@/api/api';
import { ApiRequestError, getApiBase } from '@/api/http';
import type { OpenUrl } from '@/native/video/connecting';
import { StreamFailure } from '@/native/video/failure';

/** Providers don't let a browser read their streams, so the service passes them on, one for each device. */
export function streamOpener(): OpenUrl {
  /** By it the service tells this player from the device's others. */
  let former: string | undefined;
  return async (url, again) => {
    const service = new URL(await getApiBase());
    if (new URL(url).origin === service.origin) return url;
    try {
      const { path } = await api.playlists.openStream({ url, former: again ? former : undefined });
      former = path;
      return new URL(path, service).href;
    } catch (error) {
      const isReplaced = error instanceof ApiRequestError && error.code === 'replaced';
      throw isReplaced ? new StreamFailure('replaced') : error;
    }
  };
}
