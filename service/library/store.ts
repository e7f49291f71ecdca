import { createHash } from 'node:crypto';
import { createWriteStream, existsSync, mkdirSync, readdirSync, renameSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import { Readable } from 'node:stream';
import { pipeline } from 'node:stream/promises';
import { createGzip } from 'node:zlib';
import type Database from 'better-sqlite3';
import type { CategoryDto, EpisodeDto } from '../../src/api/contracts/catalog';
import type { TitleKind } from '../../src/api/contracts/titles';
import { newId } from '../ids';
import { artHash } from './artHash';
import { adultCategoryIds, type ItemKind, itemIdOf, type ProviderCatalog, searchForm } from './catalog';
import { findReader, wantedLocale } from './finds';
import { keepIds } from './keepIds';
import { movesBetween } from './movedEntries';

/** How many films and series the paged form of a catalog begins with. */
const PAGE_SIZE = 200;
/** Rows that are changed at a time, and records that are packed. */
const PORTION = 1000;

/** An item with its record as the app gets it, and as its provider gave it where the two differ. */
type StoredItem = {
  kind: ItemKind;
  item: Draftable;
  json: string;
  own: string | null;
  wanted: string | null;
};

export type CatalogFile = 'snapshot' | 'sync';
const CATALOG_FILES: readonly CatalogFile[] = ['snapshot', 'sync'];

const folderOf = (dataDir: string) => join(dataDir, 'catalogs');

/** The whole answer, packed, as it is sent: made once for each version. */
export const catalogFile = (dataDir: string, playlistId: string, version: string, file: CatalogFile) =>
  join(folderOf(dataDir), `${playlistId}.${version}.${file}.json.gz`);

/** The playlists of which packed answers lie here. */
export const packedIds = (dataDir: string): string[] =>
  existsSync(folderOf(dataDir)) ? readdirSync(folderOf(dataDir)).map((name) => name.split('.')[0]!) : [];

export type StoreJob = {
  dataDir: string;
  publicUrl: string;
  playlistId: string;
  now: number;
  /** The language of its owner. */
  locale: string;
};

/** What is known of a title before anybody is asked. The address is where this service is reached. */
export type FactsOf = (
  publicUrl: string,
  kind: TitleKind,
  tmdbId: number | null | undefined,
) => object | null;

/** Replaces the playlist's catalog as a whole, or not at all. */
export async function storeCatalog(
  library: Database.Database,
  { dataDir, publicUrl, playlistId, now, locale: ownersLocale }: StoreJob,
  catalog: ProviderCatalog,
  factsOf: FactsOf,
): Promise<void> {
  const locale = wantedLocale(library, playlistId, ownersLocale);
  addFormerCategories(library, playlistId, catalog);
  const adultIds = adultCategoryIds(catalog);
  const filling: Filling = {
    library,
    playlistId,
    publicUrl,
    factsOf,
    adultIds,
    findOf: findReader(library, { locale, now }),
  };
  const channels = itemsOf(filling, 'l', catalog.channels);
  const movies = itemsOf(filling, 'm', catalog.movies);
  const series = itemsOf(filling, 's', catalog.series);
  const counts = new Map<string, number>();
  for (const { item } of [...channels, ...movies, ...series]) {
    if (item.categoryExtId) counts.set(item.categoryExtId, (counts.get(item.categoryExtId) ?? 0) + 1);
  }
  const categories = JSON.stringify(
    catalog.categories.map((category) => ({
      ...category,
      adult: adultIds.has(category.id),
      count: counts.get(category.id) ?? 0,
    })),
  );

  const lists = { channels: jsonOf(channels), movies: jsonOf(movies), series: jsonOf(series) };
  const hash = createHash('sha256').update(categories);
  for (const piece of Object.values(lists).flat()) hash.update(piece);
  const version = hash.copy().digest('hex').slice(0, 24);
  for (const part of [...catalog.episodes, ...catalog.streamHeaders]) hash.update(JSON.stringify(part));
  hash.update(locale);
  for (const { wanted } of [...movies, ...series]) if (wanted) hash.update(wanted);
  const contents = hash.digest('hex');

  const before = library
    .prepare<[string], { version: string; contents: string | null }>(
      'select version, contents from catalogs where playlistId = ?',
    )
    .get(playlistId);
  const isPacked = CATALOG_FILES.every((file) => existsSync(catalogFile(dataDir, playlistId, version, file)));
  if (before?.contents === contents && isPacked) {
    library.prepare('update catalogs set updatedAt = ? where playlistId = ?').run(now, playlistId);
    return;
  }

  // Somebody may be about to read the answers of the version before, so those stay until the next one.
  removeFiles(dataDir, playlistId, before?.version);
  const pages = { moviesPage: pageOf(movies), seriesPage: pageOf(series) };
  const packing = writeFiles(dataDir, playlistId, version, { categories, ...lists, ...pages }, now);
  packing.catch(() => {}); // heard of below
  library.exec('begin immediate');
  try {
    noteFormerIds(library, playlistId, [...channels, ...movies, ...series], catalog.categories);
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
    // Episodes that the provider was asked for one by one stay: somebody may be half-way through them, and a
    // series that is missing today can be back tomorrow. One with another number has other episodes.
    if (catalog.episodes.size > 0)
      library.prepare('delete from episodes where playlistId = ?').run(playlistId);
    library
      .prepare(
        `delete from episodes where playlistId = @playlistId and seriesExtId in
           (select extId from movedEntries where playlistId = @playlistId and kind = 's')`,
      )
      .run({ playlistId });
    for (const [seriesExtId, episodes] of catalog.episodes)
      addEpisodes(library, playlistId, seriesExtId, episodes);
    const stills = library
      .prepare<[string], string | null>(`select json ->> 'stillUrl' from episodes where playlistId = ?`)
      .pluck();
    addArt(library, playlistId, new Set(stills.all(playlistId)));
    await packing;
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
    if (library.inTransaction) library.exec('rollback');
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
  for (const category of storedCategories(library, playlistId) ?? [])
    if (!named.has(category.id) && inUse.has(category.id)) categories.push(category);
}

export function storedCategories(library: Database.Database, playlistId: string): CategoryDto[] | null {
  const json = library
    .prepare<[string], string | null>('select categories from catalogs where playlistId = ?')
    .pluck()
    .get(playlistId);
  return json ? JSON.parse(json) : null;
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
      if (position % PORTION === 0) await new Promise(setImmediate);
    }
  }
  addArt(library, playlistId, art);
}

/** The catalog's own row goes last: what is cut off before goes on at the next start. */
const TABLES = [
  'programmes',
  'items',
  'formerIds',
  'movedEntries',
  'adultCategories',
  'episodes',
  'art',
  'streamHeaders',
  'catalogs',
];

/**
 * Removes what is left of playlists that are gone, and gives its room back. The disk may be full, and every
 * change needs some room until it is in place: files go first, and the rest little by little.
 */
export function removeAllBut(library: Database.Database, dataDir: string, keptIds: readonly string[]) {
  const stored = library.prepare<[], string>('select playlistId from catalogs').pluck().all();
  const removedIds = new Set([...packedIds(dataDir), ...stored].filter((id) => !keptIds.includes(id)));
  for (const id of removedIds) removeFiles(dataDir, id);
  const settle = () => library.pragma('wal_checkpoint(truncate)');
  settle();
  for (const id of removedIds) {
    for (const table of TABLES) {
      const remove = library.prepare(`delete from ${table} where playlistId = ? limit ${PORTION}`);
      while (remove.run(id).changes > 0) settle();
    }
  }
  while ((library.pragma('freelist_count', { simple: true }) as number) > 0) {
    const before = library.pragma('freelist_count', { simple: true });
    library.pragma(`incremental_vacuum(${PORTION})`);
    settle();
    if (library.pragma('freelist_count', { simple: true }) === before) break; // a file of a former version
  }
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

export function addEpisodes(
  library: Database.Database,
  playlistId: string,
  seriesExtId: string,
  episodes: readonly EpisodeDto[],
) {
  const add = library.prepare('insert or replace into episodes values (?, ?, ?, ?, ?)');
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
  const hashes = BigInt64Array.from([...urls].flatMap((url) => (url ? artHash(url) : []))).sort();
  for (const hash of hashes) add.run(playlistId, hash);
}

/** Removes the packed answers of other versions, or of all. */
function removeFiles(dataDir: string, playlistId: string, exceptVersion?: string) {
  const folder = folderOf(dataDir);
  mkdirSync(folder, { recursive: true });
  for (const name of readdirSync(folder)) {
    const isOld =
      name.startsWith(`${playlistId}.`) &&
      !(exceptVersion && name.startsWith(`${playlistId}.${exceptVersion}.`));
    if (isOld) rmSync(join(folder, name), { force: true });
  }
}

type Draftable = {
  id?: string;
  playlistId?: string;
  extId: string;
  name: string;
  logoUrl?: string | null;
  posterUrl?: string | null;
  backdropUrl?: string | null;
  streamUrl?: string | null;
  categoryExtId?: string | null;
  epgChannelId?: string | null;
  tmdbId?: number | null;
  adult?: boolean;
};

type Filling = {
  library: Database.Database;
  playlistId: string;
  publicUrl: string;
  factsOf: FactsOf;
  adultIds: ReadonlySet<string>;
  findOf: ReturnType<typeof findReader>;
};

/** Completes the records of a kind where they are: copies of so many would cost a third of the time. */
function itemsOf(filling: Filling, kind: ItemKind, items: readonly Draftable[]): StoredItem[] {
  const { library, playlistId } = filling;
  const extIds = keepIds(library, playlistId, kind, items);
  const seen = new Set<string>();
  return items.flatMap((item, i) => {
    const extId = extIds[i]!;
    if (seen.has(extId)) return []; // some providers name an item twice
    seen.add(extId);
    item.id = itemIdOf(playlistId, kind, extId);
    item.playlistId = playlistId;
    item.extId = extId;
    const gaps = kind === 'l' ? NO_GAPS : fillGaps(filling, kind === 'm' ? 'movie' : 'series', item);
    return { kind, item, json: JSON.stringify(item), ...gaps };
  });
}

const NO_GAPS = { own: null, wanted: null };

/** What the provider says of a title counts; what it leaves out is filled in. */
function fillGaps(
  { publicUrl, factsOf, adultIds, findOf }: Filling,
  kind: TitleKind,
  item: Draftable,
): Pick<StoredItem, 'own' | 'wanted'> {
  const fill = (facts: object) =>
    Object.assign(item, facts, Object.fromEntries(Object.entries(item).filter(([, value]) => value != null)));
  const known = factsOf(publicUrl, kind, item.tmdbId);
  if (known) fill(known);
  // What adults watch is told to nobody.
  if (known || item.adult || adultIds.has(item.categoryExtId ?? '')) return NO_GAPS;
  const { found, wanted } = findOf(kind, item);
  if (!found) return { own: null, wanted };
  const own = JSON.stringify(item);
  fill(found);
  item.tmdbId = found.tmdbId; // the provider's may be nobody's
  return { own, wanted };
}

/** For all that goes by another id from now on, and titles that go by none. */
function noteFormerIds(
  library: Database.Database,
  playlistId: string,
  items: readonly StoredItem[],
  categories: readonly Group[],
) {
  const before = library
    .prepare<[string], { kind: ItemKind; extId: string; name: string; tmdbId: number | null }>(
      'select kind, extId, name, tmdbId from items where playlistId = ? order by position',
    )
    .all(playlistId);
  if (before.length === 0) return;
  const now = items.map(({ kind, item: { extId, name } }) => ({ kind, extId, name }));
  const moves = movesBetween(
    [...before, ...(storedCategories(library, playlistId) ?? []).map(groupEntry)],
    [...now, ...categories.map(groupEntry)],
  );
  const move = newId();
  const noteMove = library.prepare(
    'insert into movedEntries (playlistId, move, kind, extId, movedTo) values (?, ?, ?, ?, ?)',
  );
  for (const [entry, movedTo] of moves) noteMove.run(playlistId, move, entry[0], entry.slice(1), movedTo);

  const arrived = new Set([...moves].map(([entry, movedTo]) => entry[0] + movedTo));
  const tmdbIds = new Map(before.map(({ kind, extId, tmdbId }) => [kind + extId, tmdbId]));
  const noteTmdbId = library.prepare(
    'insert into formerIds (playlistId, kind, extId, tmdbId) values (?, ?, ?, ?)',
  );
  for (const { kind, item } of items) {
    const tmdbId = tmdbIds.get(kind + item.extId);
    // Where another title stands now, the former one's id says nothing of it.
    if (tmdbId && tmdbId !== item.tmdbId && !arrived.has(kind + item.extId))
      noteTmdbId.run(playlistId, kind, item.extId, tmdbId);
  }
}

type Group = Pick<CategoryDto, 'id' | 'kind' | 'name'>;

/** Films and channels have groups of the same name. */
const groupEntry = ({ id, kind, name }: Group) => ({ kind: 'g', extId: id, name: `${kind} ${name}` });

/** The catalog as its provider gave it, to be stored anew with what has been found since. */
export function storedCatalog(library: Database.Database, playlistId: string): ProviderCatalog | null {
  const categories = storedCategories(library, playlistId);
  if (!categories) return null;
  const records = library
    .prepare<[string, ItemKind], string>(
      'select coalesce(own, json) from items where playlistId = ? and kind = ? order by position',
    )
    .pluck();
  const recordsOf = (kind: ItemKind) => records.all(playlistId, kind).map((json) => JSON.parse(json));
  const headers = library
    .prepare<[string], [string, string]>('select streamUrl, json from streamHeaders where playlistId = ?')
    .raw()
    .all(playlistId);
  return {
    categories,
    channels: recordsOf('l'),
    movies: recordsOf('m'),
    series: recordsOf('s'),
    episodes: new Map(), // those that are there stay
    streamHeaders: new Map(headers.map(([url, json]) => [url, JSON.parse(json)])),
    guideUrls: [],
  };
}

/** JSON in pieces, which are hashed, packed and written as they are. */
type Pieces = (string | Buffer)[];

function jsonOf(items: readonly StoredItem[]): Pieces {
  const pieces: Pieces = [];
  for (let from = 0; from < items.length; from += PORTION) {
    const records = items.slice(from, from + PORTION).map(({ json }) => json);
    if (from > 0) records.unshift(''); // for the comma between two pieces
    pieces.push(Buffer.from(records.join()));
  }
  return ['[', ...pieces, ']'];
}

/** What the paged form of a catalog begins with. */
const pageOf = (items: readonly StoredItem[]): Pieces => [
  '{"items":',
  ...jsonOf(items.slice(0, PAGE_SIZE)),
  `,"nextCursor":${items.length > PAGE_SIZE ? `"${PAGE_SIZE}"` : 'null'}}`,
];

type Parts = { categories: string } & Record<
  'channels' | 'movies' | 'series' | 'moviesPage' | 'seriesPage',
  Pieces
>;

async function writeFiles(dataDir: string, playlistId: string, version: string, parts: Parts, now: number) {
  const { categories, channels, movies, series, moviesPage, seriesPage } = parts;
  await Promise.all([
    write('snapshot', [
      `{"current":false,"version":"${version}","categories":${categories},"channels":`,
      ...[...channels, ',"movies":', ...movies, ',"series":', ...series, '}'],
    ]),
    write('sync', [
      `{"playlistId":"${playlistId}","syncedAt":"${new Date(now).toISOString()}","version":"${version}","full":true,"categories":${categories},"channels":`,
      ...[...channels, ',"moviesPage":', ...moviesPage, ',"seriesPage":', ...seriesPage, '}'],
    ]),
  ]);

  async function write(file: CatalogFile, pieces: Pieces) {
    const path = catalogFile(dataDir, playlistId, version, file);
    const gzip = createGzip({ chunkSize: 1_000_000 }); // it rests after each while the items are stored
    // Or a power cut could leave an empty file, which is never made anew.
    const unfinished = createWriteStream(`${path}.tmp`, { flush: true });
    await pipeline(Readable.from(pieces), gzip, unfinished);
    renameSync(`${path}.tmp`, path);
  }
}
