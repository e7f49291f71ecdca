import { join } from 'node:path';
import { MAX_LIST_BYTES } from './catalog';
import { saveOutside } from './outside';
import type { PlaylistRow } from './playlists';
import { accountOf } from './secrets';
import { loginToXtream, xtreamGuideUrl, xtreamLists } from './xtream';

/** What a provider says of itself and the account, beside its lists. */
export type ProviderFacts = { expiresAt: number | null; utcOffsetMinutes: number; guideUrls: string[] };

/** Fetches the lists that make a catalog into files of the folder, where a process beside reads them. */
export async function downloadLists(
  dataDir: string,
  playlist: PlaylistRow,
  folder: string,
  signal: AbortSignal,
): Promise<ProviderFacts> {
  const limits = { signal, maxBytes: MAX_LIST_BYTES };
  if (playlist.type !== 'xtream') {
    await saveOutside(playlist.url, join(folder, 'list'), limits);
    return { expiresAt: null, utcOffsetMinutes: 0, guideUrls: [] };
  }
  const account = accountOf(dataDir, playlist);
  const facts = await loginToXtream(account, signal);
  // One after the other: many accounts allow one connection.
  for (const { name, url } of xtreamLists(account)) await saveOutside(url, join(folder, name), limits);
  return { ...facts, guideUrls: [xtreamGuideUrl(account)] };
}
