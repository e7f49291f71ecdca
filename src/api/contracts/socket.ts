/*
 * Describes the frames that the app and the service exchange over the socket. In both directions
 * `t` names the kind of frame and decides which other fields it must have. The frames that have a
 * type of their own can be passed on without the rest of the union.
 */
import { z } from 'zod';
import { FixtureCardDto } from './sports';

const Topic = z.enum(['user', 'sports:live']);
export type Topic = z.infer<typeof Topic>;

export const WsClientMsg = z.discriminatedUnion('t', [
  z.object({ t: z.literal('auth'), token: z.string().max(200) }),
  z.object({ t: z.literal('sub'), topic: Topic }),
  z.object({ t: z.literal('unsub'), topic: Topic }),
  z.object({ t: z.literal('ping') }),
]);
export type WsClientMsg = z.infer<typeof WsClientMsg>;

/**
 * Carries the whole card, not just the new score.
 */
const ScoreFrame = z.object({ t: z.literal('score'), fixture: FixtureCardDto });
export type ScoreFrame = z.infer<typeof ScoreFrame>;

/**
 * The channel must be given, if only as null, while `adult` may be missing, which doesn't say that
 * it is false.
 */
const ReminderFrame = z.object({
  t: z.literal('reminder'),
  reminderId: z.string(),
  titleKey: z.string(),
  titleParams: z.record(z.string(), z.string()),
  chosenChannelRef: z.string().nullable(),
  autoSwitch: z.boolean(),
  adult: z.boolean().optional(),
});
export type ReminderFrame = z.infer<typeof ReminderFrame>;

/** Another device of the same person has changed this. */
export const ChangedFrame = z.object({
  t: z.literal('changed'),
  what: z.enum(['preferences', 'playlists', 'follows', 'reminders', 'watched']),
});
export type ChangedFrame = z.infer<typeof ChangedFrame>;

/** The service closes a socket with this code when its session has ended. */
export const SESSION_ENDED = 4401;

/**
 * A frame with an unknown `t` fails to parse, so a new kind has to be added here before it can be
 * read. The sync status is free text, unlike the fixed set in PlaylistDto.
 */
export const WsServerMsg = z.discriminatedUnion('t', [
  z.object({ t: z.literal('authok') }),
  z.object({ t: z.literal('pong') }),
  ScoreFrame,
  z.object({
    t: z.literal('event'),
    fixtureId: z.string(),
    event: z.object({
      type: z.string(),
      minute: z.number().nullable(),
      team: z.string().nullable(),
      player: z.string().nullable(),
    }),
  }),
  ReminderFrame,
  ChangedFrame,
  z.object({ t: z.literal('playlistSync'), playlistId: z.string(), status: z.string() }),
]);
export type WsServerMsg = z.infer<typeof WsServerMsg>;
