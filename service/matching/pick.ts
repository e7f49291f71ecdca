import { searchForm } from '../library/catalog';
import type { TmdbEntry } from '../titles/tmdb';

/** How many times the votes of the next one make it plain which of two is meant. */
const PLAINLY = 10;

/**
 * Finds a title among search results, or none: a wrong poster is worse than none. `year` may be wrong by
 * one, since films come out in different years in different countries. `country` may be only the copy's.
 */
export function pickEntry(
  entries: readonly TmdbEntry[],
  { name, year, country = '' }: { name: string; year: number | null; country?: string },
): TmdbEntry | null {
  const near = entries.filter((entry) => !year || (entry.year && Math.abs(entry.year - year) <= 1));
  const named = (formOf: (name: string) => string) => {
    const wanted = formOf(name);
    return near.filter(({ title, originalTitle }) =>
      [title, originalTitle].some((each) => wanted && each && formOf(each) === wanted),
    );
  };
  const [exact, loose] = [named(lettersOf), named((each) => lettersOf(each.replace(ARTICLE, '')))];
  const called = exact.length > 0 ? exact : loose;
  const atHome = called.filter(({ countries }) => countries.includes(country));
  const same = atHome.length > 0 ? atHome : called;
  const sameYear = same.filter((entry) => entry.year === year);
  const [first, next] = (sameYear.length > 0 ? sameYear : same).sort((a, b) => b.votes - a.votes);
  if (!first || (next && first.votes < PLAINLY * Math.max(1, next.votes))) return null;
  return first;
}

/** Lists leave it out, or the other way round. */
const ARTICLE = /^(?:the|an?|der|die|das|les?|la|el|los|las|il|het)\s+(?=\S)/i;

/** Without case, accents, punctuation and spaces. */
const lettersOf = (name: string) =>
  searchForm(name)
    .replaceAll('&', 'and')
    .replace(/[^\p{L}\p{M}\p{N}]/gu, '');
