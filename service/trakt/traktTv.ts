/*
 * Answers for an owner by joining the account, linking, sync, watchlist and sending modules into
 * one TraktSite. Asking for the status is also what keeps the data fresh, as it starts a sync when
 * the last one is old.
 */
import { accountOf, needAccount, unlink } from './account';
import { pollLinking, startLinking } from './linking';
import { tellPlayed } from './sending';
import type { TraktSite } from './site';
import { syncOnce } from './sync';
import { watchlistOf } from './watchlist';

const SYNC_EVERY_MS = 300_000;

export const traktTv: TraktSite = {
  /** The app never asks for a sync by itself: it looks here whether there has been one. */
  status(service, owner) {
    const account = accountOf(service, owner);
    const { lastSyncedAt = null, username = null } = account ?? {};
    // An account without a sync counts from 0 and so is due at once. Nothing waits for the sync,
    // so this answer still carries the old time.
    if (account && service.now() - (lastSyncedAt ?? 0) >= SYNC_EVERY_MS)
      syncOnce(service, owner).catch(() => {}); // the next question tries again
    return {
      available: true,
      connected: account !== null,
      username,
      initialSyncComplete: lastSyncedAt !== null,
      lastSyncedAt: lastSyncedAt === null ? null : new Date(lastSyncedAt).toISOString(),
    };
  },
  watchlist: (service, owner) =>
    accountOf(service, owner) && { connected: true, ...watchlistOf(service, owner) },
  startLinking,
  pollLinking,
  disconnect: unlink,
  async sync(service, owner) {
    needAccount(service, owner);
    return syncOnce(service, owner);
  },
  scrobble(service, owner, played) {
    needAccount(service, owner);
    tellPlayed(service, owner, played);
  },
};
