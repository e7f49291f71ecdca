import type { ComponentType } from 'react';
import { TvMovies, TvSeries } from './browse/TvBrowse';
import { TvGuide } from './guide/TvGuide';
import { TvHome } from './home/TvHome';
import { FavoritesPage } from './library/FavoritesPage';
import { HistoryPage } from './library/HistoryPage';
import { RemindersPage } from './library/RemindersPage';
import { TraktPage } from './library/TraktPage';
import { TvWatchlist } from './library/TvWatchlist';
import { TvLive } from './live/TvLive';
import { SearchPage } from './search/SearchPage';
import { LegalPage } from './settings/LegalPage';
import { SettingsPage } from './settings/SettingsPage';
import type { MenuItem } from './shell/NavRail';
import type { OverlayPages } from './shell/shell';
import { CountriesPage } from './sports/CountriesPage';
import { CountryLeaguesPage } from './sports/CountryLeaguesPage';
import { LeaguePage } from './sports/LeaguePage';
import { MatchPage } from './sports/MatchPage';
import { SportPage } from './sports/SportPage';
import { TeamPage } from './sports/TeamPage';
import { TvMatchDay } from './sports/TvMatchDay';
import { FilmPage } from './titles/FilmPage';
import { PersonPage } from './titles/PersonPage';
import { SeriesPage } from './titles/SeriesPage';
import { WatchStatePage } from './titles/WatchStatePage';
import { FilmIcon, HomeIcon, LiveIcon, SeriesIcon, SportsIcon, WatchlistIcon } from './ui/icons';

/** The main menu and its pages, from top to bottom. */
export const MENU: readonly (MenuItem & { Page: ComponentType })[] = [
  { route: 'home', label: 'nav.home', Icon: HomeIcon, Page: TvHome },
  { route: 'live', label: 'nav.liveTv', Icon: LiveIcon, Page: TvLive },
  { route: 'movies', label: 'nav.movies', Icon: FilmIcon, Page: TvMovies },
  { route: 'series', label: 'nav.series', Icon: SeriesIcon, Page: TvSeries },
  { route: 'matchday', label: 'nav.matchday', Icon: SportsIcon, Page: TvMatchDay },
  { route: 'watchlist', label: 'nav.watchlist', Icon: WatchlistIcon, Page: TvWatchlist },
];

/** What opens over them, and over each other. */
export const OVERLAYS: { [Name in keyof OverlayPages]: ComponentType<OverlayPages[Name]> } = {
  guide: TvGuide,
  fixture: MatchPage,
  sport: SportPage,
  countries: CountriesPage,
  countryLeagues: CountryLeaguesPage,
  league: LeaguePage,
  team: TeamPage,
  film: FilmPage,
  series: SeriesPage,
  person: PersonPage,
  watchState: WatchStatePage,
  favorites: FavoritesPage,
  traktWatchlist: TraktPage,
  history: HistoryPage,
  reminders: RemindersPage,
  search: SearchPage,
  settings: SettingsPage,
  legal: LegalPage,
};
