/** Of the tables of all rooms that lie in `people.db`, in one order. */
export const peopleChanges = [
  `
  -- What it names is invented, so no public source is asked for it.
  alter table playlists add column isSample integer not null default 0;
  update playlists set isSample = 1 where url like 'http%/provider%' and username = 'sample';
  `,
  `
  -- The last of the library's moves that what was saved has followed.
  alter table playlists add column followedMove text;
  -- Under which id somebody's things name a list that they have removed.
  create table removedPlaylists (
    owner text not null,
    list text not null,
    id text not null,
    primary key (owner, list)
  ) strict;
  `,
  `
  -- The film or the series that was watched, as a playlist has it: others may have the same.
  alter table progress add column itemId text;
  `,
  `
  -- When somebody said so. 0 where it was simply watched to its end: then the place has its own time.
  alter table watched add column markedAt integer not null default 0;
  `,
  `
  -- As what the provider sends its channels: some allow only HLS.
  alter table playlists add column containerExtLive text not null default 'ts';
  `,
  `
  -- When a mark was taken back, and when its series was begun anew with that. Places from before can be told later.
  -- 0 where the place stayed.
  create table takenBack (
    owner text not null,
    ref text not null,
    takenBackAt integer not null,
    anewAt integer not null,
    primary key (owner, ref)
  ) strict;
  `,
  `
  -- Whether a film or a series was one for adults when it was saved: the lists that tell it may be gone by now.
  alter table follows add column isAdult integer not null default 0;
  `,
];
