import type { EpisodeDto } from '@/api/contracts/catalog';
import type { ResumeEntry, ShelfItem } from '@/api/contracts/home';
import { parseRef } from '@/api/contracts/refs';
import { nextUp, resumeFrom, WATCHED_PERCENT } from './nextUp';

export type Progress = Pick<ResumeEntry, 'percent' | 'positionSec' | 'durationSec'>;

/** What was begun, newest first. */
export const resumeEntries = (items: readonly ShelfItem[] = []): ResumeEntry[] =>
  items.flatMap((item) => (item.type === 'resume' ? item.data : []));

/** Where a begun film or episode goes on; from the start when there is nothing left of it. */
export const startOf = (progress: Progress | null) =>
  progress && progress.percent < WATCHED_PERCENT ? resumeFrom(progress.positionSec) : 0;

/** Null when the length isn't known. */
export const minutesLeft = ({ durationSec, positionSec }: Omit<Progress, 'percent'>): number | null =>
  durationSec > 0 ? Math.max(1, Math.round((durationSec - positionSec) / 60)) : null;

type Copy = { playlistId: string; extId: string };

/** Providers number their items alike, so a number means something only within its playlist. */
const isOf = ({ playRef }: ResumeEntry, copy: Copy) =>
  !!playRef?.extId &&
  playRef.extId === copy.extId &&
  (playRef.playlistId ?? copy.playlistId) === copy.playlistId;

/** Where a film was left, whichever copy was watched. */
export const filmProgress = (
  entries: readonly ResumeEntry[],
  names: readonly string[],
  copies: readonly Copy[],
): Progress | null =>
  entries.find(
    (entry) =>
      entry.kind === 'movie' &&
      (names.includes(entry.canonicalRef) || copies.some((copy) => isOf(entry, copy))),
  ) ?? null;

/** A copy of a series: its episodes are those of one playlist. */
export type SeriesCopy = { playlistId: string; seriesId: string; tmdbId: number | null; adult?: boolean };

export type SeriesProgress = {
  of: (episode: EpisodeDto) => Progress | null;
  /** The episode that was watched last. */
  latest: { episode: EpisodeDto; progress: Progress } | null;
};

export function seriesProgress(
  entries: readonly ResumeEntry[],
  { playlistId, seriesId, tmdbId }: SeriesCopy,
  episodes: readonly EpisodeDto[],
): SeriesProgress {
  const byEpisode = new Map<EpisodeDto, Progress>();
  const byExtId = new Map(episodes.map((episode) => [episode.extId, episode]));
  const byPlace = new Map(episodes.map((episode) => [`${episode.season}:${episode.episode}`, episode]));
  let latest: SeriesProgress['latest'] = null;
  for (const entry of entries) {
    if (entry.kind !== 'episode') continue;
    const { playRef } = entry;
    const ref = parseRef(entry.canonicalRef);
    const named = ref?.type === 'episode' ? ref : null;
    const byNumber = byExtId.get(playRef?.extId ?? '');
    const isOurNumber = !!byNumber && isOf(entry, { playlistId, extId: byNumber.extId });
    const isOurs =
      isOurNumber ||
      playRef?.seriesItemId === seriesId ||
      (named &&
        ('tmdbId' in named.series ? named.series.tmdbId === tmdbId : isNamed(named.series, seriesId)));
    if (!isOurs) continue;
    const place = `${playRef?.seasonNum ?? named?.season}:${playRef?.episodeNum ?? named?.episode}`;
    const episode = isOurNumber ? byNumber : byPlace.get(place);
    if (!episode) continue;
    latest ??= { episode, progress: entry };
    if (!byEpisode.has(episode)) byEpisode.set(episode, entry);
  }
  return { of: (episode) => byEpisode.get(episode) ?? null, latest };
}

const isNamed = (series: object, seriesId: string) => 'itemId' in series && series.itemId === seriesId;

/** What Play starts: the episode watched last if it isn't finished, else the next one up. */
export function seriesTarget(
  episodes: readonly EpisodeDto[],
  { of, latest }: SeriesProgress,
  isWatched: (episode: EpisodeDto) => boolean,
): { episode: EpisodeDto; startSec: number } | null {
  if (latest && latest.progress.percent < WATCHED_PERCENT && !isWatched(latest.episode))
    return { episode: latest.episode, startSec: startOf(latest.progress) };
  const resumes = new Map(episodes.flatMap((episode) => withProgress(episode, of(episode))));
  const watched = new Set(episodes.filter(isWatched).map(({ extId }) => extId));
  const next = nextUp(episodes, resumes, watched);
  return next && { episode: next.episode, startSec: startOf(next.resume) };
}

const withProgress = ({ extId }: EpisodeDto, progress: Progress | null): [string, Progress][] =>
  progress ? [[extId, progress]] : [];
