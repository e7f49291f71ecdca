/*
 * Describes the sports pages' data: fixtures, leagues, teams, tables and the channels that may
 * show a match. The fixture card is the common piece: a fixture's page extends it, a team's page
 * lists it, and home, search and the socket carry it too. Throughout, a nullable field must be
 * sent, if only as null, while a nullish or optional one may be left out.
 */
import { z } from 'zod';
import { ChannelDto } from './catalog';
import { dateTime } from './common';

/** Not started, in play, half-time, finished, postponed, cancelled. */
export const FixtureState = z.enum(['NS', 'LIVE', 'HT', 'FT', 'POSTP', 'CANC']);
export type FixtureState = z.infer<typeof FixtureState>;

/**
 * A score of null is not a score of 0: 0 to 0 is a result, null to null is none yet, so test for
 * null and not for falsy values. The minute may be null in any state, since nothing here ties the
 * two together.
 */
export const FixtureCardDto = z.object({
  id: z.string(),
  sport: z.string(),
  leagueId: z.string().nullish(),
  leagueName: z.string().nullable(),
  leagueLogo: z.string().nullish(),
  homeTeam: z.string(),
  awayTeam: z.string(),
  homeLogo: z.string().nullable(),
  awayLogo: z.string().nullable(),
  startUtc: dateTime,
  state: FixtureState,
  minute: z.number().nullable(),
  minuteExtra: z.number().nullish(),
  /** Shown in place of the state's own label. */
  statusText: z.string().nullish(),
  scoreHome: z.number().nullable(),
  scoreAway: z.number().nullable(),
  hasChannelSuggestion: z.boolean().optional(),
});
export type FixtureCardDto = z.infer<typeof FixtureCardDto>;

/**
 * The side is 'home' or 'away' here, whereas the socket's event frame has free text for its team;
 * the two can't be swapped without translating it.
 */
export const FixtureEventDto = z.object({
  minute: z.number().nullable(),
  type: z.string(),
  team: z.enum(['home', 'away']).nullable(),
  player: z.string().nullable(),
  assist: z.string().nullable(),
  detail: z.string().nullable(),
  playerImage: z.string().nullish(),
});
export type FixtureEventDto = z.infer<typeof FixtureEventDto>;

/**
 * The goal difference may be below zero. The team's id may be missing, so a row can't always be
 * matched to a team by it.
 */
export const StandingRowDto = z.object({
  rank: z.number(),
  team: z.string(),
  played: z.number(),
  win: z.number(),
  draw: z.number(),
  loss: z.number(),
  gd: z.number(),
  points: z.number(),
  badge: z.string().nullish(),
  teamId: z.string().nullish(),
});
export type StandingRowDto = z.infer<typeof StandingRowDto>;

/**
 * The two lists hold bare names. The squad, when it is there, has numbers, positions and pictures,
 * and marks substitutes by a flag instead of a second list, so a reader has to be ready for either
 * form.
 */
export const LineupSideDto = z.object({
  formation: z.string().nullable(),
  starting: z.array(z.string()),
  subs: z.array(z.string()),
  squad: z
    .array(
      z.object({
        name: z.string(),
        number: z.number().nullish(),
        position: z.string().nullish(),
        image: z.string().nullish(),
        substitute: z.boolean(),
      }),
    )
    .optional(),
});
export type LineupSideDto = z.infer<typeof LineupSideDto>;

/**
 * Some figures are plain numbers and others text such as '58%', so they need converting before
 * they are compared or drawn as bars.
 */
const StatisticValue = z.union([z.number(), z.string()]).nullable();

/**
 * Has all the fields of the card, so it can be used wherever a card is wanted. The lineups object
 * is always there, but either side of it may be null, and the table may be null as well. The
 * coverage flags are separate from the data: nothing here makes a true flag mean that its list has
 * entries.
 */
export const FixtureDetailDto = FixtureCardDto.extend({
  season: z.string().nullable(),
  venue: z.string().nullish(),
  homeTeamId: z.string().nullish(),
  awayTeamId: z.string().nullish(),
  events: z.array(FixtureEventDto),
  statistics: z.record(z.string(), z.object({ home: StatisticValue, away: StatisticValue })),
  lineups: z.object({ home: LineupSideDto.nullable(), away: LineupSideDto.nullable() }),
  h2h: z.array(
    z.object({
      date: z.string(),
      homeTeam: z.string(),
      awayTeam: z.string(),
      scoreHome: z.number().nullable(),
      scoreAway: z.number().nullable(),
      id: z.string().nullish(),
    }),
  ),
  standings: z.array(StandingRowDto).nullable(),
  broadcasters: z.array(z.string()),
  highlightUrl: z.string().nullish(),
  heroImageUrl: z.string().nullish(),
  coverage: z.object({
    events: z.boolean(),
    statistics: z.boolean(),
    lineups: z.boolean(),
    h2h: z.boolean(),
    standings: z.boolean(),
    highlights: z.boolean().optional(),
  }),
});
export type FixtureDetailDto = z.infer<typeof FixtureDetailDto>;

export const SportCatalogItemDto = z.object({
  sport: z.string(),
  name: z.string(),
  liveCount: z.number(),
  upcomingCount: z.number(),
  leagueCount: z.number(),
  thumbUrl: z.string().nullish(),
});
export type SportCatalogItemDto = z.infer<typeof SportCatalogItemDto>;

/**
 * Only the first of the pictures has to be sent, and even that may be null, so showing any of them
 * needs a fallback. A missing `isFollowed` says nothing either way and shouldn't be read as false.
 */
export const LeagueDto = z.object({
  id: z.string(),
  sport: z.string(),
  name: z.string(),
  country: z.string().nullable(),
  logoUrl: z.string().nullable(),
  tinyLogoUrl: z.string().nullish(),
  fullLogoUrl: z.string().nullish(),
  bannerUrl: z.string().nullish(),
  currentSeason: z.string().nullish(),
  priority: z.number(),
  isFollowed: z.boolean().optional(),
});
export type LeagueDto = z.infer<typeof LeagueDto>;

export const TeamDto = z.object({
  id: z.string(),
  name: z.string(),
  shortName: z.string().nullish(),
  sport: z.string(),
  leagueId: z.string().nullish(),
  leagueName: z.string().nullish(),
  badgeUrl: z.string().nullable(),
  isFollowed: z.boolean().optional(),
});
export type TeamDto = z.infer<typeof TeamDto>;

/**
 * Adds to the team both of its fixture lists, which must be sent even when they are empty. The
 * year of founding is text, not a number.
 */
export const TeamDetailDto = TeamDto.extend({
  stadium: z.string().nullish(),
  formedYear: z.string().nullish(),
  description: z.string().nullish(),
  country: z.string().nullish(),
  next: z.array(FixtureCardDto),
  past: z.array(FixtureCardDto),
});
export type TeamDetailDto = z.infer<typeof TeamDetailDto>;

export const SportCountryDto = z.object({ country: z.string(), leagueCount: z.number() });
export type SportCountryDto = z.infer<typeof SportCountryDto>;

/**
 * The playlist's id and `extId` together are what channelWatchRef needs to name the channel;
 * `channelId` is a separate id. The schema sets no range for the confidence, so don't take it for
 * a share of 1 or of 100.
 */
export const ChannelSuggestionDto = z.object({
  fixtureId: z.string(),
  playlistId: z.string(),
  channelId: z.string(),
  extId: z.string(),
  channelName: z.string(),
  groupName: z.string().nullable(),
  logoUrl: z.string().nullable(),
  source: z.enum(['broadcaster', 'epg', 'both']),
  confidence: z.number(),
  /** The app can't tell these of a playlist that it hasn't loaded. */
  adult: z.boolean().optional(),
  streamUrl: z.string().nullish(),
});
export type ChannelSuggestionDto = z.infer<typeof ChannelSuggestionDto>;

/**
 * The matched fields are null for a station without a match. They are checked one by one, so an id
 * may come without the whole channel, and each has to be tested before use.
 */
export const BroadcastStationDto = z.object({
  name: z.string(),
  country: z.string().nullable(),
  countryCode: z.string().nullable(),
  logoUrl: z.string().nullable(),
  matchedChannelId: z.string().nullable(),
  matchedChannelName: z.string().nullable(),
  matchedPlaylistId: z.string().nullable(),
  /** The whole of it, since it may be in a playlist that the app hasn't loaded. */
  matchedChannel: ChannelDto.nullish(),
  preferred: z.boolean(),
});
export type BroadcastStationDto = z.infer<typeof BroadcastStationDto>;
