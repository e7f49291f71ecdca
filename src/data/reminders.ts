import { queryOptions } from '@tanstack/react-query';
import { api } from '@/api/api';
import type { ReminderCreateReq, ReminderDto } from '@/api/contracts/userData';
import { ApiRequestError } from '@/api/http';
import { recordEdit } from '@/app/diagnostics';
import { editAtOnce } from '@/app/editAtOnce';
import { queryClient } from '@/app/queryClient';
import { keys } from '@/app/queryKeys';

const LEAD_MS = 300_000;
const SOONEST_MS = 10_000;

export const remindersOptions = queryOptions({
  queryKey: keys.reminders,
  queryFn: api.userSync.reminders.list,
  staleTime: 60_000,
  meta: { isStored: true, isOfToday: true },
});

/** A match or a programme that one can be reminded of. */
type Subject = Pick<ReminderCreateReq, 'fixtureId' | 'epgRef'>;

export const reminderOf = (subject: Subject, reminders: readonly ReminderDto[]) =>
  reminders.findLast((reminder) => reminder.status === 'scheduled' && nameOf(reminder) === nameOf(subject)) ??
  null;

/** Sets a reminder, or takes back the one that is there. Tells which, once the service has done it. */
export async function toggleReminder(request: ReminderCreateReq): Promise<'added' | 'removed'> {
  const reminder = reminderOf(request, queryClient.getQueryData(remindersOptions.queryKey) ?? []);
  await (reminder ? removeReminder(reminder) : addReminder(request));
  return reminder ? 'removed' : 'added';
}

export function removeReminder(reminder: ReminderDto): Promise<void> {
  const { id } = reminder;
  const edit = editAtOnce<ReminderDto[]>(keys.reminders, {
    empty: [],
    change: (reminders) => reminders.filter((other) => other.id !== id),
    send: () =>
      api.userSync.reminders.remove(idOfNew.get(id) ?? id).catch((error) => {
        if (!(error instanceof ApiRequestError && error.status === 404)) throw error; // else another device was first
      }),
    thenRefetch: [keys.home],
  });
  return recordEdit(`reminder:${nameOf(reminder)}`, 'remove', edit);
}

/** Five minutes before something begins, or now if that has passed. Together they tell when it begins. */
export function reminderTimes(startMs: number, now: number) {
  const fireMs = Math.max(now + SOONEST_MS, startMs - LEAD_MS);
  return {
    leadTimeSec: Math.max(0, Math.ceil((startMs - fireMs) / 1000)),
    fireAt: new Date(fireMs).toISOString(),
  };
}

function addReminder(request: ReminderCreateReq): Promise<void> {
  const id = `new:${nameOf(request)}`;
  const edit = editAtOnce<ReminderDto[]>(keys.reminders, {
    empty: [],
    change: (reminders) => [
      ...reminders.filter((reminder) => reminder.id !== id),
      { leadTimeSec: 60, notifyModes: ['in_app'], autoSwitch: false, ...request, id, status: 'scheduled' },
    ],
    send: async () => {
      const added = await api.userSync.reminders.create(request);
      idOfNew.set(id, added.id);
    },
    thenRefetch: [keys.home],
  });
  return recordEdit(`reminder:${nameOf(request)}`, 'create', edit);
}

/** What the service called the reminders that were set here: one can be taken back before the list tells. */
const idOfNew = new Map<string, string>();

const nameOf = ({ fixtureId, epgRef }: Subject) => fixtureId ?? epgRef;
