import { queryOptions, useQuery } from '@tanstack/react-query';
import { useCallback } from 'react';
import { create } from 'zustand';
import { api } from '@/api/api';
import type { FixtureCardDto } from '@/api/contracts/sports';
import type { ReminderCreateReq, ReminderDto } from '@/api/contracts/userData';
import { useCoarseNow } from '@/app/clocks';
import { editAtOnce } from '@/app/editAtOnce';
import { queryClient } from '@/app/queryClient';
import { keys } from '@/app/queryKeys';
import { matchTitle } from './sports';

const LEAD_MS = 300_000;
const SOONEST_MS = 10_000;
const WINDOW_MS = 14 * 86_400_000;

export const remindersOptions = queryOptions({
  queryKey: keys.reminders,
  queryFn: api.userSync.reminders.list,
  staleTime: 60_000,
  meta: { isStored: true, isOfToday: true },
});

/** `failed`: the last change to it was taken back. */
export type Bell = 'off' | 'set' | 'failed';

/** Tells of each match whether it has a bell, and which. */
export function useBells(): (fixture: FixtureCardDto) => Bell | null {
  const { data = NONE } = useQuery(remindersOptions);
  const failedId = useFailed(({ fixtureId }) => fixtureId);
  const now = useCoarseNow();
  return useCallback((fixture) => bellOf(fixture, data, failedId, now), [data, failedId, now]);
}

/** One that is set stays until it is taken back, whatever becomes of the match. */
export function bellOf(
  fixture: FixtureCardDto,
  reminders: readonly ReminderDto[],
  failedId: string | null,
  now: number,
): Bell | null {
  const isSet = reminderOf(fixture, reminders) !== null;
  if (!isSet && !canRemind(fixture, now)) return null;
  return failedId === fixture.id ? 'failed' : isSet ? 'set' : 'off';
}

const NONE: readonly ReminderDto[] = [];

/** The match whose bell failed last. */
const useFailed = create<{ fixtureId: string | null }>(() => ({ fixtureId: null }));

export function toggleReminder(fixture: FixtureCardDto) {
  const reminder = reminderOf(fixture, queryClient.getQueryData(remindersOptions.queryKey) ?? NONE);
  if (reminder?.id === newId(fixture)) return; // still on its way, it can't be named yet
  useFailed.setState({ fixtureId: null });
  const change = reminder ? removeReminder(reminder) : addReminder(fixture);
  void change.catch(() => useFailed.setState({ fixtureId: fixture.id }));
}

const reminderOf = (fixture: FixtureCardDto, reminders: readonly ReminderDto[]) =>
  reminders.findLast(({ fixtureId, status }) => fixtureId === fixture.id && status === 'scheduled') ?? null;

/** Up to two weeks before a match begins. */
export function canRemind({ state, startUtc }: FixtureCardDto, now: number): boolean {
  const msAhead = Date.parse(startUtc) - now;
  return state === 'NS' && msAhead > 0 && msAhead <= WINDOW_MS;
}

function addReminder(fixture: FixtureCardDto): Promise<void> {
  const reminder = reminderRequest(fixture, Date.now());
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

const removeReminder = ({ id }: ReminderDto): Promise<void> =>
  editAtOnce<ReminderDto[]>(keys.reminders, {
    empty: [],
    change: (reminders) => reminders.filter((reminder) => reminder.id !== id),
    send: () => api.userSync.reminders.remove(id),
    thenRefetch: [keys.home],
  });

/** Five minutes before the match, or now if that has passed. */
export function reminderRequest(fixture: FixtureCardDto, now: number) {
  const { id, startUtc } = fixture;
  return {
    fixtureId: id,
    title: matchTitle(fixture),
    leadTimeSec: LEAD_MS / 1000,
    notifyModes: ['in_app'],
    autoSwitch: false,
    fireAt: new Date(Math.max(now + SOONEST_MS, Date.parse(startUtc) - LEAD_MS)).toISOString(),
  } satisfies ReminderCreateReq;
}

/** Until the service has named it. */
const newId = ({ id }: FixtureCardDto) => `new:${id}`;
