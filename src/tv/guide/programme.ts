import type { EpgEntryDto } from '@/api/contracts/guide';
import { clockText } from '@/data/clockText';
import type { ProgrammeState } from '@/data/guide/programmes';

/** The chip that names what one can do with a programme, as a text key. */
export const STATE_CHIPS: Partial<Record<ProgrammeState, string>> = {
  live: 'player.now',
  replay: 'tv.guide.catchup',
  reminded: 'tv.guide.reminderSet',
};

/** All of it, also where its cell is cut. */
export const programmeTime = ({ start, stop }: EpgEntryDto) => `${clockText(start)} – ${clockText(stop)}`;
