/*
 * Builds a small scheduler whose two functions share the timers and the time of the last check.
 * `checkSoon` arms a check, which asks for the status, notes the outcome in the snapshot and, if
 * still linked, arms a refresh of the lists. Only playback makes a check arm itself again;
 * otherwise the caller has to call `checkSoon`, as on each return to the app.
 */
import { messageKeyOf } from '@/app/messageKeyOf';
import { isPlaybackActive } from '@/app/playbackActivity';
import { queryClient } from '@/app/queryClient';
import { isAppActive } from '@/native/appState';
import { noteTraktSync, refreshTraktData, traktStatusOptions } from './trakt';

const CHECK_DELAY_MS = 4000;
const BUSY_DELAY_MS = 30_000;
const CHECK_EVERY_MS = 300_000;
const REFRESH_DELAY_MS = 5000;

/** Checks the link now and then while the app is in front, but never beside a running stream. */
export function createTraktSync(userId: string) {
  let checkTimer: ReturnType<typeof setTimeout> | undefined;
  let refreshTimer: ReturnType<typeof setTimeout> | undefined;
  // Lets the first check pass the five-minute limit, whatever the clock says.
  let lastCheckAt = Number.NEGATIVE_INFINITY;
  let checking = false;

  const stop = () => {
    clearTimeout(checkTimer);
    clearTimeout(refreshTimer);
  };

  const checkSoon = (delayMs = CHECK_DELAY_MS) => {
    // A new call replaces the waiting one, so calls in quick succession lead to one check.
    clearTimeout(checkTimer);
    if (isAppActive()) checkTimer = setTimeout(check, delayMs);
  };

  const check = async () => {
    if (checking || !isAppActive()) return;
    if (isPlaybackActive()) return checkSoon(BUSY_DELAY_MS);
    if (Date.now() - lastCheckAt < CHECK_EVERY_MS) return;
    // Set before the request, so a failed check uses up the five minutes as well.
    lastCheckAt = Date.now();
    checking = true;
    const lastCheckedAt = new Date().toISOString();
    try {
      // Zero overrides the 30 s of the shared options; a recent cached status would otherwise be
      // returned without asking.
      const { connected } = await queryClient.fetchQuery({ ...traktStatusOptions(userId), staleTime: 0 });
      noteTraktSync(userId, { lastCheckedAt, lastErrorKey: null });
      if (connected) refreshTimer = setTimeout(refresh, REFRESH_DELAY_MS);
    } catch (error) {
      noteTraktSync(userId, { lastCheckedAt, lastErrorKey: messageKeyOf(error) });
    } finally {
      checking = false;
    }
  };

  const refresh = () => {
    // Asked again because a film may have begun, or the app left, during the five seconds since
    // the check.
    if (isAppActive() && !isPlaybackActive()) void refreshTraktData();
  };

  return { checkSoon, stop };
}
