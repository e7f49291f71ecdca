/*
 * Checks the rounding at the borders between units.
 */
import { expect, test } from 'vitest';
import { i18n } from '@/i18n/i18n';
import { agoText } from './agoText';

const NOW = Date.parse('2026-03-09T12:00:00Z');

// 29 seconds round to 0 minutes and 30 to 1; 1439 minutes are 23.98 hours, hence '24h'. A time
// ahead counts as now.
test.each([
  [-5, 'just now'],
  [29 / 60, 'just now'],
  [0.5, '1 min ago'],
  [59, '59 min ago'],
  [90, '2h ago'],
  [1439, '24h ago'],
  [1440, '1d ago'],
])('%d minutes ago: %s', (minutes, text) => {
  expect(agoText(i18n.t, new Date(NOW - 60_000 * minutes).toISOString(), NOW)).toBe(text);
});

test('what never was has no text', () => {
  expect(agoText(i18n.t, null, NOW)).toBe('');
});
