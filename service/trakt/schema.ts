/** All of it belongs to a link with Trakt, and ends with it. */
export const traktSchema = `
  -- What Trakt has of a person's watched marks, by canonical ref. both: it is watched there too, so it isn't
  -- sent again, whatever becomes of it there; add, remove: still to be told.
  create table if not exists traktMarks (
    owner text not null,
    ref text not null,
    state text not null,
    primary key (owner, ref)
  ) strict, without rowid;
  -- What was played and is still to be told, oldest first.
  create table if not exists traktScrobbles (
    id integer primary key,
    owner text not null,
    json text not null
  ) strict;
  create table if not exists traktWatchlists (
    owner text primary key,
    at integer not null,
    json text not null
  ) strict;
`;

/**
 * Names the same tables as the schema above and has to be kept in step with it by hand, as neither
 * is derived from the other. Each has an `owner` column, so one condition on the owner fits them
 * all.
 */
export const TRAKT_TABLES = ['traktMarks', 'traktScrobbles', 'traktWatchlists'];
