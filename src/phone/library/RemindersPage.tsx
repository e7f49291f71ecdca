/*
 * Lists the user's reminders under two headings, the upcoming ones before those that have fired.
 * The query's reminders are joined with channel names from the library, turned into a flat list of
 * headings and rows, and drawn through EntryPage. A row works out its own icon, time and title.
 * Only a reminder that hasn't fired can be opened or cancelled from here.
 */
import { useQuery } from '@tanstack/react-query';
import { memo, useMemo } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import type { ChannelDto } from '@/api/contracts/catalog';
import type { ReminderDto } from '@/api/contracts/userData';
import { useCoarseNow } from '@/app/clocks';
import { useAdultVisible } from '@/data/adult';
import { channelRef } from '@/data/channels';
import { kickoffText } from '@/data/clockText';
import {
  firedReminders,
  reminderStart,
  reminderTitle,
  scheduledReminders,
} from '@/data/library/reminderTexts';
import { phoneLibraryNow, usePhoneLibrary } from '@/data/phoneLists';
import { remindersOptions, removeReminder } from '@/data/reminders';
import { showFailure, showMessage } from '@/phone/shell/Message';
import { openItemPage } from '@/phone/shell/openCard';
import { BellIcon, EpgIcon, MatchDayIcon } from '@/phone/ui/icons';
import { colors } from '@/phone/ui/theme';
import { openReminder } from '@/playback/openItem';
import { EntryPage } from './EntryPage';
import { ENTRY_HEIGHT, EntryRow } from './EntryRow';
import { HEADING_HEIGHT, Heading } from './Heading';

/**
 * Told apart by the `reminder` key. The channel's name is looked up beforehand, so that a row
 * needn't search the library.
 */
type Item =
  | { id: string; isHeading: true; title: string }
  | { id: string; reminder: ReminderDto; channelName: string | undefined };

/** What the user is reminded of, and what they were reminded of last. */
export function RemindersPage() {
  const { t } = useTranslation();
  const query = useQuery(remindersOptions);
  const channels = usePhoneLibrary().indexes.sortedChannels;
  const { data } = query;
  // While the query has no data this gives an empty list, headings included, since a section
  // without reminders adds nothing. A channel's name is taken from the library first, then from
  // the reminder's own channel, and stays undefined if neither has one.
  const items = useMemo(() => {
    const reminders = data ?? [];
    const nameOf = namesOfChannels(reminders, channels);
    const section = (titleKey: string, some: readonly ReminderDto[]): Item[] =>
      some.length === 0
        ? []
        : [
            { id: titleKey, isHeading: true, title: t(titleKey) },
            ...some.map((reminder) => ({
              id: reminder.id,
              reminder,
              channelName: nameOf.get(reminder.chosenChannelRef ?? '') ?? reminder.channel?.name,
            })),
          ];
    return [
      ...section('reminders.upcoming', scheduledReminders(reminders)),
      ...section('reminders.past', firedReminders(reminders)),
    ];
  }, [data, channels, t]);
  // The empty text has two titles, because an empty list can also mean that the query failed.
  return (
    <EntryPage
      title={t('reminders.title')}
      of={query}
      icon={<BellIcon size={40} color={colors.textSecondary} />}
      empty={t('reminders.emptyBody')}
      emptyTitle={t(query.error ? 'reminders.errorTitle' : 'reminders.emptyTitle')}
      items={items}
      sizeOf={heightOf}
      drawItem={drawItem}
    />
  );
}

/** A list can have 50,000 channels: they are gone through once for all reminders. */
function namesOfChannels(reminders: readonly ReminderDto[], channels: readonly ChannelDto[]) {
  // With 3 reminders and 50,000 channels this makes one pass with a quick lookup per channel, not
  // 3 searches. If two channels share a reference, the later one's name stays in the Map.
  const wanted = new Set(reminders.map(({ chosenChannelRef }) => chosenChannelRef));
  return new Map(
    channels
      .filter((channel) => wanted.has(channelRef(channel)))
      .map((channel) => [channelRef(channel), channel.name]),
  );
}

/**
 * Must branch as drawItem does, or rows would be given the height of headings.
 */
const heightOf = (item: Item) => ('reminder' in item ? ENTRY_HEIGHT : HEADING_HEIGHT);
/**
 * The item is spread into props of its own, so memo compares the reminder and the name, not the
 * item object, which is new after each rebuild of the list.
 */
const drawItem = (item: Item) =>
  'reminder' in item ? <ReminderRow {...item} /> : <Heading title={item.title} />;

type ReminderRowProps = { reminder: ReminderDto; channelName: string | undefined };

/**
 * Reads the clock itself: as time moves on, the row redraws with a fresh start text although its
 * props are unchanged.
 */
const ReminderRow = memo(function ReminderRow({ reminder, channelName }: ReminderRowProps) {
  const { t, i18n } = useTranslation();
  const now = useCoarseNow();
  const showsAdult = useAdultVisible();
  const { fixtureId, epgRef, status } = reminder;
  // Decides three things below: the dimmed look, no press action and no cancel button.
  const isPast = status === 'fired';
  // The fixture is asked for first, so a reminder with both a fixture and a guide reference is
  // drawn as a match. One with neither gets the bell.
  const [Icon, kindKey] = fixtureId
    ? ([MatchDayIcon, 'reminders.kindMatch'] as const)
    : epgRef
      ? ([EpgIcon, 'reminders.kindEpg'] as const)
      : ([BellIcon, 'reminders.untitled'] as const);
  // Either part may be empty; the filter further down drops it, so that no separator is left
  // hanging.
  const facts = [kickoffText(reminderStart(reminder), now, i18n.language), channelName];
  return (
    <EntryRow
      picture={
        <View role="img" aria-label={t(kindKey)} style={styles.disc}>
          <Icon size={20} color={isPast ? colors.textSecondary : colors.accent} />
        </View>
      }
      title={reminderTitle(reminder, showsAdult) ?? t('reminders.untitled')}
      subtitle={facts.filter(Boolean).join(' · ')}
      isPast={isPast}
      onPress={isPast ? undefined : () => open(reminder)}
      remove={
        isPast
          ? undefined
          : { label: t('reminders.cancel'), onPress: () => void removeReminder(reminder).catch(showFailure) }
      }
    />
  );
});

/**
 * Takes the library at the moment of the press, so that a row needn't redraw when the library
 * changes.
 */
const open = (reminder: ReminderDto) =>
  openReminder(reminder, { library: phoneLibraryNow(), openPage: openItemPage, onFailure: showMessage });

const styles = StyleSheet.create({
  disc: {
    width: 44,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 22,
    backgroundColor: colors.surfaceRaised,
  },
});
