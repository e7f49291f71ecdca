import type { TmdbTitle } from '@/api/contracts/home';

/** A title known by TMDB's number: from a shelf, a search, a role or a collection. */
export type TitleStub = Pick<TmdbTitle, 'tmdbId' | 'title' | 'year' | 'posterUrl'> &
  Partial<Pick<TmdbTitle, 'rating' | 'qualityTag' | 'backdropUrl'>>;
