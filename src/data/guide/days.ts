import type { ChannelDto } from '@/api/contracts/catalog';

/** A local calendar day, so 23 or 25 hours when the clocks change. */
export type Day = { startMs: number; endMs: number };

/** `offset` counts from today: -1 is yesterday. */
export function dayBounds(offset: number, now = Date.now()): Day {
  const start = new Date(now);
  start.setHours(0, 0, 0, 0);
  start.setDate(start.getDate() + offset);
  const end = new Date(start);
  end.setDate(end.getDate() + 1);
  return { startMs: start.getTime(), endMs: end.getTime() };
}

const MAX_DAYS_BACK = 8;

/** The days that a channel's guide offers: as far back as it can be replayed, and tomorrow. */
export function dayOffsetsFor(channel: Pick<ChannelDto, 'tvArchive' | 'tvArchiveDuration'> | null): number[] {
  const archiveDays = channel?.tvArchiveDuration ?? 0;
  const back =
    archiveDays > 0
      ? Math.min(MAX_DAYS_BACK, Math.max(1, Math.round(archiveDays)))
      : channel?.tvArchive
        ? 7
        : 1;
  return Array.from({ length: back + 2 }, (_, i) => i - back);
}
