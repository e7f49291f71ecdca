import type { EpisodeDto } from '../../src/api/contracts/catalog';
import type { ResumeEntry } from '../../src/api/contracts/home';
import { parseRef, titleRef } from '../../src/api/contracts/refs';
import type { Owner, Service } from '../service';
import { channelCard, copiesOf } from './reading';

/** Something watched: its canonical ref, and the film or series of a playlist that it was watched in. */
export type Watched = Pick<ResumeEntry, 'kind'> & { ref: string; itemId?: string | null };

export type Watchable = Pick<ResumeEntry, 'title' | 'subtitle' | 'imageUrl' | 'adult'> & {
  posterUrl: string | null;
  tmdbId: number | null;
  playRef: NonNullable<ResumeEntry['playRef']>;
};

/** What it is in the owner's playlists, and how it is played: in the copy that was watched, if that is still there. */
export function describeWatched(service: Service, owner: Owner, watched: Watched): Watchable | null {
  if (watched.kind === 'live') return describeChannel(service, owner, watched.ref.slice('channel:'.length));
  if (watched.kind === 'episode') return describeEpisode(service, owner, watched);
  const movie = watchedFirst(copiesOf(service, owner, 'movie', watched.ref), watched)[0] ?? null;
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

const watchedFirst = <Copy extends { id: string }>(copies: readonly Copy[], { itemId }: Watched): Copy[] => [
  ...copies.filter(({ id }) => id === itemId),
  ...copies.filter(({ id }) => id !== itemId),
];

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

/**
 * What follows a finished episode: the next one that isn't watched, in the copy that was watched or else in
 * another. A finished one whose mark was taken away is to be seen again.
 */
export function nextEpisode(
  service: Service,
  owner: Owner,
  finished: Watched,
  isWatched: (ref: string) => boolean,
): Watched | null {
  const place = episodePlace(service, owner, finished);
  const following = service.library.prepare<[string, string, number, number], EpisodeNumber>(
    `select season, episode from episodes where playlistId = ? and seriesExtId = ? and (season, episode) > (?, ?)
     order by season, episode limit 1`,
  );
  const refOf = ({ season, episode }: EpisodeNumber) =>
    finished.ref.replace(/\d+:\d+$/, `${season}:${episode}`);
  for (const { id, playlistId, extId } of place?.copies ?? []) {
    let next: EpisodeNumber | undefined = place!;
    while (next && isWatched(refOf(next))) next = following.get(playlistId, extId, next.season, next.episode);
    if (next) return { kind: 'episode', ref: refOf(next), itemId: id };
  }
  return null;
}

type EpisodeNumber = Pick<EpisodeDto, 'season' | 'episode'>;

/** An episode's numbers, and the copies of its series. */
function episodePlace(service: Service, owner: Owner, watched: Watched) {
  const ref = parseRef(watched.ref);
  if (ref?.type !== 'episode') return null;
  const { series, season, episode } = ref;
  const copies = watchedFirst(copiesOf(service, owner, 'series', titleRef(series)), watched);
  return { season, episode, copies };
}

/** A provider tells the episodes of a copy when somebody opens it, so they may not be known yet. */
function describeEpisode(service: Service, owner: Owner, watched: Watched): Watchable | null {
  const place = episodePlace(service, owner, watched);
  if (!place) return null;
  const { copies, season, episode: number } = place;
  const episodes = service.library
    .prepare<[string, string, number, number], string>(
      'select json from episodes where playlistId = ? and seriesExtId = ? and season = ? and episode = ?',
    )
    .pluck();
  const stored = (series: (typeof copies)[number]): EpisodeDto | null =>
    JSON.parse(episodes.get(series.playlistId, series.extId, season, number) ?? 'null');
  const series = copies.find((copy) => copy.id === watched.itemId || stored(copy)) ?? copies[0];
  if (!series) return null;
  const episode = stored(series);
  return {
    title: series.canonicalTitle ?? series.name,
    subtitle: [`S${season} · E${number}`, episode?.title].filter(Boolean).join(' · '),
    imageUrl: episode?.stillUrl ?? series.backdropUrl ?? series.posterUrl,
    adult: series.adult,
    posterUrl: series.posterUrl,
    tmdbId: series.tmdbId,
    playRef: {
      playlistId: series.playlistId,
      itemId: episode?.id ?? null,
      extId: episode?.extId ?? null,
      containerExt: episode?.containerExt ?? null,
      streamUrl: episode?.streamUrl ?? null,
      seriesItemId: series.id,
      seasonNum: season,
      episodeNum: number,
    },
  };
}
