import { useEffect } from 'react';
import type { ReminderDto } from '@/api/contracts/userData';
import { startWsClient } from '@/api/ws';
import { queryClient } from '@/app/queryClient';
import { keys } from '@/app/queryKeys';
import { remindersOptions } from '@/data/reminders';
import { isAppActive, onAppStateChange } from '@/native/appState';
import { type ChannelNamer, toastFromFrame, toastFromList } from './reminderToasts';

const SWEEP_MS = 60_000;
/** A little under the sweep's interval, so that each sweep asks again. */
const STALE_MS = 55_000;

/** Brings fired reminders to the screen; mounted once, by the layer that shows them. */
export function useReminderDelivery(channelName: ChannelNamer) {
  useEffect(() => {
    const releaseSocket = startWsClient({
      onReminder: (frame) => {
        toastFromFrame(frame, channelName);
        void fetchReminders(0); // the next start would take one that is stored as scheduled for news
      },
    });
    let timer: ReturnType<typeof setInterval> | undefined;
    const sweep = () => {
      const reminders = queryClient.getQueryData<ReminderDto[]>(keys.reminders);
      if (reminders) toastFromList(reminders, channelName);
    };
    const ask = () => {
      sweep();
      void fetchReminders(STALE_MS);
    };
    const follow = (active: boolean) => {
      clearInterval(timer);
      timer = active ? setInterval(ask, SWEEP_MS) : undefined;
      if (active) ask();
    };
    const releaseAppState = onAppStateChange(follow);
    const releaseCache = queryClient.getQueryCache().subscribe(({ type, query }) => {
      const isList = query.queryKey.length === 1 && query.queryKey[0] === keys.reminders[0];
      if (isList && type === 'updated') sweep();
    });
    follow(isAppActive());
    return () => {
      clearInterval(timer);
      releaseSocket();
      releaseAppState();
      releaseCache();
    };
  }, [channelName]);
}

const fetchReminders = (staleTime: number) =>
  queryClient.fetchQuery({ ...remindersOptions, staleTime }).catch(() => {}); // the next sweep asks again
