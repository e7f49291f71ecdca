import type { TmdbTitle } from '../../src/api/contracts/home';
import type { PersonDetailDto, SearchRes } from '../../src/api/contracts/search';
import type { TitleDetailDto, TitleKind } from '../../src/api/contracts/titles';
import { readAtOnce } from '../db';
import { Failure } from '../failure';
import { playlistIdsOf } from '../library/playlists';
import { cardsByTmdb } from '../library/reading';
import * as people from '../sample/people';
import { searchTitles } from '../sample/search';
import { personNumberOf, titleNumberOf } from '../sample/titleFacts';
import * as sample from '../sample/titles';
import type { Owner, Service } from '../service';
import { soon } from '../sources/answers';
import { whoAnswers } from '../sources/whoAnswers';
import type { FoundTitles, PersonFacts, TitleFacts } from './facts';
import { ownMarks, pageOf } from './inLists';
import { factsOfCopies, OTHERS_PATIENCE_MS } from './ownFacts';
import { personOfTmdb, searchTmdb, titleOfTmdb, trendingOfTmdb } from './tmdbTitles';

/** Whom a question comes from, and in which language the answer is read. */
export type Asking = { owner: Owner; locale: string };

/** What everybody watches this week. */
export async function trendingTitles(
  service: Service,
  { owner, locale }: Asking,
  kind: TitleKind,
  limit: number,
): Promise<TmdbTitle[]> {
  const who = whoAnswers(service, owner, 'titles');
  if (!who) return [];
  const titles =
    who === 'source'
      ? await trendingOfTmdb(service, locale, kind)
      : sample.trendingTitles(service, kind, limit);
  const marksOf = ownMarks(service, owner);
  return readAtOnce(service, () =>
    titles.slice(0, limit).map((title) => ({ ...title, ...marksOf(kind, title.tmdbId) })),
  );
}

export async function titleOf(
  service: Service,
  asking: Asking,
  kind: TitleKind,
  tmdbId: number,
): Promise<TitleDetailDto> {
  return pageOf(service, asking.owner, await factsOf(service, asking, kind, tmdbId));
}

/** A title that a list holds always has a page, whether or not a public source answers. */
async function factsOf(
  service: Service,
  { owner, locale }: Asking,
  kind: TitleKind,
  tmdbId: number,
): Promise<TitleFacts> {
  const number = titleNumberOf(kind, tmdbId);
  if (number !== null) return sample.titleFacts(service, kind, number);
  const copies = cardsByTmdb(service, playlistIdsOf(service, owner), kind, tmdbId);
  const isOwn = copies.length > 0;
  // What somebody has of adult titles is nobody's business.
  const isPrivate = isOwn && copies.every(({ adult }) => adult);
  if (service.sources.titles && !isPrivate) {
    const known = titleOfTmdb(service, locale, kind, tmdbId);
    const facts = await (isOwn ? soon(known, OTHERS_PATIENCE_MS).catch(() => null) : known);
    if (facts) return facts;
  }
  if (!isOwn) throw notFound();
  return factsOfCopies(service, owner, kind, copies);
}

export async function personOf(
  service: Service,
  { owner, locale }: Asking,
  tmdbId: number,
): Promise<PersonDetailDto> {
  const facts = await personFactsOf(service, locale, tmdbId);
  if (!facts) throw notFound();
  const marksOf = ownMarks(service, owner);
  const marked = (credits: PersonFacts['cast']) =>
    credits.map((credit) => ({ ...credit, ...marksOf(credit.kind, credit.tmdbId) }));
  return { ...facts, cast: marked(facts.cast), crew: marked(facts.crew) };
}

async function personFactsOf(service: Service, locale: string, tmdbId: number): Promise<PersonFacts | null> {
  const number = personNumberOf(tmdbId);
  if (number !== null) return people.personFacts(service, number);
  return service.sources.titles ? personOfTmdb(service, locale, tmdbId) : null;
}

/** Titles and people of the whole world, in any of the user's lists or not. */
export async function findTitles(
  service: Service,
  asking: Asking,
  text: string,
): Promise<Pick<SearchRes, 'tmdb' | 'persons'>> {
  const { titles, persons } = await foundFor(service, asking, text);
  const marksOf = ownMarks(service, asking.owner);
  return { tmdb: titles.map((title) => ({ ...title, ...marksOf(title.kind, title.tmdbId) })), persons };
}

async function foundFor(service: Service, { owner, locale }: Asking, text: string): Promise<FoundTitles> {
  const who = text && whoAnswers(service, owner, 'titles');
  if (!who) return NOTHING_FOUND;
  if (who === 'sample') return searchTitles(service, text);
  // The user's own lists are searched all the same.
  return searchTmdb(service, locale, text).catch(() => NOTHING_FOUND);
}

const NOTHING_FOUND: FoundTitles = { titles: [], persons: [] };

const notFound = () => new Failure(404, 'not_found', 'errors.not_found');
