import { useState } from 'react';
import type { EpisodeDto } from '@/api/contracts/catalog';
import type { SourceDto } from '@/api/contracts/titles';
import { pastTheLock } from '@/data/adultLock';
import { fetchHistory } from '@/data/home/continueWatching';
import { resumeEntries, type SeriesCopy, seriesProgress, startOf } from '@/data/titles/progress';
import type { useFilmState } from '@/data/titles/useFilmState';
import type { OpenTitle } from '@/data/titles/useTitle';
import { episodePlayback } from './episodeQueue';
import { filmPlayback } from './filmPlayback';
import { launchPlayback } from './launch';
import type { PlaybackRequest } from './request';

/** Plays a copy of a film from where the film was left. */
export function useFilmPlay({ card, title }: OpenTitle, { latestStartSec }: ReturnType<typeof useFilmState>) {
  const { play, ...state } = usePlay();
  const start = (copy: SourceDto) =>
    play(copy.itemId, !!copy.adult, async () => {
      const film = { ...copy, tmdbId: card.tmdbId, title };
      const [startPositionSec, playback] = await Promise.all([latestStartSec(), filmPlayback(film)]);
      return playback && { ...playback, startPositionSec };
    });
  return { start, ...state };
}

/** Plays an episode from where it was left, with all others around it. */
export function useEpisodePlay(name: string, copy: SeriesCopy | null, episodes: readonly EpisodeDto[]) {
  const { play, ...state } = usePlay();
  const start = (episode: EpisodeDto) =>
    copy &&
    play(episode.id, !!copy.adult, async () => {
      const progress = seriesProgress(resumeEntries(await fetchHistory()), copy, episodes);
      return episodePlayback({ ...copy, name }, ({ id }) => id === episode.id, startOf(progress.of(episode)));
    });
  return { start, ...state };
}

/** Plays what is being prepared, under the id of its copy or its episode. `noteKey` says why nothing plays. */
function usePlay() {
  const [noteKey, setNoteKey] = useState<string | null>(null);
  const [preparedId, setPreparedId] = useState<string | null>(null);
  const play = (id: string, isAdult: boolean, prepare: () => Promise<PlaybackRequest | null>) => {
    if (id === preparedId) return;
    // It may have been locked since its page was opened.
    pastTheLock(isAdult, () => {
      setPreparedId(id);
      setNoteKey(null);
      void launchPlayback(prepare, setNoteKey).then(() =>
        setPreparedId((latestId) => (latestId === id ? null : latestId)),
      );
    });
  };
  return { play, preparedId, noteKey };
}
