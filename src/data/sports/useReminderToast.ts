import { useEffect } from 'react';
import { type ChannelNamer, dismissReminderToast, useReminderToastStore } from './reminderToasts';
import { useReminderDelivery } from './useReminderDelivery';

const SHOWN_MS = 12_000;

/** The reminder that shows now. For the one layer of the interface that draws it. */
export function useReminderToast(channelName: ChannelNamer) {
  useReminderDelivery(channelName);
  const { toast, seq } = useReminderToastStore();
  // biome-ignore lint/correctness/useExhaustiveDependencies: each toast has its full time
  useEffect(() => {
    if (!toast) return;
    const timer = setTimeout(dismissReminderToast, SHOWN_MS);
    return () => clearTimeout(timer);
  }, [toast, seq]);
  return { toast, seq };
}
