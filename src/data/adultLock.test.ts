/*
 * Checks the PIN sheet's state from the question to the answer, with the service's reply played by
 * a mock. Each test begins with the sheet open and an action waiting, and `shown` sums up what the
 * sheet would display.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { ApiRequestError } from '@/api/http';
import { relockAdultGate, useAdultGateStore } from '@/app/adultGate';
import { queryClient } from '@/app/queryClient';
import { keys } from '@/app/queryKeys';

/**
 * Vitest lifts `vi.mock` above the imports, so the function it hands out has to be made up there
 * as well.
 */
const verifyPin = vi.hoisted(() => vi.fn());
vi.mock('@/api/api', () => ({ api: { userSync: { verifyPin } } }));
const { cancelPin, checkPin, pastTheLock, typePin, useAdultLock } = await import('./adultLock');

const shown = () => {
  const { digits, errorKey, awaitsPin } = useAdultLock.getState();
  return awaitsPin ? { digits, errorKey } : 'closed';
};
const isUnlocked = () => useAdultGateStore.getState().unlocked;

const opened = vi.fn();
// `pastTheLock` reads the mode and the gate at once, so both are set before it is called.
beforeEach(() => {
  opened.mockClear();
  verifyPin.mockReset();
  relockAdultGate();
  queryClient.setQueryData(keys.preferences, { adultMode: 'pin' });
  pastTheLock(true, opened);
});

test('the right PIN opens what was chosen, and from then on nothing asks', async () => {
  verifyPin.mockResolvedValue({});
  // The letter is dropped, which leaves three digits: one too few to be sent.
  typePin('12a3');
  expect(shown()).toEqual({ digits: '123', errorKey: null });
  await checkPin();
  expect(verifyPin).not.toHaveBeenCalled();
  typePin('4711');
  await checkPin();
  expect([shown(), opened.mock.calls.length]).toEqual(['closed', 1]);
  // The gate is open by now, so the action runs at once.
  pastTheLock(true, opened);
  expect([shown(), opened.mock.calls.length]).toEqual(['closed', 2]);
});

test.each([
  { code: 'pin_incorrect', says: 'adult.pinIncorrect' },
  { code: 'pin_not_set', says: 'errors.pin_not_set' },
])('$code empties the field and says why', async ({ code, says }) => {
  verifyPin.mockRejectedValue(new ApiRequestError(403, code, `errors.${code}`));
  typePin('1234');
  await checkPin();
  expect([shown(), isUnlocked()]).toEqual([{ digits: '', errorKey: says }, false]);
});

test('a right PIN that is confirmed after Cancel unlocks nothing, also when the sheet is open again', async () => {
  let confirm = () => {};
  // The answer is held back until `confirm` is called.
  verifyPin.mockReturnValue(new Promise<void>((resolve) => (confirm = resolve)));
  typePin('4711');
  const checked = checkPin();
  cancelPin();
  // Reopening sets a new state object, and the late answer only counts for the one it was asked
  // from.
  pastTheLock(true, opened);
  confirm();
  await checked;
  expect([shown(), isUnlocked(), opened.mock.calls.length]).toEqual([
    { digits: '', errorKey: null },
    false,
    0,
  ]);
});
