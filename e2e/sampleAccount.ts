import type { APIRequestContext } from '@playwright/test';

export type SampleAccount = { base: string; username: string; password: string };

/** What a user would have in a letter from the provider that comes with the sample. */
export async function sampleAccount(serviceUrl: string, request: APIRequestContext): Promise<SampleAccount> {
  const device = { deviceKey: 'reads the sample account', platform: 'web' };
  const { token } = await (await request.post(`${serviceUrl}/api/v1/auth/device`, { data: device })).json();
  const get = async (path: string) =>
    (
      await request.get(`${serviceUrl}/api/v1${path}`, { headers: { authorization: `Bearer ${token}` } })
    ).json();
  const [{ id }] = await get('/playlists');
  return get(`/playlists/${id}/stream-access`);
}
