import { join } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import { Failure } from '../failure';
import { MAX_LIST_BYTES } from './catalog';
import type { PlaylistRow } from './playlists';
import { unreachable } from './refusals';
import { saveBeside } from './saveBeside';
import { accountOf } from './secrets';
import { loginToXtream, xtreamGuideUrl, xtreamLists } from './xtream';

/** Providers that are busy refuse now and then, and answer again a moment later. */
const REST_MS = 1000;
/** One that took longer to fail would keep the user waiting as long once more. */
const REFUSED_MS = 10_000;

/** What a provider says of itself and the account, beside its lists. */
export type ProviderFacts = { utcOffsetMinutes: number; containerExtLive: string; guideUrls: string[] };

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
  const save = (url: string, name: string) =>
    askPatiently(() => saveBeside(url, join(folder, name), { signal, maxBytes: MAX_LIST_BYTES }), signal);
  if (playlist.type !== 'xtream') {
    await save(playlist.url, 'list');
    return { utcOffsetMinutes: 0, containerExtLive: 'ts', guideUrls: [] };
  }
  const account = accountOf(dataDir, playlist);
  const { expiresAt, ...facts } = await askPatiently(() => loginToXtream(account, signal), signal);
  noteExpiry(expiresAt);
  // One after the other: many accounts allow one connection. A kind that fails doesn't cost the others.
  let hasCome = false;
  const failures: unknown[] = [];
  for (const ofKind of xtreamLists(account)) {
    try {
      for (const { name, url } of ofKind) await save(url, name);
      hasCome = true;
    } catch (error) {
      signal.throwIfAborted();
      failures.push(error);
      if (isLimit(error)) break;
    }
  }
  if (!hasCome) throw failures[0];
  return { ...facts, guideUrls: failures.some(isLimit) ? [] : [xtreamGuideUrl(account)] };
}

/** Whoever is told to ask less asks nothing more. */
const isLimit = (error: unknown) => error instanceof Failure && error.messageKey === 'errors.provider_limit';

async function askPatiently<Answer>(ask: () => Promise<Answer>, signal: AbortSignal): Promise<Answer> {
  const askedAt = performance.now();
  try {
    return await ask();
  } catch (error) {
    const isBusy = error instanceof Failure && error.messageKey === unreachable().messageKey;
    if (!isBusy || performance.now() - askedAt > REFUSED_MS) throw error;
    await wait(REST_MS, undefined, { signal });
    return ask();
  }
}
