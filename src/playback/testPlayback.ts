import { vi } from 'vitest';
import type { ChannelDto } from '@/api/contracts/catalog';
import type { StreamAccess } from '@/api/contracts/playlists';
import type { BrowserVideoEngine } from '@/native/video/videoEngine';
import type { LivePlayback, VodPlayback } from './request';

/** The service for the tests of whatever holds a player: `vi.mock('@/api/api', () => import(…))`. */
export const api = {
  userSync: {
    progress: vi.fn((_: { items: object[] }) => Promise.resolve()),
    follows: {},
    reminders: {},
  },
  integrations: { trakt: { scrobble: vi.fn((_: { action: string }) => Promise.resolve()) } },
  playlists: {
    streamAccess: vi.fn((playlistId: string): Promise<StreamAccess> => Promise.resolve(account(playlistId))),
  },
};

export const account = (playlistId: string, password = 'key'): StreamAccess => ({
  kind: 'xtream',
  base: 'http://tv',
  containerExtLive: 'ts',
  playlistId,
  username: playlistId,
  password,
});

/**
 * Each name becomes a mock on the engine. The cast hides what is absent: a method not listed here
 * is undefined when called.
 */
const ORDERS = [
  'load',
  'stop',
  'play',
  'pause',
  'seek',
  'selectAudio',
  'selectText',
  'showSubtitles',
  'close',
];

/** Plays nothing. */
export const testEngine = () =>
  Object.fromEntries(ORDERS.map((name) => [name, vi.fn()])) as unknown as BrowserVideoEngine;

/**
 * Pass null for a channel without an address of its own; undefined would bring back the default.
 */
export const channel = (number: number, playlistId = 'p', streamUrl: string | null = `tv:${number}`) =>
  ({ id: `${number}`, extId: `${number}`, playlistId, number, streamUrl, name: `C${number}` }) as ChannelDto;

export const live: LivePlayback = {
  type: 'live',
  channels: [1, 2, 3, 12].map((number) => channel(number)),
  index: 0,
};

export const film: VodPlayback = { type: 'vod', title: 'Film', url: 'tv:film', canonicalRef: 'tmdb:7' };

const episode = (number: number) => ({
  title: `Series · S1 · E${number}`,
  url: `tv:e${number}`,
  canonicalRef: `tmdbep:7:1:${number}`,
});

/**
 * The playback carries the fields of episode 1, which is also the first of its queue.
 */
export const series: VodPlayback = { type: 'vod', ...episode(1), queue: [1, 2, 3].map(episode) };
