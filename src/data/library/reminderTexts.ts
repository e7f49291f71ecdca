import type { TFunction } from 'i18next';
import type { ReminderDto } from '@/api/contracts/userData';
import { clockText } from '@/data/clockText';

/** Those to come, the next one first. */
export const scheduledReminders = (reminders: readonly ReminderDto[]) =>
  reminders
    .filter(({ status }) => status === 'scheduled')
    .sort((a, b) => Date.parse(a.fireAt) - Date.parse(b.fireAt));

/** A text key. */
export const reminderKind = ({ fixtureId }: ReminderDto) =>
  fixtureId ? 'tv.reminders.kindMatch' : 'tv.reminders.kindEpg';

/** Null where it has none, or one that is locked. */
export const reminderTitle = ({ title, adult }: ReminderDto, showsAdult: boolean) =>
  ((showsAdult || !adult) && title) || null;

/** How long until then, in its largest unit; null once it has passed. */
export function inTimeText(fireAt: string, now: number, t: TFunction): string | null {
  const leftMs = Date.parse(fireAt) - now;
  if (!(leftMs > 0)) return null;
  const minutes = Math.round(leftMs / 60_000);
  if (minutes < 60) return t('tv.reminders.inMinutes', { count: Math.max(1, minutes) });
  const hours = Math.round(minutes / 60);
  if (hours < 24) return t('tv.reminders.inHours', { count: hours });
  return t('tv.reminders.inDays', { count: Math.round(hours / 24) });
}

/** Like "Sat, 12/26 · 18:00". */
export function fireTimeText(fireAt: string, language: string): string {
  const day = new Date(fireAt).toLocaleDateString(language, {
    weekday: 'short',
    day: '2-digit',
    month: '2-digit',
  });
  return `${day} · ${clockText(fireAt)}`;
}
