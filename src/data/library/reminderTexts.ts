import type { TFunction } from 'i18next';
import type { ReminderDto } from '@/api/contracts/userData';
import { clockText } from '@/data/clockText';

/** Those to come, the next one first. */
export const scheduledReminders = (reminders: readonly ReminderDto[]) =>
  reminders
    .filter(({ status }) => status === 'scheduled')
    .sort((a, b) => Date.parse(a.fireAt) - Date.parse(b.fireAt));

const MAX_FIRED = 30;

/** Those that are over, the latest first. */
export const firedReminders = (reminders: readonly ReminderDto[]) =>
  reminders
    .filter(({ status }) => status === 'fired')
    .sort((a, b) => Date.parse(b.fireAt) - Date.parse(a.fireAt))
    .slice(0, MAX_FIRED);

/** When that begins of which it reminds, which is some minutes later. */
export function reminderStart({ fireAt, leadTimeSec }: ReminderDto): string {
  const startMs = Date.parse(fireAt) + Math.max(0, leadTimeSec) * 1000;
  return Number.isNaN(startMs) ? fireAt : new Date(startMs).toISOString();
}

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
