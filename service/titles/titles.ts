import type { TmdbTitle } from '../../src/api/contracts/home';
import type { PersonDetailDto, SearchRes } from '../../src/api/contracts/search';
import type { TitleDetailDto, TitleKind } from '../../src/api/contracts/titles';
import { readAtOnce } from '../db';
import { notFound } from '../failure';
import { playlistIdsOf } from '../library/playlists';
import { cardsByTmdb } from '../library/reading';
import type { Owner, Service } from '../service';
import { soon } from '../sources/answers';
import { isSampleTitle } from '../sources/sampleIds';
import { whoAnswers } from '../sources/whoAnswers';
import type { FoundTitles, PersonFacts, TitleFacts } from './facts';
import { ownMarks, pageOf } from './inLists';
import { factsOfCopies, OTHERS_PATIENCE_MS } from './ownFacts';
import type { TitleSite } from './site';
import { tmdbTitles } from './tmdbTitles';

/** Whom a question comes from, and in which language the answer is read. */
export type Asking = { owner: Owner; locale: string };

/** What everybody watches this week. */
export async function trendingTitles(
  service: Service,
  { owner, locale }: Asking,
  kind: TitleKind,
  limit: number,
): Promise<TmdbTitle[]> {
  const site = whoAnswers(service, owner, 'titles', tmdbTitles);
  const titles = (await site?.trending(service, locale, kind)) ?? [];
  const marksOf = ownMarks(service, owner);
  return readAtOnce(service, () =>
    titles.slice(0, limit).map((title) => ({ ...title, ...marksOf(kind, title.tmdbId) })),
  );
}

/** Whoever gave the id of a title or a person; null without a key for them. */
function siteOf({ sample, sources }: Service, tmdbId: number): TitleSite | null {
  if (isSampleTitle(tmdbId)) return sample.titles;
  return sources.titles ? tmdbTitles : null;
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
  const copies = cardsByTmdb(service, playlistIdsOf(service, owner), kind, tmdbId);
  const isOwn = copies.length > 0;
  // What somebody has of adult titles is nobody's business.
  const isPrivate = isOwn && copies.every(({ adult }) => adult);
  const site = siteOf(service, tmdbId);
  if (site && !isPrivate) {
    const known = site.title(service, locale, kind, tmdbId);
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
  const facts = await siteOf(service, tmdbId)?.person(service, locale, tmdbId);
  if (!facts) throw notFound();
  const marksOf = ownMarks(service, owner);
  const marked = (credits: PersonFacts['cast']) =>
    credits.map((credit) => ({ ...credit, ...marksOf(credit.kind, credit.tmdbId) }));
  return { ...facts, cast: marked(facts.cast), crew: marked(facts.crew) };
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
  const site = text ? whoAnswers(service, owner, 'titles', tmdbTitles) : null;
  try {
    return (await site?.search(service, locale, text)) ?? NOTHING_FOUND;
  } catch {
    return NOTHING_FOUND; // the user's own lists are searched all the same
  }
}

const NOTHING_FOUND: FoundTitles = { titles: [], persons: [] };
