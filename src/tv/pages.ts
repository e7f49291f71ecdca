import type { ComponentType } from 'react';
import { TvHome } from './home/TvHome';
import { TvLive } from './live/TvLive';
import { SettingsPage } from './settings/SettingsPage';
import type { MenuItem } from './shell/NavRail';
import type { OverlayPages } from './shell/shell';
import { FixtureDetail } from './sports/FixtureDetail';
import { FilmPage } from './titles/FilmPage';
import { PersonPage } from './titles/PersonPage';
import { SeriesPage } from './titles/SeriesPage';
import { WatchStatePage } from './titles/WatchStatePage';
import { HomeIcon, LiveIcon } from './ui/icons';

/** The main menu and its pages, from top to bottom. */
export const MENU: readonly (MenuItem & { Page: ComponentType })[] = [
  { route: 'home', label: 'nav.home', Icon: HomeIcon, Page: TvHome },
  { route: 'live', label: 'nav.liveTv', Icon: LiveIcon, Page: TvLive },
];

/** What opens over them, and over each other. */
export const OVERLAYS: { [Name in keyof OverlayPages]: ComponentType<OverlayPages[Name]> } = {
  fixture: FixtureDetail,
  film: FilmPage,
  series: SeriesPage,
  person: PersonPage,
  watchState: WatchStatePage,
  settings: SettingsPage,
};
