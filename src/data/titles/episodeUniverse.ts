import type { EpisodeDto } from '@/api/contracts/catalog';
import type { TitleDetailDto } from '@/api/contracts/titles';

type Season = Pick<NonNullable<TitleDetailDto['seasons']>[number], 'season' | 'airedEpisodeCount'>;

/**
 * Every episode that has aired, also where the playlist lacks it: a series is watched to the end only with
 * those as well. The playlist's own episodes stand in their places.
 */
export function episodeUniverse(
  episodes: readonly EpisodeDto[],
  seasons: readonly Season[],
  seriesKey: string | number,
): EpisodeDto[] {
  const byPlace = new Map<string, EpisodeDto>();
  const put = (episode: EpisodeDto) => byPlace.set(`${episode.season}:${episode.episode}`, episode);
  for (const { season, airedEpisodeCount } of seasons) {
    const count = Number.isFinite(airedEpisodeCount) ? Math.trunc(airedEpisodeCount!) : 0;
    for (let episode = 1; episode <= count; episode++) put(placeholder(seriesKey, season, episode));
  }
  for (const episode of episodes) put(episode);
  return [...byPlace.values()].sort((a, b) => a.season - b.season || a.episode - b.episode);
}

/** Nothing can play it, but it can be marked. */
function placeholder(seriesKey: string | number, season: number, episode: number): EpisodeDto {
  const id = `tmdb:${seriesKey}:${season}:${episode}`;
  return {
    id,
    extId: id,
    season,
    episode,
    title: null,
    overview: null,
    stillUrl: null,
    airDate: null,
    containerExt: null,
    streamUrl: null,
  };
}
