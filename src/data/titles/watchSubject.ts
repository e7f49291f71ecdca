import type { EpisodeDto } from '@/api/contracts/catalog';
import type { WatchedItem } from '@/api/contracts/integrations';
import { episodeRef, tmdbRef } from '@/api/contracts/refs';
import type { SeriesCopy } from './progress';

/** What can be marked as watched: a film, or a series with the copy that its episodes are named by. */
export type WatchSubject =
  | { kind: 'movie'; title: string; canonicalRef: string; tmdbId: number | null }
  | { kind: 'series'; title: string; copy: SeriesCopy };

export const episodeRefOf = ({ tmdbId, seriesId }: SeriesCopy, episode: EpisodeDto) =>
  episodeRef({ tmdbId, itemId: seriesId }, episode);

/** An episode as its mark is sent. The service knows no episode 0, whose reference keeps it. */
export const watchedEpisode = (copy: SeriesCopy, episode: EpisodeDto): WatchedItem => ({
  kind: 'episode',
  canonicalRef: episodeRefOf(copy, episode),
  seriesRef: copy.tmdbId === null ? `item:${copy.seriesId}` : tmdbRef(copy.tmdbId),
  seasonNum: episode.season,
  episodeNum: episode.episode || null,
});
