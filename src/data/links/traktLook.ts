import { useTraktStatus, useTraktUser } from './trakt';

/** How watched marks look: Trakt's own once a title is known there and the account is linked. */
export type TraktLook = 'pending' | 'plain' | 'trakt';

export function useTraktLook(tmdbId: number | null): TraktLook {
  const isGuest = useTraktUser() === null;
  const { isLoading, data } = useTraktStatus();
  if (tmdbId === null || isGuest) return 'plain';
  if (isLoading) return 'pending';
  return data?.connected ? 'trakt' : 'plain';
}

/** Where a mark goes, as text keys. */
export const LINK_TEXTS: Record<TraktLook, { title: string; hint: string }> = {
  pending: { title: 'common.loading', hint: 'common.loading' },
  trakt: { title: 'tv.watchManager.connected', hint: 'tv.watchManager.connectedHint' },
  plain: { title: 'tv.watchManager.localOnly', hint: 'tv.watchManager.connectHint' },
};
