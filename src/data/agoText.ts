import type { TFunction } from 'i18next';

const MINUTE_MS = 60_000;
const HOUR = 60;
const DAY = 24 * HOUR;

/** How long ago something was, like "3h ago". Empty for what is no time. */
export function agoText(t: TFunction, at: string | null, now: number): string {
  const minutes = Math.max(0, Math.round((now - Date.parse(at ?? '')) / MINUTE_MS));
  if (Number.isNaN(minutes)) return '';
  if (minutes < 1) return t('settings.agoNow');
  if (minutes < HOUR) return t('settings.agoMin', { count: minutes });
  if (minutes < DAY) return t('settings.agoHour', { count: Math.round(minutes / HOUR) });
  return t('settings.agoDay', { count: Math.round(minutes / DAY) });
}
