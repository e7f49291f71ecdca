/*
 * Describes what a search finds, in the playlists and at TMDB, and what the page of a person
 * shows. Both list titles with the same fields, which are written once and spread into each.
 */
import { z } from 'zod';
import { ChannelDto, MovieCardDto, SeriesCardDto } from './catalog';
import { FixtureCardDto, LeagueDto, TeamDto } from './sports';
import { TitleKind } from './titles';

/**
 * Plain fields, not a schema, so that a credit can add its role to them.
 */
const listedTitle = {
  tmdbId: z.number(),
  kind: TitleKind,
  title: z.string(),
  year: z.number().nullable(),
  posterUrl: z.string().nullable(),
  rating: z.number().nullable(),
  inPlaylist: z.boolean(),
  qualityTag: z.string().nullish(),
};

export const PersonSummaryDto = z.object({
  tmdbId: z.number(),
  name: z.string(),
  department: z.string().nullable(),
  profileUrl: z.string().nullable(),
  knownFor: z.array(z.string()),
});
export type PersonSummaryDto = z.infer<typeof PersonSummaryDto>;

/**
 * The last three lists may be missing altogether; the others must be there even when nothing was
 * found, as empty lists.
 */
export const SearchRes = z.object({
  channels: z.array(ChannelDto),
  movies: z.array(MovieCardDto),
  series: z.array(SeriesCardDto),
  sports: z.array(FixtureCardDto),
  tmdb: z.array(z.object(listedTitle)),
  persons: z.array(PersonSummaryDto).optional(),
  leagues: z.array(LeagueDto).optional(),
  teams: z.array(TeamDto).optional(),
});
export type SearchRes = z.infer<typeof SearchRes>;

export const PersonCreditDto = z.object({ ...listedTitle, role: z.string().nullable() });
export type PersonCreditDto = z.infer<typeof PersonCreditDto>;

/**
 * The dates of birth and death are plain text whose form isn't checked, so don't count on parsing
 * them.
 */
export const PersonDetailDto = z.object({
  tmdbId: z.number(),
  name: z.string(),
  department: z.string().nullable(),
  profileUrl: z.string().nullable(),
  biography: z.string().nullable(),
  birthday: z.string().nullable(),
  deathday: z.string().nullable(),
  placeOfBirth: z.string().nullable(),
  cast: z.array(PersonCreditDto),
  crew: z.array(PersonCreditDto),
});
export type PersonDetailDto = z.infer<typeof PersonDetailDto>;
