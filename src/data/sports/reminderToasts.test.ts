/*
 * Checks which reminders become a toast, whether they come in a list or over the socket, and what
 * that toast may name. The module under test keeps its memory in module variables, so each test
 * imports a fresh copy. The first list such a copy gets only fills that memory, which is why every
 * test hands one over before it expects a toast from a list.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { ReminderDto } from '@/api/contracts/userData';

const { access } = vi.hoisted(() => ({ access: { now: 'open' } }));
vi.mock('@/data/adult', () => ({ adultAccess: () => access.now }));

const MINUTE_MS = 60_000;

/**
 * A negative `firedMinAgo` lies ahead: -1 fires in a minute.
 */
const reminder = (id: string, status: ReminderDto['status'], firedMinAgo: number): ReminderDto => ({
  id,
  status,
  title: id,
  leadTimeSec: 60,
  notifyModes: ['in_app'],
  autoSwitch: false,
  fireAt: new Date(Date.now() - firedMinAgo * MINUTE_MS).toISOString(),
});

const channelName = (ref: string) => ({ 'p:7': 'Seven' })[ref] ?? null;

let toasts: typeof import('./reminderToasts');
const shown = () => toasts.useReminderToastStore.getState().toast?.reminderId ?? null;

beforeEach(async () => {
  vi.resetModules(); // what was delivered is remembered for the life of the process
  toasts = await import('./reminderToasts');
});

test('old news stays quiet, and of several new ones the latest is shown, once', () => {
  toasts.toastFromList(
    [reminder('before', 'fired', 5), reminder('a', 'scheduled', -1), reminder('b', 'scheduled', -1)],
    channelName,
  );
  expect(shown()).toBeNull();
  // Three are new here. "c" fired 61 minutes ago, past the hour that counts as news, and "b" is
  // later than "a".
  const fired = [
    reminder('before', 'fired', 5),
    reminder('a', 'fired', 2),
    reminder('b', 'fired', 1),
    reminder('c', 'fired', 61),
  ];
  toasts.toastFromList(fired, channelName);
  expect(shown()).toBe('b');
  toasts.dismissReminderToast();
  // "a" and "c" were marked as delivered along with "b", so neither moves up once "b" is
  // dismissed.
  toasts.toastFromList(fired, channelName);
  expect(shown()).toBeNull();
});

test('one that came over the socket is not shown again from the list', () => {
  // Without this call the list below would be the first one, and would stay quiet whatever the
  // socket had brought.
  toasts.toastFromList([], channelName);
  toasts.toastFromFrame(
    {
      t: 'reminder',
      reminderId: 'a',
      titleKey: 'sync:reminder.fixture',
      titleParams: { home: 'X', away: 'Y' },
      chosenChannelRef: 'p:7',
      autoSwitch: false,
    },
    channelName,
  );
  // The frame's `titleParams` hold no channel, so the name is looked up by "p:7".
  expect(toasts.useReminderToastStore.getState().toast).toMatchObject({
    titleKey: 'reminders.toastFixture',
    channelName: 'Seven',
  });
  toasts.dismissReminderToast();
  toasts.toastFromList([reminder('a', 'fired', 0)], channelName);
  expect(shown()).toBeNull();
});

test('one for an adult programme names neither title nor channel while that is locked', () => {
  access.now = 'locked';
  const late = { ...reminder('Secret', 'fired', 0), chosenChannelRef: 'p:7', adult: true };
  toasts.toastFromList([], channelName);
  toasts.toastFromList([late], channelName);
  const { toast } = toasts.useReminderToastStore.getState();
  expect(toast).toMatchObject({ titleKey: 'reminders.toastFallback', titleParams: {}, channelName: null });
});
