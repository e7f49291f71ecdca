/*
 * Checks how far adult content can be reached in each mode, before and after the PIN. Only 'pin'
 * changes with it.
 */
import { afterEach, expect, test } from 'vitest';
import { relockAdultGate, unlockAdultGate } from '@/app/adultGate';
import { queryClient } from '@/app/queryClient';
import { keys } from '@/app/queryKeys';
import { adultAccess } from './adult';

// The gate and the query cache outlive a test, so the next row would otherwise begin unlocked or
// with an old mode.
afterEach(() => {
  relockAdultGate();
  queryClient.clear();
});

test.each([
  { adultMode: undefined, access: 'locked', afterPin: 'locked' }, // the service hasn't told yet
  { adultMode: 'pin', access: 'locked', afterPin: 'open' },
  { adultMode: 'hidden', access: 'hidden', afterPin: 'hidden' },
  { adultMode: 'open', access: 'open', afterPin: 'open' },
])('with the mode $adultMode, adult content is $access', ({ adultMode, access, afterPin }) => {
  // Without a mode the cache stays empty, which counts as locked.
  if (adultMode) queryClient.setQueryData(keys.preferences, { adultMode });
  expect(adultAccess()).toBe(access);
  unlockAdultGate();
  expect(adultAccess()).toBe(afterPin);
});
