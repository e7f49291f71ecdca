import type { ChannelDto } from '@/api/contracts/catalog';
import type { EpgEntryDto } from '@/api/contracts/guide';
import { type ProgrammeState, programmeState } from './programmes';

export type ProgrammeRow = { id: string; entry: EpgEntryDto; state: ProgrammeState };

/** A channel's programmes and what can be done with them; `reminded` names those that have a reminder. */
export const programmeRows = (
  entries: readonly EpgEntryDto[],
  channel: ChannelDto,
  reminded: ReadonlySet<string>,
  now: number,
): ProgrammeRow[] =>
  entries.map((entry, i) => ({
    id: `${entry.start}·${i}`, // two can begin together
    entry,
    state: programmeState(channel, entry, now, reminded),
  }));
