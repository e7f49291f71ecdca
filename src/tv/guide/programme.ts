import type { ChannelDto } from '@/api/contracts/catalog';
import type { EpgEntryDto } from '@/api/contracts/guide';
import { clockText } from '@/data/clockText';
import { canCatchup, epgRefOf } from '@/data/guide/programmes';
import type { GuideCell } from './cells';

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

/** The chip that names it, as a text key. */
export const STATE_CHIPS: Partial<Record<ProgrammeState, string>> = {
  live: 'player.now',
  replay: 'tv.guide.catchup',
  reminded: 'tv.guide.reminderSet',
};

export const cellTime = ({ startMs, stopMs }: GuideCell) => `${clockText(startMs)} – ${clockText(stopMs)}`;
