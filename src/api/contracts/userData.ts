import { z } from 'zod';
import { CanonicalRef, dateTime, Paginated } from './common';
import { ShelfItem } from './home';

export const ProgressUpsertReq = z.object({
  items: z
    .array(
      z.object({
        kind: z.enum(['movie', 'episode', 'live']),
        canonicalRef: CanonicalRef,
        seriesRef: z.string().nullish(),
        seasonNum: z.number().nullish(),
        episodeNum: z.number().nullish(),
        positionSec: z.number(),
        durationSec: z.number(),
        updatedAt: dateTime,
      }),
    )
    .max(100),
});
export type ProgressUpsertReq = z.infer<typeof ProgressUpsertReq>;

export const SubtitleStyle = z.object({
  size: z.enum(['small', 'medium', 'large']),
  color: z.string(),
  background: z.enum(['none', 'dark']),
});
export type SubtitleStyle = z.infer<typeof SubtitleStyle>;

export const PreferencesDto = z.object({
  /** The user's order of the home shelves; null for the service's own. */
  homeLayout: z.array(z.object({ shelfId: z.string(), hidden: z.boolean() })).nullable(),
  /** Null for the original language. */
  preferredAudioLang: z.string().nullable(),
  /** Null to choose by itself. */
  preferredSubLang: z.string().nullable(),
  adultMode: z.enum(['pin', 'hidden', 'open']),
  locale: z.string(),
  /** Groups are named `<playlist id>:<kind>:<group id>`. */
  hiddenGroups: z.array(z.string()),
  pinnedGroups: z.array(z.string()),
  sportsCountries: z.array(z.string()),
  epgUpdateHours: z.number(),
  subtitleStyle: SubtitleStyle.nullable(),
  autoplayNext: z.boolean(),
});
export type PreferencesDto = z.infer<typeof PreferencesDto>;

/** The whole record, and both PINs when the PIN is to change. */
export const PreferencesPutReq = PreferencesDto.extend({
  currentPin: z.string().max(4).optional(),
  newPin: z
    .string()
    .regex(/^\d{4}$/)
    .optional(),
});
export type PreferencesPutReq = z.infer<typeof PreferencesPutReq>;

export const HistoryItemDto = z.object({
  id: z.string(),
  kind: z.enum(['movie', 'episode']),
  canonicalRef: CanonicalRef,
  title: z.string(),
  subtitle: z.string().nullable(),
  posterUrl: z.string().nullable(),
  tmdbId: z.number().nullable(),
  watchedAt: dateTime,
  /** `trakt` for imported entries. */
  source: z.string(),
  playlistId: z.string().nullable(),
  itemId: z.string().nullable(),
});
export type HistoryItemDto = z.infer<typeof HistoryItemDto>;

export const HistoryListRes = Paginated(HistoryItemDto);
export type HistoryListRes = z.infer<typeof HistoryListRes>;

const reminderTarget = {
  fixtureId: z.string().optional(),
  /** `<playlist id>:<ext id>:<start>` of a programme. */
  epgRef: z.string().optional(),
  title: z.string().optional(),
  chosenChannelRef: z.string().optional(),
};
const NotifyModes = z.array(z.enum(['in_app', 'push']));

export const ReminderCreateReq = z.object({
  ...reminderTarget,
  leadTimeSec: z.number().min(0).max(3600).default(60),
  notifyModes: NotifyModes.default(['in_app']),
  autoSwitch: z.boolean().default(false),
  fireAt: dateTime,
});
export type ReminderCreateReq = z.input<typeof ReminderCreateReq>;

export const ReminderDto = z.object({
  id: z.string(),
  status: z.enum(['scheduled', 'fired', 'cancelled']),
  ...reminderTarget,
  leadTimeSec: z.number(),
  notifyModes: NotifyModes,
  autoSwitch: z.boolean(),
  fireAt: dateTime,
});
export type ReminderDto = z.infer<typeof ReminderDto>;

export const FollowTarget = z.object({
  entityType: z.enum(['team', 'league', 'channel', 'movie', 'series']),
  entityRef: z.string(),
});
export type FollowTarget = z.infer<typeof FollowTarget>;

export const FollowReq = FollowTarget.extend({ label: z.string().max(120).optional() });
export type FollowReq = z.infer<typeof FollowReq>;

export const FollowRowDto = z.object({
  id: z.string(),
  ...FollowTarget.shape,
  label: z.string().nullable(),
  createdAt: z.string(),
  card: ShelfItem.nullish(),
  crestUrl: z.string().nullish(),
});
export type FollowRowDto = z.infer<typeof FollowRowDto>;
