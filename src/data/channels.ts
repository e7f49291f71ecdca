import type { ChannelDto } from '@/api/contracts/catalog';
import type { EpgEntryDto } from '@/api/contracts/guide';

/** A channel's name across playlists: in guide rows, favourites, reminders and history. */
export type ChannelRef = string;

export type NowNext = { now: EpgEntryDto | null; next: EpgEntryDto | null };

/** All that asking for its programmes takes. */
export type ChannelName = Pick<ChannelDto, 'playlistId' | 'extId'>;

export const channelRef = (channel: ChannelName): ChannelRef => `${channel.playlistId}:${channel.extId}`;

export const channelById = (channels: readonly ChannelDto[], wantedId: string) =>
  channels.find(({ id }) => id === wantedId) ?? null;

export const channelByRef = (channels: readonly ChannelDto[], ref: ChannelRef) =>
  channels.find((channel) => channelRef(channel) === ref) ?? null;

/** How much of the programme has run, 0 to 100. */
export function programProgress(entry: Pick<EpgEntryDto, 'start' | 'stop'>, at = Date.now()): number {
  const start = Date.parse(entry.start);
  const length = Date.parse(entry.stop) - start;
  return length > 0 ? Math.min(100, Math.max(0, ((at - start) / length) * 100)) : 0;
}

/** The list need not be sorted. Where programmes overlap, the later one in the list is on air. */
export function splitNowNext(entries: readonly EpgEntryDto[], at = Date.now()): NowNext {
  let now: EpgEntryDto | null = null;
  let next: EpgEntryDto | null = null;
  let nextStart = Number.POSITIVE_INFINITY;
  for (const entry of entries) {
    const start = Date.parse(entry.start);
    if (start <= at && at < Date.parse(entry.stop)) now = entry;
    else if (start > at && start < nextStart) [next, nextStart] = [entry, start];
  }
  return { now, next };
}
