import { z } from 'zod';
import { searchForm } from '../library/catalog';
import type { Find, Question } from '../library/finds';
import type { Service } from '../service';
import { askTmdb, entryOf, genreNamesOf, PATHS, type TmdbEntry } from '../titles/tmdb';
import { pickEntry } from './pick';

const YEARS = { movie: 'primary_release_year', series: 'first_air_date_year' };
/** Their titles come back in letters of their own. Serbian is written in both. */
const IN_OTHER_LETTERS = ['ar', 'bg', 'el', 'fa', 'he', 'hi', 'ja', 'ko', 'ru', 'zh'];
const LATIN = /^[\P{L}\p{Script=Latin}]*$/u;

/** What TMDB knows of a provider's title, told in `locale`; null when it can't be told for sure which one it is. */
export async function findTitle(service: Service, question: Question, locale: string): Promise<Find | null> {
  const { kind, tmdbId, name, year, language, country } = question;
  const byId = async (id: number) => {
    const answer = await askTmdb(service, `${PATHS[kind]}/${id}`, locale, { isUrgent: false });
    return entryOf(kind, answer, {});
  };
  // Only there has the film the name that it has in the list. In place of one in other letters, that is the English one.
  const spoken = language ?? locale;
  const searched = IN_OTHER_LETTERS.includes(spoken) && LATIN.test(name) ? 'en' : spoken;
  const search = async (query: Record<string, string | number>) => {
    const answer = await askTmdb(service, `/search${PATHS[kind]}`, searched, {
      ...query,
      include_adult: false,
      isUrgent: false,
    });
    const genreNames = await genreNamesOf(service, searched);
    return Results.parse(answer).results.flatMap((raw) => entryOf(kind, raw, genreNames) ?? []);
  };

  const known = tmdbId && (await byId(tmdbId));
  if (known) return findOf(known);
  const find = async (name: string) => {
    const inYear =
      year && pickEntry(await search({ query: name, [YEARS[kind]]: year }), { name, year, country });
    if (inYear) return inYear;
    const entries = await search({ query: name });
    return (
      pickEntry(entries, { name, year, country }) ??
      // What looked like a year can belong to the name.
      (year ? pickEntry(entries, { name: `${name} ${year}`, year: null, country }) : null)
    );
  };
  let entry = await find(name);
  const other = entry ? null : otherReading(question);
  if (other) {
    const found = await find(other.name);
    if (found && other.isMeant(found)) entry = found;
  }
  if (!entry) return null;
  return findOf((searched !== locale && (await byId(entry.tmdbId))) || entry);
}

/** What a name can say that nobody knows as it stands, and whether that is what was found. */
function otherReading({ kind, name, country }: Question) {
  const [, rest, article] = /^(.+), ?(\p{L}{1,4}['’]?)$/u.exec(name) ?? [];
  if (rest && article) {
    const start = searchForm(article);
    return {
      name: `${article} ${rest}`, // "Low Tide, The"
      isMeant: ({ title, originalTitle }: TmdbEntry) =>
        [title, originalTitle].some((each) => each && searchForm(each).startsWith(start)),
    };
  }
  const withoutCountry = name.replace(/ (?:us|uk)$/, ''); // "Harbour Lights UK"
  if (kind !== 'series' || !country || withoutCountry === name) return null;
  return { name: withoutCountry, isMeant: ({ countries }: TmdbEntry) => countries.includes(country) };
}

const Results = z.object({ results: z.unknown().array() });

const findOf = ({ kind, title, votes, countries, ...facts }: TmdbEntry): Find => ({
  canonicalTitle: title,
  ...facts,
});
