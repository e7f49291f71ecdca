import type { ChannelDto } from '@/api/contracts/catalog';
import type { EpgEntryDto } from '@/api/contracts/guide';
import { canCatchup, epgRefOf } from '@/data/guide/programmes';

export type ProgrammeRow = {
  id: string;
  entry: EpgEntryDto;
  phase: 'past' | 'now' | 'next';
  canReplay: boolean;
  isReminded: boolean;
};

/** A channel's programmes and what can be done with them; `reminders` names those that are set. */
export const programmeRows = (
  entries: readonly EpgEntryDto[],
  channel: ChannelDto,
  reminders: ReadonlySet<string>,
  now: number,
): ProgrammeRow[] =>
  entries.map((entry, i) => {
    const phase = now < Date.parse(entry.start) ? 'next' : now < Date.parse(entry.stop) ? 'now' : 'past';
    return {
      id: `${entry.start}·${i}`, // two can begin together
      entry,
      phase,
      canReplay: canCatchup(channel, entry, now),
      isReminded: phase === 'next' && reminders.has(epgRefOf(channel, entry.start)),
    };
  });
