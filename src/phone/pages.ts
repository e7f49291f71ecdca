/*
 * Ties the names of routes to the components that draw them, in one table for the tabs and one for
 * the pages above them. Screens elsewhere navigate by name, as in push('SettingsConnections'), and
 * needn't import the page they open. Both tables are typed over the full set of names, so a route
 * added to the types without a page here doesn't compile. Names and components often differ:
 * Watchlist opens LibraryPage, and MatchDayFavorites opens FavoritesPage, while MyFavorites has a
 * page of its own. As this module imports the pages, a page that imported it back would close a
 * cycle.
 */
import type { ComponentType } from 'react';
import { AccountPage } from './account/AccountPage';
import { MoviesTab, SeriesTab } from './browse/BrowsePage';
import { CategoryPage } from './browse/CategoryPage';
import { OwnTitlesPage } from './browse/OwnTitlesPage';
import { GuidePage } from './guide/GuidePage';
import { HomePage } from './home/HomePage';
import { HistoryPage } from './library/HistoryPage';
import { LibraryPage } from './library/LibraryPage';
import { MyFavoritesPage } from './library/MyFavoritesPage';
import { RemindersPage } from './library/RemindersPage';
import { TraktPage } from './library/TraktPage';
import { LivePage } from './live/LivePage';
import { PersonPage } from './person/PersonPage';
import { PlayerPage } from './player/PlayerPage';
import { SearchPage } from './search/SearchPage';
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
import type { PageName, RootStackParams, TabParams } from './shell/routes';
import { FavoritesPage } from './sports/FavoritesPage';
import { LeaguePage } from './sports/league/LeaguePage';
import { MatchDayPage } from './sports/MatchDayPage';
import { MatchPage } from './sports/match/MatchPage';
import { SportPage } from './sports/SportPage';
import { TeamPage } from './sports/TeamPage';
import { MoviePage } from './titles/MoviePage';
import { SeriesPage } from './titles/SeriesPage';
import { WatchStatePage } from './titles/WatchStatePage';

/** What stands on the bar below. */
export const TAB_PAGES: Record<keyof TabParams, ComponentType> = {
  Home: HomePage,
  Live: LivePage,
  Movies: MoviesTab,
  Series: SeriesTab,
  MatchDay: MatchDayPage,
};

/** What opens over the tabs, and over each other. Each page is given what it is told as its props. */
export const PAGES: { [Name in PageName]: ComponentType<PageProps<Name>> } = {
  Category: CategoryPage,
  Search: SearchPage,
  VodRail: OwnTitlesPage,
  MovieDetail: MoviePage,
  SeriesDetail: SeriesPage,
  WatchStateManager: WatchStatePage,
  Person: PersonPage,
  Watchlist: LibraryPage,
  MyFavorites: MyFavoritesPage,
  History: HistoryPage,
  Reminders: RemindersPage,
  TraktWatchlist: TraktPage,
  Guide: GuidePage,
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

/**
 * Turns a route's parameters into the props its page must accept. Person is pushed with a tmdbId
 * and a name, and PersonPage takes just these as props. A route without parameters isn't an object
 * type and gives plain `object`, which a component without props satisfies. The test looks at the
 * parameters as a whole: if they could also be undefined, the result would be `object` too, and
 * the page could not demand them.
 */
type PageProps<Name extends PageName> = RootStackParams[Name] extends object ? RootStackParams[Name] : object;
