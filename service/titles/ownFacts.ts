import type { MovieCardDto, SeriesCardDto } from '../../src/api/contracts/catalog';
import type { TitleKind } from '../../src/api/contracts/titles';
import { playlistsOf } from '../library/playlists';
import { factsFromProvider } from '../library/providerTitles';
import type { Owner, Service } from '../service';
import type { TitleFacts } from './facts';

/** Whoever opens a title of their own waits for its provider as well, so others have less time to answer. */
export const OTHERS_PATIENCE_MS = 2000;

/** What the owner's lists say of a title, completed by what one provider tells when it is asked. */
export async function factsOfCopies(
  service: Service,
  owner: Owner,
  kind: TitleKind,
  copies: readonly (MovieCardDto | SeriesCardDto)[],
): Promise<TitleFacts> {
  const card = copies[0]!;
  const told = await firstToTell(service, owner, kind, copies);
  const title = card.canonicalTitle ?? told?.name ?? card.name;
  const originalTitle = card.originalTitle ?? told?.originalName ?? null;
  return {
    kind,
    tmdbId: card.tmdbId!,
    title,
    originalTitle: originalTitle === title ? null : originalTitle,
    year: card.year ?? told?.year ?? null,
    overview: card.overview ?? told?.overview ?? null,
    posterUrl: card.posterUrl ?? told?.posterUrl ?? null,
    backdropUrl: card.backdropUrl ?? told?.backdropUrl ?? null,
    genres: card.genres ?? told?.genres ?? [],
    runtime: ('runtime' in card && card.runtime) || (told?.runtime ?? null),
    rating: card.rating ?? told?.rating ?? null,
    trailerKey: told?.trailerKey ?? null,
    cast: (told?.cast ?? []).map((name) => ({ name, character: null, profileUrl: null, tmdbId: null })),
    directors: card.directors ?? told?.directors ?? [],
    similarIds: [],
    collection: null,
  };
}

/** Plain lists have told all that they know. A provider that can't be reached leaves its part out. */
async function firstToTell(
  service: Service,
  owner: Owner,
  kind: TitleKind,
  copies: readonly (MovieCardDto | SeriesCardDto)[],
) {
  const accounts = playlistsOf(service, owner).filter(({ type }) => type === 'xtream');
  for (const { playlistId, extId } of copies) {
    const playlist = accounts.find(({ id }) => id === playlistId);
    if (playlist) return factsFromProvider(service, playlist, kind, extId).catch(() => null);
  }
  return null;
}
