import { parseRef } from '../../src/api/contracts/refs';
import { isSampleTitle } from '../sources/sampleIds';

type Ids = { ids: { tmdb: number } };
type Played = { movie: Ids } | { show: Ids; episode: { season: number; number: number } };

/** What Trakt calls a film or an episode. Null for what it can't know: unmatched and invented titles. */
export function playedOf(canonicalRef: string): Played | null {
  const ref = parseRef(canonicalRef);
  if (ref?.type === 'title' && 'tmdbId' in ref.title) {
    const { tmdbId } = ref.title;
    return isSampleTitle(tmdbId) ? null : { movie: { ids: { tmdb: tmdbId } } };
  }
  if (ref?.type !== 'episode' || !('tmdbId' in ref.series)) return null;
  const { tmdbId } = ref.series;
  if (isSampleTitle(tmdbId)) return null;
  return { show: { ids: { tmdb: tmdbId } }, episode: { season: ref.season, number: ref.episode } };
}

/** Marks as they are added and removed there: episodes stand within their season, and those in their show. */
export function historyOf(marks: readonly { ref: string; watchedAt: number | null }[]) {
  const movies: object[] = [];
  const shows = new Map<number, Map<number, object[]>>();
  for (const { ref, watchedAt } of marks) {
    const played = playedOf(ref);
    const at = watchedAt === null ? {} : { watched_at: new Date(watchedAt).toISOString() };
    if (!played) continue;
    if ('movie' in played) {
      movies.push({ ...played.movie, ...at });
      continue;
    }
    const { season, number } = played.episode;
    const seasons = shows.get(played.show.ids.tmdb) ?? new Map<number, object[]>();
    shows.set(played.show.ids.tmdb, seasons);
    seasons.set(season, [...(seasons.get(season) ?? []), { number, ...at }]);
  }
  return {
    movies,
    shows: [...shows].map(([tmdb, seasons]) => ({
      ids: { tmdb },
      seasons: [...seasons].map(([number, episodes]) => ({ number, episodes })),
    })),
  };
}
