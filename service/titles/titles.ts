import type { TmdbTitle } from '../../src/api/contracts/home';
import type { PersonDetailDto, SearchRes } from '../../src/api/contracts/search';
import type { TitleDetailDto, TitleKind } from '../../src/api/contracts/titles';
import { Failure } from '../failure';
import { personDetail } from '../sample/people';
import { searchTitles } from '../sample/search';
import { personNumberOf, titleNumberOf } from '../sample/titleFacts';
import { titleDetail, trending } from '../sample/titles';
import type { Owner, Service } from '../service';
import { whoAnswers } from '../sources/whoAnswers';

/** Whom a question comes from, and in which language the answer is read. */
export type Asking = { owner: Owner; locale: string };

/** What everybody watches this week. */
export async function trendingTitles(
  service: Service,
  { owner }: Asking,
  kind: TitleKind,
  limit: number,
): Promise<TmdbTitle[]> {
  return whoAnswers(service, owner, 'titles') === 'sample' ? trending(service, owner, kind, limit) : [];
}

export async function titleOf(
  service: Service,
  { owner }: Asking,
  kind: TitleKind,
  tmdbId: number,
): Promise<TitleDetailDto> {
  if (titleNumberOf(kind, tmdbId) !== null) return titleDetail(service, owner, kind, tmdbId);
  throw new Failure(404, 'not_found', 'errors.not_found');
}

export async function personOf(
  service: Service,
  { owner }: Asking,
  tmdbId: number,
): Promise<PersonDetailDto> {
  if (personNumberOf(tmdbId) !== null) return personDetail(service, owner, tmdbId);
  throw new Failure(404, 'not_found', 'errors.not_found');
}

/** Titles and people of the whole world, in any of the user's lists or not. */
export async function findTitles(
  service: Service,
  { owner }: Asking,
  text: string,
): Promise<Pick<SearchRes, 'tmdb' | 'persons'>> {
  if (text && whoAnswers(service, owner, 'titles') === 'sample') return searchTitles(service, owner, text);
  return { tmdb: [], persons: [] };
}
