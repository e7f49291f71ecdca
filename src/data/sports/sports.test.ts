/*
 * Checks the helpers that put sports data into words: names of sports, match states, times, flags
 * and countries, and also when a reminder may be set and when it fires. Helpers that depend on the
 * present get one fixed `now` as an argument, so their results don't change with the day of the
 * run. Expected texts are the English ones, except where countries are sorted for a German reader.
 */
import { expect, test } from 'vitest';
import type { FixtureCardDto } from '@/api/contracts/sports';
import { countdownText, durationText, kickoffText, otherDayText } from '@/data/clockText';
import { i18n } from '@/i18n/i18n';
import { canRemind, reminderRequest } from './bells';
import { flagOf, flagOfCountry, namedCountries } from './countries';
import { exampleFixture } from './exampleFixture';
import { canonicalSport, fixtureStatus, sportLabel } from './sports';

const HOUR_MS = 3_600_000;
/**
 * Months count from 0, so this is noon on Tuesday, 22 December 2026, in local time.
 */
const now = new Date(2026, 11, 22, 12).getTime();
const fixture = (changes: Partial<FixtureCardDto>) =>
  exampleFixture({ startUtc: new Date(now + HOUR_MS).toISOString(), ...changes });

test.each([
  [' ICE-HOCKEY ', 'icehockey', 'Ice Hockey'],
  ['Formula 1', 'f1', 'Motorsport'],
  ['Water Polo', 'waterpolo', 'Water Polo'],
  ['snooker', 'snooker', 'Snooker'],
])('the sport %o is %s and called %s', (name, code, label) => {
  expect([canonicalSport(name), sportLabel(i18n.t, name)]).toEqual([code, label]);
});

// A status text goes before everything else, then the minute of a running match, then the label of
// its state, which "NS" lacks.
test.each([
  [{ state: 'LIVE', minute: 90, minuteExtra: 3 }, "90+3'"],
  [{ state: 'LIVE', minute: null }, 'LIVE'],
  [{ state: 'POSTP', statusText: 'Waterlogged' }, 'Waterlogged'],
  [{ state: 'NS' }, ''],
] as const)('a match in the state %o reads "%s"', (state, text) =>
  expect(fixtureStatus(fixture(state), i18n.t)).toBe(text),
);

test.each([
  { name: 'later today', hours: 2, text: '14:00' },
  { name: 'tomorrow', hours: 24, text: 'Wed · 12:00' },
  { name: 'this year', hours: 5 * 24, text: 'Sun, Dec 27 · 12:00' },
  { name: 'next year', hours: 30 * 24, text: 'Jan 21, 2027 · 12:00' },
])('a match begins $name: $text', ({ hours, text }) =>
  expect(kickoffText(new Date(now + hours * HOUR_MS).toISOString(), now, 'en')).toBe(text),
);

test('lengths, countdowns and days', () => {
  // Seconds go in and fractions are cut off: 36,125 is 10 hours, 2 minutes and 5 seconds.
  expect([59.9, 3600, 36_125, Number.NaN].map(durationText)).toEqual(['0:59', '1:00:00', '10:02:05', '0:00']);
  // These are milliseconds. What has passed stays at zero, and hours run on beyond a day.
  expect([-5, 59_999, HOUR_MS, 100 * HOUR_MS].map(countdownText)).toEqual([
    '00:00',
    '00:59',
    '01:00:00',
    '100:00:00',
  ]);
  expect(otherDayText(new Date(now + 24 * HOUR_MS).toISOString(), now, 'en', i18n.t)).toBe('Tomorrow');
  expect(otherDayText('soon', now, 'en', i18n.t)).toBeNull();
});

test('flags of codes and of English names', () => {
  expect([
    flagOf('de'),
    flagOfCountry(' Wales '),
    flagOfCountry('Türkiye'),
    flagOfCountry('Germany'),
    flagOf('deu'),
    flagOfCountry(null),
  ]).toEqual(['🇩🇪', '🇬🇧', '🇹🇷', '🇩🇪', '🌍', '🌍']);
});

test('countries are called and sorted as the reader does', () => {
  const countries = ['Germany', 'Austria', 'Europe', 'Atlantis'].map((country) => ({ country }));
  // Sorting goes by the translated names: Austria would precede Germany in English, but Österreich
  // follows Deutschland. A name that is no country stays as it is.
  expect(namedCountries(countries, 'de', i18n.t).map(({ name }) => name)).toEqual([
    'Europe',
    'Atlantis',
    'Deutschland',
    'Österreich',
  ]);
});

test('a reminder comes five minutes before, or at once when that has passed', () => {
  const firesAt = (minutes: number) =>
    Date.parse(
      reminderRequest(fixture({ startUtc: new Date(now + minutes * 60_000).toISOString() }), now).fireAt,
    );
  // 120 minutes less five leaves 115. With three minutes to go that moment has passed, so the
  // floor of ten seconds from now applies.
  expect([firesAt(120) - now, firesAt(3) - now]).toEqual([115 * 60_000, 10_000]);
  const inDays = (days: number) => fixture({ startUtc: new Date(now + days * 24 * HOUR_MS).toISOString() });
  // Exactly 14 days still counts. The live match starts an hour ahead by default, so its state
  // alone rules it out.
  expect([
    canRemind(inDays(14), now),
    canRemind(inDays(15), now),
    canRemind(fixture({ state: 'LIVE' }), now),
  ]).toEqual([true, false, false]);
});
