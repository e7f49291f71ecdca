import { z } from 'zod';
import { dateTime } from './common';

export const EpgEntryDto = z.object({
  channelExtId: z.string(),
  start: dateTime,
  stop: dateTime,
  title: z.string(),
  description: z.string().nullable(),
  /** Whether it can be replayed; absent, the channel's archive decides. */
  archived: z.boolean().optional(),
});
export type EpgEntryDto = z.infer<typeof EpgEntryDto>;

const NowNext = { now: EpgEntryDto.nullable(), next: EpgEntryDto.nullable() };

/** By the channels' ext ids; `missing` names those whose guide is still being fetched. */
export const EpgNowRes = z.object({
  entries: z.record(z.string(), z.object(NowNext)),
  missing: z.array(z.string()),
});
export type EpgNowRes = z.infer<typeof EpgNowRes>;

export const EpgWindowRes = z.object({
  entries: z.record(z.string(), z.array(EpgEntryDto)),
  missing: z.array(z.string()),
});
export type EpgWindowRes = z.infer<typeof EpgWindowRes>;

export const EpgNowAllRes = z.object({ rows: z.array(z.object({ ref: z.string(), ...NowNext })) });
export type EpgNowAllRes = z.infer<typeof EpgNowAllRes>;

export const EpgTableRes = z.object({
  entries: z.array(EpgEntryDto),
  refreshedAt: dateTime.nullable(),
  stale: z.boolean(),
  /** The service is still loading this channel's guide. */
  pending: z.boolean(),
});
export type EpgTableRes = z.infer<typeof EpgTableRes>;
