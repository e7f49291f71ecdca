import type Database from 'better-sqlite3';
import { fetchOutside } from './outside';
import { readXmltv } from './xmltv';

const GUIDE_LIMITS = { timeoutMs: 600_000, maxBytes: 2_000_000_000 };
const MAX_GUIDES = 12;
const GUIDE_PAST_MS = 8 * 86_400_000;
const CHANNELS_AT_ONCE = 100;

/** Fetches the guides of a stored playlist. What they don't say anew stays as it was. */
export async function takeInGuides(
  library: Database.Database,
  { playlistId, epgUrl, now }: { playlistId: string; epgUrl: string | null; now: number },
  listedUrls: readonly string[],
): Promise<void> {
  const missing = new Set(
    library
      .prepare<[string], string>(
        `select distinct guideId from items where playlistId = ? and guideId is not null`,
      )
      .pluck()
      .all(playlistId),
  );
  // A guide can take minutes to arrive. It waits in a table of this connection, so that it locks nobody out.
  library.exec(
    'create temp table incoming (guideId text, start integer, stop integer, title text, description text)',
  );
  const add = library.prepare('insert into incoming values (?, ?, ?, ?, ?)');
  for (const url of [...(epgUrl ? [epgUrl] : []), ...likelyGuides(listedUrls, missing)]) {
    if (missing.size === 0) break;
    library.exec('delete from incoming; begin');
    try {
      const { body } = await fetchOutside(url, GUIDE_LIMITS);
      await readXmltv(
        body,
        (guideId) => missing.has(guideId),
        ({ guideId, startMs, stopMs, title, description }) => {
          if ((stopMs ?? startMs) >= now - GUIDE_PAST_MS)
            add.run(guideId, startMs, stopMs, title, description);
        },
      );
      library.exec('commit');
    } catch {
      library.exec('rollback'); // the next guide may do better, and the old one stays
      continue;
    }
    for (const guideId of takeOver(library, playlistId)) missing.delete(guideId);
  }
  library
    .prepare('delete from programmes where playlistId = ? and stop < ?')
    .run(playlistId, now - GUIDE_PAST_MS);
  library.prepare('update catalogs set hasGuide = 1 where playlistId = ?').run(playlistId);
}

/**
 * A public list can name a hundred guides of the whole world. Of so many only those are asked that are
 * named after the countries in which its channels' ids end, as in `rai1.it`.
 */
export function likelyGuides(urls: readonly string[], guideIds: Iterable<string>): string[] {
  const channelsIn = new Map<string, number>();
  for (const id of guideIds) {
    const country = /\.([a-z]{2})$/.exec(id)?.[1];
    if (country) channelsIn.set(country, (channelsIn.get(country) ?? 0) + 1);
  }
  const likelihood = (url: string) => {
    const words =
      url
        .slice(url.lastIndexOf('/'))
        .toLowerCase()
        .match(/[a-z]+/g) ?? [];
    return Math.max(0, ...words.map((word) => channelsIn.get(word) ?? 0));
  };
  if (urls.length <= MAX_GUIDES) return [...urls];
  const likely = urls.filter(likelihood).sort((a, b) => likelihood(b) - likelihood(a));
  return (likely.length > 0 ? likely : urls).slice(0, MAX_GUIDES);
}

/** Some channels at a time, so that others get a turn to write. Returns the channels that have a guide now. */
function takeOver(library: Database.Database, playlistId: string): string[] {
  library.exec('create index temp.incomingByChannel on incoming (guideId, start)');
  const channels = library
    .prepare<[], { guideId: string; start: number }>(
      'select guideId, min(start) as start from incoming group by guideId',
    )
    .all();
  const isStored = library.prepare('select 1 from catalogs where playlistId = ?');
  const removeOld = library.prepare(
    'delete from programmes where playlistId = ? and guideId = ? and stop > ?',
  );
  const addNew = library.prepare(
    `insert or replace into programmes
     select ?, guideId, start, coalesce(stop, lead(start) over (order by start), start + 3600000) as stop, title, description
       from incoming where guideId = ?`,
  );
  const replace = library.transaction((some: typeof channels) => {
    if (!isStored.get(playlistId)) return; // it was removed meanwhile
    for (const { guideId, start } of some) {
      removeOld.run(playlistId, guideId, start);
      addNew.run(playlistId, guideId);
    }
  });
  for (let from = 0; from < channels.length; from += CHANNELS_AT_ONCE) {
    replace.immediate(channels.slice(from, from + CHANNELS_AT_ONCE));
  }
  library.exec('drop index temp.incomingByChannel');
  return channels.map(({ guideId }) => guideId);
}
