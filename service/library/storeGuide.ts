import type Database from 'better-sqlite3';
import { portionsOf } from '../portions';
import { readXmltv } from './xmltv';

const MAX_GUIDES = 12;
const GUIDE_PAST_MS = 8 * 86_400_000;

type Guide = { playlistId: string; now: number; missing: readonly string[] };

/**
 * Stores what a guide says of the channels that are still missing, and returns those that it doesn't know.
 * What it doesn't say anew stays as it was.
 */
export async function storeGuide(
  library: Database.Database,
  { playlistId, now, missing }: Guide,
  guide: AsyncIterable<Uint8Array>,
): Promise<string[]> {
  const wanted = new Set(missing);
  // A guide takes a while to read. It waits in a table of this connection, so that it locks nobody out.
  library.exec(
    'create temp table incoming (guideId text, start integer, stop integer, title text, description text)',
  );
  const add = library.prepare('insert into incoming values (?, ?, ?, ?, ?)');
  library.exec('begin');
  await readXmltv(
    guide,
    (guideId) => wanted.has(guideId),
    ({ guideId, startMs, stopMs, title, description }) => {
      if ((stopMs ?? startMs) >= now - GUIDE_PAST_MS) add.run(guideId, startMs, stopMs, title, description);
    },
  );
  library.exec('commit');
  for (const guideId of takeOver(library, playlistId)) wanted.delete(guideId);
  return [...wanted];
}

export const removeOldProgrammes = (
  library: Database.Database,
  { playlistId, now }: Omit<Guide, 'missing'>,
) =>
  library
    .prepare('delete from programmes where playlistId = ? and stop < ?')
    .run(playlistId, now - GUIDE_PAST_MS);

/**
 * A public list can name a hundred guides of the whole world. Of so many only those are asked that are
 * named after the countries in which its channels' ids end, as in `rai1.it`: first one for each of them.
 */
export function likelyGuides(urls: readonly string[], guideIds: Iterable<string>): string[] {
  const channelsIn = new Map<string, number>();
  for (const id of guideIds) {
    const country = /\.([a-z]{2})$/.exec(id)?.[1];
    if (country) channelsIn.set(country, (channelsIn.get(country) ?? 0) + 1);
  }
  if (urls.length <= MAX_GUIDES) return [...urls];
  const words = urls.map((url) =>
    url
      .slice(url.lastIndexOf('/'))
      .toLowerCase()
      .split(/[^a-z]+/),
  );
  const byCountry = [...channelsIn]
    .sort(([, a], [, b]) => b - a)
    .map(([country]) => urls.filter((_, i) => words[i]!.includes(country)));
  const likely = new Set([...byCountry.flatMap((guides) => guides.slice(0, 1)), ...byCountry.flat()]);
  return [...(likely.size > 0 ? likely : urls)].slice(0, MAX_GUIDES);
}

/** Some channels at a time, so that others get a turn to write. Returns the channels that have a guide now. */
function takeOver(library: Database.Database, playlistId: string): string[] {
  library.exec('create index temp.incomingByChannel on incoming (guideId, start)');
  const channels = library
    .prepare<[], { guideId: string; start: number; stop: number }>(
      'select guideId, min(start) as start, max(coalesce(stop, start + 3600000)) as stop from incoming group by guideId',
    )
    .all();
  const isStored = library.prepare('select 1 from catalogs where playlistId = ?');
  const removeOld = library.prepare(
    'delete from programmes where playlistId = ? and guideId = ? and stop > ? and start < ?',
  );
  const addNew = library.prepare(
    `insert or replace into programmes
     select ?, guideId, start, coalesce(stop, lead(start) over (order by start), start + 3600000) as stop, title, description
       from incoming where guideId = ?`,
  );
  const replace = library.transaction((some: typeof channels) => {
    if (!isStored.get(playlistId)) return; // it was removed meanwhile
    for (const { guideId, start, stop } of some) {
      removeOld.run(playlistId, guideId, start, stop);
      addNew.run(playlistId, guideId);
    }
  });
  for (const some of portionsOf(channels)) replace.immediate(some);
  return channels.map(({ guideId }) => guideId);
}
