/*
 * Carries the rows of what is on now over to the next start as one JSON text in the key-value
 * store. Saving is put off and done when work is idle; loading happens once and fills only the
 * gaps among the rows already there. Both may fail without consequence for the callers.
 */
import type { EpgEntryDto } from '@/api/contracts/guide';
import { waitForWorkIdle } from '@/data/workIdle';
import { keyValueStore } from '@/native/keyValueStore';
import { epgNowRows, putRow } from './epgNowRows';
import { bumpNow, guideWrites } from './epgVersions';

/** Stores the rows that the next start will want first. */
export function persistNowLater() {
  // Each call starts the delay anew, so a burst of answers leads to one write.
  clearTimeout(persistTimer);
  persistTimer = setTimeout(() => {
    void guideWrites(async () => {
      await waitForWorkIdle();
      await keyValueStore.set(STORE_KEY, JSON.stringify({ v: 1, rows: rowsToStore() }));
    }).catch(() => {}); // a cache may be lost
  }, PERSIST_DELAY_MS);
}

/** Brings the stored rows back, once for the process, as soon as the remote rests. */
export function kickNowHydration() {
  if (kicked) return;
  kicked = true;
  void hydrate().catch(() => {}); // an unreadable cache is an empty one
}

const STORE_KEY = 'tesk.tv.epg.now.v1';
const MAX_STORED = 1200;
const PERSIST_DELAY_MS = 5000;
const MAX_AGE_MS = 86_400_000;

let persistTimer: ReturnType<typeof setTimeout> | undefined;
let kicked = false;

const withoutDescription = (entry: EpgEntryDto | null) => entry && { ...entry, description: null };

function rowsToStore() {
  // Rows still waiting for an answer aren't worth keeping.
  const rows = [...epgNowRows].filter(([, { retryAt }]) => retryAt === undefined);
  const asked = rows.filter(([, { warmAt }]) => warmAt === undefined).slice(-MAX_STORED);
  const warm = rows.filter(([, { warmAt }]) => warmAt !== undefined);
  const room = MAX_STORED - asked.length;
  // With 1000 asked rows, the 200 latest warm ones fill up. With no room the slice starts at the
  // end and is empty, where slice(-0) would take them all. Asked rows come last, as the most
  // recent.
  return [...warm.slice(Math.max(0, warm.length - room)), ...asked].map(([k, { at, now, next }]) => ({
    k,
    at,
    now: withoutDescription(now),
    next: withoutDescription(next),
  }));
}

async function hydrate() {
  await waitForWorkIdle();
  const text = await keyValueStore.get(STORE_KEY);
  await waitForWorkIdle();
  const stored = JSON.parse(text ?? 'null');
  if (stored?.v !== 1 || !Array.isArray(stored.rows)) return;
  const isEntry = (entry: EpgEntryDto | null) =>
    entry === null || [entry?.start, entry?.stop, entry?.title].every((text) => typeof text === 'string');
  for (const { k, at, now, next } of stored.rows) {
    // A missing time gives NaN and fails the age check. A row that is already there came in during
    // this run and wins.
    const isUsable = typeof k === 'string' && Date.now() - at <= MAX_AGE_MS && isEntry(now) && isEntry(next);
    if (isUsable && !epgNowRows.has(k)) putRow(k, { at, now, next });
  }
  bumpNow();
}
