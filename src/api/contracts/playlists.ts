import { z } from 'zod';
import { dateTime } from './common';

export const PlaylistType = z.enum(['xtream', 'm3u', 'stalker']);
export type PlaylistType = z.infer<typeof PlaylistType>;

export const PlaylistCreateReq = z.object({
  name: z.string().min(1).max(80),
  type: PlaylistType,
  url: z.url().max(4000),
  username: z.string().max(200).optional(),
  password: z.string().max(200).optional(),
  mac: z.string().max(40).optional(),
  epgUrl: z.url().max(4000).optional(),
});
export type PlaylistCreateReq = z.infer<typeof PlaylistCreateReq>;

export const PlaylistDto = z.object({
  id: z.string(),
  name: z.string(),
  type: PlaylistType,
  status: z.enum(['pending', 'syncing', 'ready', 'error']),
  syncError: z.string().nullable(),
  lastSyncAt: dateTime.nullable(),
  counts: z.object({ channels: z.number(), movies: z.number(), series: z.number() }),
  enrichment: z
    .object({
      moviesMatched: z.number(),
      moviesTotal: z.number(),
      seriesMatched: z.number(),
      seriesTotal: z.number(),
    })
    .optional(),
  /** The version of its catalog: a stored copy of the same version is current. */
  contentHash: z.string().nullish(),
  providerExpiresAt: dateTime.nullish(),
  createdAt: dateTime,
  /** Nobody has added it: it is there to try the app. */
  isSample: z.boolean(),
});
export type PlaylistDto = z.infer<typeof PlaylistDto>;

/** What stream addresses are made of. Holds the provider's password, so it is never stored. */
export const StreamAccess = z.object({
  playlistId: z.string(),
  kind: z.enum(['xtream', 'direct', 'stalker']),
  base: z.string().optional(),
  username: z.string().optional(),
  password: z.string().optional(),
  directUrl: z.string().optional(),
  containerExtLive: z.string(),
  /** From UTC to the provider's clock, for replays. */
  timeshiftUtcOffsetMinutes: z.number().optional(),
});
export type StreamAccess = z.infer<typeof StreamAccess>;
