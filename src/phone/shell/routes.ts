/*
 * Types the phone's navigation: which tabs and pages there are and what each must be given, so
 * that a wrong name or a missing parameter fails to compile. `undefined` marks a page that takes
 * nothing. The only code that runs is `useRootNav`, which hands out the navigation object typed
 * with this table.
 */
import { useNavigation } from '@react-navigation/native';
import type { MovieCardDto, SeriesCardDto } from '@/api/contracts/catalog';
import type { TitleKind } from '@/api/contracts/titles';
import type { KnownMatch } from '@/data/sports/match';
import type { TitleStub } from '@/data/titles/titleStub';
import type { WatchSubject } from '@/data/titles/watchSubject';
import type { PagesNavigation } from '@/native/pages/createPages';

export type TabParams = {
  Home: undefined;
  Live: undefined;
  Movies: undefined;
  Series: undefined;
  MatchDay: undefined;
};

/** All pages and what each is told. They stand in `phone/pages.ts`, and open each other by name. */
export type RootStackParams = {
  Tabs: { screen: keyof TabParams } | undefined;
  /**
   * The page may get a mere stub, so it can't count on the fields that only a full card has.
   */
  MovieDetail: { film: MovieCardDto | TitleStub };
  SeriesDetail: { series: SeriesCardDto | TitleStub };
  WatchStateManager: { subject: WatchSubject };
  Category: { playlistId: string; kind: TitleKind; categoryId: string; categoryName: string };
  Search: undefined;
  Settings: undefined;
  SettingsAccount: undefined;
  SettingsConnections: undefined;
  SettingsPlaylists: undefined;
  SettingsGroups: undefined;
  SettingsPlayer: undefined;
  SettingsOnlineSubtitles: undefined;
  SettingsSubtitleLanguages: undefined;
  SettingsMatchDay: undefined;
  SettingsLanguage: undefined;
  SettingsPreferences: undefined;
  SettingsHomeLayout: undefined;
  MatchDaySport: { slug: string; name: string };
  /**
   * The id alone is enough to open the page; the name titles it until the league is loaded.
   */
  MatchDayLeague: { leagueId: string; name?: string };
  MatchDayTeam: { teamId: string; name?: string };
  MatchDayFavorites: undefined;
  FixtureDetail: { fixture: KnownMatch };
  Person: { tmdbId: number; name: string };
  Watchlist: undefined;
  MyFavorites: undefined;
  History: undefined;
  VodRail: { source: 'continue' | 'favorites'; kind: TitleKind };
  TraktWatchlist: undefined;
  Guide: undefined;
  Reminders: undefined;
  /** Opened by `startPlayback`. */
  Player: undefined;
};

/**
 * Derived from the table, so a page added there is included at once.
 */
export type PageName = Exclude<keyof RootStackParams, 'Tabs'>;

/** Where a page leads on: `navigate`, or `push` for a page whose like may be open already. */
export const useRootNav = () => useNavigation<PagesNavigation<RootStackParams>>();
