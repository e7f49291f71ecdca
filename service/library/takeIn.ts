import { openDatabase } from '../db';
import { Failure } from '../failure';
import type { ProviderCatalog } from './catalog';
import { catalogOfM3u } from './m3u';
import { fetchOutside, readAll, refuseFailed } from './outside';
import { librarySchema } from './schema';
import { removeCatalog, storeCatalog } from './store';
import { takeInGuides } from './takeInGuides';
import { catalogOfXtream } from './xtream';

/** What the process that takes a playlist in is told, and what it says. */
export type TakeInJob = {
  dataDir: string;
  publicUrl: string;
  now: number;
  playlistId: string;
  type: 'xtream' | 'm3u';
  url: string;
  username: string;
  password: string;
  epgUrl: string | null;
};
/** Removed playlists, of which nothing should be left. */
export type ClearJob = { dataDir: string; removedIds: string[] };

export type TakeInReport =
  { type: 'catalog'; account: ProviderCatalog['account'] } | { type: 'failed'; messageKey: string };

const LIST_LIMITS = { timeoutMs: 120_000, maxBytes: 300_000_000 };

/** Fetches a playlist and its guide and stores them. A failure leaves what was there. */
export async function takeIn(job: TakeInJob, report: (report: TakeInReport) => void): Promise<void> {
  const library = openDatabase(job.dataDir, 'library', librarySchema);
  try {
    const catalog = await fetchCatalog(job);
    // A provider in trouble often answers with nothing, and that must not empty somebody's library.
    if (catalog.channels.length + catalog.movies.length + catalog.series.length === 0) {
      throw new Failure(502, 'playlist_sync_failed', 'errors.playlist_sync_failed');
    }
    await storeCatalog(library, job, catalog);
    report({ type: 'catalog', account: catalog.account });
    await takeInGuides(library, job, catalog.guideUrls);
  } catch (error) {
    report({
      type: 'failed',
      messageKey: error instanceof Failure ? error.messageKey : 'errors.playlist_sync_failed',
    });
  } finally {
    library.close();
  }
}

export async function clear({ dataDir, removedIds }: ClearJob): Promise<void> {
  const library = openDatabase(dataDir, 'library', librarySchema);
  for (const id of removedIds) removeCatalog(library, dataDir, id);
  library.close();
}

async function fetchCatalog({ type, ...account }: TakeInJob): Promise<ProviderCatalog> {
  if (type === 'xtream') return catalogOfXtream(account);
  const { response, body } = await fetchOutside(account.url, LIST_LIMITS);
  refuseFailed(response);
  return catalogOfM3u(decoded(await readAll(body)));
}

/** Most lists are UTF-8; older ones are not. */
function decoded(bytes: Buffer): string {
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes);
  } catch {
    return new TextDecoder('windows-1252').decode(bytes);
  }
}
