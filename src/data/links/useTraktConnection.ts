/*
 * Combines the cached status, the sync snapshot and a link flow kept across reloads into one
 * object for the screen. `connect` fetches a code and sets a waiting flow, which alone starts the
 * polling; the polling then ends the flow as linked, denied or expired. Linking, disconnecting and
 * syncing by hand go through `act`, so they share one busy state and one error, while polling runs
 * outside it.
 */
import { useEffect, useState } from 'react';
import { api } from '@/api/api';
import type { TraktDeviceCodeDto } from '@/api/contracts/integrations';
import { failureDetail, recordAction } from '@/app/diagnostics';
import { messageKeyOf } from '@/app/messageKeyOf';
import { queryClient } from '@/app/queryClient';
import { keys } from '@/app/queryKeys';
import { tabMemory } from '@/native/tabMemory';
import {
  disconnectTrakt,
  noteTraktSync,
  refreshTraktData,
  useTraktStatus,
  useTraktSyncSnapshot,
  useTraktUser,
} from './trakt';

export type TraktLinkFlow = TraktDeviceCodeDto & { state: 'waiting' | 'denied' | 'expired' };

/** Linking an account with a code, a sync by hand, and the way out; the settings draw it. */
export function useTraktConnection() {
  const userId = useTraktUser();
  const { data: status, isLoading, error } = useTraktStatus();
  const snapshot = useTraktSyncSnapshot();
  const [flow, setFlow] = useKeptFlow(userId);
  const [busy, setBusy] = useState<'link' | 'sync' | null>(null);
  const [errorKey, setErrorKey] = useState<string | null>(null);

  /** One action at a time. `run` hears of a failure after its message has been set. */
  const act = async (
    kind: 'link' | 'sync',
    run: () => Promise<void>,
    onFailure?: (error: unknown) => void,
  ) => {
    // A press during a running action is dropped without a message.
    if (busy) return;
    setBusy(kind);
    setErrorKey(null);
    try {
      await run();
    } catch (failure) {
      setErrorKey(messageKeyOf(failure));
      // Lets the caller record the failure elsewhere too; `act` itself does not throw it on.
      onFailure?.(failure);
    } finally {
      setBusy(null);
    }
  };

  const connect = async () => {
    recordAction('trakt:connect', 'press', userId ? undefined : 'not signed in');
    // The attempt has been recorded by now, but no code is requested without an account to link.
    if (!userId) return setErrorKey('settings.traktSignInRequired');
    await act(
      'link',
      async () => {
        const code = await api.integrations.trakt.deviceCode();
        recordAction('trakt:connect', 'ok', code.userCode);
        // Starts `usePolling` on the next render and makes `useKeptFlow` store the code.
        setFlow({ ...code, state: 'waiting' });
      },
      (failure) => recordAction('trakt:connect', 'err', failureDetail(failure)),
    );
  };

  const disconnect = () =>
    act('link', async () => {
      await disconnectTrakt(userId);
      // Reached only when disconnecting succeeded; after a failure an open flow stays.
      setFlow(null);
    });

  const sync = async () => {
    if (!status?.connected) return;
    await act(
      'sync',
      async () => {
        const result = await api.integrations.trakt.sync();
        // The facts of the sync go in first, so the check time and the cleared error set here win
        // over fields of the same name.
        noteTraktSync(userId, { ...result, lastCheckedAt: new Date().toISOString(), lastErrorKey: null });
        await refreshTraktData();
      },
      (failure) =>
        noteTraktSync(userId, {
          lastCheckedAt: new Date().toISOString(),
          lastErrorKey: messageKeyOf(failure),
        }),
    );
  };

  // The polling keeps the handlers of the render in which its attempt began, so they must not rely
  // on later state.
  usePolling(flow, {
    onLinked: async () => {
      await queryClient.invalidateQueries({ queryKey: keys.trakt }); // else the offer to connect would flash by
      // Ends the attempt and, through `useKeptFlow`, overwrites the stored code.
      setFlow(null);
      noteTraktSync(userId, { lastCheckedAt: new Date().toISOString(), lastErrorKey: null });
    },
    // The updater sees the present flow, so one that was cancelled meanwhile stays null instead of
    // coming back as denied or expired.
    onEnd: (state) => setFlow((current) => current && { ...current, state }),
    onFailure: (failure) => setErrorKey(messageKeyOf(failure)),
  });

  // For the error, the last action or poll goes first, then the one noted in the snapshot, then
  // that of the status query.
  return {
    signedIn: userId !== null,
    loading: isLoading,
    available: status?.available ?? true,
    connected: status?.connected ?? false,
    username: status?.username ?? null,
    ...snapshot,
    lastSyncedAt: snapshot.lastSyncedAt ?? status?.lastSyncedAt ?? null,
    flow: status?.connected ? null : flow, // it may have been linked during a reload
    busy: busy === 'link',
    syncing: busy === 'sync',
    errorKey: errorKey ?? snapshot.lastErrorKey ?? (error ? messageKeyOf(error) : null),
    connect,
    disconnect,
    sync,
    // Only ends the flow here, which stops the polling; the service is not told.
    cancel: () => setFlow(null),
  };
}

/** Phones forget the page while somebody confirms the code in another one. */
function useKeptFlow(userId: string | null) {
  const key = `tesk.trakt.link.${userId}`;
  // Read once, on mount; with nothing stored, the text 'null' parses to null, which means no flow.
  const [flow, setFlow] = useState<TraktLinkFlow | null>(() => JSON.parse(tabMemory.get(key) ?? 'null'));
  const isWaiting = flow?.state === 'waiting';
  // Only a waiting flow is worth resuming. Any other is stored as null, so a denied or expired
  // code does not return after a reload.
  useEffect(() => tabMemory.set(key, JSON.stringify(isWaiting ? flow : null)), [key, isWaiting, flow]);
  return [flow, setFlow] as const;
}

type PollingHandlers = {
  onLinked: () => Promise<void>;
  onEnd: (state: 'denied' | 'expired') => void;
  onFailure: (failure: unknown) => void;
};

/** Asks whether the code has been entered, for as long as the flow waits and the screen is open. */
function usePolling(flow: TraktLinkFlow | null, handlers: PollingHandlers) {
  // Becomes null as soon as the flow is denied, expired or cleared, and that change runs the
  // cleanup below.
  const attemptId = flow?.state === 'waiting' ? flow.attemptId : null;
  const intervalSec = flow?.intervalSec ?? 0;
  // biome-ignore lint/correctness/useExhaustiveDependencies: one run for each attempt
  useEffect(() => {
    if (!attemptId) return;
    // Clearing the timer cannot stop a request already sent; this flag makes its late answer count
    // for nothing.
    let stopped = false;
    let timer: ReturnType<typeof setTimeout>;
    // Each poll arms the next one only after its own answer, so two requests never overlap within
    // an attempt.
    const pollIn = (seconds: number) => {
      timer = setTimeout(poll, 1000 * seconds);
    };
    const poll = async () => {
      try {
        // With an interval of 3 s and no `retryAfterSec`, the first request goes out after 3 s and
        // later ones 5 s after each pending answer; a `retryAfterSec` of 8 makes that 8 s.
        const { status, retryAfterSec } = await api.integrations.trakt.poll(attemptId);
        if (stopped) return;
        if (status === 'connected') await handlers.onLinked();
        else if (status === 'pending') pollIn(Math.max(5, retryAfterSec ?? intervalSec));
        else handlers.onEnd(status);
      } catch (failure) {
        if (stopped) return;
        handlers.onFailure(failure);
        // A failure does not end the attempt: the message is shown and the next try follows after
        // at least 10 s.
        pollIn(Math.max(10, intervalSec));
      }
    };
    // An interval of 0 still waits one second before the first request.
    pollIn(Math.max(1, intervalSec));
    return () => {
      stopped = true;
      clearTimeout(timer);
    };
  }, [attemptId]);
}
