import type { TFunction } from 'i18next';
import { create } from 'zustand';
import type { ReminderFrame } from '@/api/contracts/socket';
import type { ReminderDto } from '@/api/contracts/userData';
import { adultAccess } from '@/data/adult';
import { clockText } from '@/data/clockText';
import { reminderStart } from '@/data/library/reminderTexts';

export type ReminderToast = {
  reminderId: string;
  titleKey: string;
  titleParams: Record<string, string>;
  startsAt: string | null;
  channelName: string | null;
  /** `<playlistId>:<extId>` of the channel to switch to. */
  chosenChannelRef: string | null;
};

/** `seq` tells two equal toasts apart, so that each is shown for its full time. */
export const useReminderToastStore = create<{ toast: ReminderToast | null; seq: number }>(() => ({
  toast: null,
  seq: 0,
}));

export const dismissReminderToast = () => useReminderToastStore.setState({ toast: null });

/** When it begins, and on which channel, as far as that is known. */
export function toastPlace({ startsAt, channelName: channel }: ReminderToast, t: TFunction): string | null {
  const time = startsAt && clockText(startsAt);
  if (!time) return channel;
  return t(channel ? 'reminders.toastStartsAtOn' : 'reminders.toastStartsAt', { time, channel });
}

/** Finds the name of a channel, by `<playlistId>:<extId>`, in the lists at hand. */
export type ChannelNamer = (ref: string) => string | null;

/** A reminder that the service fires while the app is open. */
export function toastFromFrame(
  { reminderId, titleKey, titleParams, chosenChannelRef, adult }: ReminderFrame,
  channelName: ChannelNamer,
) {
  delivered.add(reminderId);
  show(adult, {
    reminderId,
    titleKey: TITLE_KEYS[titleKey] ?? NAMELESS.titleKey,
    titleParams,
    startsAt: titleParams.startsAt ?? null,
    channelName: titleParams.channel ?? (chosenChannelRef ? channelName(chosenChannelRef) : null),
    chosenChannelRef,
  });
}

/**
 * Finds reminders that fired while no socket was open: of those new in the list, the latest is shown.
 * What had fired before the first list of the process was seen is old news.
 */
export function toastFromList(reminders: readonly ReminderDto[], channelName: ChannelNamer) {
  if (!seeded) {
    seeded = true;
    for (const { id, status } of reminders) if (status !== 'scheduled') delivered.add(id);
    return;
  }
  const fresh = reminders.filter(({ id, status }) => status === 'fired' && !delivered.has(id));
  for (const { id } of fresh) delivered.add(id);
  const latest = fresh
    .filter(({ fireAt }) => Date.now() - Date.parse(fireAt) <= NEWS_FOR_MS)
    .sort((a, b) => Date.parse(b.fireAt) - Date.parse(a.fireAt))[0];
  if (!latest) return;
  show(latest.adult, {
    reminderId: latest.id,
    titleKey: latest.title ? 'reminders.toastGeneric' : NAMELESS.titleKey,
    titleParams: latest.title ? { title: latest.title } : {},
    startsAt: reminderStart(latest),
    channelName: latest.chosenChannelRef ? channelName(latest.chosenChannelRef) : null,
    chosenChannelRef: latest.chosenChannelRef ?? null,
  });
}

const NEWS_FOR_MS = 3_600_000;

const TITLE_KEYS: Record<string, string> = {
  'sync:reminder.fixture': 'reminders.toastFixture',
  'sync:reminder.notify_title': 'reminders.toastProgramme',
  'sync:reminder.generic': 'reminders.toastGeneric',
};

/** Shown already, or passed over for a later one. */
const delivered = new Set<string>();
let seeded = false;

const NAMELESS = { titleKey: 'reminders.toastFallback', titleParams: {}, channelName: null };

/** Whoever sits before the screen sees it, so what is locked keeps its names to itself. */
function show(isAdult: boolean | undefined, toast: ReminderToast) {
  const shown = isAdult && adultAccess() !== 'open' ? { ...toast, ...NAMELESS } : toast;
  useReminderToastStore.setState(({ seq }) => ({ toast: shown, seq: seq + 1 }));
}
