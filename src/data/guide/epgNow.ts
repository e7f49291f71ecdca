/*
 * Tells what is on now and next from the shared rows, with a channel's loaded table as a second
 * source, and keeps those rows fresh. Screens read through nowNextOf or its hook and ask through
 * ensureWindow, which sends one request per playlist for the channels that are due. Answers go
 * into the rows, then the readers are notified and a save is scheduled. Channels without a guide
 * yet are asked for again a few times while a screen names them, and a periodic warm-up fills in
 * the rest of the current playlist.
 */
import { useShallow } from 'zustand/react/shallow';
import { api } from '@/api/api';
import type { EpgEntryDto } from '@/api/contracts/guide';
import { ApiRequestError } from '@/api/http';
import { useCatalogStore } from '@/data/catalog/catalogStore';
import { type ChannelName, type ChannelRef, channelRef, type NowNext } from '@/data/channels';
import { waitForWorkIdle } from '@/data/workIdle';
import { isAppActive } from '@/native/appState';
import { nextTurn } from '@/native/turns';
import { type EpgNowRow, epgNowRows, putRow, putWarmRow } from './epgNowRows';
import { kickNowHydration, persistNowLater } from './epgNowStorage';
import { nowNextFromTable } from './epgTables';
import { bumpNow, useEpgVersions } from './epgVersions';

/** The age at which what is on now is asked for again. */
export const EPG_NOW_STALE_MS = 300_000;

export type EpgNowNext = NowNext & {
  /** The service is still fetching this channel's guide. */
  pending: boolean;
};

/** What is on now and next; null when nothing is known. While drawing, use the hook. */
export function nowNextOf(channel: ChannelName): EpgNowNext | null {
  kickNowHydration();
  const ref = channelRef(channel);
  const row = epgNowRows.get(ref);
  const at = Date.now();
  const fromTable = nowNextFromTable(ref, at);
  // A stop time that couldn't be parsed is NaN and compares as false, so such a programme counts
  // as not on.
  const isOn = (entry: EpgEntryDto | null, stopMs: number) => !!entry && at < stopMs;
  // A channel still without an answer after five minutes is no longer shown as pending; only its
  // table can say something then.
  if (!row || (row.retryAt !== undefined && at - row.at >= EPG_NOW_STALE_MS)) {
    return fromTable && { ...fromTable, pending: false };
  }
  if (row.retryAt !== undefined) {
    // A pending row can still hold the programme of an earlier answer, which is shown until it
    // ends.
    const known = isOn(row.now, row.nowStopMs) ? { now: row.now, next: row.next } : NOTHING;
    return { ...(fromTable ?? known), pending: true };
  }
  // The service did answer, with no programme at all. That is knowledge, so the result isn't null.
  if (!row.now && !row.next) return { ...NOTHING, pending: false };
  if (isOn(row.now, row.nowStopMs)) return { now: row.now, next: row.next, pending: false };
  if (!row.now && at < row.nextStartMs) return { now: null, next: row.next, pending: false };
  if (fromTable) return { ...fromTable, pending: false };
  // With now until 12:30 and next from 12:30 to 13:00, at 12:35 next moves up to now with nothing
  // after it; at 13:05 the row has nothing left to tell.
  const nextIsOn = at >= row.nextStartMs && at < row.nextStopMs;
  return nextIsOn ? { now: row.next, next: null, pending: false } : null;
}

/** Redraws only when this channel's programmes change. */
export const useNowNext = (channel: ChannelName) => useEpgVersions(useShallow(() => nowNextOf(channel)));

/** Which of the channels on the screen lack their programmes, and which have old ones. */
export function partitionEpgWindow<Channel extends ChannelName>(channels: readonly Channel[]) {
  kickNowHydration();
  const at = Date.now();
  const rowOf = (channel: Channel) => epgNowRows.get(channelRef(channel));
  const isMissing = (row: EpgNowRow | undefined) => !row || row.retryAt !== undefined;
  return {
    missing: channels.filter((channel) => isMissing(rowOf(channel))),
    stale: channels.filter((channel) => {
      const row = rowOf(channel);
      // Missing rows are excluded, so a channel is in one of the two lists at most.
      return row && !isMissing(row) && (at - row.at >= EPG_NOW_STALE_MS || isRolledOver(row, at));
    }),
  };
}

/** Asks for what the given channels need. What doesn't fit one request waits for the next call. */
export const ensureWindow = (channels: readonly ChannelName[]) => requestWindow(channels, false);

/** Who shows channels. */
export type GuideOwner = 'live' | 'panel' | 'home' | 'search';

/** A screen names the channels that it shows, to be asked for again while their guide is being built. */
export function setEpgRepollWindow(owner: GuideOwner, channels: (() => readonly ChannelName[]) | null) {
  // One list per owner: naming it again replaces the former one.
  if (channels) repollWindows.set(owner, channels);
  else repollWindows.delete(owner);
  if (repollWindows.size === 0) clearTimeout(repollTimer);
}

/** Keeps what is on now for every channel at hand; started once for the process. */
export function startEpgNowAllWarm() {
  if (warmTimer) return;
  const warmWhenIdle = () => waitForWorkIdle().then(warmAll);
  // A turn that falls while the app is inactive is skipped, not made up for.
  warmTimer = setInterval(() => isAppActive() && void warmWhenIdle(), WARM_INTERVAL_MS);
  void warmWhenIdle();
}

const NOTHING: NowNext = { now: null, next: null };
/**
 * How long ordinary calls leave a missing channel alone; the repolls don't wait for it.
 */
const RETRY_MS = 5000;
const MAX_PER_REQUEST = 100;
const PAUSE_MS = 15_000;
const REPOLLS_MS = [2000, 4000, 8000];
const WARM_INTERVAL_MS = 1_800_000;
const WARM_CHUNK = 500;

/**
 * Filled before the request leaves and emptied however it ends, so overlapping calls don't ask
 * twice for a channel.
 */
const inFlight = new Set<ChannelRef>();
/**
 * Holds back the requests for all playlists, repolls included, but not the warm-up.
 */
let pausedUntil = 0;
const repollWindows = new Map<string, () => readonly ChannelName[]>();
let repollTimer: ReturnType<typeof setTimeout> | undefined;
let warmTimer: ReturnType<typeof setInterval> | undefined;
let warming = false;

/** What it names as on now is over, or what comes next has begun. */
function isRolledOver(row: EpgNowRow, at: number): boolean {
  if (row.retryAt !== undefined) return false;
  // Negated rather than written as at >= stop, so that a NaN time counts as over and the channel
  // is asked for again.
  if (row.now) return !(at < row.nowStopMs);
  return !!row.next && !(at < row.nextStartMs);
}

function isDue(ref: ChannelRef, at: number, repolling: boolean): boolean {
  const row = epgNowRows.get(ref);
  if (inFlight.has(ref)) return false;
  if (!row || isRolledOver(row, at)) return true;
  // The first repoll comes after 2 seconds, before retryAt at 5, so it has to pass over that time.
  if (row.retryAt !== undefined) return repolling || at >= row.retryAt;
  return at >= row.at + EPG_NOW_STALE_MS;
}

function requestWindow(channels: readonly ChannelName[], repolling: boolean) {
  kickNowHydration();
  const at = Date.now();
  if (at < pausedUntil) return;
  const due = new Map<string, ChannelName[]>();
  for (const channel of channels) {
    if (!isDue(channelRef(channel), at, repolling)) continue;
    const group = due.get(channel.playlistId) ?? [];
    due.set(channel.playlistId, group);
    // Of 130 due channels of one playlist, 100 go out. The other 30 aren't marked as in flight and
    // so are still due at the next call.
    if (group.length < MAX_PER_REQUEST) group.push(channel);
  }
  for (const [playlistId, group] of due) void requestNow(playlistId, group, repolling);
}

async function requestNow(playlistId: string, channels: readonly ChannelName[], repolling: boolean) {
  const refs = channels.map(channelRef);
  for (const ref of refs) inFlight.add(ref);
  try {
    const { entries, missing } = await api.catalog.epgNow(
      playlistId,
      channels.map(({ extId }) => extId),
    );
    const at = Date.now();
    const absent = new Set(missing);
    // The refs stand in the order of the channels, so the index joins them. A channel that is in
    // neither part of the answer keeps its row as it was.
    for (const [i, { extId }] of channels.entries()) {
      const entry = entries[extId];
      if (entry) putRow(refs[i]!, { at, now: entry.now, next: entry.next });
      else if (absent.has(extId)) putRow(refs[i]!, { at, ...NOTHING, retryAt: at + RETRY_MS });
    }
    bumpNow();
    persistNowLater();
    // Only an ordinary request starts the series. If repolls did too, each answer would begin
    // again at the first delay and the asking wouldn't end.
    if (absent.size > 0 && !repolling) repollSoon(0);
  } catch (error) {
    // After another failure the rows are unchanged, so their channels are due again at the next
    // call.
    if (error instanceof ApiRequestError && error.status === 429) pausedUntil = Date.now() + PAUSE_MS;
  } finally {
    for (const ref of refs) inFlight.delete(ref);
  }
}

function repollSoon(rung: number) {
  clearTimeout(repollTimer);
  const delayMs = REPOLLS_MS[rung];
  if (delayMs === undefined || repollWindows.size === 0) return;
  repollTimer = setTimeout(() => {
    // The screens are asked when the timer fires, so channels scrolled away meanwhile are left
    // out.
    const { missing } = partitionEpgWindow([...repollWindows.values()].flatMap((channels) => channels()));
    if (missing.length === 0) return;
    requestWindow(missing, true);
    repollSoon(rung + 1);
  }, delayMs);
}

async function warmAll() {
  const { status, playlistId } = useCatalogStore.getState();
  if (warming || status !== 'ready' || !playlistId) return;
  warming = true;
  try {
    const { rows } = await api.catalog.epgNowAll(playlistId);
    // One time for the whole run: putWarmRow tells rows of this run from those of earlier ones by
    // it.
    const at = Date.now();
    for (let from = 0; from < rows.length; from += WARM_CHUNK) {
      // Gives way before each chunk, so 1200 rows go in as 500, 500 and 200 with pauses for other
      // work.
      await nextTurn();
      await waitForWorkIdle();
      for (const { ref, now, next } of rows.slice(from, from + WARM_CHUNK)) {
        putWarmRow(`${playlistId}:${ref}`, { at, now, next });
      }
    }
    if (rows.length > 0) {
      bumpNow();
      persistNowLater();
    }
  } catch {
    // The next run comes by itself.
  } finally {
    warming = false;
  }
}
