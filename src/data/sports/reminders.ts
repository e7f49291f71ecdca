import { queryOptions, useQuery } from '@tanstack/react-query';
import { api } from '@/api/api';
import type { FixtureCardDto } from '@/api/contracts/sports';
import type { ReminderCreateReq, ReminderDto } from '@/api/contracts/userData';
import { editAtOnce } from '@/app/editAtOnce';
import { keys } from '@/app/queryKeys';
import { isSingleEvent } from './sports';

const LEAD_MS = 300_000;
const SOONEST_MS = 10_000;
const WINDOW_MS = 14 * 86_400_000;

export const remindersOptions = queryOptions({
  queryKey: keys.reminders,
  queryFn: api.userSync.reminders.list,
  staleTime: 60_000,
  meta: { isStored: true, isOfToday: true },
});

export const useReminders = () => useQuery(remindersOptions);

export const reminderOf = (fixture: FixtureCardDto, reminders: readonly ReminderDto[]) =>
  reminders.findLast(({ fixtureId, status }) => fixtureId === fixture.id && status === 'scheduled') ?? null;

/** Up to two weeks before a match begins. */
export function canRemind({ state, startUtc }: FixtureCardDto, now: number): boolean {
  const msAhead = Date.parse(startUtc) - now;
  return state === 'NS' && msAhead > 0 && msAhead <= WINDOW_MS;
}

/** Shows at once; a failure takes it back and reaches the caller. */
export function addReminder(fixture: FixtureCardDto, now = Date.now()): Promise<void> {
  const reminder = reminderRequest(fixture, now);
  return editAtOnce<ReminderDto[]>(keys.reminders, {
    empty: [],
    change: (reminders) => [
      ...reminders.filter(({ id }) => id !== newId(fixture)),
      { ...reminder, id: newId(fixture), status: 'scheduled' },
    ],
    send: () => api.userSync.reminders.create(reminder),
    thenRefetch: [keys.home],
  });
}

export const removeReminder = ({ id }: ReminderDto): Promise<void> =>
  editAtOnce<ReminderDto[]>(keys.reminders, {
    empty: [],
    change: (reminders) => reminders.filter((reminder) => reminder.id !== id),
    send: () => api.userSync.reminders.remove(id),
    thenRefetch: [keys.home],
  });

/** Five minutes before the match, or now if that has passed. */
export function reminderRequest(fixture: FixtureCardDto, now: number) {
  const { id, homeTeam, awayTeam, startUtc } = fixture;
  return {
    fixtureId: id,
    title: isSingleEvent(fixture) ? homeTeam : `${homeTeam} – ${awayTeam}`,
    leadTimeSec: LEAD_MS / 1000,
    notifyModes: ['in_app'],
    autoSwitch: false,
    fireAt: new Date(Math.max(now + SOONEST_MS, Date.parse(startUtc) - LEAD_MS)).toISOString(),
  } satisfies ReminderCreateReq;
}

/** Until the service has named it. */
const newId = ({ id }: FixtureCardDto) => `new:${id}`;
