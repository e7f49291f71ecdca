/*
 * Checks that fire time and lead time add up to the start, even when five minutes no longer fit.
 */
import { expect, test } from 'vitest';
import { clockText } from './clockText';
import { reminderTimes } from './reminders';

/**
 * The odd milliseconds test the rounding: from 20:00:10.777 to 20:02:00 are 109.223 s, and rounded
 * down the sum would fall at 20:01:59.777.
 */
const NOW = Date.parse('2026-12-24T20:00:00.777Z');

test.each([
  { when: 'an hour', start: '2026-12-24T21:00:00Z', fireAt: '2026-12-24T20:55:00.000Z' },
  { when: 'two minutes', start: '2026-12-24T20:02:00Z', fireAt: '2026-12-24T20:00:10.777Z' },
])('a reminder for something in $when tells when that begins', ({ start, fireAt }) => {
  const times = reminderTimes(Date.parse(start), NOW);
  expect(times.fireAt).toBe(fireAt);
  expect(clockText(Date.parse(fireAt) + times.leadTimeSec * 1000)).toBe(clockText(start));
});
