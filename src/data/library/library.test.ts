/*
 * Tests the plain functions behind history, reminders and favorites, with nothing rendered and no
 * service asked. The current time is handed in, and t answers with the text key and its count, so
 * the expectations don't depend on translations. Rows are cast from objects that hold only some of
 * their fields.
 */
import type { TFunction } from 'i18next';
import { expect, test } from 'vitest';
import type { FollowRowDto, HistoryItemDto, ReminderDto } from '@/api/contracts/userData';
import { EMPTY_INDEXES } from '@/data/catalog/catalogIndexes';
import { favoritesOf } from './favorites';
import { historyDays } from './historyDays';
import { firedReminders, inTimeText, reminderStart, scheduledReminders } from './reminderTexts';

const t = ((key: string, { count }: { count?: number } = {}) =>
  count === undefined ? key : `${key} ${count}`) as TFunction;

/**
 * Noon on 10 May, as months count from 0. Built from local parts, so 3 hours ago is today and 20
 * hours ago is yesterday in the zone of the test.
 */
const NOW = new Date(2026, 4, 10, 12).getTime();
const HOUR_MS = 3_600_000;

/**
 * Giving `series`, even with only a title, makes the item an episode instead of a film.
 */
const watched = (id: string, hoursAgo: number, series?: Partial<HistoryItemDto>) =>
  ({
    id,
    kind: series ? 'episode' : 'movie',
    title: id,
    tmdbId: null,
    watchedAt: new Date(NOW - hoursAgo * HOUR_MS).toISOString(),
    ...series,
  }) as HistoryItemDto;

test('the history by days, with the episodes of a series in one place', () => {
  const days = historyDays(
    [
      watched('episode 2', 1, { tmdbId: 76 }),
      watched('film', 2),
      watched('episode 1', 3, { tmdbId: 76 }),
      watched('own 2', 20, { title: 'Own series' }),
      watched('own 1', 21, { title: 'Own series' }),
      watched('another', 22, { tmdbId: 76 }),
      watched('long ago', 24 * 40),
    ],
    NOW,
    'en',
    t,
  );
  // Episode 1 joins episode 2 although a film was watched between them. Forty days before 10 May
  // is 31 March, which gets a written date.
  expect(
    days.map(({ label, entries }) => [label, ...entries.map(({ items }) => items.map(({ id }) => id))]),
  ).toEqual([
    ['watchlist.historyToday', ['episode 2', 'episode 1'], ['film']],
    ['watchlist.historyYesterday', ['own 2', 'own 1'], ['another']],
    ['March 31, 2026', ['long ago']],
  ]);
  // Series 76 was watched on both days, so this fails if its entries share an id, or if an entry
  // has the id of a day.
  const ids = days.flatMap(({ id, entries }) => [id, ...entries.map((entry) => entry.id)]);
  expect(new Set(ids).size).toBe(ids.length);
});

// The edges show rounding before the unit is chosen: 59 min 30 s rounds to 60 minutes and so reads
// as 1 hour, and 23 h 30 min as 1 day. Ten seconds still count as 1 minute, while 0 gives no text.
test.each([
  ['10 s', 10, 'inMinutes 1'],
  ['59 min 29 s', 59 * 60 + 29, 'inMinutes 59'],
  ['59 min 30 s', 59 * 60 + 30, 'inHours 1'],
  ['89 min', 89 * 60, 'inHours 1'],
  ['90 min', 90 * 60, 'inHours 2'],
  ['23 h 29 min', 23 * 3600 + 29 * 60, 'inHours 23'],
  ['23 h 30 min', 23 * 3600 + 30 * 60, 'inDays 1'],
  ['36 h', 36 * 3600, 'inDays 2'],
  ['nothing left', 0, null],
])('%s before a reminder', (_name, seconds, text) => {
  const fireAt = new Date(NOW + seconds * 1000).toISOString();
  expect(inTimeText(fireAt, NOW, t)).toBe(text && `tv.reminders.${text}`);
});

test('reminders to come, the next one first', () => {
  const reminder = (id: string, fireAt: string, status = 'scheduled') =>
    ({ id, fireAt, status }) as ReminderDto;
  // Given out of order, so the result must be sorted; the fired one is left out.
  const all = [
    reminder('evening', '2026-05-10T18:00:00Z'),
    reminder('over', '2026-05-10T08:00:00Z', 'fired'),
    reminder('morning', '2026-05-10T11:00:00+02:00'),
  ];
  expect(scheduledReminders(all).map(({ id }) => id)).toEqual(['morning', 'evening']);
});

test('of the reminders that are over, the latest 30', () => {
  // Number 0 is the latest and number 30 the oldest. They are handed over oldest first, so the
  // function has to sort before it cuts, and number 30 is the one that drops out.
  const all = Array.from({ length: 31 }, (_, i) => {
    const fireAt = new Date(NOW - i * HOUR_MS).toISOString();
    return { id: `${i}`, fireAt, status: 'fired' } as ReminderDto;
  });
  expect(firedReminders(all.toReversed()).map(({ id }) => id)).toEqual(all.slice(0, 30).map(({ id }) => id));
});

// The start is the firing time plus the lead: 19:55 and 300 s make 20:00. A negative lead moves
// nothing, and an unreadable time comes back as it was.
test.each([
  ['some minutes later', '2026-05-10T19:55:00.000Z', 300, '2026-05-10T20:00:00.000Z'],
  ['at once', '2026-05-10T20:00:00.000Z', -60, '2026-05-10T20:00:00.000Z'],
  ['at a time that nobody can read', 'soon', 300, 'soon'],
])('what a reminder is about begins %s', (_name, fireAt, leadTimeSec, start) => {
  expect(reminderStart({ fireAt, leadTimeSec } as ReminderDto)).toBe(start);
});

const follow = (entityType: string, entityRef: string, more: object = {}) =>
  ({ id: entityRef, entityType, entityRef, label: null, ...more }) as FollowRowDto;

// The cases go down the sources of a title: the name on the card before the older label, the label
// when there is no card, and the end of the reference when there is neither.
test.each([
  {
    name: 'by its card',
    saved: follow('movie', 'tmdb:7', {
      label: 'Old',
      card: { type: 'movie', data: { name: 'New', posterUrl: 'p' } },
    }),
    shown: { title: 'New', imageUrl: 'p', item: { type: 'movie' } },
  },
  {
    name: 'a series that no list has any more keeps its page, which isn’t the film’s of that number',
    saved: follow('series', 'tmdb:7', { label: 'Saved' }),
    shown: { title: 'Saved', imageUrl: null, item: { type: 'tmdbSeries', data: { tmdbId: 7 } } },
  },
  {
    name: 'a channel that has gone',
    saved: follow('channel', 'list:91'),
    shown: { title: '91', imageUrl: null, item: null },
  },
  { name: 'teams are no favorites', saved: follow('team', '5'), shown: null },
])('favorites: $name', ({ saved, shown }) => {
  const library = { playlistId: null, indexes: EMPTY_INDEXES };
  // Only the fields named in `shown` are compared, but the length must match too: null expects an
  // empty list.
  expect(favoritesOf([saved], false, library)).toMatchObject(shown ? [shown] : []);
});
