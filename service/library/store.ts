/*
 * Writes a provider's whole catalog into the library database, and its packed answers into files
 * beside it. `storeCatalog` completes the items, hashes the result and stops early if nothing has
 * changed; otherwise it packs the files while one transaction replaces the rows, and commits only
 * once both have worked. The helpers that write rows run inside that transaction, on its
 * connection. `addEpisodes` also serves callers that renew a single series.
 */
import { createHash } from 'node:crypto';
import type Database from 'better-sqlite3';
import type { EpisodeDto } from '../../src/api/contracts/catalog';
import { artHash } from './artHash';
import { adultCategoryIds, type ProviderCatalog, searchForm } from './catalog';
import { isPacked, jsonOf, packCatalog, pageOf, removeFiles } from './catalogFiles';
import { findReader, wantedLocale } from './finds';
import { noteFormerIds } from './formerIds';
import { storedCategories } from './storedCatalog';
import { type FactsOf, type StoredItem, storedItems } from './storedItems';

/** Rows that are added at a time. */
const PORTION = 1000;

export type StoreJob = {
  dataDir: string;
  publicUrl: string;
  playlistId: string;
  now: number;
  /** The language of its owner. */
  locale: string;
};

/** Replaces the playlist's catalog as a whole, or not at all. */
export async function storeCatalog(
  library: Database.Database,
  { dataDir, publicUrl, playlistId, now, locale: ownersLocale }: StoreJob,
  catalog: ProviderCatalog,
  factsOf: FactsOf,
): Promise<void> {
  const locale = wantedLocale(library, playlistId, ownersLocale);
  // Comes first, so that the groups put back here are already in the catalog from which the adult
  // ids are gathered.
  addFormerCategories(library, playlistId, catalog);
  const adultIds = adultCategoryIds(catalog);
  const findOf = findReader(library, { locale, now });
  const filling = { library, playlistId, publicUrl, factsOf, adultIds, findOf };
  const channels = storedItems(filling, 'l', catalog.channels);
  const movies = storedItems(filling, 'm', catalog.movies);
  const series = storedItems(filling, 's', catalog.series);
  const items = [...channels, ...movies, ...series];
  const categories = categoriesJson(catalog, items, adultIds);

  const lists = { channels: jsonOf(channels), movies: jsonOf(movies), series: jsonOf(series) };
  const hash = createHash('sha256').update(categories);
  for (const piece of Object.values(lists).flat()) hash.update(piece);
  // Covers only the categories and items. It is taken from a copy, since a digest ends a hash and
  // this one goes on below with what isn't packed. A change in an episode alone thus gives new
  // `contents` but the same `version`.
  const version = hash.copy().digest('hex').slice(0, 24);
  for (const part of [...catalog.episodes, ...catalog.streamHeaders]) hash.update(JSON.stringify(part));
  hash.update(locale);
  for (const { wanted } of items) if (wanted) hash.update(wanted);
  const contents = hash.digest('hex');

  const before = library
    .prepare<[string], { version: string; contents: string | null }>(
      'select version, contents from catalogs where playlistId = ?',
    )
    .get(playlistId);
  // The files are looked for as well: equal contents are no reason to stop if the packed answers
  // are gone.
  if (before?.contents === contents && isPacked(dataDir, playlistId, version)) {
    library.prepare('update catalogs set updatedAt = ? where playlistId = ?').run(now, playlistId);
    return;
  }

  // Somebody may be about to read the answers of the version before, so those stay until the next one.
  removeFiles(dataDir, playlistId, before?.version);
  const pages = { moviesPage: pageOf(movies), seriesPage: pageOf(series) };
  const packing = packCatalog(dataDir, playlistId, version, { categories, ...lists, ...pages }, now);
  packing.catch(() => {}); // heard of below
  // Begun and ended by hand, because `library.transaction` of better-sqlite3 can't span an
  // `await`.
  library.exec('begin immediate');
  try {
    noteFormerIds(library, playlistId, items, catalog.categories);
    for (const table of ['items', 'adultCategories', 'art', 'streamHeaders']) {
      library.prepare(`delete from ${table} where playlistId = ?`).run(playlistId);
    }
    await addItems(library, playlistId, [channels, movies, series]);
    const addAdult = library.prepare('insert into adultCategories (playlistId, categoryId) values (?, ?)');
    for (const id of adultIds) addAdult.run(playlistId, id);
    const addHeaders = library.prepare(
      'insert into streamHeaders (playlistId, streamUrl, json) values (?, ?, ?)',
    );
    for (const [url, headers] of catalog.streamHeaders)
      addHeaders.run(playlistId, url, JSON.stringify(headers));
    replaceEpisodes(library, playlistId, catalog.episodes);
    // No version gets into `catalogs` before its files are complete: if packing failed, this
    // throws and the rows are rolled back.
    await packing;
    // Updates an existing row and doesn't replace it, so that columns not named here, such as
    // `hasGuide`, keep their values.
    library
      .prepare(
        `insert into catalogs (playlistId, version, channels, movies, series, updatedAt, contents, categories, locale)
         values (?, ?, ?, ?, ?, ?, ?, ?, ?)
         on conflict (playlistId) do update set version = excluded.version, channels = excluded.channels,
           movies = excluded.movies, series = excluded.series, updatedAt = excluded.updatedAt,
           contents = excluded.contents, categories = excluded.categories, locale = excluded.locale`,
      )
      .run(
        ...[playlistId, version, channels.length, movies.length, series.length],
        ...[now, contents, categories, locale],
      );
    library.exec('commit');
  } catch (error) {
    // SQLite ends the transaction itself after some errors, such as a full disk; another rollback
    // would then throw and hide the first error.
    if (library.inTransaction) library.exec('rollback');
    // Packing may still be writing, so its files are removed only when it has ended.
    await packing.catch(() => {});
    removeFiles(dataDir, playlistId, before?.version); // the disk may be full
    throw error;
  }
}

/** A provider in trouble may name no groups. Those that its entries are in stay, or adult ones would lose their lock. */
function addFormerCategories(library: Database.Database, playlistId: string, catalog: ProviderCatalog) {
  const { categories, channels, movies, series } = catalog;
  const named = new Set(categories.map(({ id }) => id));
  const inUse = new Set([...channels, ...movies, ...series].map(({ categoryExtId }) => categoryExtId));
  // Pushes into the catalog's own array. If the provider names 1, entries are in 1 and 2, and 1, 2
  // and 3 are stored, only 2 is added.
  for (const category of storedCategories(library, playlistId) ?? [])
    if (!named.has(category.id) && inUse.has(category.id)) categories.push(category);
}

/** With how many items each has. */
function categoriesJson(
  { categories }: ProviderCatalog,
  items: readonly StoredItem[],
  adultIds: ReadonlySet<string>,
): string {
  const counts = new Map<string, number>();
  for (const { item } of items) {
    if (item.categoryExtId) counts.set(item.categoryExtId, (counts.get(item.categoryExtId) ?? 0) + 1);
  }
  // `adult` and `count` stand after the spread, so that they override the old values which a
  // category taken from the store brings along.
  return JSON.stringify(
    categories.map((category) => ({
      ...category,
      adult: adultIds.has(category.id),
      count: counts.get(category.id) ?? 0,
    })),
  );
}

/** In portions, between which what was packed meanwhile gets written. */
async function addItems(
  library: Database.Database,
  playlistId: string,
  kinds: readonly (readonly StoredItem[])[],
) {
  const add = library.prepare(
    `insert into items (playlistId, kind, extId, position, name, searchName, streamUrl, categoryId, guideId, tmdbId, json, own, wanted)
     values (?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?)`,
  );
  const art = new Set<string | null | undefined>();
  for (const items of kinds) {
    // Positions begin at 0 for each kind; `storedCatalog` sorts by them to get the same order
    // back.
    for (const [position, { kind, item, json, own, wanted }] of items.entries()) {
      add.run(
        playlistId,
        kind,
        item.extId,
        position,
        item.name,
        searchForm(item.name),
        item.streamUrl ?? null,
        item.categoryExtId ?? null,
        item.epgChannelId?.toLowerCase() ?? null,
        item.tmdbId ?? null,
        json,
        own,
        wanted,
      );
      art.add(item.logoUrl).add(item.posterUrl).add(item.backdropUrl);
      // With 2500 items of a kind it pauses after positions 0, 1000 and 2000. The transaction
      // stays open meanwhile, so whatever else used this connection would become part of it.
      if (position % PORTION === 0) await new Promise(setImmediate);
    }
  }
  addArt(library, playlistId, art);
}

/**
 * Those that the provider was asked for one by one stay: somebody may be half-way through them, and a series that
 * is missing today can be back tomorrow. One with another number has other episodes.
 */
function replaceEpisodes(
  library: Database.Database,
  playlistId: string,
  episodes: ProviderCatalog['episodes'],
) {
  // An empty map means that no episodes came with the catalog, not that there are none.
  if (episodes.size > 0) library.prepare('delete from episodes where playlistId = ?').run(playlistId);
  // Done before the new ones are added, or those of a moved series would go as well.
  library
    .prepare(
      `delete from episodes where playlistId = @playlistId and seriesExtId in
         (select extId from movedEntries where playlistId = @playlistId and kind = 's')`,
    )
    .run({ playlistId });
  for (const [seriesExtId, ofSeries] of episodes) addEpisodes(library, playlistId, seriesExtId, ofSeries);
  // `storeCatalog` has emptied `art` for this playlist, so the stills of episodes that stayed must
  // be noted again along with the new ones.
  const stills = library
    .prepare<[string], string | null>(`select json ->> 'stillUrl' from episodes where playlistId = ?`)
    .pluck();
  addArt(library, playlistId, new Set(stills.all(playlistId)));
}

export function addEpisodes(
  library: Database.Database,
  playlistId: string,
  seriesExtId: string,
  episodes: readonly EpisodeDto[],
) {
  const add = library.prepare('insert or replace into episodes values (?, ?, ?, ?, ?)');
  // Within the transaction of `storeCatalog` this becomes a savepoint; where none is open, it is a
  // transaction of its own.
  library.transaction(() => {
    for (const episode of episodes) {
      add.run(playlistId, seriesExtId, episode.season, episode.episode, JSON.stringify(episode));
    }
    addArt(library, playlistId, new Set(episodes.map(({ stillUrl }) => stillUrl)));
  })();
}

/** Notes pictures, so that they can be fetched for the app. In the table's own order, which is quicker. */
export function addArt(library: Database.Database, playlistId: string, urls: Set<string | null | undefined>) {
  const add = library.prepare('insert or ignore into art (playlistId, hash) values (?, ?)');
  // Empty addresses are dropped. The typed array sorts by number, where a plain one would compare
  // as text and put 10 before 9.
  const hashes = BigInt64Array.from([...urls].flatMap((url) => (url ? artHash(url) : []))).sort();
  for (const hash of hashes) add.run(playlistId, hash);
}
