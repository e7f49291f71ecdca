import type Database from 'better-sqlite3';
import type { FastifyInstance } from 'fastify';
import type { Topic } from '../src/api/contracts/socket';
import type { Answers } from './sources/answers';
import type { SourceName } from './sources/keys';
import type { Sources } from './sources/source';

/** What every room of the service works with; made once at the start, and once a test. */
export type Service = {
  /** Accounts and all that belongs to a person. Catalogs have a file of their own. */
  db: Database.Database;
  /** The catalogs and guides of all playlists. A list that is taken in holds it for seconds: see `whenFree`. */
  library: Database.Database;
  /** What public sources have answered. */
  answers: Answers;
  /** Those that there are keys for. */
  sources: Sources;
  /** An invented world, which stands in for all of them. */
  sample: Sites;
  /** Milliseconds since the epoch. Tests move it, so nothing else in the service reads the clock. */
  now: () => number;
  dataDir: string;
  /** Where this service is reached, without a slash at the end. */
  publicUrl: string;
  /** Sends a frame to those open sockets of an owner that follow the topic. */
  push: (to: { owner: Owner; topic?: Topic; exceptDevice?: string }, frame: object) => void;
  /** Whose open sockets follow a topic. */
  followers: (topic: Topic) => Owner[];
  /** Closes the sockets of a device or a user, or all. */
  disconnect: (whose?: Partial<Session>) => void;
  /** Gives a device that is new here something to watch. */
  onNewDevice?: (owner: Owner) => void;
  /** Told of each new version of a playlist's catalog, and when it is wanted in another language. */
  onStored?: (playlistId: string) => void;
  /** Ends what is still on its way when the service stops. */
  closing: AbortSignal;
  /** Run when the service stops. */
  onClose: (end: () => void) => void;
};

/** What each public source is asked for, the real one and the sample alike; its room says what that is. */
export interface Sites extends Record<SourceName, object> {}

/** Whom a thing belongs to: `user:<id>` once somebody has signed in on the device, else `device:<id>`. */
export type Owner = `user:${string}` | `device:${string}`;

export type Session = { deviceId: string; userId: string | null };

export const ownerOf = ({ deviceId, userId }: Session): Owner =>
  userId ? `user:${userId}` : `device:${deviceId}`;

/** A room's routes, under `/api/v1`. Each request there has a session, unless its route says otherwise. */
export type Routes = (app: FastifyInstance, service: Service) => void;

declare module 'fastify' {
  interface FastifyRequest {
    session: Session;
    owner: Owner;
  }
  interface FastifyContextConfig {
    /** Answered to anybody. */
    isPublic?: boolean;
  }
}
