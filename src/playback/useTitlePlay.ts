import { useState } from 'react';
import type { EpisodeDto } from '@/api/contracts/catalog';
import type { SourceDto } from '@/api/contracts/titles';
import { fetchHistory } from '@/data/home/continueWatching';
import { resumeEntries, type SeriesCopy, seriesProgress, startOf } from '@/data/titles/progress';
import type { useFilmState } from '@/data/titles/useFilmState';
import type { OpenTitle } from '@/data/titles/useTitle';
import { episodePlayback } from './episodeQueue';
import { filmPlayback } from './filmPlayback';
import { launch, startPlayback } from './launch';
import type { PlaybackRequest } from './request';

/** Plays a copy of a film from where the film was left. */
export function useFilmPlay({ card, title }: OpenTitle, { latestStartSec }: ReturnType<typeof useFilmState>) {
  const { play, noteKey } = usePlay();
  const start = (copy: SourceDto) =>
    play(async () => {
      const film = { ...copy, tmdbId: card.tmdbId, title };
      const [startPositionSec, playback] = await Promise.all([latestStartSec(), filmPlayback(film)]);
      return playback && { ...playback, startPositionSec };
    });
  return { start, noteKey };
}

/** Plays an episode from where it was left, with all others around it. */
export function useEpisodePlay(name: string, copy: SeriesCopy | null, episodes: readonly EpisodeDto[]) {
  const { play, noteKey } = usePlay();
  const start = (episode: EpisodeDto) =>
    copy &&
    play(async () => {
      const progress = seriesProgress(resumeEntries(await fetchHistory()), copy, episodes);
      return episodePlayback({ ...copy, name }, ({ id }) => id === episode.id, startOf(progress.of(episode)));
    });
  return { start, noteKey };
}

/** Plays what is being prepared. `noteKey` says that there was nothing to play. */
function usePlay() {
  const [noteKey, setNoteKey] = useState<string | null>(null);
  const play = (prepare: () => Promise<PlaybackRequest | null>) =>
    void launch(
      () => prepare().catch(() => null),
      (playback) => {
        setNoteKey(playback ? null : 'tv.detail.noSource');
        if (playback) startPlayback(playback);
      },
    );
  return { play, noteKey };
}
