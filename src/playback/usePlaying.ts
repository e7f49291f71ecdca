import { createContext, use, useEffect } from 'react';
import { useStore } from 'zustand';
import { usePreferencesQuery } from '@/data/preferences';
import type { OnlineSubtitles } from './onlineSubtitles';
import type { Player, PlayerState, Progress } from './playerState';
import { setWishes } from './tracks';

/** The player that the components below show. */
export const ShownPlayer = createContext<Player | null>(null);

/** Select single fields: all else redraws nothing. */
export const usePlaying = <Part>(select: (state: PlayerState) => Part): Part =>
  useStore(usePlayer().state, select);

/** For the bar and the clock only, since it changes several times a second. */
export const useProgress = <Part>(select: (progress: Progress) => Part): Part =>
  useStore(usePlayer().progress, select);

export const useOnlineSubtitles = <Part>(select: (subtitles: OnlineSubtitles) => Part): Part =>
  useStore(usePlayer().subtitles, select);

/** Tells a player which languages the user prefers. */
export function usePreferredLanguages(player: Player) {
  const { data, isError } = usePreferencesQuery();
  useEffect(() => setWishes(player, data ?? (isError ? NO_WISHES : null)), [player, data, isError]);
}

const NO_WISHES = { preferredAudioLang: null, preferredSubLang: null };

/** For the functions that change it. */
export function usePlayer(): Player {
  const player = use(ShownPlayer);
  if (!player) throw new Error('No player is shown here');
  return player;
}
