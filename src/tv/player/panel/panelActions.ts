import type { ChannelDto } from '@/api/contracts/catalog';
import type { EpgEntryDto } from '@/api/contracts/guide';
import { canCatchup, programmeReminder } from '@/data/guide/programmes';
import { beginPaint } from '@/data/perfStore';
import { toggleReminder } from '@/data/reminders';
import { showInfo } from '@/tv/player/osdState';
import { currentChannel, showToast, timers, usePlayer } from '@/tv/player/playerStore';
import { tune } from '@/tv/player/playing';
import { startReplay } from '@/tv/player/replaying';

/** How long the panel stays over a channel that was chosen in it. */
const CLOSE_MS = 2600;

export function openPanel() {
  isLeaving = false;
  beginPaint('OK→panel first frame', `${usePlayer.getState().ring.length} ch`);
  timers.osd.stop();
  usePlayer.setState({ zone: 'panel', isOsdVisible: false });
}

export function closePanel() {
  timers.panel.stop();
  usePlayer.setState({ zone: 'video' });
  showInfo();
}

/** OK on a channel of a list, which zapping then goes through. */
export function watchChannel(channels: readonly ChannelDto[], index: number, label?: string) {
  const channel = channels[index];
  if (!channel) return;
  const state = usePlayer.getState();
  if (channel.id === currentChannel(state)?.id && !state.errorKey) return closePanel();
  tune(channels, index, label);
  isLeaving = true;
  leaveSoon();
}

/** Once a channel was chosen. Who still looks around gets the full time again. */
export function leaveSoon() {
  if (!isLeaving) return;
  timers.panel.start(CLOSE_MS, () => {
    isLeaving = false;
    if (usePlayer.getState().zone === 'panel') closePanel();
  });
}

let isLeaving = false;

/** What OK means on a programme: watch it, be reminded of it, or see it again. */
export function chooseProgramme(channel: ChannelDto, programme: EpgEntryDto, watch: () => void) {
  const now = Date.now();
  if (now < Date.parse(programme.start)) void remind(channel, programme, now);
  else if (now < Date.parse(programme.stop)) watch();
  else if (canCatchup(channel, programme, now)) void startReplay(channel, programme);
}

async function remind(channel: ChannelDto, programme: EpgEntryDto, now: number) {
  try {
    const done = await toggleReminder(programmeReminder(channel, programme, now));
    showToast(done === 'added' ? 'player.reminderSet' : 'player.reminderRemoved');
  } catch {
    showToast('player.reminderError');
  }
}
