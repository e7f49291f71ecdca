/*
 * Describes the rows of the home page and checks them with zod. A response holds shelves, a shelf
 * holds items, and an item wraps a card in a `type` tag that tells which schema its `data`
 * follows. Schemas and the types inferred from them share their names, so one import serves both
 * for checking and for typing.
 */
import { z } from 'zod';
import { ChannelDto, MovieCardDto, SeriesCardDto } from './catalog';
import { CanonicalRef } from './common';
import { FixtureCardDto } from './sports';

/** A title that need not be in any of the user's playlists. */
export const TmdbTitle = z.object({
  tmdbId: z.number(),
  title: z.string(),
  posterUrl: z.string().nullable(),
  backdropUrl: z.string().nullable(),
  rating: z.number().nullable(),
  year: z.number().nullable(),
  inPlaylist: z.boolean(),
  qualityTag: z.string().nullish(),
  overview: z.string().nullish(),
  genres: z.array(z.string()).nullish(),
  originalTitle: z.string().nullish(),
});
export type TmdbTitle = z.infer<typeof TmdbTitle>;

/** Something begun that can go on. */
export const ResumeEntry = z.object({
  canonicalRef: CanonicalRef,
  kind: z.enum(['movie', 'episode', 'live']),
  title: z.string(),
  subtitle: z.string().nullable(),
  imageUrl: z.string().nullable(),
  positionSec: z.number(),
  durationSec: z.number(),
  /** 0 to 100; from 90 on it counts as watched. */
  percent: z.number(),
  playRef: z
    .object({
      playlistId: z.string().nullable(),
      itemId: z.string().nullable(),
      extId: z.string().nullable(),
      containerExt: z.string().nullable(),
      streamUrl: z.string().nullable(),
      seriesItemId: z.string().nullish(),
      seasonNum: z.number().nullish(),
      episodeNum: z.number().nullish(),
    })
    .nullable(),
  /** Whether what it plays is adult: its playlist's catalog may not be at hand. */
  adult: z.boolean().optional(),
});
export type ResumeEntry = z.infer<typeof ResumeEntry>;

/**
 * Zod picks the schema by `type` and checks `data` against that one alone. Both TMDB kinds carry
 * the same TmdbTitle, so the tag is all that tells a film from a series there. An unknown tag is
 * refused, and with it the whole list that holds it.
 */
export const ShelfItem = z.discriminatedUnion('type', [
  z.object({ type: z.literal('movie'), data: MovieCardDto }),
  z.object({ type: z.literal('tmdbMovie'), data: TmdbTitle }),
  z.object({ type: z.literal('series'), data: SeriesCardDto }),
  z.object({ type: z.literal('tmdbSeries'), data: TmdbTitle }),
  z.object({ type: z.literal('channel'), data: ChannelDto }),
  z.object({ type: z.literal('fixture'), data: FixtureCardDto }),
  z.object({ type: z.literal('resume'), data: ResumeEntry }),
]);
export type ShelfItem = z.infer<typeof ShelfItem>;

/**
 * The layout isn't tied to the items' types, and an empty list passes. Title parameters must be
 * strings, so a number has to be turned into text before it is sent.
 */
export const ShelfDto = z.object({
  id: z.string(),
  /** A text key. */
  titleKey: z.string(),
  titleParams: z.record(z.string(), z.string()).optional(),
  layout: z.enum(['poster', 'landscape', 'channel', 'fixture', 'hero']),
  ttlSec: z.number(),
  items: z.array(ShelfItem),
});
export type ShelfDto = z.infer<typeof ShelfDto>;

export const HomeRes = z.object({ shelves: z.array(ShelfDto) });
export type HomeRes = z.infer<typeof HomeRes>;

/**
 * Takes any shelf item, not just resume entries, so `type` has to be looked at before
 * `data.percent` or `data.playRef` is read.
 */
export const ContinueWatchingRes = z.object({ items: z.array(ShelfItem) });
export type ContinueWatchingRes = z.infer<typeof ContinueWatchingRes>;
