import type { TFunction } from 'i18next';

const twoDigits = (number: number) => `${number}`.padStart(2, '0');

const startOfDay = (time: number | Date) => new Date(time).setHours(0, 0, 0, 0);

/** Whole local days from now to a time: 0 is today, and days of 23 or 25 hours count as one. */
const daysAhead = (time: number, now: number) =>
  Math.round((startOfDay(time) - startOfDay(now)) / 86_400_000);

/** Local time on a 24-hour clock; empty for what is no time. */
export function clockText(time: string | number): string {
  const date = new Date(time);
  return Number.isNaN(date.getTime()) ? '' : `${twoDigits(date.getHours())}:${twoDigits(date.getMinutes())}`;
}

/** Marked as reading from left to right: beside an Arabic name the two would change places. */
export function clockRange(start: string, stop: string): string {
  const times = [clockText(start), clockText(stop)].filter(Boolean).join('–');
  return times && `\u2066${times}\u2069`;
}

/** "Tomorrow" or the date; null for today and for what is no time. */
export function otherDayText(time: string, now: number, language: string, t: TFunction): string | null {
  const at = Date.parse(time);
  const days = daysAhead(at, now);
  if (Number.isNaN(at) || days === 0) return null;
  if (days === 1) return t('player.dayTomorrow');
  return new Date(at).toLocaleDateString(language, { day: 'numeric', month: 'short' });
}

/** "Today" and the days beside it by their names, all others by weekday and date; empty for what is no time. */
export function dayText(time: number, now: number, language: string, t: TFunction): string {
  const key = NEAR_DAYS.get(daysAhead(time, now));
  if (key) return t(key);
  return Number.isNaN(time) ? '' : dayFormat(language).format(time);
}

/** Kept, since making one takes longer than all else that a list of days needs. */
function dayFormat(language: string): Intl.DateTimeFormat {
  const format =
    dayFormats.get(language) ??
    new Intl.DateTimeFormat(language, { weekday: 'short', day: 'numeric', month: 'short' });
  dayFormats.set(language, format);
  return format;
}

const dayFormats = new Map<string, Intl.DateTimeFormat>();

const NEAR_DAYS = new Map([
  [-1, 'matchday.chipYesterday'],
  [0, 'matchday.chipToday'],
  [1, 'matchday.chipTomorrow'],
]);

/** Like "Dec 27, 2026"; empty for what is no time. */
export function dateText(time: string, language: string): string {
  const at = Date.parse(time);
  if (Number.isNaN(at)) return '';
  return new Date(at).toLocaleDateString(language, { day: 'numeric', month: 'short', year: 'numeric' });
}

/** When a match begins: the clock today, with the weekday tomorrow, else with the date. */
export function kickoffText(time: string, now: number, language: string): string {
  const at = Date.parse(time);
  const clock = clockText(time);
  const days = daysAhead(at, now);
  if (!clock || days === 0) return clock;
  const isThisYear = new Date(at).getFullYear() === new Date(now).getFullYear();
  const date = { day: 'numeric', month: 'short' } as const;
  const fields: Intl.DateTimeFormatOptions =
    days === 1
      ? { weekday: 'short' }
      : isThisYear
        ? { weekday: 'short', ...date }
        : { ...date, year: 'numeric' };
  return `${new Date(at).toLocaleDateString(language, fields)} · ${clock}`;
}

/** Within a few days: "Sat 14:00". */
export const weekdayText = (time: string, language: string) =>
  `${new Date(time).toLocaleDateString(language, { weekday: 'short' })} ${clockText(time)}`;

/** What is left until a match, like 04:59 or 27:00:00. */
export function countdownText(ms: number): string {
  const seconds = Math.max(0, Math.floor(ms / 1000));
  const parts = [Math.floor(seconds / 60) % 60, seconds % 60];
  return (seconds >= 3600 ? [Math.floor(seconds / 3600), ...parts] : parts).map(twoDigits).join(':');
}

/** A length, like 1:02:05 or 4:07. */
export function durationText(seconds: number): string {
  const whole = Number.isFinite(seconds) ? Math.max(0, Math.floor(seconds)) : 0;
  const [hours, minutes, rest] = [Math.floor(whole / 3600), Math.floor(whole / 60) % 60, whole % 60];
  return hours > 0 ? `${hours}:${twoDigits(minutes)}:${twoDigits(rest)}` : `${minutes}:${twoDigits(rest)}`;
}
