import { api } from '@/api/api';
import type { ChannelDto } from '@/api/contracts/catalog';
import type { EpgEntryDto, EpgTableRes } from '@/api/contracts/guide';
import { ApiRequestError } from '@/api/http';
import { BoundedMap } from '@/data/boundedMap';
import { type ChannelRef, channelRef, type NowNext } from '@/data/channels';
import { waitForWorkIdle } from '@/data/workIdle';
import { dayBounds, dayOffsetsFor } from './days';
import { readStoredTable, storeTable } from './epgTableStorage';
import { bumpTable, forgetTableVersion, useEpgVersions } from './epgVersions';

/**
 * Whole programme tables of single channels, for the guide and the player. The channel that the user
 * looks at is the active one: its table alone is asked for again and again while the service builds
 * it, and its requests end those of the others.
 */
export function ensureDay(channel: ChannelDto) {
  const ref = channelRef(channel);
  if (activeRef !== ref) {
    activeRef = ref;
    cancelWorkExcept(ref);
  }
  void loadAndRequest(channel, () => activeRef === ref);
}

export function deactivateTable() {
  activeRef = null;
  for (const table of tables.values()) if (table.pending) table.retryAt = 0;
  cancelWorkExcept(null);
}

/** Without making it the active one, so without retries. */
export const warmTable = (channel: ChannelDto) => void loadAndRequest(channel, () => true);

/** Once the remote rests, the tables that the user may look at next. */
export async function ensureNearbyTables(
  channels: readonly ChannelDto[],
  index: number,
  radius: 0 | 1 | 2 = 1,
) {
  const current = channels[index];
  if (!current) return;
  const isStillHere = () => activeRef === channelRef(current);
  const steps = Array.from({ length: radius }, (_, i) => i + 1).flatMap((step) => [
    index + step,
    index - step,
  ]);
  await waitForWorkIdle();
  for (const channel of steps.map((at) => channels[at])) {
    if (!channel) continue;
    if (!isStillHere()) return;
    await loadAndRequest(channel, isStillHere);
  }
}

/** Null while the day is still loading; an empty list when nothing is known of it. */
export function dayEntriesOf(channel: ChannelDto, dayOffset: number): EpgEntryDto[] | null {
  const table = tables.get(channelRef(channel));
  if (!table) return null;
  const day = dayBounds(dayOffset);
  let slice = table.slices.get(day.startMs);
  if (!slice) {
    slice = table.timed
      .filter(({ startMs, stopMs }) => stopMs > day.startMs && startMs < day.endMs)
      .map(({ entry }) => entry);
    table.slices.set(day.startMs, slice);
  }
  return table.pending && slice.length === 0 ? null : slice;
}

/** The day's programmes, drawn again when they change. */
export const useDayEntries = (channel: ChannelDto | null, dayOffset: number) =>
  useEpgVersions(() => (channel ? dayEntriesOf(channel, dayOffset) : null));

/** Why the service didn't answer when it was last asked; null when it did. It is asked again by itself. */
export const useTableError = (channel: ChannelDto) =>
  useEpgVersions(() => tables.get(channelRef(channel))?.error ?? null);

/** The user doesn't want to wait for that. */
export function retryTable(channel: ChannelDto) {
  const ref = channelRef(channel);
  cancelRetry(ref);
  const table = tables.get(ref);
  if (table) Object.assign(table, { retryAt: 0, pending: true, error: null });
  bumpTable(ref);
  ensureDay(channel);
}

/** On air and next, where the channel's table is at hand. */
export function nowNextFromTable(ref: ChannelRef, at: number): NowNext | null {
  const table = tables.get(ref);
  if (!table?.timed.length) return null;
  if (!table.nowNext || at >= table.nowNext.until) table.nowNext = findNowNext(table.timed, at);
  const { now, next } = table.nowNext;
  return now || next ? { now, next } : null;
}

const MAX_TABLES = 24;
const MAX_ENTRIES = 600;
const TIMEOUT_MS = 60_000;
const COMPLETE_FOR_MS = 900_000;
const FIRST_RETRY_MS = 1500;
const TOO_MANY_REQUESTS_MS = 20_000;
const RETRIES_MS = [FIRST_RETRY_MS, 3000, 6000, 12_000, 24_000, 48_000, 60_000, 60_000];
const PERSIST_DELAY_MS = 1000;

type TimedEntry = { entry: EpgEntryDto; startMs: number; stopMs: number };

type EpgTable = {
  /** Of the last answer or failure. */
  at: number;
  /** Not asked for again before. */
  retryAt: number;
  timed: TimedEntry[];
  /** The service is still building it, or didn't answer. */
  pending: boolean;
  error?: unknown;
  slices: Map<number, EpgEntryDto[]>;
  nowNext?: NowNext & { until: number };
};

type Timer = ReturnType<typeof setTimeout>;

let activeRef: ChannelRef | null = null;

const tables = new BoundedMap<ChannelRef, EpgTable>(MAX_TABLES, (ref) => {
  cancelWork(ref);
  clearTimeout(persistTimers.get(ref));
  persistTimers.delete(ref);
  lookedUp.delete(ref);
  forgetTableVersion(ref);
});
const requests = new Map<ChannelRef, { abort: AbortController; timeout?: Timer }>();
const retries = new Map<ChannelRef, { count: number; timer?: Timer }>();
const persistTimers = new Map<ChannelRef, Timer>();
/** Stored copies are looked for once; the load is shared by all who ask meanwhile. */
const lookedUp = new BoundedMap<ChannelRef, Promise<void>>(48);

async function loadAndRequest(channel: ChannelDto, isWanted: () => boolean) {
  const ref = channelRef(channel);
  if (!tables.has(ref)) {
    const load = lookedUp.get(ref) ?? loadStored(ref);
    lookedUp.put(ref, load);
    await load;
  }
  if (isWanted()) void requestTable(channel, ref);
}

async function loadStored(ref: ChannelRef) {
  const stored = await readStoredTable(ref);
  if (!stored || tables.has(ref)) return;
  tables.put(ref, {
    at: stored.at,
    retryAt: 0,
    timed: timedEntries(stored.entries),
    pending: false,
    slices: new Map(),
  });
  bumpTable(ref);
}

async function requestTable(channel: ChannelDto, ref: ChannelRef) {
  const known = tables.get(ref);
  const waitMs = (known?.retryAt ?? 0) - Date.now();
  if (requests.has(ref)) return;
  if (waitMs > 0) {
    if (known?.pending) scheduleRetry(channel, ref, waitMs);
    return;
  }
  const request: { abort: AbortController; timeout?: Timer } = { abort: new AbortController() };
  const end = () => {
    clearTimeout(request.timeout);
    requests.delete(ref);
  };
  request.timeout = setTimeout(() => {
    end();
    request.abort.abort();
    noteFailure(channel, ref, new Error('No answer in time'));
  }, TIMEOUT_MS);
  requests.set(ref, request);
  const isCurrent = () => requests.get(ref) === request;
  try {
    const answer = await fetchTable(channel, request.abort.signal);
    if (!isCurrent()) return;
    end();
    noteAnswer(channel, ref, answer);
  } catch (error) {
    if (!isCurrent()) return;
    end();
    noteFailure(channel, ref, error);
  }
}

function noteAnswer(
  channel: ChannelDto,
  ref: ChannelRef,
  { entries, pending }: Pick<EpgTableRes, 'entries' | 'pending'>,
) {
  const known = tables.get(ref);
  const all = pending && known ? merged(known.timed, entries) : entries;
  const at = Date.now();
  const table: EpgTable = {
    at,
    retryAt: at + (pending ? FIRST_RETRY_MS : COMPLETE_FOR_MS),
    timed: timedEntries(all),
    pending,
    slices: new Map(),
  };
  tables.put(ref, table);
  bumpTable(ref);
  persistLater(ref, table);
  if (pending) scheduleRetry(channel, ref);
  else cancelRetry(ref);
}

function noteFailure(channel: ChannelDto, ref: ChannelRef, error: unknown) {
  const isTooMany = error instanceof ApiRequestError && error.status === 429;
  const delayMs = isTooMany ? TOO_MANY_REQUESTS_MS : undefined;
  const table = tables.get(ref) ?? { timed: [], slices: new Map() };
  const at = Date.now();
  const retryAt = at + (delayMs ?? FIRST_RETRY_MS);
  tables.put(ref, Object.assign(table, { at, retryAt, pending: true, error }));
  bumpTable(ref);
  scheduleRetry(channel, ref, delayMs);
}

/** Only the active table is asked for again, ever more slowly, and then left alone for a while. */
function scheduleRetry(channel: ChannelDto, ref: ChannelRef, delayMs?: number) {
  const { count, timer } = retries.get(ref) ?? { count: 0 };
  if (ref !== activeRef || timer) return;
  const table = tables.get(ref);
  if (count >= RETRIES_MS.length) {
    retries.delete(ref);
    if (!table?.pending) return;
    Object.assign(table, { pending: false, retryAt: Date.now() + COMPLETE_FOR_MS });
    bumpTable(ref);
    return;
  }
  const again = setTimeout(() => {
    retries.set(ref, { count: count + 1 });
    if (ref === activeRef) void requestTable(channel, ref);
  }, delayMs ?? RETRIES_MS[count]);
  retries.set(ref, { count: count + 1, timer: again });
}

function cancelRetry(ref: ChannelRef) {
  clearTimeout(retries.get(ref)?.timer);
  retries.delete(ref);
}

function cancelWork(ref: ChannelRef) {
  cancelRetry(ref);
  const request = requests.get(ref);
  requests.delete(ref);
  clearTimeout(request?.timeout);
  request?.abort.abort();
}

function cancelWorkExcept(kept: ChannelRef | null) {
  for (const ref of [...requests.keys(), ...retries.keys()]) if (ref !== kept) cancelWork(ref);
}

function persistLater(ref: ChannelRef, { at, timed, pending }: EpgTable) {
  if (pending && timed.length === 0) return;
  clearTimeout(persistTimers.get(ref));
  const timer = setTimeout(() => {
    persistTimers.delete(ref);
    void storeTable(ref, { at, entries: timed.map(({ entry }) => entry) });
  }, PERSIST_DELAY_MS);
  persistTimers.set(ref, timer);
}

/** Older services have no table and answer a channel's guide day by day. */
async function fetchTable(
  channel: ChannelDto,
  signal: AbortSignal,
): Promise<Pick<EpgTableRes, 'entries' | 'pending'>> {
  const { playlistId, extId } = channel;
  try {
    return await api.catalog.epgTable(playlistId, extId, { signal });
  } catch (error) {
    if (!(error instanceof ApiRequestError && (error.status === 404 || error.status === 405))) throw error;
  }
  const entries = new Map<string, EpgEntryDto>();
  for (const offset of dayOffsetsFor(channel).sort((a, b) => Math.abs(a) - Math.abs(b) || b - a)) {
    const { startMs, endMs } = dayBounds(offset);
    const [from, to] = [startMs, endMs].map((ms) => new Date(ms).toISOString());
    const day = await api.catalog.epg(playlistId, { channelExtId: extId, from, to }, { signal });
    for (const entry of day) entries.set(keyOf(entry), entry);
  }
  return { entries: [...entries.values()], pending: false };
}

const keyOf = ({ start, stop }: EpgEntryDto) => `${start} ${stop}`;

/** A partial answer adds to what is known, and doesn't forget which programmes can be replayed. */
function merged(known: readonly TimedEntry[], fresh: readonly EpgEntryDto[]): EpgEntryDto[] {
  const entries = new Map(known.map(({ entry }) => [keyOf(entry), entry]));
  for (const entry of fresh) {
    const archived = entry.archived ?? entries.get(keyOf(entry))?.archived;
    entries.set(keyOf(entry), archived === undefined ? entry : { ...entry, archived });
  }
  return [...entries.values()];
}

/** By start; of a very long table, what lies nearest to now. */
function timedEntries(entries: readonly EpgEntryDto[]): TimedEntry[] {
  const now = Date.now();
  const distance = ({ startMs, stopMs }: TimedEntry) => Math.max(0, startMs - now, now - stopMs);
  const byStart = (a: TimedEntry, b: TimedEntry) => a.startMs - b.startMs;
  const timed = entries
    .map((entry) => ({ entry, startMs: Date.parse(entry.start), stopMs: Date.parse(entry.stop) }))
    .filter(({ startMs, stopMs }) => stopMs > startMs)
    .sort(byStart);
  if (timed.length <= MAX_ENTRIES) return timed;
  return timed
    .sort((a, b) => distance(a) - distance(b) || byStart(a, b))
    .slice(0, MAX_ENTRIES)
    .sort(byStart);
}

function findNowNext(timed: readonly TimedEntry[], at: number): NowNext & { until: number } {
  let now: TimedEntry | undefined;
  let next: TimedEntry | undefined;
  for (const timedEntry of timed) {
    if (timedEntry.startMs > at) {
      next = timedEntry;
      break;
    }
    if (at < timedEntry.stopMs) now = timedEntry;
  }
  const until = Math.min(now?.stopMs ?? Number.POSITIVE_INFINITY, next?.startMs ?? Number.POSITIVE_INFINITY);
  return { now: now?.entry ?? null, next: next?.entry ?? null, until };
}
