/*
 * Describes a playlist's catalog as it is sent to the app: the single items and the answers that
 * bundle them. Channels, films and series point to a category through `categoryExtId`, and cards
 * come either in pages with a cursor or as plain arrays in a snapshot. A `nullable` field must be
 * present, if only as null, while `nullish` and `optional` ones may be missing, so changing that
 * word changes which answers parse.
 */
import { z } from 'zod';
import { dateTime, Paginated } from './common';

export const CategoryDto = z.object({
  /** Unique in its playlist over all kinds; items name it in `categoryExtId`. */
  id: z.string(),
  kind: z.enum(['live', 'vod', 'series']),
  name: z.string(),
  adult: z.boolean(),
  count: z.number().optional(),
  sortOrder: z.number().optional(),
});
export type CategoryDto = z.infer<typeof CategoryDto>;

export const ChannelDto = z.object({
  id: z.string(),
  playlistId: z.string(),
  extId: z.string(),
  name: z.string(),
  number: z.number().nullable(),
  logoUrl: z.string().nullable(),
  categoryExtId: z.string().nullable(),
  epgChannelId: z.string().nullable(),
  canonicalChannelId: z.string().nullable(),
  /** A whole address, played as it is. */
  streamUrl: z.string().nullable(),
  tvArchive: z.boolean().optional(),
  /** In days. */
  tvArchiveDuration: z.number().nullish(),
  /** Marked by its list, or by its category, which isn't known outside its playlist's catalog. */
  adult: z.boolean().optional(),
});
export type ChannelDto = z.infer<typeof ChannelDto>;

/**
 * Also the base of MovieCardDto, so a field added here appears on films too. A card without
 * `groupName` parses; one without `year` fails, since that has to be at least null.
 */
export const SeriesCardDto = z.object({
  groupName: z.string().nullish(),
  id: z.string(),
  playlistId: z.string(),
  extId: z.string(),
  name: z.string(),
  year: z.number().nullable(),
  posterUrl: z.string().nullable(),
  backdropUrl: z.string().nullish(),
  tmdbId: z.number().nullable(),
  rating: z.number().nullable(),
  canonicalTitle: z.string().nullish(),
  originalTitle: z.string().nullish(),
  overview: z.string().nullish(),
  genres: z.array(z.string()).optional(),
  directors: z.array(z.string()).optional(),
  categoryExtId: z.string().nullish(),
  adult: z.boolean().optional(),
  thumbhash: z.string().nullish(),
});
export type SeriesCardDto = z.infer<typeof SeriesCardDto>;

export const MovieCardDto = SeriesCardDto.extend({
  qualityTag: z.string().nullable(),
  containerExt: z.string().nullable(),
  /** In minutes. */
  runtime: z.number().nullish(),
  /** The film's own address, where its playlist is a plain list. */
  streamUrl: z.string().nullish(),
});
export type MovieCardDto = z.infer<typeof MovieCardDto>;

/**
 * Wraps the cards as { items, nextCursor }, where a null `nextCursor` leaves no cursor to go on
 * with.
 */
export const MoviePage = Paginated(MovieCardDto);
export type MoviePage = z.infer<typeof MoviePage>;
export const SeriesPage = Paginated(SeriesCardDto);
export type SeriesPage = z.infer<typeof SeriesPage>;

/**
 * EpisodesRes files these under string keys, as JSON objects have no others: season 2 is looked up
 * as '2', while `season` itself is a number.
 */
export const EpisodeDto = z.object({
  id: z.string(),
  extId: z.string(),
  season: z.number(),
  episode: z.number(),
  title: z.string().nullable(),
  overview: z.string().nullable(),
  stillUrl: z.string().nullable(),
  airDate: z.string().nullable(),
  containerExt: z.string().nullable(),
  streamUrl: z.string().nullable(),
});
export type EpisodeDto = z.infer<typeof EpisodeDto>;

/** By season number. */
export const EpisodesRes = z.object({ seasons: z.record(z.string(), z.array(EpisodeDto)) });
export type EpisodesRes = z.infer<typeof EpisodesRes>;

/**
 * `current` decides the branch: { current: true, version: 'v7' } parses without lists, while with
 * false the four lists are required, if only as empty arrays. Code has to test `current` before
 * the type lets it read `channels`.
 */
export const CatalogSnapshotRes = z.discriminatedUnion('current', [
  z.object({ current: z.literal(true), version: z.string() }),
  z.object({
    current: z.literal(false),
    version: z.string(),
    categories: z.array(CategoryDto),
    channels: z.array(ChannelDto),
    movies: z.array(MovieCardDto),
    series: z.array(SeriesCardDto),
  }),
]);
export type CatalogSnapshotRes = z.infer<typeof CatalogSnapshotRes>;

/**
 * Categories and channels come as plain arrays, films and series as pages, so look at the
 * `nextCursor` of both pages before taking the cards as complete.
 */
export const CatalogSyncRes = z.object({
  playlistId: z.string(),
  syncedAt: dateTime,
  version: z.string(),
  full: z.boolean(),
  categories: z.array(CategoryDto),
  channels: z.array(ChannelDto),
  moviesPage: MoviePage,
  seriesPage: SeriesPage,
});
export type CatalogSyncRes = z.infer<typeof CatalogSyncRes>;
