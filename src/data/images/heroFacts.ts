import type { TitleKind } from '@/api/contracts/titles';
import { createWriteChain } from '@/app/writeChain';
import { BoundedMap } from '@/data/boundedMap';
import { waitForWorkIdle } from '@/data/workIdle';
import { keyValueStore } from '@/native/keyValueStore';

export type HeroTitle = { title: string; originalTitle: string | null };

/** What a title's page showed last time, to draw with until its details arrive. */
export const cachedHeroArt = (kind: TitleKind, tmdbId: number | null | undefined): string | null =>
  facts.get(`${kind}:${tmdbId}`)?.a ?? null;

export function cachedHeroTitle(kind: TitleKind, tmdbId: number | null | undefined): HeroTitle | null {
  const known = facts.get(`${kind}:${tmdbId}`);
  return known?.t ? { title: known.t, originalTitle: known.o ?? null } : null;
}

/** Called with fresh details. What they lack keeps its former value. */
export function rememberHeroArt(
  kind: TitleKind,
  tmdbId: number | null | undefined,
  backdropUrl: string | null,
  { title, originalTitle }: Partial<HeroTitle> = {},
) {
  if (tmdbId == null) return;
  const key = `${kind}:${tmdbId}`;
  const known = facts.get(key);
  const fresh: Facts = {
    a: backdropUrl ?? known?.a,
    t: title ?? known?.t,
    o: originalTitle ?? known?.o,
  };
  const isSame = known?.a === fresh.a && known?.t === fresh.t && known?.o === fresh.o;
  if (isSame || !(fresh.a || fresh.t)) return;
  facts.put(key, fresh);
  clearTimeout(writeTimer);
  writeTimer = setTimeout(() => void writes(write).catch(() => {}), WRITE_DELAY_MS); // a cache may be lost
}

/** Loads what was stored, once for the process; never fails. */
export function hydrateHeroArtCache(): Promise<void> {
  hydrated ??= hydrate().catch(() => {}); // an unreadable cache is an empty one
  return hydrated;
}

/** Short names, since they are stored 1,200 times: art, title, original title. */
type Facts = { a?: string; t?: string; o?: string };

const STORE_KEY = 'tesk.tv.heroFacts.v2';
const MAX_TITLES = 1200;
const WRITE_DELAY_MS = 1500;

/** From the least to the most recently changed. */
const facts = new BoundedMap<string, Facts>(MAX_TITLES);
const writes = createWriteChain('heroFacts');
let writeTimer: ReturnType<typeof setTimeout> | undefined;
let hydrated: Promise<void> | undefined;

async function write() {
  await waitForWorkIdle();
  await keyValueStore.set(STORE_KEY, JSON.stringify({ v: 2, entries: [...facts] }));
}

async function hydrate() {
  const stored = JSON.parse((await keyValueStore.get(STORE_KEY)) ?? 'null');
  if (stored?.v !== 2 || !Array.isArray(stored.entries)) return;
  for (const entry of stored.entries.slice(-MAX_TITLES)) {
    if (!Array.isArray(entry) || entry.length !== 2) continue;
    const [key, value] = entry;
    if (typeof key === 'string' && value && typeof value === 'object' && !facts.has(key))
      facts.set(key, value);
  }
}
