import { clockText } from '@/data/clockText';
import type { ProgrammeState } from '@/data/guide/programmes';
import type { GuideCell } from './cells';

/** The chip that names what one can do with a programme, as a text key. */
export const STATE_CHIPS: Partial<Record<ProgrammeState, string>> = {
  live: 'player.now',
  replay: 'tv.guide.catchup',
  reminded: 'tv.guide.reminderSet',
};

export const cellTime = ({ startMs, stopMs }: GuideCell) => `${clockText(startMs)} – ${clockText(stopMs)}`;
