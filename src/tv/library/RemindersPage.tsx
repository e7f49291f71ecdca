/*
 * Lists the scheduled reminders with their kind, their time and how long is left, each with a
 * button to remove it. The query's data is filtered first, and the subtitle, the rows and the
 * empty state all follow from that filtered list. OK on a row hands the reminder to openReminder,
 * with this page's own ways to open a page or to fall back.
 */
import { useQuery } from '@tanstack/react-query';
import { useTranslation } from 'react-i18next';
import type { ReminderDto } from '@/api/contracts/userData';
import { useCoarseNow } from '@/app/clocks';
import { useAdultVisible } from '@/data/adult';
import { useCatalogStore } from '@/data/catalog/catalogStore';
import {
  fireTimeText,
  inTimeText,
  reminderKind,
  reminderTitle,
  scheduledReminders,
} from '@/data/library/reminderTexts';
import { useReminderRemoval } from '@/data/library/removals';
import { remindersOptions } from '@/data/reminders';
import { openReminder } from '@/playback/openItem';
import { navigate, openItemPage } from '@/tv/shell/shell';
import { EntryList } from './EntryList';
import { ListPage, NoList } from './ListPage';

/** What the user wants to be reminded of, with the time that is left. */
export function RemindersPage() {
  const { t, i18n } = useTranslation();
  // The time left in each note is reckoned from this value, so the notes move on when the clock
  // hook gives a new one.
  const now = useCoarseNow();
  const showsAdult = useAdultVisible();
  const query = useQuery(remindersOptions);
  const reminders = scheduledReminders(query.data ?? []);
  const { remove, actionKey } = useReminderRemoval();
  // Decides between list and NoList, and between the two subtitles. Before there is data the
  // subtitle is left out, so the page doesn't say that there are no reminders while it is still
  // asking.
  const count = reminders.length;
  const byId = (id: string) => reminders.find((reminder) => reminder.id === id)!;
  return (
    <ListPage
      title={t('tv.reminders.title')}
      subtitle={query.data && t(count > 0 ? 'tv.reminders.count' : 'tv.reminders.emptyTitle', { count })}
    >
      {count > 0 ? (
        <EntryList
          entries={reminders.map((reminder) => {
            const { id, fixtureId, fireAt } = reminder;
            // Serves as the tag, and as the title too when reminderTitle has none to give. The tag
            // is gold for reminders with a fixtureId.
            const kind = t(reminderKind(reminder));
            return {
              id,
              title: reminderTitle(reminder, showsAdult) ?? kind,
              subtitle: fireTimeText(fireAt, i18n.language),
              tag: { label: kind, isGold: !!fixtureId },
              note: inTimeText(fireAt, now, t),
              action: t(actionKey(id)),
            };
          })}
          onOpen={(id) => open(byId(id))}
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

/** A match stands over Match Day. What can't be played here leads to live TV. */
const open = (reminder: ReminderDto) =>
  openReminder(reminder, {
    library: useCatalogStore.getState(),
    // The route changes first, so that the page opens with Match Day already beneath it.
    openPage: (page) => {
      navigate('matchday');
      openItemPage(page);
    },
    onFailure: () => navigate('live'),
  });
