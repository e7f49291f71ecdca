/*
 * Fills the sheet for a chosen channel: watching it is offered in every case, and a programme adds
 * its title, time and at most one action that fits its state. The state is worked out again with
 * the clock and the reminders, so chip and action follow while the sheet is open. ACTIONS ties a
 * state to a label and a function, and failures are told through showMessage.
 */
import { use } from 'react';
import { useTranslation } from 'react-i18next';
import type { ChannelDto } from '@/api/contracts/catalog';
import type { EpgEntryDto } from '@/api/contracts/guide';
import { useCoarseNow } from '@/app/clocks';
import { useCatalogStore } from '@/data/catalog/catalogStore';
import { type ProgrammeState, programmeState } from '@/data/guide/programmes';
import type { LiveRing } from '@/data/live/liveRing';
import { playChannel } from '@/playback/playChannel';
import { playReplay, toggleProgrammeReminder } from '@/playback/programmeActions';
import { ChannelSheet } from '@/tv/live/ChannelSheet';
import { showMessage } from '@/tv/shell/Message';
import type { GuideCell } from './cells';
import { programmeTime, STATE_CHIPS } from './programme';
import { Reminded } from './Reminded';

/** What OK was pressed on, and the rows as they were then: those of the favorites can change under the sheet. */
export type Chosen = { channel: ChannelDto; ring: LiveRing; cell: GuideCell | null };

export function ProgrammeSheet({ chosen, onClose }: { chosen: Chosen; onClose: () => void }) {
  const { t } = useTranslation();
  const now = useCoarseNow();
  const reminded = use(Reminded);
  const { channel, ring, cell } = chosen;
  // Missing both when no cell was chosen and when the cell has no data. Either way the sheet is
  // left with the channel alone.
  const programme = cell?.programme;
  const state = programme ? programmeState(channel, programme, now, reminded) : null;
  const chip = state ? STATE_CHIPS[state] : undefined;
  // Closes the sheet before the work starts, so that it does not lie over what follows. A promise
  // from the work is not waited for.
  const chosenAction = (label: string, work: () => unknown) => ({
    label: t(label),
    onPress: () => {
      onClose();
      work();
    },
  });
  // Undefined for states without an entry, such as "live" and "over", which leaves the list of
  // actions empty.
  const ofProgramme = state && ACTIONS[state];
  return (
    <ChannelSheet
      channel={channel}
      programme={
        programme
          ? { title: programme.title, time: programmeTime(programme), chip: chip && t(chip) }
          : undefined
      }
      watch={chosenAction('tv.guide.actionTune', () =>
        playChannel(channel, {
          library: useCatalogStore.getState(),
          ring,
          onFailure: showMessage,
        }),
      )}
      actions={
        programme && ofProgramme
          ? [chosenAction(ofProgramme.label, () => ofProgramme.run(channel, programme))]
          : []
      }
      onClose={onClose}
    />
  );
}

type ProgrammeAction = { label: string; run: (channel: ChannelDto, programme: EpgEntryDto) => unknown };

/**
 * The catalog is read at the moment of the press, without a subscription that would draw the sheet
 * again.
 */
const replay: ProgrammeAction['run'] = (channel, programme) =>
  playReplay(channel, programme, { library: useCatalogStore.getState(), onFailure: showMessage });

/**
 * Serves for setting and for cancelling, since it toggles; only the labels in ACTIONS differ.
 * Success is silent, and a failure shows the text that comes back.
 */
const remind: ProgrammeAction['run'] = async (channel, programme) => {
  const { isDone, textKey } = await toggleProgrammeReminder(channel, programme);
  if (!isDone) showMessage(textKey);
};

const ACTIONS: Partial<Record<ProgrammeState, ProgrammeAction>> = {
  replay: { label: 'tv.guide.catchup', run: replay },
  future: { label: 'tv.guide.reminderAdd', run: remind },
  reminded: { label: 'reminders.cancel', run: remind },
};
