import type { ComponentType } from 'react';
import { AccountPage } from './account/AccountPage';
import { LivePage } from './live/LivePage';
import { PlayerPage } from './player/PlayerPage';
import { ConnectionsPage } from './settings/ConnectionsPage';
import { GroupsPage } from './settings/GroupsPage';
import { HomeLayoutPage } from './settings/HomeLayoutPage';
import { LanguagePage } from './settings/LanguagePage';
import { OnlineSubtitlesPage } from './settings/OnlineSubtitlesPage';
import { PlaybackPage } from './settings/PlaybackPage';
import { PlaylistsPage } from './settings/PlaylistsPage';
import { PreferencesPage } from './settings/PreferencesPage';
import { SettingsPage } from './settings/SettingsPage';
import { SportsCountriesPage } from './settings/SportsCountriesPage';
import { SubtitleLanguagesPage } from './settings/SubtitleLanguagesPage';
import type { RootStackParams, TabParams } from './shell/routes';
import { FavoritesPage } from './sports/FavoritesPage';
import { LeaguePage } from './sports/league/LeaguePage';
import { MatchDayPage } from './sports/MatchDayPage';
import { MatchPage } from './sports/match/MatchPage';
import { SportPage } from './sports/SportPage';
import { TeamPage } from './sports/TeamPage';

/** What stands on the bar below. */
export const TAB_PAGES: Partial<Record<keyof TabParams, ComponentType>> = {
  Live: LivePage,
  MatchDay: MatchDayPage,
};

/** What opens over the tabs, and over each other. Each page is given what it is told as its props. */
export const PAGES: { [Name in PageName]?: ComponentType<PageProps<Name>> } = {
  Player: PlayerPage,
  Settings: SettingsPage,
  SettingsAccount: AccountPage,
  SettingsPlaylists: PlaylistsPage,
  SettingsGroups: GroupsPage,
  SettingsPlayer: PlaybackPage,
  SettingsOnlineSubtitles: OnlineSubtitlesPage,
  SettingsSubtitleLanguages: SubtitleLanguagesPage,
  SettingsConnections: ConnectionsPage,
  SettingsHomeLayout: HomeLayoutPage,
  SettingsMatchDay: SportsCountriesPage,
  SettingsLanguage: LanguagePage,
  SettingsPreferences: PreferencesPage,
  MatchDaySport: SportPage,
  MatchDayLeague: LeaguePage,
  MatchDayTeam: TeamPage,
  MatchDayFavorites: FavoritesPage,
  FixtureDetail: MatchPage,
};

export type PageName = Exclude<keyof RootStackParams, 'Tabs'>;
type PageProps<Name extends PageName> = RootStackParams[Name] extends object ? RootStackParams[Name] : object;
