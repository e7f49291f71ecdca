/*
 * Turns the shared reminders query into a set for quick lookups, counting only scheduled reminders
 * that name a programme.
 */
import { useQuery } from '@tanstack/react-query';
import type { ReminderDto } from '@/api/contracts/userData';
import { remindersOptions } from '@/data/reminders';

/** The programmes that have a reminder, by their `epgRefOf`. */
export const useReminded = (): ReadonlySet<string> =>
  useQuery({ ...remindersOptions, select: programmesOf }).data ?? NONE;

/**
 * Kept outside the hook, so its identity is stable between renders.
 */
const programmesOf = (reminders: readonly ReminderDto[]): ReadonlySet<string> =>
  new Set(reminders.flatMap(({ status, epgRef }) => (status === 'scheduled' && epgRef ? [epgRef] : [])));

const NONE: ReadonlySet<string> = new Set();
