/*
 * Checks how a person's credits are split into rails, how dates of life are written, and which
 * trailers are offered.
 */
import { expect, test } from 'vitest';
import type { PersonCreditDto, PersonDetailDto } from '@/api/contracts/search';
import { creditRails, lifeDateText } from './people';
import { trailersOf } from './trailers';

const credit = (tmdbId: number, inPlaylist = false) =>
  ({ tmdbId, kind: 'movie', inPlaylist }) as PersonCreditDto;
const railsOf = (cast: PersonCreditDto[], crew: PersonCreditDto[]) =>
  creditRails({ cast, crew } as PersonDetailDto).map(
    ({ titleKey, credits }) => `${titleKey} ${credits.length}`,
  );

test('each rail has all that they did, and the library’s titles stand in it once', () => {
  // Title 0 is in the library and in both cast and crew: it counts once in the first rail, yet
  // stays in each of the other two.
  const cast = Array.from({ length: 40 }, (_, i) => credit(i, i === 0));
  expect(railsOf(cast, [credit(0, true)])).toEqual([
    'person.secInList 1',
    'person.secActing 40',
    'person.secCrew 1',
  ]);
  // With crew alone the rail is called a filmography, and the empty rails are gone.
  expect(railsOf([], [credit(1)])).toEqual(['person.secFilmography 1']);
  expect(railsOf([], [])).toEqual([]);
});

// "1970-13-01" has the right form but is no date, so it comes back as it was given.
test.each([
  ['1970-03-01', 'March 1, 1970'],
  ['1970', '1970'],
  ['1970-13-01', '1970-13-01'],
  ['', null],
])('a date given as %j', (date, text) => expect(lifeDateText(date, 'en')).toBe(text));

test('trailers are those that can be opened, else the one key', () => {
  const video = (key: string, site: string) => ({ key, site, name: null, type: 'Clip' });
  // Only the first can be opened: the second is on another site, and the third has an empty key.
  const trailers = [video('a', 'YouTube'), video('b', 'elsewhere'), video('', 'youtube')];
  expect(trailersOf({ trailers, trailerKey: 'z' })).toEqual([{ key: 'a', name: null }]);
  expect(trailersOf({ trailers: [], trailerKey: 'z' })).toEqual([{ key: 'z', name: null }]);
  expect(trailersOf(undefined)).toEqual([]);
});
