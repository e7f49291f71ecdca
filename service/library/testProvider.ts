/*
 * Gives tests an imitated provider and a device that uses it. `testProvider` picks its answer by
 * the `action` parameter, or by the path where there is none. `newSubscriber` registers a device
 * and extends it with steps for playlists; it needs the addresses of the service and the provider,
 * so both must be there first.
 */
import { expect } from 'vitest';
import { CatalogSnapshotRes } from '../../src/api/contracts/catalog';
import { createDevice } from '../testService';
import { testStandIn } from '../testStandIn';

/** A provider, asked by action or path. */
export const testProvider = () =>
  testStandIn(
    ({ searchParams, pathname }) => searchParams.get('action') ?? pathname,
    (url) => ({
      '/player_api.php': {
        user_info: { auth: 1, exp_date: '4070908800.12345' },
        server_info: { timestamp_now: 1735000000, time_now: '24.12.2026 23:06' },
      },
      get_live_categories: [{ category_id: 1, category_name: 'News' }],
      get_vod_categories: [],
      get_series_categories: [],
      // As an object with gaps, with a nameless entry, numbers as texts and texts as numbers.
      get_live_streams: {
        0: { stream_id: '7', name: 'One', category_id: '1' },
        4: { stream_id: 8, name: null },
        5: { stream_id: 9, name: 24, category_id: 1 },
      },
      get_vod_streams: [],
      get_series: [{ series_id: 5, name: 'Harbour', category_id: null, tmdb: '12.5' }],
      get_series_info: {
        episodes: [
          [{ id: '51', episode_num: '1', season: 1, info: { movie_image: `${url}/still.png` } }],
          [{ id: '52', episode_num: 2, season: 1, info: [] }],
        ],
      },
    }),
  );

/** A device that adds playlists of the provider. */
export async function newSubscriber(serviceUrl: string, providerUrl: string, deviceKey: string) {
  const device = createDevice(serviceUrl, deviceKey);
  await device.register();
  const add = async (request: object) => {
    const { message } = await device.call('POST', '/playlists', { name: 'Mine', ...request });
    // A refusal comes back as its message in place of an id, so that a test can check either. The
    // id is that of the first playlist, which suits a device with just one.
    return message ?? (await device.firstPlaylist()).id;
  };
  const addAccount = () => add({ type: 'xtream', url: providerUrl, username: 'me', password: 'secret' });
  const channels = async (id: string) => {
    const snapshot = await device.get(CatalogSnapshotRes, `/catalog/${id}/snapshot`);
    // An answer marked `current` gives an empty list, just as a playlist without channels does.
    return snapshot.current ? [] : snapshot.channels.map(({ name }) => name);
  };
  const refresh = async (status: string) => {
    await device.call('POST', `/playlists/${(await device.firstPlaylist()).id}/refresh`);
    // The call may be answered before the refresh has ended, so the status is polled until it is
    // the expected one.
    await expect.poll(async () => (await device.firstPlaylist()).status).toBe(status);
  };
  return { ...device, add, addAccount, channels, refresh };
}
