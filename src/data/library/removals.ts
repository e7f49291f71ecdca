import type { QueryKey } from '@tanstack/react-query';
import { useRef, useState } from 'react';
import { api } from '@/api/api';
import type { FollowRowDto, HistoryItemDto, ReminderDto } from '@/api/contracts/userData';
import { queryClient } from '@/app/queryClient';
import { keys } from '@/app/queryKeys';
import { mayRemove } from './closingRows';

export const useFavoriteRemoval = () =>
  useRemoval([keys.follows, keys.home], (follow: FollowRowDto) => api.userSync.follows.remove(follow));

/** Under the id of their row, which may stand for several episodes. */
export const useHistoryRemoval = () =>
  useRemoval([keys.history], ({ items }: { id: string; items: readonly HistoryItemDto[] }) =>
    api.userSync.historyRemoveMany(items.map(({ id }) => id)),
  );

export const useReminderRemoval = () =>
  useRemoval([keys.reminders, keys.home], ({ id }: ReminderDto) => api.userSync.reminders.remove(id));

/**
 * Takes entries out of a list, one at a time. An entry stays until the service has removed it and the list
 * is there anew; `actionKey` is the text for its button meanwhile, and after a failure.
 */
function useRemoval<Removed extends { id: string }>(
  refetch: readonly QueryKey[],
  send: (removed: Removed) => Promise<unknown>,
) {
  const [{ busyId, failedId }, setState] = useState(NOTHING);
  const isBusy = useRef(false);

  async function remove(removed: Removed) {
    if (isBusy.current || !mayRemove()) return;
    isBusy.current = true;
    setState({ busyId: removed.id, failedId: null });
    const failedId = await send(removed).then(
      () => null,
      () => removed.id,
    );
    await Promise.all(refetch.map((queryKey) => queryClient.invalidateQueries({ queryKey })));
    isBusy.current = false;
    setState({ busyId: null, failedId });
  }

  const actionKey = (id: string) =>
    id === busyId ? 'common.loading' : id === failedId ? 'common.retry' : 'common.remove';
  return { remove, actionKey };
}

const NOTHING: { busyId: string | null; failedId: string | null } = { busyId: null, failedId: null };
