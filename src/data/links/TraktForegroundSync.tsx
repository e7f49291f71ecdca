/*
 * Mounts one component that draws nothing for the signed-in user and turns the cached link status
 * into effects: clearing leftovers when the link is gone, refetching the lists when the sync
 * marker changes, and running the timed check while connected and the app is active.
 */
import { useQuery } from '@tanstack/react-query';
import { useEffect, useRef } from 'react';
import { onAppStateChange } from '@/native/appState';
import { hasTraktData, refreshTraktData, removeTraktData, traktStatusOptions, useTraktUser } from './trakt';
import { createTraktSync } from './traktSync';

/** Keeps what Trakt feeds up to date, and takes it away once the link is gone. Draws nothing. */
export function TraktForegroundSync() {
  const userId = useTraktUser();
  // The key mounts it afresh for another user, so `wasConnected` never carries over.
  return userId && <UserSync key={userId} userId={userId} />;
}

function UserSync({ userId }: { userId: string }) {
  const { data: status } = useQuery(traktStatusOptions(userId));
  const connected = status?.connected;
  // A link not yet synced has a marker too, so the lists are refetched on connecting and again
  // once a first sync time appears.
  const marker = connected ? (status?.lastSyncedAt ?? 'connected:not-synced') : null;
  const wasConnected = useRef(false);

  useEffect(() => {
    // Undefined means the status is not known yet; only an explicit false clears anything.
    if (connected === false && (wasConnected.current || hasTraktData(userId))) {
      removeTraktData(userId).catch(() => {}); // the lists come anew by themselves
    }
    wasConnected.current = !!connected;
  }, [connected, userId]);

  useEffect(() => {
    if (marker) void refreshTraktData();
  }, [marker]);

  useEffect(() => {
    if (!connected) return;
    const sync = createTraktSync(userId);
    sync.checkSoon();
    const release = onAppStateChange((active) => (active ? sync.checkSoon() : sync.stop()));
    return () => {
      release();
      sync.stop();
    };
  }, [connected, userId]);

  return null;
}
