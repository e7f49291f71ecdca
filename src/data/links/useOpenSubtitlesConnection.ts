/*
 * Joins two queries, the account's status and the languages on offer, with four actions that share
 * one busy flag and one error. Each action runs through `act`, which turns a failure into a text
 * key and a false answer instead of throwing. Results reach the screen through the query cache:
 * login and preferences write into the status entry, while disconnecting marks the subtitle
 * queries stale.
 */
import { queryOptions, useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { api } from '@/api/api';
import type { OpenSubtitlesLoginReq } from '@/api/contracts/integrations';
import { messageKeyOf } from '@/app/messageKeyOf';
import { queryClient } from '@/app/queryClient';
import { keys } from '@/app/queryKeys';
import { useAuthStore } from '@/app/session';

type Action = 'login' | 'disconnect' | 'cache' | 'preferences';

const DAY_MS = 86_400_000;
const POLL_MS = 3500;

export const subtitlesStatusOptions = (userId: string) =>
  queryOptions({
    queryKey: keys.subtitlesStatus(userId),
    queryFn: api.integrations.subtitles.status,
    staleTime: 30_000,
  });

/**
 * The account that online subtitles come from. With `pollWhileDisconnected` the status is watched, for a
 * screen that waits while the user signs in elsewhere. Actions answer whether they succeeded.
 */
export function useOpenSubtitlesConnection({ pollWhileDisconnected = false } = {}) {
  const userId = useAuthStore((state) => state.session?.userId ?? null);
  // The guest key only fills the gap; without a user the query is disabled and sends nothing.
  const statusOptions = subtitlesStatusOptions(userId ?? 'guest');
  const { queryKey: statusKey } = statusOptions;
  const status = useQuery({
    ...statusOptions,
    enabled: userId !== null,
    // Runs only while the service offers subtitles and no account is connected, so it ends by
    // itself once the sign-in elsewhere shows up.
    refetchInterval: ({ state: { data } }) =>
      pollWhileDisconnected && data?.available && !data.connected ? POLL_MS : false,
  });
  // Waits for a status that says available; until then the list stays empty.
  const languages = useQuery({
    queryKey: keys.subtitleLanguages,
    queryFn: api.integrations.subtitles.languages,
    staleTime: DAY_MS,
    enabled: userId !== null && !!status.data?.available,
  });
  const [busy, setBusy] = useState<Action | null>(null);
  const [errorKey, setErrorKey] = useState<string | null>(null);

  const act = async (action: Action, run: () => Promise<unknown>): Promise<boolean> => {
    // A second action during a running one is refused with false, not queued, and leaves the
    // message as it is.
    if (!userId || busy) return false;
    setBusy(action);
    setErrorKey(null);
    try {
      await run();
      return true;
    } catch (error) {
      setErrorKey(messageKeyOf(error));
      return false;
    } finally {
      setBusy(null);
    }
  };
  const { subtitles } = api.integrations;
  // Used only when no action has left an error; a status failure goes before one of the languages.
  const failure = status.error ?? languages.error;

  return {
    signedIn: userId !== null,
    loading: status.isLoading,
    available: status.data?.available ?? false,
    connected: status.data?.connected ?? false,
    status: status.data ?? null,
    languages: languages.data?.items ?? [],
    languagesLoading: languages.isLoading,
    busy,
    errorKey: errorKey ?? (failure ? messageKeyOf(failure) : null),
    refresh: status.refetch,
    // The answer to the login becomes the cached status, so `connected` changes without another
    // request.
    login: (account: OpenSubtitlesLoginReq) =>
      act('login', async () => queryClient.setQueryData(statusKey, await subtitles.login(account))),
    disconnect: () =>
      act('disconnect', async () => {
        await subtitles.disconnect();
        // Awaited inside the action, so it stays busy until the active queries under this key have
        // been fetched again.
        await queryClient.invalidateQueries({ queryKey: keys.subtitles });
      }),
    clearCache: () => act('cache', subtitles.clearCache),
    // An empty choice answers false without a request and without an error message.
    saveLanguages: async (codes: readonly string[]) =>
      codes.length > 0 &&
      act('preferences', async () => {
        const { preferredLanguages } = await subtitles.savePreferences({ languages: [...codes] });
        // Only the languages are replaced; where no status is cached, the updater returns
        // undefined and nothing is written.
        queryClient.setQueryData(statusKey, (known) => known && { ...known, preferredLanguages });
      }),
  };
}
