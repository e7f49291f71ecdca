import type { ChannelDto } from '@/api/contracts/catalog';
import type { EpgEntryDto } from '@/api/contracts/guide';
import { messageKeyOf } from '@/app/messageKeyOf';
import { isAdult } from '@/data/adult';
import { pastTheLock } from '@/data/adultLock';
import type { Library } from '@/data/catalog/catalogIndexes';
import { programmeReminder } from '@/data/guide/programmes';
import { toggleReminder } from '@/data/reminders';
import { fetchStreamAccess } from '@/data/streams/streamAccess';
import { composeCatchup } from '@/data/streams/streams';
import { launch, startPlayback } from './launch';
import type { ReplayPlayback } from './request';

/** A programme that is over, from its channel's archive; or a text key that says why it can't be had. */
export async function findReplay(
  channel: ChannelDto,
  programme: EpgEntryDto,
): Promise<ReplayPlayback | string> {
  const { start, stop, title } = programme;
  const lengthMin = (Date.parse(stop) - Date.parse(start)) / 60_000;
  try {
    const access = await fetchStreamAccess(channel.playlistId);
    const target = composeCatchup(access, channel.extId, start, lengthMin);
    if (!target) return 'player.catchupUnavailable';
    const { url, fallbackUrls } = target;
    return { type: 'vod', title, url, fallbackUrl: fallbackUrls[0], replay: { channel, programme } };
  } catch (error) {
    return messageKeyOf(error);
  }
}

/** From whichever page, once the lock lets it pass. `onFailure` gets a text key that says why it can't be had. */
export const playReplay = (
  channel: ChannelDto,
  programme: EpgEntryDto,
  { library, onFailure }: { library: Library; onFailure: (reasonKey: string) => void },
) =>
  pastTheLock(isAdult(channel, library), () =>
    launch(
      () => findReplay(channel, programme),
      (found) => (typeof found === 'string' ? onFailure(found) : startPlayback(found)),
    ),
  );

/** Sets a reminder or takes it back. A text key says how it went. */
export async function toggleProgrammeReminder(
  channel: ChannelDto,
  programme: EpgEntryDto,
): Promise<{ isDone: boolean; textKey: string }> {
  try {
    const done = await toggleReminder(programmeReminder(channel, programme, Date.now()));
    const textKey = done === 'added' ? 'player.reminderSet' : 'player.reminderRemoved';
    return { isDone: true, textKey };
  } catch {
    return { isDone: false, textKey: 'player.reminderError' };
  }
}
