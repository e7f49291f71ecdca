import { useQuery } from '@tanstack/react-query';
import { useCallback } from 'react';
import { create } from 'zustand';
import type { FixtureCardDto } from '@/api/contracts/sports';
import type { ReminderCreateReq, ReminderDto } from '@/api/contracts/userData';
import { useCoarseNow } from '@/app/clocks';
import { reminderOf, remindersOptions, reminderTimes, toggleReminder } from '@/data/reminders';
import { matchTitle } from './sports';

const WINDOW_MS = 14 * 86_400_000;

/** `failed`: the last change to it was taken back. */
export type Bell = 'off' | 'set' | 'failed';

/** What pressing it does, by text keys. */
export const BELL_TEXTS: Record<Bell, string> = {
  off: 'matchday.setReminder',
  set: 'matchday.cancelReminder',
  failed: 'matchday.reminderFailed',
};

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
  const isSet = reminderOf({ fixtureId: fixture.id }, reminders) !== null;
  if (!isSet && !canRemind(fixture, now)) return null;
  return failedId === fixture.id ? 'failed' : isSet ? 'set' : 'off';
}

const NONE: readonly ReminderDto[] = [];

/** The match whose bell failed last. */
const useFailed = create<{ fixtureId: string | null }>(() => ({ fixtureId: null }));

export function toggleBell(fixture: FixtureCardDto) {
  useFailed.setState({ fixtureId: null });
  toggleReminder(reminderRequest(fixture, Date.now())).catch(() =>
    useFailed.setState({ fixtureId: fixture.id }),
  );
}

/** Up to two weeks before a match begins. */
export function canRemind({ state, startUtc }: FixtureCardDto, now: number): boolean {
  const msAhead = Date.parse(startUtc) - now;
  return state === 'NS' && msAhead > 0 && msAhead <= WINDOW_MS;
}

export const reminderRequest = (fixture: FixtureCardDto, now: number): ReminderCreateReq => ({
  ...reminderTimes(Date.parse(fixture.startUtc), now),
  fixtureId: fixture.id,
  title: matchTitle(fixture),
  notifyModes: ['in_app'],
  autoSwitch: false,
});
