import { createHash } from 'node:crypto';
import { createWriteStream, mkdirSync, readdirSync, renameSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import { Readable } from 'node:stream';
import { pipeline } from 'node:stream/promises';
import { createGzip } from 'node:zlib';
import type Database from 'better-sqlite3';
import type { EpisodeDto } from '../../src/api/contracts/catalog';
import { factsOfTitle } from '../world/titleFacts';
import { artHash } from './artHash';
import { adultCategoryIds, type ItemKind, itemIdOf, type ProviderCatalog, searchForm } from './catalog';
import { keepIds } from './keepIds';

/** How many films and series the paged form of a catalog begins with. */
export const PAGE_SIZE = 200;

type StoredItem = {
  kind: ItemKind;
  extId: string;
  name: string;
  categoryId: string | null;
  guideId: string | null;
  tmdbId: number | null;
  streamUrl: string | null;
  json: string;
};

export type CatalogFile = 'snapshot' | 'sync';

/** The whole answer, packed, as it is sent: made once for each version. */
export const catalogFile = (dataDir: string, playlistId: string, version: string, file: CatalogFile) =>
  join(dataDir, 'catalogs', `${playlistId}.${version}.${file}.json.gz`);

/** Replaces the playlist's catalog as a whole, or not at all. */
export async function storeCatalog(
  library: Database.Database,
  {
    dataDir,
    publicUrl,
    playlistId,
    now,
  }: { dataDir: string; publicUrl: string; playlistId: string; now: number },
  catalog: ProviderCatalog,
): Promise<void> {
  const read = { library, playlistId, publicUrl };
  const channels = itemsOf(read, 'l', catalog.channels);
  const movies = itemsOf(read, 'm', catalog.movies);
  const series = itemsOf(read, 's', catalog.series);
  const counts = new Map<string, number>();
  for (const { categoryId } of [...channels, ...movies, ...series]) {
    if (categoryId) counts.set(categoryId, (counts.get(categoryId) ?? 0) + 1);
  }
  const adultIds = adultCategoryIds(catalog);
  const categories = JSON.stringify(
    catalog.categories.map((category) => ({
      ...category,
      adult: adultIds.has(category.id),
      count: counts.get(category.id) ?? 0,
    })),
  );

  const hash = createHash('sha256').update(categories);
  for (const { json } of [...channels, ...movies, ...series]) hash.update(json);
  const version = hash.digest('hex').slice(0, 24);

  // Somebody may be about to read the answers of the version before, so those stay until the next one.
  const before = library
    .prepare<[string], string>('select version from catalogs where playlistId = ?')
    .pluck()
    .get(playlistId);
  removeFiles(dataDir, playlistId, before);
  await writeFiles(dataDir, playlistId, version, { categories, channels, movies, series }, now);
  library.transaction(() => {
    for (const table of ['items', 'adultCategories', 'art']) {
      library.prepare(`delete from ${table} where playlistId = ?`).run(playlistId);
    }
    const addItem = library.prepare(
      `insert into items values (@playlistId, @kind, @extId, @position, @name, @searchName, @streamUrl, @categoryId, @guideId, @tmdbId, @json)`,
    );
    const addArtOf = artAdder(library, playlistId);
    for (const items of [channels, movies, series]) {
      items.forEach((item, position) => {
        addItem.run({ ...item, playlistId, position, searchName: searchForm(item.name) });
        addArtOf(item.json);
      });
    }
    const addAdult = library.prepare('insert into adultCategories (playlistId, categoryId) values (?, ?)');
    for (const id of adultIds) addAdult.run(playlistId, id);
    // Episodes that the provider was asked for one by one stay: somebody may be half-way through them.
    library
      .prepare(
        `delete from episodes where playlistId = @playlistId and seriesExtId not in
           (select extId from items where playlistId = @playlistId and kind = 's')`,
      )
      .run({ playlistId });
    for (const [seriesExtId, episodes] of catalog.episodes)
      storeEpisodes(library, playlistId, seriesExtId, episodes);
    const kept = library.prepare<[string], string>('select json from episodes where playlistId = ?').pluck();
    for (const json of kept.all(playlistId)) addArtOf(json);
    library
      .prepare(
        `insert into catalogs (playlistId, version, channels, movies, series, updatedAt) values (?, ?, ?, ?, ?, ?)
         on conflict (playlistId) do update set version = excluded.version, channels = excluded.channels,
           movies = excluded.movies, series = excluded.series, updatedAt = excluded.updatedAt`,
      )
      .run(playlistId, version, channels.length, movies.length, series.length, now);
  })();
}

export function removeCatalog(library: Database.Database, dataDir: string, playlistId: string) {
  // The catalog's own row goes last: what is cut off before goes on at the next start.
  for (const table of ['programmes', 'items', 'adultCategories', 'episodes', 'art', 'catalogs']) {
    library.prepare(`delete from ${table} where playlistId = ?`).run(playlistId);
  }
  removeFiles(dataDir, playlistId);
}

/**
 * A large list that is being stored holds the file for seconds. The service waits for it here, since
 * waiting inside SQLite would stop everything else.
 */
export async function whenFree(library: Database.Database, write: () => void): Promise<void> {
  library.pragma('busy_timeout = 0');
  for (;;) {
    try {
      return write();
    } catch (error) {
      if ((error as { code?: string }).code !== 'SQLITE_BUSY') throw error;
    }
    await new Promise((resolve) => setTimeout(resolve, 50));
  }
}

export function storeEpisodes(
  library: Database.Database,
  playlistId: string,
  seriesExtId: string,
  episodes: readonly EpisodeDto[],
) {
  const add = library.prepare('insert or replace into episodes values (?, ?, ?, ?, ?)');
  const addArtOf = artAdder(library, playlistId);
  library.transaction(() => {
    library
      .prepare('delete from episodes where playlistId = ? and seriesExtId = ?')
      .run(playlistId, seriesExtId);
    for (const episode of episodes) {
      const json = JSON.stringify(episode);
      add.run(playlistId, seriesExtId, episode.season, episode.episode, json);
      addArtOf(json);
    }
  })();
}

/** Notes the pictures that a record names, so that they can be fetched for the app. */
function artAdder(library: Database.Database, playlistId: string) {
  const add = library.prepare('insert or ignore into art (playlistId, hash) values (?, ?)');
  return (json: string) => {
    for (const [, url] of json.matchAll(/"(?:logo|poster|backdrop|still)Url":"([^"]+)"/g)) {
      add.run(playlistId, artHash(url!));
    }
  };
}

/** Removes the packed answers of other versions, or of all. */
export function removeFiles(dataDir: string, playlistId: string, exceptVersion?: string) {
  const folder = join(dataDir, 'catalogs');
  mkdirSync(folder, { recursive: true });
  for (const name of readdirSync(folder)) {
    const isOld =
      name.startsWith(`${playlistId}.`) &&
      !(exceptVersion && name.startsWith(`${playlistId}.${exceptVersion}.`));
    if (isOld) rmSync(join(folder, name), { force: true });
  }
}

type Draftable = {
  extId: string;
  name: string;
  streamUrl?: string | null;
  categoryExtId?: string | null;
  epgChannelId?: string | null;
  tmdbId?: number | null;
};

function itemsOf(
  { library, playlistId, publicUrl }: { library: Database.Database; playlistId: string; publicUrl: string },
  kind: ItemKind,
  items: readonly Draftable[],
): StoredItem[] {
  const extIds = keepIds(library, playlistId, kind, items);
  const seen = new Set<string>();
  return items.flatMap((item, i) => {
    const extId = extIds[i]!;
    if (seen.has(extId)) return []; // some providers name an item twice
    seen.add(extId);
    // What the provider says of a title counts; what it leaves out is filled in.
    const facts =
      kind === 'l' ? null : factsOfTitle(publicUrl, kind === 'm' ? 'movie' : 'series', item.tmdbId);
    const given = Object.fromEntries(Object.entries(item).filter(([, value]) => value != null));
    return {
      kind,
      extId,
      name: item.name,
      categoryId: item.categoryExtId ?? null,
      guideId: item.epgChannelId?.toLowerCase() ?? null,
      tmdbId: item.tmdbId ?? null,
      streamUrl: item.streamUrl ?? null,
      json: JSON.stringify({
        ...item,
        ...facts,
        ...given,
        id: itemIdOf(playlistId, kind, extId),
        playlistId,
        extId,
      }),
    };
  });
}

type Parts = { categories: string; channels: StoredItem[]; movies: StoredItem[]; series: StoredItem[] };

async function writeFiles(dataDir: string, playlistId: string, version: string, parts: Parts, now: number) {
  const { categories, channels, movies, series } = parts;
  const page = (items: StoredItem[]) => ({
    items: items.slice(0, PAGE_SIZE),
    nextCursor: items.length > PAGE_SIZE ? `"${PAGE_SIZE}"` : 'null',
  });
  const [moviesPage, seriesPage] = [page(movies), page(series)];
  await write('snapshot', [
    `{"current":false,"version":"${version}","categories":${categories},"channels":`,
    channels,
    ',"movies":',
    movies,
    ',"series":',
    series,
    '}',
  ]);
  await write('sync', [
    `{"playlistId":"${playlistId}","syncedAt":"${new Date(now).toISOString()}","version":"${version}","full":true,"categories":${categories},"channels":`,
    channels,
    ',"moviesPage":{"items":',
    moviesPage.items,
    `,"nextCursor":${moviesPage.nextCursor}},"seriesPage":{"items":`,
    seriesPage.items,
    `,"nextCursor":${seriesPage.nextCursor}}}`,
  ]);

  async function write(file: CatalogFile, content: (string | StoredItem[])[]) {
    const path = catalogFile(dataDir, playlistId, version, file);
    mkdirSync(join(dataDir, 'catalogs'), { recursive: true });
    await pipeline(Readable.from(textOf(content)), createGzip(), createWriteStream(`${path}.tmp`));
    renameSync(`${path}.tmp`, path);
  }
}

function* textOf(content: readonly (string | StoredItem[])[]): Generator<string> {
  for (const part of content) {
    if (typeof part === 'string') {
      yield part;
      continue;
    }
    yield '[';
    for (let from = 0; from < part.length; from += 1000) {
      yield (from > 0 ? ',' : '') +
        part
          .slice(from, from + 1000)
          .map(({ json }) => json)
          .join();
    }
    yield ']';
  }
}
