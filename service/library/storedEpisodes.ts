/*
 * Reads the stored episodes of one series, and brings them in line with a new list. Both go in
 * portions and let the event loop turn in between, so that a long series doesn't block the
 * process. An episode is identified by its season and number throughout.
 */
import type Database from 'better-sqlite3';
import type { EpisodeDto } from '../../src/api/contracts/catalog';
import { PORTION, portionsOf } from '../portions';
import { whenFree } from './library';
import { addEpisodes } from './store';

type Row = { season: number; episode: number; json: string };

/** In portions, as below: soaps have ten thousand. */
export async function storedEpisodes(
  library: Database.Database,
  playlistId: string,
  seriesExtId: string,
): Promise<EpisodeDto[]> {
  const find = library.prepare<unknown[], Row>(
    `select season, episode, json from episodes
     where playlistId = ? and seriesExtId = ? and (season, episode) > (?, ?) order by season, episode limit ${PORTION}`,
  );
  const episodes: EpisodeDto[] = [];
  // Lies before any real season. Each query goes on behind the last place read: after (1, 20) come
  // (1, 21) and (2, 1).
  let last: Pick<Row, 'season' | 'episode'> = { season: Number.MIN_SAFE_INTEGER, episode: 0 };
  for (;;) {
    const rows = find.all(playlistId, seriesExtId, last.season, last.episode);
    episodes.push(...rows.map(({ json }): EpisodeDto => JSON.parse(json)));
    // A full portion may have been the last; one more query then finds nothing and ends the loop.
    if (rows.length < PORTION) return episodes;
    last = rows.at(-1)!;
    await new Promise(setImmediate);
  }
}

/** Writes what is new or has changed since `before`, and removes what is gone. Returns the episodes in their order. */
export async function renewEpisodes(
  library: Database.Database,
  playlistId: string,
  seriesExtId: string,
  { before, now }: { before: readonly EpisodeDto[]; now: readonly EpisodeDto[] },
): Promise<EpisodeDto[]> {
  const known = new Map(before.map((episode) => [placeOf(episode), episode]));
  // If a place occurs twice, the later episode counts.
  const episodes = [...new Map(now.map((episode) => [placeOf(episode), episode])).values()];
  for (const portion of portionsOf(episodes)) {
    const changed = portion.filter((episode) => {
      const former = known.get(placeOf(episode));
      // What is left in `known` after all portions is missing from the new list and gets deleted
      // below.
      known.delete(placeOf(episode));
      // A new episode has no former one, and `undefined` differs from any text, so it counts as
      // changed.
      return JSON.stringify(former) !== JSON.stringify(episode);
    });
    if (changed.length > 0)
      await whenFree(library, () => addEpisodes(library, playlistId, seriesExtId, changed));
    await new Promise(setImmediate);
  }
  const remove = library.prepare(
    'delete from episodes where playlistId = ? and seriesExtId = ? and season = ? and episode = ?',
  );
  for (const { season, episode } of known.values())
    await whenFree(library, () => remove.run(playlistId, seriesExtId, season, episode));
  return episodes.sort((a, b) => a.season - b.season || a.episode - b.episode);
}

/**
 * The dot keeps 1.12 apart from 11.2.
 */
const placeOf = ({ season, episode }: EpisodeDto) => `${season}.${episode}`;
