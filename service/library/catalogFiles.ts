import { createWriteStream, existsSync, mkdirSync, readdirSync, renameSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import { Readable } from 'node:stream';
import { pipeline } from 'node:stream/promises';
import { createGzip } from 'node:zlib';

/** How many films and series the paged form of a catalog begins with. */
const PAGE_SIZE = 200;
/** Records that are packed as one piece. */
const PORTION = 1000;

export type CatalogFile = 'snapshot' | 'sync';
const CATALOG_FILES: readonly CatalogFile[] = ['snapshot', 'sync'];

const folderOf = (dataDir: string) => join(dataDir, 'catalogs');

/** The whole answer, packed, as it is sent: made once for each version. */
export const catalogFile = (dataDir: string, playlistId: string, version: string, file: CatalogFile) =>
  join(folderOf(dataDir), `${playlistId}.${version}.${file}.json.gz`);

export const isPacked = (dataDir: string, playlistId: string, version: string) =>
  CATALOG_FILES.every((file) => existsSync(catalogFile(dataDir, playlistId, version, file)));

/** The playlists of which packed answers lie here. */
export const packedIds = (dataDir: string): string[] =>
  existsSync(folderOf(dataDir)) ? readdirSync(folderOf(dataDir)).map((name) => name.split('.')[0]!) : [];

/** Removes the packed answers of other versions, or of all. */
export function removeFiles(dataDir: string, playlistId: string, exceptVersion?: string) {
  const folder = folderOf(dataDir);
  mkdirSync(folder, { recursive: true });
  for (const name of readdirSync(folder)) {
    const isOld =
      name.startsWith(`${playlistId}.`) &&
      !(exceptVersion && name.startsWith(`${playlistId}.${exceptVersion}.`));
    if (isOld) rmSync(join(folder, name), { force: true });
  }
}

/** JSON in pieces, which are hashed, packed and written as they are. */
type Pieces = (string | Buffer)[];

type Packable = { json: string };

export function jsonOf(items: readonly Packable[]): Pieces {
  const pieces: Pieces = [];
  for (let from = 0; from < items.length; from += PORTION) {
    const records = items.slice(from, from + PORTION).map(({ json }) => json);
    if (from > 0) records.unshift(''); // for the comma between two pieces
    pieces.push(Buffer.from(records.join()));
  }
  return ['[', ...pieces, ']'];
}

/** What the paged form of a catalog begins with. */
export const pageOf = (items: readonly Packable[]): Pieces => [
  '{"items":',
  ...jsonOf(items.slice(0, PAGE_SIZE)),
  `,"nextCursor":${items.length > PAGE_SIZE ? `"${PAGE_SIZE}"` : 'null'}}`,
];

type Parts = { categories: string } & Record<
  'channels' | 'movies' | 'series' | 'moviesPage' | 'seriesPage',
  Pieces
>;

export async function packCatalog(
  dataDir: string,
  playlistId: string,
  version: string,
  parts: Parts,
  now: number,
) {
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
