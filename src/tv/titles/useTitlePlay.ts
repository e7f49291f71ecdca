import { useState } from 'react';
import type { PlaybackRequest } from '@/playback/request';
import { launch } from '@/tv/shell/launch';
import { startPlayback } from '@/tv/shell/shell';

/** Plays what is being prepared, and notes when there is nothing to play. */
export function useTitlePlay() {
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
