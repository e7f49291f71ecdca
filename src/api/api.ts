/*
 * Maps typed method calls to requests on the service's HTTP routes and hands back the answers. A
 * call builds its address from fixed text, `path` for segments given by the caller and `qs` for
 * the query, passes it to a method of `http`, and may run the result through `itemsOf` or
 * `session`. AuthSession and LinkCodeRes are imported as values because they validate at run time;
 * the other contracts are types, erased when compiled, so a wrong answer under them goes unnoticed
 * here. No state is kept between calls.
 */
import {
  AuthSession,
  type DeviceRegisterReq,
  LinkCodeRes,
  type LinkedDevicesRes,
  type RegisterStartRes,
} from './contracts/auth';
import type {
  CatalogSnapshotRes,
  CatalogSyncRes,
  EpisodesRes,
  MoviePage,
  SeriesPage,
} from './contracts/catalog';
import type { EpgEntryDto, EpgNowAllRes, EpgNowRes, EpgTableRes, EpgWindowRes } from './contracts/guide';
import type { ContinueWatchingRes, HomeRes } from './contracts/home';
import type {
  OpenSubtitlesLanguagesDto,
  OpenSubtitlesLoginReq,
  OpenSubtitlesPreferencesDto,
  OpenSubtitlesPreferencesReq,
  OpenSubtitlesStatusDto,
  SubtitleDownloadDto,
  SubtitleDownloadReq,
  SubtitleResultDto,
  SubtitleSearchReq,
  TraktDeviceCodeDto,
  TraktPollDto,
  TraktScrobbleReq,
  TraktStatusDto,
  TraktSyncRes,
  TraktWatchlistDto,
  WatchedSetManyReq,
  WatchedSetReq,
  WatchedStatusDto,
} from './contracts/integrations';
import type { PlaylistCreateReq, PlaylistDto, StreamAccess } from './contracts/playlists';
import type { PersonDetailDto, SearchRes } from './contracts/search';
import type {
  BroadcastStationDto,
  ChannelSuggestionDto,
  FixtureCardDto,
  FixtureDetailDto,
  LeagueDto,
  SportCatalogItemDto,
  SportCountryDto,
  StandingRowDto,
  TeamDetailDto,
  TeamDto,
} from './contracts/sports';
import type { TitleDetailDto, TitleKind } from './contracts/titles';
import type {
  FollowReq,
  FollowRowDto,
  FollowTarget,
  HistoryListRes,
  PreferencesDto,
  PreferencesPutReq,
  ProgressUpsertReq,
  ReminderCreateReq,
  ReminderDto,
} from './contracts/userData';
import { type Abortable, http, qs } from './http';

/**
 * Given to `qs` as it is, so the field names double as query names and renaming one changes the
 * request. A page's `nextCursor` goes back in as `cursor`; it may be null there but not here, so a
 * caller has to deal with null before asking again.
 */
type PageParams = { cursor?: string; limit?: number; locale?: string; category?: string };

/** A path whose parts may hold any character. */
const path = (texts: TemplateStringsArray, ...parts: string[]) =>
  texts.reduce((whole, text, i) => whole + encodeURIComponent(parts[i - 1]!) + text);

/**
 * Unwraps { items: [a, b] } to [a, b] once the answer is in. Anything beside `items` is lost, and
 * a failed request rejects through it unchanged.
 */
const itemsOf = async <Item>(answer: Promise<{ items: Item[] }>) => (await answer).items;

/** Sessions are checked when they arrive; all other answers are taken as their contract says. */
const session = async (answer: Promise<unknown>) => AuthSession.parse(await answer);

/** The operations of the service, each one call. */
export const api = {
  meta: {
    health: () => http.get<{ version: string }>('/health'),
    config: () => http.get<{ publicUrl?: string }>('/config'),
  },

  auth: {
    // Like the other calls wrapped in `session`, this rejects when the answer lacks a token or
    // deviceId, so a caller gets either a checked session or an error. Fields that AuthSession
    // doesn't list are stripped.
    device: (device: DeviceRegisterReq, options?: Abortable) =>
      session(http.post('/auth/device', device, options)),
    // The inner `session` is the checking function above and not this property, since the keys of
    // an object are not in scope inside its own methods.
    session: () => session(http.get('/auth/session')),
    // Yields no session, just `ok` and an expiry; the session comes from registerVerify, called
    // with the email and the code.
    registerStart: (email: string, password: string, locale?: string) =>
      http.post<RegisterStartRes>('/auth/register/start', { email, password, locale }),
    registerVerify: (email: string, code: string) =>
      session(http.post('/auth/register/verify', { email, code })),
    login: (email: string, password: string) => session(http.post('/auth/login', { email, password })),
    google: (idToken: string) => session(http.post('/auth/google', { idToken })),
    emailExists: (email: string) => http.post<{ exists: boolean }>('/auth/email/exists', { email }),
    // Parsed at run time like a session, so a missing url or an `expiresAt` that isn't an ISO time
    // in UTC rejects here and not later in the caller.
    createLinkCode: async () => LinkCodeRes.parse(await http.post('/auth/link-code')),
    linkClaim: (code: string) => http.post('/auth/link/claim', { code }),
    passwordForgot: (email: string) => http.post('/auth/password/forgot', { email }),
    // Answers with a checked session, unlike passwordForgot and passwordChange, whose answers are
    // passed on as they come.
    passwordReset: (email: string, code: string, newPassword: string) =>
      session(http.post('/auth/password/reset', { email, code, newPassword })),
    passwordChange: (currentPassword: string, newPassword: string) =>
      http.post('/auth/password/change', { currentPassword, newPassword }),
    listDevices: () => http.get<LinkedDevicesRes>('/auth/devices'),
    // `path` starts from the first fixed text, then adds an encoded part and the next text: the id
    // 'a/b' gives '/auth/devices/' + 'a%2Fb' + '/unlink'. Without the encoding the slash would
    // split the id into two segments.
    unlinkDevice: (deviceId: string) => http.post(path`/auth/devices/${deviceId}/unlink`),
    // The answer has to be a session as well; one whose `userId` and `email` are null passes the
    // check.
    deleteAccount: (password: string) => session(http.post('/auth/account/delete', { password })),
  },

  push: {
    fcmRegister: (token: string, platform: DeviceRegisterReq['platform']) =>
      http.post('/push/fcm/register', { token, platform }),
  },

  integrations: {
    trakt: {
      status: () => http.get<TraktStatusDto>('/integrations/trakt/status'),
      watchlist: () => http.get<TraktWatchlistDto>('/integrations/trakt/watchlist'),
      deviceCode: () => http.post<TraktDeviceCodeDto>('/integrations/trakt/device-code'),
      // Asks once; repeating it is up to the caller, who has to keep the attemptId for that.
      poll: (attemptId: string) =>
        http.post<TraktPollDto>(path`/integrations/trakt/device-code/${attemptId}/poll`),
      disconnect: () => http.del('/integrations/trakt'),
      scrobble: (scrobble: TraktScrobbleReq) => http.post('/integrations/trakt/scrobble', scrobble),
      sync: () => http.post<TraktSyncRes>('/integrations/trakt/sync'),
    },
    subtitles: {
      status: () => http.get<OpenSubtitlesStatusDto>('/integrations/subtitles/status'),
      login: (account: OpenSubtitlesLoginReq) =>
        http.post<OpenSubtitlesStatusDto>('/integrations/subtitles/login', account),
      disconnect: () => http.del('/integrations/subtitles/connection'),
      languages: () => http.get<OpenSubtitlesLanguagesDto>('/integrations/subtitles/languages'),
      savePreferences: (preferences: OpenSubtitlesPreferencesReq) =>
        http.put<OpenSubtitlesPreferencesDto>('/integrations/subtitles/preferences', preferences),
      clearCache: () => http.del('/integrations/subtitles/cache'),
      search: (wanted: SubtitleSearchReq) =>
        itemsOf(http.post<{ items: SubtitleResultDto[] }>('/integrations/subtitles/search', wanted)),
      download: (file: SubtitleDownloadReq) =>
        http.post<SubtitleDownloadDto>('/integrations/subtitles/download', file),
    },
  },

  watched: {
    // A POST although it asks for a status: the refs travel in the body as {"refs":[...]}, so a
    // long list doesn't lengthen the address.
    status: (refs: readonly string[]) => http.post<WatchedStatusDto>('/watched/status', { refs }),
    set: (mark: WatchedSetReq) => http.put('/watched', mark),
    setMany: (marks: WatchedSetManyReq) => http.put('/watched/batch', marks),
  },

  playlists: {
    list: () => http.get<PlaylistDto[]>('/playlists'),
    create: (playlist: PlaylistCreateReq) => http.post<PlaylistDto>('/playlists', playlist),
    remove: (playlistId: string) => http.del(path`/playlists/${playlistId}`),
    refresh: (playlistId: string) => http.post(path`/playlists/${playlistId}/refresh`),
    streamAccess: (playlistId: string) =>
      http.get<StreamAccess>(path`/playlists/${playlistId}/stream-access`),
    /**
     * Where the service passes on a provider's stream that a browser can't read itself. With the `former` path it is
     * opened again, which is refused as `replaced` while another player of the device is on.
     */
    openStream: (stream: { url: string; former?: string }) => http.post<{ path: string }>('/streams', stream),
  },

  catalog: {
    // The tagged template binds tighter than `+`, so `path` encodes the playlist id alone and the
    // query is appended after it. Moving `qs` inside the template would encode its '?' as %3F and
    // its '&' as %26.
    sync: (playlistId: string, since?: string, locale?: string) =>
      http.getLarge<CatalogSyncRes>(path`/catalog/${playlistId}/sync` + qs({ since, locale })),
    // The answer has two shapes: with `current` true there is a version and no lists, so check
    // `current` before reading channels or movies. The signal comes as a plain argument and is
    // wrapped here, where `epg` and `epgTable` take the whole options object.
    snapshot: (playlistId: string, since?: string, locale?: string, signal?: AbortSignal) =>
      http.getLarge<CatalogSnapshotRes>(path`/catalog/${playlistId}/snapshot` + qs({ since, locale }), {
        signal,
      }),
    movies: (playlistId: string, page: PageParams) =>
      http.get<MoviePage>(path`/catalog/${playlistId}/movies` + qs(page)),
    series: (playlistId: string, page: PageParams) =>
      http.get<SeriesPage>(path`/catalog/${playlistId}/series` + qs(page)),
    episodes: (playlistId: string, seriesId: string, locale?: string) =>
      http.get<EpisodesRes>(path`/catalog/${playlistId}/series/${seriesId}/episodes` + qs({ locale })),
    epg: (
      playlistId: string,
      wanted: { channelExtId: string; from?: string; to?: string },
      options?: Abortable,
    ) => http.get<EpgEntryDto[]>(path`/catalog/${playlistId}/epg` + qs(wanted), options),
    epgTable: (playlistId: string, channelExtId: string, options?: Abortable) =>
      http.get<EpgTableRes>(path`/catalog/${playlistId}/epg/table` + qs({ channelExtId }), options),
    // `join()` puts commas between the ids, so ['a', 'b'] is sent as one parameter,
    // channels=a%2Cb, and not as a repeated one.
    epgWindow: (playlistId: string, channels: readonly string[], from: string, to: string) =>
      http.get<EpgWindowRes>(
        path`/catalog/${playlistId}/epg/window` + qs({ channels: channels.join(), from, to }),
      ),
    epgNow: (playlistId: string, channels: readonly string[]) =>
      http.get<EpgNowRes>(path`/catalog/${playlistId}/epg/now` + qs({ channels: channels.join() })),
    epgNowAll: (playlistId: string) => http.getLarge<EpgNowAllRes>(path`/catalog/${playlistId}/epg/now-all`),
  },

  discovery: {
    home: (locale: string) => http.get<HomeRes>(`/home${qs({ locale })}`),
    title: (kind: TitleKind, tmdbId: number, locale: string) =>
      http.get<TitleDetailDto>(path`/title/${kind}/${String(tmdbId)}` + qs({ locale })),
    search: (q: string, locale: string, options?: Abortable) =>
      http.get<SearchRes>(`/search${qs({ q, locale })}`, options),
    // `path` takes strings, hence the String(): 42 with the locale 'en' gives
    // /person/42?locale=en.
    person: (tmdbId: number, locale: string) =>
      http.get<PersonDetailDto>(path`/person/${String(tmdbId)}` + qs({ locale })),
  },

  sports: {
    fixtures: (wanted: { date?: string; sport?: string; scope?: 'all' }) =>
      http.get<FixtureCardDto[]>(`/sports/fixtures${qs(wanted)}`),
    fixture: (fixtureId: string) => http.get<FixtureDetailDto>(path`/sports/fixtures/${fixtureId}`),
    fixtureChannels: (fixtureId: string) =>
      http.get<ChannelSuggestionDto[]>(path`/sports/fixtures/${fixtureId}/channels`),
    fixtureBroadcasters: (fixtureId: string) =>
      http.get<BroadcastStationDto[]>(path`/sports/fixtures/${fixtureId}/broadcasters`),
    catalog: () => http.get<SportCatalogItemDto[]>('/sports/catalog'),
    live: () => http.get<FixtureCardDto[]>('/sports/live'),
    // The default lets leagues() be called bare and still hands `qs` an object.
    leagues: (wanted: { sport?: string; q?: string } = {}) =>
      http.get<LeagueDto[]>(`/sports/leagues${qs(wanted)}`),
    league: (leagueId: string) => http.get<LeagueDto>(path`/sports/leagues/${leagueId}`),
    leagueTeams: (leagueId: string) => http.get<TeamDto[]>(path`/sports/leagues/${leagueId}/teams`),
    leagueStandings: (leagueId: string) =>
      http.get<StandingRowDto[]>(path`/sports/leagues/${leagueId}/standings`),
    leagueSchedule: (leagueId: string, which: 'next' | 'past') =>
      http.get<FixtureCardDto[]>(path`/sports/leagues/${leagueId}/schedule` + qs({ which })),
    team: (teamId: string) => http.get<TeamDetailDto>(path`/sports/teams/${teamId}`),
    sportCountries: (sport: string) => http.get<SportCountryDto[]>(path`/sports/${sport}/countries`),
    sportCountryLeagues: (sport: string, country: string) =>
      http.get<LeagueDto[]>(path`/sports/${sport}/leagues` + qs({ country })),
  },

  userSync: {
    progress: (progress: ProgressUpsertReq) => http.post('/progress', progress),
    continueWatching: () => http.get<ContinueWatchingRes>('/continue-watching'),
    history: (page: { cursor?: string; limit?: number }) => http.get<HistoryListRes>(`/history${qs(page)}`),
    historyRemoveMany: (ids: readonly string[]) => http.post('/history/remove', { ids }),
    getPreferences: () => http.get<PreferencesDto>('/preferences'),
    putPreferences: (preferences: PreferencesPutReq) => http.put('/preferences', preferences),
    verifyPin: (pin: string) => http.post('/preferences/verify-pin', { pin }),
    reminders: {
      list: () => itemsOf(http.get<{ items: ReminderDto[] }>('/reminders')),
      // Gives back the new id alone, which is what `remove` takes; the full rows come from `list`.
      create: (reminder: ReminderCreateReq) => http.post<{ id: string }>('/reminders', reminder),
      remove: (reminderId: string) => http.del(path`/reminders/${reminderId}`),
    },
    follows: {
      list: () => itemsOf(http.get<{ items: FollowRowDto[] }>('/follows')),
      // The label is trimmed first and then cut to 120 characters, so outer blanks don't use up
      // the limit. A label of blanks becomes '', which `||` turns into undefined, and JSON leaves
      // an undefined field out of the body. A missing label ends the same way, because `?.` skips
      // the rest of the chain.
      create: ({ label, ...target }: FollowReq) =>
        http.post('/follows', { ...target, label: label?.trim().slice(0, 120) || undefined }),
      // Picks the two fields that name the target, so an object with more fields can be passed
      // without the rest ending up in the address.
      remove: ({ entityType, entityRef }: FollowTarget) =>
        http.del(`/follows${qs({ entityType, entityRef })}`),
    },
  },
};
