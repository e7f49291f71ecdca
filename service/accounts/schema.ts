/**
 * Defines the tables for accounts, in statements that can run again on a database that has them.
 * Deleting a device takes its sessions and letters along, and a deleted session its link codes;
 * deleting a user takes the sessions that still name them. A null `userId` marks a guest's
 * session. The key of `letters` allows one code for each address, purpose and device, so a newer
 * one replaces it.
 */
export const accountsSchema = `
  create table if not exists users (
    id text primary key,
    email text not null unique,
    password text,
    createdAt integer not null
  ) strict;
  create table if not exists devices (
    id text primary key,
    deviceKey text not null unique,
    platform text not null,
    model text,
    name text,
    createdAt integer not null,
    lastSeenAt integer not null
  ) strict;
  -- Only a token's hash is kept. A revoked session stays: its device can be told, and is known to its user.
  create table if not exists sessions (
    tokenHash text primary key,
    deviceId text not null references devices (id) on delete cascade,
    userId text references users (id) on delete cascade,
    revoked integer not null default 0,
    createdAt integer not null
  ) strict;
  -- The codes of former versions belonged to no device, and lasted for minutes.
  drop table if exists mailedCodes;
  create table if not exists letters (
    email text not null,
    purpose text not null,
    deviceId text not null references devices (id) on delete cascade,
    codeHash text not null,
    password text,
    expiresAt integer not null,
    primary key (email, purpose, deviceId)
  ) strict;
  create table if not exists linkCodes (
    code text primary key,
    tokenHash text not null references sessions (tokenHash) on delete cascade,
    expiresAt integer not null
  ) strict;
`;
