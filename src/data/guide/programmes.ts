import type { ChannelDto } from '@/api/contracts/catalog';
import type { EpgEntryDto } from '@/api/contracts/guide';
import type { ReminderCreateReq } from '@/api/contracts/userData';
import { channelRef } from '@/data/channels';
import { reminderTimes } from '@/data/reminders';

const DAY_MS = 86_400_000;

/** Whether a programme can be watched after its end. */
export function canCatchup(
  { tvArchive, tvArchiveDuration }: Pick<ChannelDto, 'tvArchive' | 'tvArchiveDuration'>,
  { start, stop, archived }: EpgEntryDto,
  now: number,
): boolean {
  if (!(Date.parse(stop) < now)) return false;
  if (archived !== undefined) return archived;
  if (!tvArchive) return false;
  return !((tvArchiveDuration ?? 0) > 0) || now - Date.parse(start) <= tvArchiveDuration! * DAY_MS;
}

type InPlaylist = { playlistId: string; extId: string };

/** The name of a programme in reminders. Its start stays as the guide gives it. */
export const epgRefOf = (channel: InPlaylist, start: string) => `${channelRef(channel)}:${start}`;

/** What one can do with a programme now. `over` can't be had any more. */
export type ProgrammeState = 'over' | 'replay' | 'live' | 'future' | 'reminded';

/** `reminded` holds the programmes that have a reminder, by their `epgRefOf`. */
export function programmeState(
  channel: ChannelDto,
  programme: EpgEntryDto,
  now: number,
  reminded: ReadonlySet<string>,
): ProgrammeState {
  if (Date.parse(programme.stop) <= now) return canCatchup(channel, programme, now) ? 'replay' : 'over';
  if (Date.parse(programme.start) <= now) return 'live';
  return reminded.has(epgRefOf(channel, programme.start)) ? 'reminded' : 'future';
}

/** For `toggleReminder`. */
export const programmeReminder = (
  channel: InPlaylist,
  { start, title }: EpgEntryDto,
  now: number,
): ReminderCreateReq => ({
  ...reminderTimes(Date.parse(start), now),
  epgRef: epgRefOf(channel, start),
  title,
  chosenChannelRef: channelRef(channel),
  notifyModes: ['in_app'],
  autoSwitch: false,
});
