import type Database from 'better-sqlite3';
import type { FastifyInstance, FastifyRequest } from 'fastify';

/** What every room of the service works with; made once at the start, and once a test. */
export type Service = {
  db: Database.Database;
  /** Milliseconds since the epoch. Tests move it, so nothing else in the service reads the clock. */
  now: () => number;
  dataDir: string;
  /** Where this service is reached, without a slash at the end. */
  publicUrl: string;
  /** Sends a frame to the open sockets of one owner, or to all that follow a topic. */
  push: (to: { owner: Owner } | { topic: 'sports:live' }, frame: object) => void;
};

/** Whom a thing belongs to: `user:<id>` once somebody has signed in on the device, else `device:<id>`. */
export type Owner = `user:${string}` | `device:${string}`;

/** A room's routes, under `/api/v1`. Each request there has passed the session check. */
export type Routes = (app: FastifyInstance, service: Service) => void;

declare module 'fastify' {
  interface FastifyRequest {
    /** Set by the session check; routes that need no session don't read it. */
    owner: Owner;
    deviceId: string;
  }
}

export type { FastifyRequest };
