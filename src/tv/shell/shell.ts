import type { ReactNode } from 'react';
import { create } from 'zustand';
import type { MovieCardDto, SeriesCardDto } from '@/api/contracts/catalog';
import { useModalGateStore } from '@/app/modalGate';
import type { ItemPage } from '@/data/itemPage';
import type { KnownMatch } from '@/data/sports/match';
import type { TitleStub } from '@/data/titles/titleStub';
import type { WatchSubject } from '@/data/titles/watchSubject';
import { setStage } from '@/playback/launch';
import type { PlaybackRequest } from '@/playback/request';

export type TvRoute = 'home' | 'live' | 'movies' | 'series' | 'matchday' | 'watchlist';

/** The pages that open over others, and what each is told. They stand in `tv/pages.ts`. */
export type OverlayPages = {
  guide: object;
  fixture: { fixture: KnownMatch };
  sport: { sport: string; name: string };
  countries: { sport: string; name: string };
  countryLeagues: { sport: string; country: string };
  league: { id: string; name: string };
  team: { id: string; name: string };
  film: { film: MovieCardDto | TitleStub };
  series: { series: SeriesCardDto | TitleStub };
  person: { id: number; name: string };
  watchState: { subject: WatchSubject };
  settings: { section?: 'playlists' | 'trakt' };
  legal: { kind: 'privacy' | 'terms' };
  favorites: object;
  traktWatchlist: object;
  history: object;
  reminders: object;
  search: object;
};

type NamedPage = {
  [Name in keyof OverlayPages]: { page: Name; props: OverlayPages[Name] };
}[keyof OverlayPages];

type Content = NamedPage | (() => ReactNode);

export type OverlayEntry = {
  /** Grows with each overlay that is opened. */
  id: number;
  content: Content;
};

export type ShellState = {
  route: TvRoute;
  /** In the order of their first visit; their pages are kept. */
  visited: readonly TvRoute[];
  /** Grows each time the user goes to a route, also to the one that shows. */
  visits: number;
  /** Bottom first. */
  overlays: readonly OverlayEntry[];
  playback: PlaybackRequest | null;
};

const START: ShellState = {
  route: 'home',
  visited: ['home'],
  visits: 0,
  overlays: [],
  playback: null,
};

/** Where the user is in the TV interface. Pages select from it and call the functions below. */
export const useTvShell = create<ShellState>(() => START);

/** Neither the player nor a message of the app lies over the shell. */
export function useIsScreenFree(): boolean {
  const isPlaying = useTvShell(({ playback }) => playback !== null);
  const hasModal = useModalGateStore(({ count }) => count > 0);
  return !isPlaying && !hasModal;
}

/** Nothing at all lies over the pages. */
export function useCanvasActive(): boolean {
  const hasOverlay = useTvShell(({ overlays }) => overlays.length > 0);
  return useIsScreenFree() && !hasOverlay;
}

export const navigate = (route: TvRoute) =>
  useTvShell.setState(({ visited, visits }) => ({
    overlays: [],
    route,
    visited: visited.includes(route) ? visited : [...visited, route],
    visits: visits + 1,
  }));

/** Pages open each other by name: importing each other they would stand in a circle. */
export const openPage = <Name extends keyof OverlayPages>(page: Name, props: OverlayPages[Name]) =>
  openOverlay({ page, props } as NamedPage);

export const openItemPage = (page: ItemPage) => openOverlay(page);

export function openOverlay(content: Content) {
  lastOverlayId += 1;
  useTvShell.setState(({ overlays }) => ({ overlays: [...overlays, { id: lastOverlayId, content }] }));
}

/** Takes the top one away. */
export const closeOverlay = () =>
  useTvShell.setState(({ overlays }) => ({ overlays: overlays.slice(0, -1) }));

export const closeAllOverlays = () => useTvShell.setState({ overlays: [] });

/** A second request while something plays comes from a late answer, and is nobody's wish any more. */
export function startPlayback(playback: PlaybackRequest) {
  if (!useTvShell.getState().playback) useTvShell.setState({ playback });
}

export const stopPlayback = () => useTvShell.setState({ playback: null });

setStage({ place: useTvShell.getState, play: startPlayback });

export const resetShell = () => useTvShell.setState(START);

let lastOverlayId = 0;
