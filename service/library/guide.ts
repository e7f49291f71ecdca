/*
 * Answers what is on for channels of one playlist: now and next, within a span, or as a table
 * around today. Channel ids are first turned into rows with their guide id, then one query reads
 * the programmes of all these guides, and the function that comes back picks out the entries of a
 * single channel. Answers for now, window and table tell which channels still wait for their
 * guide, while the run over every channel leaves out those with nothing to tell.
 */
import type {
  EpgEntryDto,
  EpgNowAllRes,
  EpgNowRes,
  EpgTableRes,
  EpgWindowRes,
} from '../../src/api/contracts/guide';
import { portionsOf } from '../portions';
import type { Service } from '../service';
import { catalogRow } from './playlists';

type ChannelRow = { extId: string; guideId: string | null };
/**
 * The order has to match the columns of both queries, as rows are read raw. The first number is an
 * index into the list of guide ids.
 */
type ProgrammeRow = [guide: number, start: number, stop: number, title: string, description: string | null];

/** No programme is longer, so what is on now began within this time. */
const LONGEST_MS = 24 * 3_600_000;
const TABLE_BACK_MS = 8 * 86_400_000;
const TABLE_AHEAD_MS = 8 * 86_400_000;

/**
 * A programme counts as soon as it overlaps the span: one that stops exactly at the start or
 * begins exactly at the end is left out. The lower bound on start is there so that older rows
 * needn't be looked at, and cross join keeps SQLite reading the guide ids first.
 */
const BETWEEN = `
  select guide.key, start, stop, title, description from json_each(@guideIds) as guide cross join programmes
    on playlistId = @playlistId and guideId = guide.value and start >= @earliest and start < @to and stop > @from
  order by start`;

/** What is on and what follows, or the next two. */
const NEXT_TWO = `
  select guide.key, start, stop, title, description from json_each(@guideIds) as guide cross join programmes
    on playlistId = @playlistId and guideId = guide.value and start in (
      select start from programmes where playlistId = @playlistId and guideId = guide.value
        and start >= @earliest and stop > @from order by start limit 2)
  order by start`;

/** Reads the guide of one playlist. Channels are named by their ext ids. */
export function guideOf(service: Service, playlistId: string) {
  const { library, now } = service;
  const hasGuide = catalogRow(service, playlistId)?.hasGuide === 1;

  // The left join keeps an id that no channel has, with null as its guide id, so each id asked for
  // gets a row.
  const channelsOf = (extIds: readonly string[]) =>
    library
      .prepare<[string, string], ChannelRow>(
        `select channel.value as extId, guideId from json_each(?) as channel
         left join items on playlistId = ? and kind = 'l' and extId = channel.value`,
      )
      .all(JSON.stringify(extIds), playlistId);

  /** All channels are read at once: to ask for each of a hundred takes several times as long. */
  const read = (sql: string, channels: readonly ChannelRow[], span: { from: number; to?: number }) => {
    const guideIds = [...new Set(channels.map(({ guideId }) => guideId))];
    // Null gets a list too. It matches no row in SQL, so channels without a guide id end up with
    // an empty list instead of undefined.
    const programmes = new Map(guideIds.map((guideId) => [guideId, [] as ProgrammeRow[]]));
    const textOf = timeTexts();
    const rows = library
      .prepare<object, ProgrammeRow>(sql)
      .raw()
      .all({ playlistId, guideIds: JSON.stringify(guideIds), earliest: span.from - LONGEST_MS, ...span });
    for (const row of rows) programmes.get(guideIds[row[0]]!)!.push(row);
    return ({ extId, guideId }: ChannelRow) =>
      programmes.get(guideId)!.map(
        ([, start, stop, title, description]): EpgEntryDto => ({
          channelExtId: extId,
          start: textOf(start),
          stop: textOf(stop),
          title,
          description,
        }),
      );
  };

  const between = (channels: readonly ChannelRow[], from: number, to: number) =>
    read(BETWEEN, channels, { from, to });

  const nowNext = (channels: readonly ChannelRow[]) => {
    const at = now();
    const entriesOf = read(NEXT_TWO, channels, { from: at });
    return (channel: ChannelRow) => {
      // At 19:30, with programmes from 20:00 and 21:00, nothing is on and the first is next; at
      // 20:30 the first is on and the second is next.
      const [first = null, second = null] = entriesOf(channel);
      return first && Date.parse(first.start) <= at
        ? { now: first, next: second }
        : { now: null, next: first };
    };
  };

  /** Splits channels into those that can be answered and those whose guide is still on its way. */
  const answer = <Value>(
    extIds: readonly string[],
    reading: (channels: readonly ChannelRow[]) => (channel: ChannelRow) => Value,
  ) => {
    const channels = channelsOf(extIds);
    // A channel without a guide id is never pending: it gets its empty answer at once.
    const isPending = ({ guideId }: ChannelRow) => !!guideId && !hasGuide;
    const found = reading(channels);
    return {
      entries: Object.fromEntries(
        channels.filter((channel) => !isPending(channel)).map((channel) => [channel.extId, found(channel)]),
      ),
      missing: channels.filter(isPending).map(({ extId }) => extId),
    };
  };

  const entries = (extId: string, from: number, to: number): EpgEntryDto[] => {
    const channels = channelsOf([extId]);
    return between(channels, from, to)(channels[0]!);
  };

  return {
    entries,
    now: (extIds: readonly string[]): EpgNowRes => answer(extIds, nowNext),
    window: (extIds: readonly string[], from: number, to: number): EpgWindowRes =>
      answer(extIds, (channels) => between(channels, from, to)),

    table(extId: string): EpgTableRes {
      const at = now();
      const { entries, missing } = answer([extId], (channels) =>
        between(channels, at - TABLE_BACK_MS, at + TABLE_AHEAD_MS),
      );
      const pending = missing.length > 0;
      return {
        entries: entries[extId] ?? [],
        refreshedAt: pending ? null : new Date(at).toISOString(),
        stale: false,
        pending,
      };
    },

    /** Every channel, in portions: one portion at a time leaves room for other requests. */
    *nowAll(): Generator<EpgNowAllRes['rows']> {
      const channels = library
        .prepare<[string], ChannelRow>(
          `select extId, guideId from items where playlistId = ? and kind = 'l' order by position`,
        )
        .all(playlistId);
      // Many channels share a guide, as a station's HD and 4K variants do.
      const known = new Map<string | null, ReturnType<ReturnType<typeof nowNext>>>();
      for (const portion of portionsOf(channels, 500)) {
        const added = portion.filter(({ guideId }) => !known.has(guideId));
        const found = nowNext(added);
        for (const channel of added) known.set(channel.guideId, found(channel));
        yield portion.flatMap(({ extId, guideId }) => {
          const { now, next } = known.get(guideId)!;
          // Shared entries carry the ext id of the channel they were read for, so it is replaced
          // by that of this one.
          const brief = (entry: EpgEntryDto | null) =>
            entry && { ...entry, channelExtId: extId, description: null };
          return now || next ? { ref: extId, now: brief(now), next: brief(next) } : [];
        });
      }
    },
  };
}

/** Most programmes begin and end together with others. */
function timeTexts() {
  // Lives as long as one read, so it doesn't grow from request to request.
  const texts = new Map<number, string>();
  return (ms: number) => {
    const text = texts.get(ms) ?? new Date(ms).toISOString();
    texts.set(ms, text);
    return text;
  };
}
