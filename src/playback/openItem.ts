import type { ShelfItem } from '@/api/contracts/home';
import type { ReminderDto } from '@/api/contracts/userData';
import { adultAccess, isAdult, isAdultItem } from '@/data/adult';
import { pastTheLock } from '@/data/adultLock';
import type { Library } from '@/data/catalog/catalogIndexes';
import { channelRef } from '@/data/channels';
import { type ItemPage, titlePage } from '@/data/itemPage';
import { openChannels } from '@/data/live/liveGroups';
import { launchPlayback } from './launch';
import { playChannel } from './playChannel';
import { resumePlayback } from './resumePlayback';

type HowToOpen = {
  /** Where channels are looked up. */
  library: Library;
  openPage: (page: ItemPage) => void;
  /** It can't be played, and a text key says why. */
  onFailure: (reasonKey: string) => void;
};

/** What choosing a card does. It may have been locked since it was drawn. */
export const openItem = (item: ShelfItem, how: HowToOpen) =>
  pastTheLock(isAdultItem(item, how.library), () => openUnlocked(item, how));

function openUnlocked(item: ShelfItem, { library, openPage, onFailure }: HowToOpen) {
  switch (item.type) {
    case 'channel':
      return playChannel(item.data, { library, onFailure });
    case 'movie':
    case 'tmdbMovie':
      return openPage(titlePage('movie', item.data));
    case 'series':
    case 'tmdbSeries':
      return openPage(titlePage('series', item.data));
    case 'fixture':
      return openPage({ page: 'fixture', props: { fixture: item.data } });
    case 'resume':
      return void launchPlayback(
        () => resumePlayback(item.data, library, adultAccess() === 'open'),
        onFailure,
      );
  }
}

/** The match, or the channel of the programme: among all that may be seen, or alone when it is of another list. */
export function openReminder({ fixtureId, chosenChannelRef, channel: known }: ReminderDto, how: HowToOpen) {
  const { library, openPage, onFailure } = how;
  if (fixtureId) return openPage({ page: 'fixture', props: { fixture: { id: fixtureId } } });
  const showsAdult = adultAccess() === 'open';
  const channels = openChannels(library.indexes, showsAdult);
  const index = channels.findIndex((channel) => channelRef(channel) === chosenChannelRef);
  const channel = channels[index];
  if (channel) playChannel(channel, { library, ring: { channels, index }, onFailure });
  else if (known && (showsAdult || !isAdult(known, library))) playChannel(known, { library, onFailure });
  else onFailure('matchday.tuneUnavailable');
}
