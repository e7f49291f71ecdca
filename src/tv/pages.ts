import type { ComponentType } from 'react';
import { TvHome } from './home/TvHome';
import { TvLive } from './live/TvLive';
import type { MenuItem } from './shell/NavRail';
import type { OverlayPages } from './shell/shell';
import { FixtureDetail } from './sports/FixtureDetail';
import { HomeIcon, LiveIcon } from './ui/icons';

/** The main menu and its pages, from top to bottom. */
export const MENU: readonly (MenuItem & { Page: ComponentType })[] = [
  { route: 'home', label: 'nav.home', Icon: HomeIcon, Page: TvHome },
  { route: 'live', label: 'nav.liveTv', Icon: LiveIcon, Page: TvLive },
];

/** What opens over them, and over each other. */
export const OVERLAYS: { [Name in keyof OverlayPages]: ComponentType<OverlayPages[Name]> } = {
  fixture: FixtureDetail,
};
