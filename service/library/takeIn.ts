import { createReadStream, readFileSync } from 'node:fs';
import { join } from 'node:path';
import type Database from 'better-sqlite3';
import { Failure } from '../failure';
import { withReserve } from '../reserve';
import { limited, unpacked } from './bytes';
import { MAX_LIST_BYTES, type ProviderCatalog } from './catalog';
import { openLibrary } from './library';
import { catalogOfM3u } from './m3u';
import { unreachable } from './refusals';
import { removeAllBut } from './removeLists';
import { type StoreJob, storeCatalog } from './store';
import { storedCatalog, storedCategories, withStoredKinds } from './storedCatalog';
import type { FactsOf } from './storedItems';
import { likelyGuides, removeOldProgrammes, storeGuide } from './storeGuide';
import { catalogOfXtream } from './xtreamCatalog';

/** What a process beside the service is told to do with files that the service has fetched. */
export type BesideJob = { dataDir: string } & (
  | (StoreJob & {
      type: 'list';
      isXtream: boolean;
      /** Holds the provider's answers. */
      folder: string;
    })
  | (StoreJob & { type: 'finds' })
  | { type: 'guide'; playlistId: string; now: number; file: string; missing: string[] }
  | { type: 'clear'; keptIds: string[] }
);

export type BesideReport =
  | {
      type: 'done';
      /** The guides that a list names. */
      guideUrls: string[];
      /** Channels by their names in guides, of which none has told yet. */
      missing: string[];
      /** There is more to clear. */
      isCutShort?: boolean;
      /** The provider has refused a part, and there is none from before. */
      lacksPart?: boolean;
    }
  | { type: 'failed'; messageKey: `errors.${string}` };

export async function workBeside(job: BesideJob, factsOf: FactsOf): Promise<BesideReport> {
  const library = withReserve(job.dataDir, () => openLibrary(job.dataDir));
  try {
    if (job.type === 'clear') {
      const isAll = withReserve(job.dataDir, () => removeAllBut(library, job.dataDir, job.keptIds));
      return { type: 'done', guideUrls: [], missing: [], isCutShort: !isAll };
    }
    if (job.type === 'guide') {
      return {
        type: 'done',
        guideUrls: [],
        missing: await storeGuide(library, job, createReadStream(job.file)),
      };
    }
    if (job.type === 'finds') {
      const catalog = storedCatalog(library, job.playlistId);
      if (catalog) await storeCatalog(library, job, catalog, factsOf);
      return { type: 'done', guideUrls: [], missing: [] };
    }
    const told = await readCatalog(job);
    // A provider in trouble often answers with nothing, and that must not empty somebody's library.
    if (told.channels.length + told.movies.length + told.series.length === 0) {
      if (told.failedKinds?.length) throw unreachable();
      throw new Failure(502, 'playlist_sync_failed', 'errors.playlist_sync_failed');
    }
    const lacksPart = !!told.failedKinds?.length && !storedCategories(library, job.playlistId);
    const catalog = withStoredKinds(library, job.playlistId, told);
    await storeCatalog(library, job, catalog, factsOf);
    removeOldProgrammes(library, job);
    indexEpisodes(library);
    const guideIds = catalog.channels.flatMap(({ epgChannelId }) => epgChannelId?.toLowerCase() ?? []);
    const missing = [...new Set(guideIds)];
    return { type: 'done', guideUrls: likelyGuides(catalog.guideUrls, missing), missing, lacksPart };
  } catch (error) {
    const messageKey = error instanceof Failure ? error.messageKey : 'errors.playlist_sync_failed';
    return { type: 'failed', messageKey };
  } finally {
    library.pragma('wal_checkpoint(truncate)'); // or a journal as long as the longest list would stay
    library.close();
  }
}

/**
 * By their streams. Made here and not with the tables: where there are many, it takes seconds and more room than a full
 * disk has for the start.
 */
function indexEpisodes(library: Database.Database) {
  try {
    library.exec(
      `create index if not exists episodesByStreamUrl on episodes (json ->> 'streamUrl')
       where json ->> 'streamUrl' is not null`,
    );
  } catch {
    // They are found without it, too.
  }
}

async function readCatalog({
  isXtream,
  folder,
}: {
  isXtream: boolean;
  folder: string;
}): Promise<ProviderCatalog> {
  if (isXtream) return catalogOfXtream((name) => readFileSync(join(folder, name)));
  return catalogOfM3u(limited(await unpacked(createReadStream(join(folder, 'list'))), MAX_LIST_BYTES));
}
