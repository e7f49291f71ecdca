/**
 * Creates the tables for what is kept per person, and lists the columns in which playlist names
 * occur. Since each statement says "if not exists", it can run again on a filled database, but an
 * edit to a table here doesn't reach one that already exists. The keys carry rules that other code
 * leans on: progress has one row per owner and ref, which the upsert in savePlace needs for its
 * conflict clause, and preferences and pins have one per owner, so that "insert or replace"
 * overwrites. The index on status and fireAt serves the search for due reminders every second.
 */
export const personSchema = `
  create table if not exists preferences (owner text primary key, json text not null) strict;
  create table if not exists locales (owner text primary key, locale text not null) strict;
  create table if not exists pins (owner text primary key, pin text not null) strict;
  -- A title has several names; canonical tells that two of them mean the same.
  create table if not exists follows (
    id text primary key,
    owner text not null,
    entityType text not null,
    entityRef text not null,
    canonical text not null,
    label text,
    createdAt integer not null,
    unique (owner, entityType, canonical)
  ) strict;
  create table if not exists reminders (
    id text primary key,
    owner text not null,
    status text not null default 'scheduled',
    fireAt integer not null,
    json text not null
  ) strict;
  create index if not exists remindersByTime on reminders (status, fireAt);
  create table if not exists progress (
    owner text not null,
    ref text not null,
    kind text not null,
    positionSec real not null,
    durationSec real not null,
    updatedAt integer not null,
    primary key (owner, ref)
  ) strict;
  -- json is the entry as it was when the title ended: its playlist may be gone by now.
  create table if not exists history (
    id text primary key,
    owner text not null,
    ref text not null,
    watchedAt integer not null,
    json text not null,
    unique (owner, ref)
  ) strict;
  create table if not exists watched (
    owner text not null,
    ref text not null,
    primary key (owner, ref)
  ) strict;
`;

/** Where a person's rows name playlists, by themselves or within longer names. */
export const NAMES_OF_PLAYLISTS = [
  ['preferences', 'json'],
  ['follows', 'entityRef'],
  ['follows', 'canonical'],
  ['reminders', 'json'],
  ['progress', 'ref'],
  ['progress', 'itemId'],
  ['history', 'ref'],
  ['history', 'json'],
  ['watched', 'ref'],
  ['takenBack', 'ref'],
] as const;
