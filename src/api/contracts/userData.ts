import { z } from 'zod';
import { ChannelDto } from './catalog';
import { CanonicalRef, dateTime, Paginated } from './common';
import { ShelfItem } from './home';

export const ProgressUpsertReq = z.object({
  items: z
    .array(
      z.object({
        kind: z.enum(['movie', 'episode', 'live']),
        canonicalRef: CanonicalRef,
        /** The film or the series as a playlist has it: others may have it too. Never an address, which holds a password. */
        itemId: CanonicalRef.nullish(),
        seriesRef: CanonicalRef.nullish(),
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
  color: z.string().max(40),
  background: z.enum(['none', 'dark']),
});
export type SubtitleStyle = z.infer<typeof SubtitleStyle>;

/** Of a language, a country, a shelf or a group. */
const Name = z.string().max(300);
/** The app sends all of them with each change, so a tight limit would keep somebody from changing anything. */
const Names = z.array(Name).max(20_000);

export const PreferencesDto = z.object({
  /** The user's order of the home shelves; null for the service's own. */
  homeLayout: z
    .array(z.object({ shelfId: Name, hidden: z.boolean() }))
    .max(200)
    .nullable(),
  /** Null for the original language. */
  preferredAudioLang: Name.nullable(),
  /** Null to choose by itself. */
  preferredSubLang: Name.nullable(),
  adultMode: z.enum(['pin', 'hidden', 'open']),
  locale: Name,
  /** Groups are named `<playlist id>:<kind>:<group id>`. */
  hiddenGroups: Names,
  pinnedGroups: Names,
  sportsCountries: Names,
  epgUpdateHours: z.number(),
  subtitleStyle: SubtitleStyle.nullable(),
  autoplayNext: z.boolean(),
  /** Whether there is a PIN. Told, not set. */
  hasPin: z.boolean().optional(),
});
export type PreferencesDto = z.infer<typeof PreferencesDto>;

/** The whole record, and both PINs when the PIN is to change. */
export const PreferencesPutReq = PreferencesDto.omit({ hasPin: true }).extend({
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
  /** Whether it was adult when it was watched: its playlist may have gone. */
  adult: z.boolean().optional(),
  /** The film or the series, where only a playlist of the user's knows it. */
  card: ShelfItem.nullish(),
});
export type HistoryItemDto = z.infer<typeof HistoryItemDto>;

export const HistoryListRes = Paginated(HistoryItemDto);
export type HistoryListRes = z.infer<typeof HistoryListRes>;

const reminderTarget = {
  fixtureId: Name.optional(),
  /** `<playlist id>:<ext id>:<start>` of a programme. */
  epgRef: CanonicalRef.optional(),
  title: z.string().max(1000).optional(),
  chosenChannelRef: CanonicalRef.optional(),
};
const NotifyModes = z.array(z.enum(['in_app', 'push'])).max(2);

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
  /** Its channel's group is for adults. */
  adult: z.boolean().optional(),
  /** The device may have another list open than the channel's. */
  channel: ChannelDto.optional(),
});
export type ReminderDto = z.infer<typeof ReminderDto>;

export const FollowTarget = z.object({
  entityType: z.enum(['team', 'league', 'channel', 'movie', 'series']),
  entityRef: CanonicalRef,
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
