import type {
  EpgEntryDto,
  EpgNowAllRes,
  EpgNowRes,
  EpgTableRes,
  EpgWindowRes,
} from '../../src/api/contracts/guide';
import type { Service } from '../service';
import { catalogRow } from './playlists';

type ProgrammeRow = {
  guideId: string;
  start: number;
  stop: number;
  title: string;
  description: string | null;
};

/** No programme is longer, so what is on now began within this time. */
const LONGEST_MS = 24 * 3_600_000;
const TABLE_BACK_MS = 8 * 86_400_000;
const TABLE_AHEAD_MS = 8 * 86_400_000;

/** Reads the guide of one playlist. Channels are named by their ext ids. */
export function guideOf(service: Service, playlistId: string) {
  const { library, now } = service;
  const hasGuide = catalogRow(service, playlistId)?.hasGuide === 1;
  const guideIds = library
    .prepare<[string, string], string | null>(
      `select guideId from items where playlistId = ? and kind = 'l' and extId = ?`,
    )
    .pluck();
  const between = library.prepare<[string, string, number, number, number], ProgrammeRow>(
    `select * from programmes where playlistId = ? and guideId = ? and start >= ? and start < ? and stop > ? order by start`,
  );
  const next = library.prepare<[string, string, number, number], ProgrammeRow>(
    `select * from programmes where playlistId = ? and guideId = ? and start >= ? and stop > ? order by start limit 2`,
  );

  const entryOf = (channelExtId: string, row: ProgrammeRow): EpgEntryDto => ({
    channelExtId,
    start: new Date(row.start).toISOString(),
    stop: new Date(row.stop).toISOString(),
    title: row.title,
    description: row.description,
  });

  const nowNext = (extId: string, guideId: string | null) => {
    const at = now();
    const rows = guideId ? next.all(playlistId, guideId, at - LONGEST_MS, at) : [];
    const onAir = rows[0] && rows[0].start <= at ? rows[0] : undefined;
    const following = onAir ? rows[1] : rows[0];
    return { now: onAir ? entryOf(extId, onAir) : null, next: following ? entryOf(extId, following) : null };
  };

  const entries = (extId: string, from: number, to: number): EpgEntryDto[] => {
    const guideId = guideIds.get(playlistId, extId);
    const rows = guideId ? between.all(playlistId, guideId, from - LONGEST_MS, to, from) : [];
    return rows.map((row) => entryOf(extId, row));
  };

  /** Splits channels into those that can be answered and those whose guide is still on its way. */
  const answer = <Value>(
    extIds: readonly string[],
    read: (extId: string, guideId: string | null) => Value,
  ) => {
    const found: Record<string, Value> = {};
    const missing: string[] = [];
    for (const extId of extIds) {
      const guideId = guideIds.get(playlistId, extId) ?? null;
      if (guideId && !hasGuide) missing.push(extId);
      else found[extId] = read(extId, guideId);
    }
    return { entries: found, missing };
  };

  return {
    entries,
    now: (extIds: readonly string[]): EpgNowRes => answer(extIds, nowNext),
    window: (extIds: readonly string[], from: number, to: number): EpgWindowRes =>
      answer(extIds, (extId) => entries(extId, from, to)),

    table(extId: string): EpgTableRes {
      const pending = !hasGuide && !!guideIds.get(playlistId, extId);
      const at = now();
      const found = entries(extId, at - TABLE_BACK_MS, at + TABLE_AHEAD_MS);
      return {
        entries: found,
        refreshedAt: pending ? null : new Date(at).toISOString(),
        stale: false,
        pending,
      };
    },

    /** Every channel, in portions: one portion at a time leaves room for other requests. */
    *nowAll(): Generator<EpgNowAllRes['rows']> {
      const channels = library
        .prepare<[string], { extId: string; guideId: string | null }>(
          `select extId, guideId from items where playlistId = ? and kind = 'l' order by position`,
        )
        .all(playlistId);
      // Many channels share a guide, as a station's HD and 4K variants do.
      const known = new Map<string | null, ReturnType<typeof nowNext>>();
      for (let from = 0; from < channels.length; from += 500) {
        yield channels.slice(from, from + 500).flatMap(({ extId, guideId }) => {
          const found = known.get(guideId) ?? nowNext(extId, guideId);
          known.set(guideId, found);
          const brief = (entry: EpgEntryDto | null) =>
            entry && { ...entry, channelExtId: extId, description: null };
          return found.now || found.next
            ? { ref: extId, now: brief(found.now), next: brief(found.next) }
            : [];
        });
      }
    },
  };
}
