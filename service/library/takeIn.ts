import { openDatabase } from '../db';
import { Failure } from '../failure';
import type { ProviderCatalog } from './catalog';
import { catalogOfM3u } from './m3u';
import { fetchOutside, readAll } from './outside';
import { librarySchema } from './schema';
import { storeCatalog } from './store';
import { readXmltv } from './xmltv';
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
export type TakeInReport =
  | { type: 'catalog'; account: ProviderCatalog['account'] }
  | { type: 'failed'; messageKey: string }
  | { type: 'guide' };

const LIST_LIMITS = { timeoutMs: 120_000, maxBytes: 300_000_000 };
const GUIDE_LIMITS = { timeoutMs: 600_000, maxBytes: 2_000_000_000 };
/** A public list can name a hundred guides of the whole world. */
const MAX_GUIDES = 12;
const GUIDE_PAST_MS = 8 * 86_400_000;

/** Fetches a playlist and its guide and stores them. A failure leaves what was there. */
export async function takeIn(job: TakeInJob, report: (report: TakeInReport) => void): Promise<void> {
  const library = openDatabase(job.dataDir, 'library', librarySchema);
  try {
    const catalog = await fetchCatalog(job);
    await storeCatalog(library, job, catalog);
    report({ type: 'catalog', account: catalog.account });
    const guideUrls = [...(job.epgUrl ? [job.epgUrl] : []), ...catalog.guideUrls].slice(0, MAX_GUIDES);
    await takeInGuides(library, job, guideUrls);
    report({ type: 'guide' });
  } catch (error) {
    report({
      type: 'failed',
      messageKey: error instanceof Failure ? error.messageKey : 'errors.playlist_sync_failed',
    });
  } finally {
    library.close();
  }
}

async function fetchCatalog({ type, ...account }: TakeInJob): Promise<ProviderCatalog> {
  if (type === 'xtream') return catalogOfXtream(account);
  const { response, body } = await fetchOutside(account.url, LIST_LIMITS);
  if (!response.ok) {
    const refused = response.status === 401 || response.status === 403;
    throw refused
      ? new Failure(422, 'playlist_auth_failed', 'errors.playlist_auth_failed')
      : new Failure(502, 'playlist_unreachable', 'errors.playlist_unreachable');
  }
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

async function takeInGuides(
  library: ReturnType<typeof openDatabase>,
  { playlistId, now }: TakeInJob,
  urls: readonly string[],
) {
  const wanted = new Set(
    library
      .prepare<[string], string>(
        `select distinct guideId from items where playlistId = ? and guideId is not null`,
      )
      .pluck()
      .all(playlistId),
  );
  const found = new Set<string>();
  const add = library.prepare('insert or replace into programmes values (?, ?, ?, ?, ?, ?)');
  for (const url of urls) {
    if (found.size === wanted.size) break;
    library.exec('begin');
    try {
      const { body } = await fetchOutside(url, GUIDE_LIMITS);
      const fresh = new Set<string>();
      await readXmltv(
        body,
        (guideId) => wanted.has(guideId) && !found.has(guideId),
        ({ guideId, startMs, stopMs, title, description }) => {
          if (stopMs < now - GUIDE_PAST_MS) return;
          if (!fresh.has(guideId)) {
            // A new guide replaces what the old one still had to say of the future.
            library
              .prepare('delete from programmes where playlistId = ? and guideId = ? and start >= ?')
              .run(playlistId, guideId, startMs);
            fresh.add(guideId);
          }
          add.run(playlistId, guideId, startMs, stopMs, title, description);
        },
      );
      library.exec('commit');
      for (const guideId of fresh) found.add(guideId);
    } catch {
      library.exec('rollback'); // the next guide may do better, and the old one stays
    }
  }
  library
    .prepare('delete from programmes where playlistId = ? and stop < ?')
    .run(playlistId, now - GUIDE_PAST_MS);
  library.prepare('update catalogs set hasGuide = 1 where playlistId = ?').run(playlistId);
}
