import { join } from 'node:path';
import { MAX_LIST_BYTES } from './catalog';
import type { PlaylistRow } from './playlists';
import { saveBeside } from './saveBeside';
import { accountOf } from './secrets';
import { loginToXtream, xtreamGuideUrl, xtreamLists } from './xtream';

/** What a provider says of itself and the account, beside its lists. */
export type ProviderFacts = { utcOffsetMinutes: number; guideUrls: string[] };

/**
 * Fetches the lists that make a catalog into files of the folder, where a process beside reads them. When an
 * account runs out is told first: afterwards it may get no lists.
 */
export async function downloadLists(
  dataDir: string,
  playlist: PlaylistRow,
  folder: string,
  signal: AbortSignal,
  noteExpiry: (expiresAt: number | null) => void,
): Promise<ProviderFacts> {
  const limits = { signal, maxBytes: MAX_LIST_BYTES };
  if (playlist.type !== 'xtream') {
    await saveBeside(playlist.url, join(folder, 'list'), limits);
    return { utcOffsetMinutes: 0, guideUrls: [] };
  }
  const account = accountOf(dataDir, playlist);
  const { expiresAt, utcOffsetMinutes } = await loginToXtream(account, signal);
  noteExpiry(expiresAt);
  // One after the other: many accounts allow one connection.
  for (const { name, url } of xtreamLists(account)) await saveBeside(url, join(folder, name), limits);
  return { utcOffsetMinutes, guideUrls: [xtreamGuideUrl(account)] };
}
