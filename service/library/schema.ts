/** Playlists belong to a person; what is in them lies in the library's own file. */
export const playlistsSchema = `
  create table if not exists playlists (
    id text primary key,
    owner text not null,
    name text not null,
    type text not null,
    url text not null,
    username text,
    password text,
    epgUrl text,
    status text not null default 'pending',
    syncError text,
    lastSyncAt integer,
    providerExpiresAt integer,
    utcOffsetMinutes integer not null default 0,
    createdAt integer not null
  ) strict;
  create index if not exists playlistsByOwner on playlists (owner);
`;

/**
 * The tables as they first were; `libraryChanges` adds the rest. An existing table is skipped, so
 * a column added here would never reach a library that already has the table. No foreign keys tie
 * the rows to `catalogs`: whoever removes a playlist has to empty each table, and a new one with a
 * `playlistId` belongs in the list in `removeLists.ts`. `itemsInOrder` serves the pages of the
 * catalog, which ask for one playlist and kind from a position on. The key of `art` begins with
 * the hash, so an address can be found without knowing the playlist.
 */
export const librarySchema = `
  create table if not exists catalogs (
    playlistId text primary key,
    version text not null,
    channels integer not null,
    movies integer not null,
    series integer not null,
    hasGuide integer not null default 0,
    updatedAt integer not null
  ) strict;
  -- kind: l, m or s. json is the item's record as the app gets it.
  create table if not exists items (
    playlistId text not null,
    kind text not null,
    extId text not null,
    position integer not null,
    name text not null,
    searchName text not null,
    streamUrl text,
    categoryId text,
    guideId text,
    tmdbId integer,
    json text not null,
    primary key (playlistId, kind, extId)
  ) strict;
  create index if not exists itemsInOrder on items (playlistId, kind, position);
  create index if not exists itemsByStreamUrl on items (streamUrl) where streamUrl is not null;
  create index if not exists itemsByTmdb on items (tmdbId, kind) where tmdbId is not null;
  create table if not exists adultCategories (
    playlistId text not null,
    categoryId text not null,
    primary key (playlistId, categoryId)
  ) strict, without rowid;
  -- takeIn.ts makes an index of them by their streams.
  create table if not exists episodes (
    playlistId text not null,
    seriesExtId text not null,
    season integer not null,
    episode integer not null,
    json text not null,
    primary key (playlistId, seriesExtId, season, episode)
  ) strict, without rowid;
  create table if not exists programmes (
    playlistId text not null,
    guideId text not null,
    start integer not null,
    stop integer not null,
    title text not null,
    description text,
    primary key (playlistId, guideId, start)
  ) strict, without rowid;
  -- Hashes of the artwork addresses that catalogs name: only these are fetched for the app.
  create table if not exists art (playlistId text not null, hash integer not null, primary key (hash, playlistId)) strict, without rowid;
`;

/**
 * Steps that build on `librarySchema` and on each other: the first adds `contents`, which the
 * second and the last set to null. They have to run in this order and once each, since adding a
 * column or creating a table a second time fails. New steps go at the end, because an edit to one
 * that has run doesn't reach the libraries that have it. `finds` has no playlist, so what is known
 * of a title outlives the lists that asked. The replacements bring stored names to one spelling:
 * "straße" becomes "strasse", and four quotes in SQL are a single apostrophe.
 */
export const libraryChanges = [
  `
  -- What the list was stored from: the same again needs no storing.
  alter table catalogs add column contents text;
  -- What some streams ask their players for.
  create table streamHeaders (
    playlistId text not null,
    streamUrl text not null,
    json text not null,
    primary key (playlistId, streamUrl)
  ) strict, without rowid;
  `,
  `
  -- What public sources know of titles, by what they were asked; json is null where they know none.
  create table finds (
    question text not null,
    locale text not null,
    json text,
    at integer not null,
    primary key (question, locale)
  ) strict;
  create index findsByAge on finds (at);
  -- own: the record as the provider gave it, where something found fills its gaps.
  alter table items add column own text;
  -- The question that is still to be asked.
  alter table items add column wanted text;
  create index itemsWanted on items (playlistId, kind, position) where wanted is not null;
  -- Ids that titles no longer go by, until what was saved under them has moved along.
  create table formerIds (
    playlistId text not null,
    kind text not null,
    extId text not null,
    tmdbId integer not null
  ) strict;
  create index formerIdsByTmdb on formerIds (tmdbId, kind);
  alter table catalogs add column categories text;
  alter table catalogs add column locale text;
  -- When something was found last; what is older than the catalog is in it.
  alter table catalogs add column foundAt integer not null default 0;
  -- Lists that were stored without all this are taken in anew at the start.
  update catalogs set contents = null, hasGuide = 0;
  `,
  `
  -- Entries that their provider has given another number, until what was saved under the former one has
  -- followed. Those that were stored together have the same move.
  create table movedEntries (
    playlistId text not null,
    move text not null,
    kind text not null,
    extId text not null,
    movedTo text not null,
    primary key (playlistId, move, kind, extId)
  ) strict;
  `,
  `
  -- Who has no key for it searches with two letters.
  update items set searchName = replace(searchName, 'ß', 'ss') where instr(searchName, 'ß') > 0;
  `,
  `
  -- The language in which the app asked for the catalog last.
  alter table catalogs add column askedIn text;
  `,
  `
  -- Keyboards have the straight apostrophe, phones write the other one.
  update items set searchName = replace(searchName, '’', '''') where instr(searchName, '’') > 0;
  -- Names are readable and numbers go on only once a list is stored anew.
  update catalogs set contents = null;
  `,
];
