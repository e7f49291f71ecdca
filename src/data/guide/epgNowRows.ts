import type { EpgEntryDto } from '@/api/contracts/guide';
import { BoundedMap } from '@/data/boundedMap';
import type { ChannelRef, NowNext } from '@/data/channels';

/** One channel's answer, with its times parsed for the many readers. */
export type EpgNowRow = NowNext & {
  /** When the service answered. */
  at: number;
  /** Set while the service had nothing yet: when to ask again. */
  retryAt?: number;
  /** The time of the warm-up that put it; absent once a screen has asked for the channel. */
  warmAt?: number;
  nowStopMs: number;
  nextStartMs: number;
  nextStopMs: number;
};

type FreshRow = Pick<EpgNowRow, 'at' | 'now' | 'next' | 'retryAt'>;

const MAX_ROWS = 8000;

/** From the least to the most recent. */
export const epgNowRows = new BoundedMap<ChannelRef, EpgNowRow>(MAX_ROWS);

export function putRow(ref: ChannelRef, fresh: FreshRow) {
  if (!keepsProgramme(ref, fresh)) epgNowRows.put(ref, timed(fresh));
}

/**
 * The warm-up brings every channel of the playlist, which can be more than there is room for. It takes
 * free room or that of a row from an earlier run, never that of a channel which a screen asked for.
 */
export function putWarmRow(ref: ChannelRef, fresh: FreshRow) {
  if (keepsProgramme(ref, fresh)) return;
  const known = epgNowRows.get(ref);
  if (!known && epgNowRows.size >= MAX_ROWS) {
    const former = oldestWarmRef(fresh.at);
    if (!former) return;
    epgNowRows.delete(former);
  }
  const wasAskedFor = known && known.warmAt === undefined;
  epgNowRows.set(ref, { ...timed(fresh), ...(!wasAskedFor && { warmAt: fresh.at }) });
}

/** An empty answer doesn't take a programme that is still known off the screen. */
function keepsProgramme(ref: ChannelRef, { at, now, next, retryAt }: FreshRow): boolean {
  const known = epgNowRows.get(ref);
  if (now || next || !known?.now || Number.isNaN(known.nowStopMs)) return false;
  Object.assign(known, { at, retryAt });
  return true;
}

const timeOf = (entry: EpgEntryDto | null, end: 'start' | 'stop') =>
  entry ? Date.parse(entry[end]) : Number.NaN;

const timed = (row: FreshRow): EpgNowRow => ({
  ...row,
  nowStopMs: timeOf(row.now, 'stop'),
  nextStartMs: timeOf(row.next, 'start'),
  nextStopMs: timeOf(row.next, 'stop'),
});

/** Where the last search for an old warm row ended: none before it, in this run. */
let formerRows: { runAt: number; refs: IterableIterator<[ChannelRef, EpgNowRow]> } | undefined;

function oldestWarmRef(runAt: number): ChannelRef | null {
  if (formerRows?.runAt !== runAt) formerRows = { runAt, refs: epgNowRows.entries() };
  for (let step = formerRows.refs.next(); !step.done; step = formerRows.refs.next()) {
    const [ref, { warmAt }] = step.value;
    if (warmAt !== undefined && warmAt < runAt) return ref;
  }
  return null;
}
