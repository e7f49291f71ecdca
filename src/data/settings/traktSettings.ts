/*
 * Adds readable texts to the state and actions of the Trakt connection. The sentence about the
 * account is a hook of its own, which also works without the connection flow and leaves the
 * wording for an unlinked account to its caller.
 */
import type { TFunction } from 'i18next';
import { useTranslation } from 'react-i18next';
import { useTraktStatus, useTraktUser } from '@/data/links/trakt';
import { type TraktLinkFlow, useTraktConnection } from '@/data/links/useTraktConnection';

type Connection = ReturnType<typeof useTraktConnection>;

/** The link to Trakt with the texts that say how it stands. */
export function useTraktSettings() {
  const { t, i18n } = useTranslation();
  const trakt = useTraktConnection();
  // The result text needs both counts. They are compared with null because 0 is a result as well
  // and must be shown.
  const { signedIn, available, flow, watchedImported: watched, progressImported: progress } = trakt;
  return {
    ...trakt,
    canConnect: signedIn && available,
    statusText: useTraktLinkText() ?? t('settings.traktDisconnected'),
    flowText: flow && t(FLOW_TEXTS[flow.state]),
    includedTexts: [
      `✓ ${t('settings.traktSyncIncludes')}`,
      `✓ ${t('settings.traktAutoSync')}`,
      `• ${t('settings.traktFavoritesSeparate')}`,
    ],
    activityText: activityOf(trakt, t, i18n.language),
    resultText:
      watched !== null && progress !== null ? t('settings.traktSyncResult', { watched, progress }) : null,
  };
}

/** Whose account is linked, or why none can be; null when one could. */
export function useTraktLinkText(): string | null {
  const { t } = useTranslation();
  const isGuest = useTraktUser() === null;
  const { data: status } = useTraktStatus();
  // Comes before the guest check: where the service offers no link, signing in wouldn't help.
  // While the status is still loading, this is skipped.
  if (status && !status.available) return t('settings.integrationUnavailable');
  if (isGuest) return t('settings.traktSignIn');
  return status?.connected ? t('settings.traktConnectedAs', { username: status.username ?? 'Trakt' }) : null;
}

const FLOW_TEXTS: Record<TraktLinkFlow['state'], string> = {
  waiting: 'settings.traktWaiting',
  denied: 'settings.traktDenied',
  expired: 'settings.traktExpired',
};

/**
 * A sync outranks a check: with both dates known, only the last sync is told.
 */
function activityOf({ lastSyncedAt, lastCheckedAt }: Connection, t: TFunction, language: string): string {
  const dateOf = (at: string) => new Date(at).toLocaleString(language);
  if (lastSyncedAt) return t('settings.traktLastSync', { date: dateOf(lastSyncedAt) });
  if (lastCheckedAt) return t('settings.traktLastCheck', { date: dateOf(lastCheckedAt) });
  return t('settings.traktNotSyncedYet');
}
