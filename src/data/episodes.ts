import { api } from '@/api/api';
import type { EpisodeDto, EpisodesRes } from '@/api/contracts/catalog';
import { queryClient } from '@/app/queryClient';
import { keys } from '@/app/queryKeys';
import { i18n } from '@/i18n/i18n';

/** All episodes of a series in the order in which they are watched. */
export async function fetchEpisodes(playlistId: string, seriesId: string): Promise<EpisodeDto[]> {
  const language = i18n.language;
  const answer = await queryClient.fetchQuery({
    queryKey: keys.episodes(playlistId, seriesId, language),
    queryFn: () => api.catalog.episodes(playlistId, seriesId, language),
    staleTime: 300_000,
  });
  return inPlayOrder(answer);
}

/** By number, not as text: season 10 comes after season 2. */
export const inPlayOrder = ({ seasons }: EpisodesRes): EpisodeDto[] =>
  Object.entries(seasons)
    .sort(([a], [b]) => Number(a) - Number(b))
    .flatMap(([, episodes]) => episodes.toSorted((a, b) => a.season - b.season || a.episode - b.episode));
