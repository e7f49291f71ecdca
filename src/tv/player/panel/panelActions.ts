import type { ChannelDto } from '@/api/contracts/catalog';
import type { EpgEntryDto } from '@/api/contracts/guide';
import { isAdult } from '@/data/adult';
import { pastTheLock } from '@/data/adultLock';
import { useCatalogStore } from '@/data/catalog/catalogStore';
import { programmeState } from '@/data/guide/programmes';
import { beginPaint } from '@/data/perfStore';
import { launch } from '@/playback/launch';
import { startReplay, tune } from '@/playback/loading';
import { findReplay, toggleProgrammeReminder } from '@/playback/programmeActions';
import { focusTransport, showInfo } from '@/tv/player/osdState';
import { player, playing, showToast, timers, useOsd } from '@/tv/player/osdStore';

/** How long the panel stays over a channel that was chosen in it. */
const CLOSE_MS = 2600;

export function openPanel() {
  isLeaving = false;
  beginPaint('OK→panel first frame', `${playing().ring.length} ch`);
  timers.osd.stop();
  useOsd.setState({ zone: 'panel', isOsdVisible: false });
}

export function closePanel() {
  timers.panel.stop();
  useOsd.setState({ zone: 'video' });
  showInfo();
}

/** OK on a channel of a list, which zapping then goes through. */
export function watchChannel(channels: readonly ChannelDto[], index: number, label?: string) {
  const channel = channels[index];
  if (!channel) return;
  const { channel: current, problem } = playing();
  if (channel.id === current?.id && !problem) return closePanel();
  unlocked(channel, () => {
    tune(player, channels, index, label);
    isLeaving = true;
    leaveSoon();
  });
}

/** An ordinary group can hold an adult channel. */
const unlocked = (channel: ChannelDto, action: () => void) =>
  pastTheLock(isAdult(channel, useCatalogStore.getState()), action);

/** Once a channel was chosen. Who still looks around gets the full time again. */
export function leaveSoon() {
  if (!isLeaving) return;
  timers.panel.start(CLOSE_MS, () => {
    isLeaving = false;
    if (useOsd.getState().zone === 'panel') closePanel();
  });
}

let isLeaving = false;

/** What OK means on a programme: watch it, be reminded of it, or see it again. */
export function chooseProgramme(channel: ChannelDto, programme: EpgEntryDto, watch: () => void) {
  const state = programmeState(channel, programme, Date.now(), NONE);
  if (state === 'live') watch();
  if (state === 'replay') unlocked(channel, () => void replay(channel, programme));
  if (state === 'future')
    void toggleProgrammeReminder(channel, programme).then(({ textKey }) => showToast(textKey));
}

/** OK takes a reminder back in the same way as it sets one. */
const NONE: ReadonlySet<string> = new Set();

/** Over the channel that is on. */
const replay = (channel: ChannelDto, programme: EpgEntryDto) =>
  launch(
    () => findReplay(channel, programme),
    (found) => {
      if (useOsd.getState().zone !== 'panel') return; // the user has moved on
      if (typeof found === 'string') return showToast(found);
      startReplay(player, found);
      useOsd.setState({ button: 'live' });
      focusTransport();
    },
  );
