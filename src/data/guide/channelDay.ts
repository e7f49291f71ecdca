import { queryOptions, useQuery } from '@tanstack/react-query';
import { api } from '@/api/api';
import type { ChannelDto } from '@/api/contracts/catalog';
import type { EpgEntryDto } from '@/api/contracts/guide';
import { localDate } from '@/app/clocks';
import { queryClient } from '@/app/queryClient';
import { keys } from '@/app/queryKeys';
import { LimitedQueue } from '@/data/limitedQueue';
import type { Day } from './days';
import { dayEntriesOf, useDayEntries } from './epgTables';

const HALF_HOUR_MS = 1_800_000;
/** Less than the guide's tick, at which it is asked for again. */
const EMPTY_STALE_MS = 25_000;

const channelDayOptions = ({ playlistId, extId }: ChannelDto, day: Day) =>
  queryOptions({
    queryKey: keys.channelDay(playlistId, extId, localDate(day.startMs)),
    queryFn: () => fetchTogether(playlistId, extId, day),
    // The service calls a day empty as well while it still takes the guide in.
    staleTime: ({ state }) => (state.data?.length ? HALF_HOUR_MS : EMPTY_STALE_MS),
    gcTime: HALF_HOUR_MS,
    retryDelay: 800,
  });

/** A channel's programmes of one day, as far as they are known. Asks for nothing: `loadDays` does. */
export function useChannelDay(channel: ChannelDto, offset: number, day: Day) {
  const { data, isPending, isFetching } = useQuery({ ...channelDayOptions(channel, day), enabled: false });
  const entries = bestKnown(data, useDayEntries(channel, offset));
  return { entries, isLoading: isPending && entries.length === 0, isFetching };
}

/** The same for code that runs outside drawing. */
export const channelDayOf = (channel: ChannelDto, offset: number, day: Day) =>
  bestKnown(
    queryClient.getQueryData(channelDayOptions(channel, day).queryKey),
    dayEntriesOf(channel, offset),
  );

/** The service's answer; until it is there, what the channel's own table tells. */
const bestKnown = (answer: EpgEntryDto[] | undefined, table: EpgEntryDto[] | null): readonly EpgEntryDto[] =>
  answer?.length ? answer : table?.length ? table : NONE;

const NONE: readonly EpgEntryDto[] = [];

/** Asks for those of the days that aren't at hand. One that failed a moment ago isn't asked for again yet. */
export function loadDays(channels: readonly ChannelDto[], day: Day) {
  for (const channel of channels) {
    const options = channelDayOptions(channel, day);
    const failedAt = queryClient.getQueryState(options.queryKey)?.errorUpdatedAt ?? 0;
    if (Date.now() - failedAt > EMPTY_STALE_MS) void queryClient.prefetchQuery(options);
  }
}

const BATCH_MAX = 60;
const BATCH_DELAY_MS = 80;
const AT_ONCE = 4;
const TIMEOUT_MS = 6000;

type Waiter = {
  extId: string;
  resolve: (entries: EpgEntryDto[]) => void;
  reject: (reason: unknown) => void;
};

type Batch = { waiters: Waiter[]; send: () => void };

/** Those that haven't been sent yet, by playlist and day. */
const batches = new Map<string, Batch>();

/** Rows ask one by one; the service is asked once for all that come together. */
function fetchTogether(playlistId: string, extId: string, day: Day): Promise<EpgEntryDto[]> {
  const name = `${playlistId}|${day.startMs}`;
  const batch = batches.get(name) ?? openBatch(name, playlistId, day);
  return new Promise((resolve, reject) => {
    batch.waiters.push({ extId, resolve, reject });
    if (batch.waiters.length === BATCH_MAX) batch.send();
  });
}

function openBatch(name: string, playlistId: string, day: Day): Batch {
  const waiters: Waiter[] = [];
  const send = () => {
    clearTimeout(timer);
    batches.delete(name);
    void fetchWindow(playlistId, waiters, day);
  };
  const timer = setTimeout(send, BATCH_DELAY_MS);
  const batch = { waiters, send };
  batches.set(name, batch);
  return batch;
}

async function fetchWindow(playlistId: string, waiters: readonly Waiter[], day: Day) {
  const extIds = waiters.map(({ extId }) => extId);
  const answer = await api.catalog.epgWindow(playlistId, extIds, ...isoRange(day)).catch(() => null);
  for (const { extId, resolve, reject } of waiters) {
    const entries = answer?.entries[extId];
    // Older services name none as missing.
    const isEmpty = answer?.missing?.includes(extId) === false;
    if (entries || isEmpty) resolve(entries ?? []);
    else fetchAlone(playlistId, extId, day).then(resolve, reject);
  }
}

const singleRequests = new LimitedQueue<() => Promise<unknown>>(AT_ONCE, (request) => request());

/** The last one that is asked for comes first: the user is there. */
const fetchAlone = (playlistId: string, extId: string, day: Day) =>
  new Promise<EpgEntryDto[]>((resolve, reject) => {
    const request = () => {
      const abort = new AbortController();
      const timeout = setTimeout(() => abort.abort(), TIMEOUT_MS);
      const [from, to] = isoRange(day);
      return api.catalog
        .epg(playlistId, { channelExtId: extId, from, to }, { signal: abort.signal })
        .finally(() => clearTimeout(timeout))
        .then(resolve, reject);
    };
    singleRequests.addFirst([request]);
  });

const isoRange = ({ startMs, endMs }: Day) =>
  [new Date(startMs).toISOString(), new Date(endMs).toISOString()] as const;
