/*
 * Makes up people from their number and finds what they took part in. Titles know their cast and
 * directors; creditsOf turns that around once into a map from person to credits, and departments,
 * years of birth and death, profiles and search results are read from it. The first call pays for
 * a walk through the known titles, and later ones in the same process reuse the map.
 */
import type { PersonSummaryDto } from '../../src/api/contracts/search';
import type { Service } from '../service';
import type { PersonFacts } from '../titles/facts';
import { between, chance, pick } from './random';
import {
  artUrl,
  knownTitles,
  namedTitle,
  PERSON_COUNT,
  personIdOf,
  personName,
  type Title,
} from './titleFacts';
import { PLACES } from './words';

/** Whom somebody plays. */
export const roleOf = (person: number, place: number) => personName((person * 31 + place * 7) % PERSON_COUNT);

type Credit = { known: Title; role: string; isCast: boolean };
let credits: Map<number, Credit[]> | undefined;

function creditsOf(person: number): readonly Credit[] {
  if (!credits) {
    // The map has to exist before the loops, because add writes straight into it.
    credits = new Map();
    for (const known of knownTitles()) {
      known.cast.forEach((actor, i) => {
        add(actor, { known, role: roleOf(actor, i), isCast: true });
      });
      for (const director of known.directors) add(director, { known, role: 'Director', isCast: false });
    }
  }
  return credits.get(person) ?? [];
}

function add(person: number, credit: Credit) {
  const others = credits!.get(person);
  if (others) others.push(credit);
  else credits!.set(person, [credit]);
}

/**
 * Somebody without credits counts as acting; directing needs at least one credit and none in a
 * cast.
 */
const departmentOf = (person: number) => {
  const own = creditsOf(person);
  return own.length > 0 && !own.some(({ isCast }) => isCast) ? 'Directing' : 'Acting';
};

export function personFacts({ publicUrl }: Service, person: number): PersonFacts {
  const own = creditsOf(person);
  const years = own.map(({ known }) => known.year);
  // The first credit sets the age, with 2010 as the latest start: a film of 1998 and a draw of 25
  // give 1973. Without credits, 2010 alone is used.
  const born = Math.min(...years, 2010) - between(19, 34, 'age', person);
  // Birth before 1950 implies a credit, since without one it falls decades later. Math.max over
  // the years below therefore has something to read.
  const hasDied = born < 1950 && chance('died', person) < 0.4;
  // Day 28 exists in each month, and UTC both in and out keeps the date from shifting with the
  // server's zone.
  const dateIn = (year: number, what: string) =>
    new Date(Date.UTC(year, between(0, 11, what, 'month', person), between(1, 28, what, 'day', person)))
      .toISOString()
      .slice(0, 10);
  const [name, place] = [personName(person), pick(PLACES, 'home', person)];
  const listed = (isCast: boolean) =>
    own
      .filter((credit) => credit.isCast === isCast)
      .map(({ known, role }) => ({ ...namedTitle(publicUrl, known), role }));
  return {
    tmdbId: personIdOf(person),
    name,
    department: departmentOf(person),
    profileUrl: artUrl(publicUrl, 'person', person),
    biography: biographyOf(name, place, person),
    birthday: dateIn(born, 'born'),
    deathday: hasDied ? dateIn(Math.min(2025, Math.max(...years) + 1), 'died') : null,
    placeOfBirth: place,
    cast: listed(true),
    crew: listed(false),
  };
}

const BEGINNINGS = [
  'came to the screen by way of a small travelling theatre',
  'studied architecture before a friend asked for help with a short film',
  'was discovered while selling tickets at the town’s only cinema',
  'spent ten years on stage before the first role in front of a camera',
  'began as a radio voice, reading the shipping news',
];
const PRAISE = [
  'Critics praise an eye for the unsaid; colleagues, the patience.',
  'Few can say more with a closed door and half a sentence.',
  'Between films there is a garden, two dogs and a boat that never leaves the harbour.',
  'The quiet parts made the name, the comedies paid for the house.',
];

const biographyOf = (name: string, place: string, person: number) =>
  `${name} grew up in ${place} and ${pick(BEGINNINGS, 'beginning', person)}. ${pick(PRAISE, 'praise', person)}`;

/**
 * Tests names in order of person number and cuts to the limit before credits are looked up.
 */
export const findPeople = (
  service: Service,
  matches: (name: string) => boolean,
  limit: number,
): PersonSummaryDto[] =>
  Array.from({ length: PERSON_COUNT }, (_, person) => person)
    .filter((person) => matches(personName(person)))
    .slice(0, limit)
    .map((person) => ({
      tmdbId: personIdOf(person),
      name: personName(person),
      department: departmentOf(person),
      profileUrl: artUrl(service.publicUrl, 'person', person),
      knownFor: creditsOf(person)
        .slice(0, 3)
        .map(({ known }) => known.title),
    }));
