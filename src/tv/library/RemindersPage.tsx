import { useQuery } from '@tanstack/react-query';
import { useTranslation } from 'react-i18next';
import type { ReminderDto } from '@/api/contracts/userData';
import { useCoarseNow } from '@/app/clocks';
import { useAdultVisible } from '@/data/adult';
import { useCatalogStore } from '@/data/catalog/catalogStore';
import { channelRef } from '@/data/channels';
import { fireTimeText, inTimeText, scheduledReminders } from '@/data/library/reminderTexts';
import { useReminderRemoval } from '@/data/library/removals';
import { openChannels } from '@/data/live/liveGroups';
import { remindersOptions } from '@/data/reminders';
import { playChannel } from '@/tv/shell/playChannel';
import { navigate, openPage } from '@/tv/shell/shell';
import { EntryList } from './EntryList';
import { ListPage, NoList } from './ListPage';

/** What the user wants to be reminded of, with the time that is left. */
export function RemindersPage() {
  const { t, i18n } = useTranslation();
  const now = useCoarseNow();
  const showsAdult = useAdultVisible();
  const query = useQuery(remindersOptions);
  const reminders = scheduledReminders(query.data ?? []);
  const { remove, actionKey } = useReminderRemoval();
  const count = reminders.length;
  const byId = (id: string) => reminders.find((reminder) => reminder.id === id)!;
  return (
    <ListPage
      title={t('tv.reminders.title')}
      subtitle={query.data && t(count > 0 ? 'tv.reminders.count' : 'tv.reminders.emptyTitle', { count })}
    >
      {count > 0 ? (
        <EntryList
          entries={reminders.map(({ id, fixtureId, title, fireAt, adult }) => {
            const kind = t(fixtureId ? 'tv.reminders.kindMatch' : 'tv.reminders.kindEpg');
            return {
              id,
              title: (showsAdult || !adult) && title ? title : kind,
              subtitle: fireTimeText(fireAt, i18n.language),
              tag: { label: kind, isGold: !!fixtureId },
              note: inTimeText(fireAt, now, t),
              action: t(actionKey(id)),
            };
          })}
          onOpen={(id) => open(byId(id), showsAdult)}
          onAction={(id) => void remove(byId(id))}
          style={{ flex: 1 }}
          testID="reminders"
        />
      ) : (
        <NoList of={query} empty={t('tv.reminders.emptyBody')} refreshKey="tv.reminders.refresh" />
      )}
    </ListPage>
  );
}

/** The match, or the channel of the programme. One that can't be played here leads to live TV. */
function open({ fixtureId, chosenChannelRef }: ReminderDto, showsAdult: boolean) {
  if (fixtureId) {
    navigate('matchday');
    openPage('fixture', { fixture: { id: fixtureId } });
    return;
  }
  const channels = openChannels(useCatalogStore.getState().indexes, showsAdult);
  const index = channels.findIndex((channel) => channelRef(channel) === chosenChannelRef);
  const channel = channels[index];
  const goToLive = () => navigate('live');
  if (channel) playChannel(channel, { ring: { channels, index }, onFailure: goToLive });
  else goToLive();
}
