import type { EpisodeDto } from '../../src/api/contracts/catalog';
import type { ResumeEntry } from '../../src/api/contracts/home';
import { parseRef, titleRef } from '../../src/api/contracts/refs';
import type { Owner, Service } from '../service';
import { parseItemId } from './catalog';
import { channelCard, findTitle } from './reading';

export type Watchable = Pick<ResumeEntry, 'title' | 'subtitle' | 'imageUrl' | 'adult'> & {
  posterUrl: string | null;
  tmdbId: number | null;
  playRef: NonNullable<ResumeEntry['playRef']>;
};

/** What a canonical ref stands for in the owner's playlists, and how it is played. */
export function describeRef(
  service: Service,
  owner: Owner,
  kind: ResumeEntry['kind'],
  ref: string,
): Watchable | null {
  if (kind === 'live') return describeChannel(service, owner, ref.slice('channel:'.length));
  if (kind === 'episode') return describeEpisode(service, owner, ref);
  const movie = findTitle(service, owner, 'movie', ref);
  return (
    movie && {
      title: movie.canonicalTitle ?? movie.name,
      subtitle: movie.year ? `${movie.year}` : null,
      imageUrl: movie.backdropUrl ?? movie.posterUrl,
      adult: movie.adult,
      posterUrl: movie.posterUrl,
      tmdbId: movie.tmdbId,
      playRef: {
        playlistId: movie.playlistId,
        itemId: movie.id,
        extId: movie.extId,
        containerExt: movie.containerExt,
        streamUrl: movie.streamUrl ?? null,
      },
    }
  );
}

function describeChannel(service: Service, owner: Owner, ref: string): Watchable | null {
  const channel = channelCard(service, owner, ref);
  return (
    channel && {
      title: channel.name,
      subtitle: null,
      imageUrl: channel.logoUrl,
      adult: channel.adult,
      posterUrl: null,
      tmdbId: null,
      playRef: {
        playlistId: channel.playlistId,
        itemId: channel.id,
        extId: channel.extId,
        containerExt: null,
        streamUrl: channel.streamUrl,
      },
    }
  );
}

function describeEpisode(service: Service, owner: Owner, ref: string): Watchable | null {
  const parsed = parseRef(ref);
  if (parsed?.type !== 'episode') return null;
  const { season, episode: number } = parsed;
  const series = findTitle(service, owner, 'series', titleRef(parsed.series));
  const item = series && parseItemId(series.id);
  if (!series || !item) return null;
  const json = service.library
    .prepare<[string, string, number, number], string>(
      'select json from episodes where playlistId = ? and seriesExtId = ? and season = ? and episode = ?',
    )
    .pluck()
    .get(item.playlistId, item.extId, season, number);
  if (!json) return null;
  const episode: EpisodeDto = JSON.parse(json);
  return {
    title: series.canonicalTitle ?? series.name,
    subtitle: [`S${season} · E${number}`, episode.title].filter(Boolean).join(' · '),
    imageUrl: episode.stillUrl ?? series.backdropUrl ?? series.posterUrl,
    adult: series.adult,
    posterUrl: series.posterUrl,
    tmdbId: series.tmdbId,
    playRef: {
      playlistId: series.playlistId,
      itemId: episode.id,
      extId: episode.extId,
      containerExt: episode.containerExt,
      streamUrl: episode.streamUrl,
      seriesItemId: series.id,
      seasonNum: episode.season,
      episodeNum: episode.episode,
    },
  };
}
