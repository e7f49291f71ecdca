/*
 * Describes what the app and the service tell each other about Trakt and OpenSubtitles: signing
 * in, syncing, watched marks, the watchlist, and finding and fetching subtitles. Requests are
 * bounded in length and range, while many of the answers are checked for their shape alone. Some
 * schemas also change what they are given, by trimming, lowering case or filling in a default, so
 * the parsed result is what should be used, not the raw input.
 */
import { z } from 'zod';
import { CanonicalRef, dateTime } from './common';
import { ShelfItem } from './home';

export const TraktStatusDto = z.object({
  available: z.boolean(),
  connected: z.boolean(),
  username: z.string().nullable(),
  initialSyncComplete: z.boolean(),
  lastSyncedAt: dateTime.nullable(),
});
export type TraktStatusDto = z.infer<typeof TraktStatusDto>;

/**
 * The expiry is a moment, but the interval is a number of seconds; the two can't be compared
 * without converting one.
 */
export const TraktDeviceCodeDto = z.object({
  attemptId: z.string(),
  userCode: z.string(),
  verificationUrl: z.url(),
  expiresAt: dateTime,
  intervalSec: z.number(),
});
export type TraktDeviceCodeDto = z.infer<typeof TraktDeviceCodeDto>;

/**
 * The wait and the user name may be missing whatever the status is, so a reader needs a fallback
 * for both even when it has checked `status`.
 */
export const TraktPollDto = z.object({
  status: z.enum(['pending', 'connected', 'denied', 'expired']),
  retryAfterSec: z.number().optional(),
  username: z.string().nullish(),
});
export type TraktPollDto = z.infer<typeof TraktPollDto>;

export const TraktSyncRes = z.object({
  lastSyncedAt: dateTime.nullable(),
  watchedImported: z.number(),
  progressImported: z.number(),
});
export type TraktSyncRes = z.infer<typeof TraktSyncRes>;

/** Where in its series an episode stands. */
const episodePlace = {
  seriesRef: z.string().max(160).nullish(),
  seasonNum: z.int().min(0).nullish(),
  episodeNum: z.int().positive().nullish(),
};

/**
 * The place in the series may be left out or null even for an episode, as nothing here ties it to
 * `kind`. Season 0 passes, but episode numbers begin at 1. A duration of 0 passes too, so check it
 * before dividing by it.
 */
export const TraktScrobbleReq = z.object({
  action: z.enum(['start', 'pause', 'stop']),
  kind: z.enum(['movie', 'episode']),
  canonicalRef: CanonicalRef,
  ...episodePlace,
  positionSec: z.number().min(0),
  durationSec: z.number().min(0),
});
export type TraktScrobbleReq = z.infer<typeof TraktScrobbleReq>;

/**
 * Trakt's own number is the one outside id that must be there; TMDB's and IMDb's may be null. The
 * card is a tagged shelf item, or null when there is none to show, so the title and year are
 * repeated beside it.
 */
export const TraktWatchlistItemDto = z.object({
  id: z.string(),
  rank: z.int().positive(),
  listedAt: dateTime,
  kind: z.enum(['movie', 'series']),
  title: z.string(),
  year: z.int().nullable(),
  tmdbId: z.int().positive().nullable(),
  traktId: z.int().positive(),
  imdbId: z.string().nullable(),
  playable: z.boolean(),
  card: ShelfItem.nullable(),
});
export type TraktWatchlistItemDto = z.infer<typeof TraktWatchlistItemDto>;

export const TraktWatchlistDto = z.object({
  connected: z.boolean(),
  /** Null until the service has copied the list for the first time. */
  snapshotAt: dateTime.nullable(),
  total: z.int().min(0),
  items: z.array(TraktWatchlistItemDto),
});
export type TraktWatchlistDto = z.infer<typeof TraktWatchlistDto>;

/**
 * Any text of 1 to 160 characters: its form isn't checked here, so passing this doesn't mean that
 * parseRef can read it.
 */
const WatchedRef = z.string().min(1).max(160);

/**
 * An empty list is fine here, but more than 250 names are refused rather than cut, so a caller
 * with 600 has to ask three times.
 */
export const WatchedStatusReq = z.object({ refs: z.array(WatchedRef).max(250) });
export const WatchedStatusDto = z.object({ watchedRefs: z.array(z.string()) });
export type WatchedStatusDto = z.infer<typeof WatchedStatusDto>;

export const WatchedItem = z.object({
  kind: z.enum(['movie', 'episode']),
  canonicalRef: WatchedRef,
  ...episodePlace,
});
export type WatchedItem = z.infer<typeof WatchedItem>;

/**
 * The fields of a watched item stand beside the mark itself, not nested under a key as in the
 * request for many.
 */
export const WatchedSetReq = WatchedItem.extend({ watched: z.boolean() });
export type WatchedSetReq = z.infer<typeof WatchedSetReq>;
/**
 * One mark goes for the whole batch, so setting some and clearing others takes two requests.
 * Unlike the status request, this one refuses an empty list.
 */
export const WatchedSetManyReq = z.object({
  items: z.array(WatchedItem).min(1).max(250),
  watched: z.boolean(),
});
export type WatchedSetManyReq = z.infer<typeof WatchedSetManyReq>;

/**
 * The preferences schema below refuses a longer list instead of shortening it, so a picker has to
 * stop at this number itself.
 */
export const MAX_OPEN_SUBTITLE_LANGUAGES = 2;

/**
 * The name is trimmed before it is measured, so one of blanks alone fails. The password is kept
 * exactly as typed, because blanks may belong to it.
 */
export const OpenSubtitlesLoginReq = z.object({
  username: z.string().trim().min(1).max(128),
  password: z.string().min(1).max(512),
});
export type OpenSubtitlesLoginReq = z.infer<typeof OpenSubtitlesLoginReq>;

/**
 * Null stands apart from 0: no number is known, as against a count of none.
 */
const Downloads = z.int().min(0).nullable();

export const OpenSubtitlesStatusDto = z.object({
  available: z.boolean(),
  connected: z.boolean(),
  username: z.string().nullable(),
  userLevel: z.string().nullable(),
  vip: z.boolean().nullable(),
  allowedDownloads: Downloads,
  downloadsCount: Downloads,
  remainingDownloads: Downloads,
  preferredLanguages: z.array(z.string()),
});
export type OpenSubtitlesStatusDto = z.infer<typeof OpenSubtitlesStatusDto>;

export const OpenSubtitlesLanguagesDto = z.object({
  items: z.array(z.object({ code: z.string(), name: z.string() })),
});
export type OpenSubtitlesLanguagesDto = z.infer<typeof OpenSubtitlesLanguagesDto>;

/**
 * Trimming and lowering come before the pattern, which knows only small letters: ' PT-BR ' becomes
 * 'pt-br' and passes. The region has exactly two letters, so 'pt-bra' fails.
 */
export const OpenSubtitlesPreferencesReq = z.object({
  languages: z
    .array(
      z
        .string()
        .trim()
        .toLowerCase()
        .regex(/^[a-z]{2,3}(-[a-z]{2})?$/),
    )
    .min(1)
    .max(MAX_OPEN_SUBTITLE_LANGUAGES),
});
export type OpenSubtitlesPreferencesReq = z.infer<typeof OpenSubtitlesPreferencesReq>;
export const OpenSubtitlesPreferencesDto = z.object({ preferredLanguages: z.array(z.string()) });
export type OpenSubtitlesPreferencesDto = z.infer<typeof OpenSubtitlesPreferencesDto>;

/**
 * Each of the two may be left out, but not both; the error is then put on `tmdbId`. A query that
 * is given must hold more than blanks even beside a number, so an empty search box has to be left
 * out, not sent as ''.
 */
export const SubtitleSearchReq = z
  .object({
    kind: z.enum(['movie', 'episode']),
    tmdbId: z.int().positive().optional(),
    query: z.string().trim().min(1).max(200).optional(),
    seasonNum: z.int().min(0).optional(),
    episodeNum: z.int().positive().optional(),
    languages: z.array(z.string().trim().min(2).max(8)).min(1).max(12).optional(),
  })
  .refine(({ tmdbId, query }) => tmdbId !== undefined || query !== undefined, {
    message: 'tmdbId or query is required',
    path: ['tmdbId'],
  });
export type SubtitleSearchReq = z.infer<typeof SubtitleSearchReq>;

export const SubtitleResultDto = z.object({
  fileId: z.int().positive(),
  fileName: z.string(),
  language: z.string(),
  release: z.string().nullable(),
  hearingImpaired: z.boolean(),
  downloadCount: z.number(),
  rating: z.number().nullable(),
});
export type SubtitleResultDto = z.infer<typeof SubtitleResultDto>;

/**
 * The shift goes up to a minute either way, in whole milliseconds; left out, it becomes 0.
 */
export const SubtitleDownloadReq = z.object({
  fileId: z.int().positive(),
  offsetMs: z.int().min(-60_000).max(60_000).default(0),
});
/**
 * This is the type before parsing, where `offsetMs` may be left out. The inferred type is the one
 * after parsing, in which the default has made it required, and callers would have to pass it.
 */
export type SubtitleDownloadReq = z.input<typeof SubtitleDownloadReq>;
/**
 * The address comes with an end to its validity, so one that was kept has to be checked against
 * `expiresAt` before it is used again.
 */
export const SubtitleDownloadDto = z.object({ url: z.url(), expiresAt: dateTime });
export type SubtitleDownloadDto = z.infer<typeof SubtitleDownloadDto>;
