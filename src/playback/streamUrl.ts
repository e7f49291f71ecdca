import { api } from '@/api/api';
import { getApiBase } from '@/api/http';

/** Providers don't let a browser read their streams, so the service passes them on. */
export async function openableUrl(url: string): Promise<string> {
  const service = new URL(await getApiBase());
  if (new URL(url).origin === service.origin) return url;
  const { path } = await api.playlists.openStream(url);
  return new URL(path, service).href;
}
