import type Database from 'better-sqlite3';
import type { MovieCardDto } from '../../src/api/contracts/catalog';
import type { TitleKind } from '../../src/api/contracts/titles';
import { type ItemKind, parseItemId } from './catalog';
import { type TitleName, titleNameOf } from './titleName';

const DAY_MS = 86_400_000;
/** Longer than this, nothing found may be kept or shown. */
export const MOST_MS = 180 * DAY_MS;
/** Asked again before that. */
const RENEWED_MS = 150 * DAY_MS;
/** What nobody knew may have come out since. */
const MISS_MS = 7 * DAY_MS;

/** All that a title says of itself to whoever might know it. As JSON, its answer is kept under it. */
export type Question = TitleName & { kind: TitleKind; tmdbId: number | null };

/** What a public source knows of a title, as its card shows it. */
export type Find = { tmdbId: number } & Pick<
  MovieCardDto,
  'canonicalTitle' | 'originalTitle' | 'year' | 'genres' | 'overview' | 'rating' | 'posterUrl' | 'backdropUrl'
>;

type FindRow = { json: string | null; at: number; locale: string };

const isFresh = ({ json, at }: FindRow, now: number) => now - at < (json ? RENEWED_MS : MISS_MS);

/** The answer in the reader's language; in another one only until theirs is there. */
function findsOf(library: Database.Database, locale: string) {
  const find = library.prepare<[string, string], FindRow>(
    'select json, at, locale from finds where question = ? order by locale = ? desc limit 1',
  );
  return (question: string) => find.get(question, locale);
}

/** Tells of a provider's title what has been found, and what is still to be asked. */
export function findReader(library: Database.Database, { locale, now }: { locale: string; now: number }) {
  const findOf = findsOf(library, locale);
  const thisYear = new Date(now).getUTCFullYear();
  return (
    kind: TitleKind,
    item: { name: string; tmdbId?: number | null; posterUrl?: string | null },
  ): { found: Find | null; wanted: string | null } => {
    // Its page asks when it is opened.
    if (item.tmdbId && item.posterUrl) return { found: null, wanted: null };
    const { name, year, language, country } = titleNameOf(item.name, thisYear);
    const question: Question = {
      kind,
      name: name.toLowerCase(),
      year,
      language,
      tmdbId: item.tmdbId ?? null,
      // Films are told apart by their year. Without it, the question is the one that was answered before.
      ...(kind === 'series' && country && { country }),
    };
    const wanted = JSON.stringify(question);
    const row = findOf(wanted);
    return {
      found: row?.json && now - row.at < MOST_MS ? JSON.parse(row.json) : null,
      wanted: row?.locale === locale && isFresh(row, now) ? null : wanted,
    };
  };
}

/** A title of a list, and what is still to be asked about it. */
export type WantedTitle = { kind: ItemKind; extId: string; wanted: string };

/** Those that came last, films and series in turn: providers append what is new. */
export function newestWanted(library: Database.Database, playlistId: string, count: number): WantedTitle[] {
  const newest = library.prepare<[string, string, number], WantedTitle>(
    `select kind, extId, wanted from items where playlistId = ? and kind = ? and wanted is not null
     order by position desc limit ?`,
  );
  const [films = [], series = []] = ['m', 's'].map((kind) => newest.all(playlistId, kind, count));
  return Array.from({ length: count }, (_, i) => [films[i], series[i]])
    .flat()
    .filter((title) => title !== undefined)
    .slice(0, count);
}

export function wantedItem(library: Database.Database, itemId: string): WantedTitle | undefined {
  const { playlistId, kind, extId } = parseItemId(itemId) ?? {};
  return library
    .prepare<unknown[], WantedTitle>(
      `select kind, extId, wanted from items where playlistId = ? and kind = ? and extId = ? and wanted is not null`,
    )
    .get(playlistId, kind, extId);
}

/** What has been answered before: for another copy or list, in another language, or long ago. */
export function answersBefore(library: Database.Database, { locale, now }: { locale: string; now: number }) {
  const findOf = findsOf(library, locale);
  return (question: string): { found: Find | null; isFresh: boolean } => {
    const row = findOf(question);
    const found = row?.json ? JSON.parse(row.json) : null;
    return { found, isFresh: row?.locale === locale && isFresh(row, now) };
  };
}

/** Null stands for a title that nobody knows, undefined for one that was left without an answer. */
export type Answer = { question: string; found: Find | null | undefined; isKnown?: true };

/** Keeps the answers, and has nothing more to ask about the titles that they are for. */
export function saveAnswers(
  library: Database.Database,
  {
    playlistId,
    locale,
    now,
    titles,
  }: { playlistId: string; locale: string; now: number; titles: readonly WantedTitle[] },
  answers: readonly Answer[],
) {
  const save = library.prepare(
    'insert or replace into finds (question, locale, json, at) values (?, ?, ?, ?)',
  );
  const settle = library.prepare(
    'update items set wanted = null where playlistId = ? and kind = ? and extId = ? and wanted = ?',
  );
  // The next time that the list is taken in, it is gone through for what is to be asked again.
  const note = library.prepare(
    'update catalogs set contents = null, foundAt = coalesce(?, foundAt) where playlistId = ?',
  );
  library
    .transaction(() => {
      const answered = new Set(answers.map(({ question }) => question));
      for (const { question, found, isKnown } of answers)
        if (found !== undefined && !isKnown) save.run(question, locale, found && JSON.stringify(found), now);
      for (const { kind, extId, wanted } of titles)
        if (answered.has(wanted)) settle.run(playlistId, kind, extId, wanted);
      note.run(answers.some(({ found }) => found) ? now : null, playlistId);
    })
    .immediate();
}

/** Whether the catalog lacks something that has been found since it was stored. */
export const hasNews = (library: Database.Database, playlistId: string) =>
  library
    .prepare<[string], 0 | 1>('select foundAt >= updatedAt from catalogs where playlistId = ?')
    .pluck()
    .get(playlistId) === 1;

/** The language in which the list's titles are told; null for one that is still to be taken in. */
export const localeOfCatalog = (library: Database.Database, playlistId: string) =>
  library
    .prepare<[string], string | null>('select locale from catalogs where playlistId = ?')
    .pluck()
    .get(playlistId) ?? null;

/** The one in which they are to be told: that in which the app asked for them last, else their owner's. */
export const wantedLocale = (library: Database.Database, playlistId: string, ownersLocale: string) =>
  library
    .prepare<[string], string | null>('select askedIn from catalogs where playlistId = ?')
    .pluck()
    .get(playlistId) ?? ownersLocale;
