/*
 * Loads a series' episodes and gives them as one flat list in viewing order. `fetchEpisodes`
 * serves a single call and `useEpisodes` a component; with the same options they share a cache
 * entry, fresh for five minutes. The cache holds the answer as it came, by season, and each of the
 * two sorts it on the way out.
 */
import { queryOptions, useQuery } from '@tanstack/react-query';
import { useTranslation } from 'react-i18next';
import { api } from '@/api/api';
import type { EpisodeDto, EpisodesRes } from '@/api/contracts/catalog';
import { queryClient } from '@/app/queryClient';
import { keys } from '@/app/queryKeys';
import { i18n } from '@/i18n/i18n';

type Series = { playlistId: string; seriesId: string };

/**
 * The language is part of the key, so a switch of language asks anew instead of showing the old
 * texts.
 */
const options = ({ playlistId, seriesId }: Series, language: string) =>
  queryOptions({
    queryKey: keys.episodes(playlistId, seriesId, language),
    queryFn: () => api.catalog.episodes(playlistId, seriesId, language),
    staleTime: 300_000,
  });

/** All episodes of a series in the order in which they are watched. */
export const fetchEpisodes = async (series: Series): Promise<EpisodeDto[]> =>
  inPlayOrder(await queryClient.fetchQuery(options(series, i18n.language)));

/**
 * With null nothing is asked: the empty ids only fill the key while the query is disabled.
 */
export function useEpisodes(series: Series | null) {
  const { language } = useTranslation().i18n;
  return useQuery({
    ...options(series ?? { playlistId: '', seriesId: '' }, language),
    enabled: series !== null,
    select: inPlayOrder,
  });
}

/** By number, not as text: season 10 comes after season 2. */
export const inPlayOrder = ({ seasons }: EpisodesRes): EpisodeDto[] =>
  Object.entries(seasons)
    .sort(([a], [b]) => Number(a) - Number(b))
    .flatMap(([, episodes]) => episodes.toSorted((a, b) => a.season - b.season || a.episode - b.episode));
