/*
 * Describes a film's or series' page as TMDB knows it, together with the copies of it that the
 * user's playlists hold.
 */
import { z } from 'zod';

/**
 * A title is a film or a series, but a copy below is a film or an episode, since a series as such
 * can't be played. The two kinds aren't interchangeable.
 */
export const TitleKind = z.enum(['movie', 'series']);
export type TitleKind = z.infer<typeof TitleKind>;

/** One playable copy of a title in one of the user's playlists. */
export const SourceDto = z.object({
  playlistId: z.string(),
  playlistName: z.string(),
  itemId: z.string(),
  extId: z.string(),
  kind: z.enum(['movie', 'episode']),
  label: z.string(),
  containerExt: z.string().nullable(),
  streamUrl: z.string().nullable(),
  itemName: z.string().optional(),
  groupName: z.string().nullish(),
  quality: z.string().nullish(),
  /** Its group is an adult one. */
  adult: z.boolean().optional(),
});
/**
 * pickBestCopy ranks these by their quality, label, container and item name, and puts any with a
 * `streamUrl` ahead of those without.
 */
export type SourceDto = z.infer<typeof SourceDto>;

/**
 * The page needs a TMDB number, but similar titles come from the playlists: they must have an item
 * id and may lack the number. The parts of a collection are the other way round, with a number and
 * a flag for being in the library. Directors come as names, and their ids only in the detailed
 * list, which may be missing, as may the seasons and trailers.
 */
export const TitleDetailDto = z.object({
  kind: TitleKind,
  tmdbId: z.number(),
  title: z.string(),
  originalTitle: z.string().nullable(),
  year: z.number().nullable(),
  overview: z.string().nullable(),
  posterUrl: z.string().nullable(),
  backdropUrl: z.string().nullable(),
  genres: z.array(z.string()),
  runtime: z.number().nullable(),
  rating: z.number().nullable(),
  trailerKey: z.string().nullable(),
  trailers: z
    .array(z.object({ key: z.string(), name: z.string().nullable(), site: z.string(), type: z.string() }))
    .optional(),
  cast: z.array(
    z.object({
      name: z.string(),
      character: z.string().nullable(),
      profileUrl: z.string().nullable(),
      tmdbId: z.number().nullish(),
    }),
  ),
  directors: z.array(z.string()),
  directorsDetailed: z.array(z.object({ tmdbId: z.number().nullable(), name: z.string() })).optional(),
  seasons: z
    .array(
      z.object({
        season: z.number(),
        name: z.string().nullable(),
        episodeCount: z.number(),
        airedEpisodeCount: z.number().optional(),
      }),
    )
    .optional(),
  availability: z.object({ inPlaylist: z.boolean(), sources: z.array(SourceDto) }),
  similarInPlaylist: z.array(
    z.object({
      tmdbId: z.number().nullable(),
      itemId: z.string(),
      kind: TitleKind,
      name: z.string(),
      posterUrl: z.string().nullable(),
    }),
  ),
  collection: z
    .object({
      id: z.number(),
      name: z.string(),
      parts: z.array(
        z.object({
          tmdbId: z.number(),
          name: z.string(),
          posterUrl: z.string().nullable(),
          year: z.number().nullable(),
          inLibrary: z.boolean(),
        }),
      ),
    })
    .nullish(),
});
export type TitleDetailDto = z.infer<typeof TitleDetailDto>;
