import { useTraktStatus } from './trakt';

/** How watched marks look: Trakt's own once a title is known there and the account is linked. */
export type TraktLook = 'pending' | 'plain' | 'trakt';

export function useTraktLook(tmdbId: number | null): TraktLook {
  const { isLoading, data } = useTraktStatus();
  if (tmdbId === null) return 'plain';
  if (isLoading) return 'pending';
  return data?.connected ? 'trakt' : 'plain';
}
