/** The public sources for which the owner of this installation has keys, and where they are reached. */
export type SourceKeys = {
  titles?: { url: string; key: string };
  /** `redirectUri` is that of the owner's app there; with another, no token is ever renewed. */
  trakt?: { url: string; signInUrl: string; clientId: string; clientSecret?: string; redirectUri: string };
  subtitles?: { url: string; key: string };
  sports?: { url: string; key: string };
};

export type SourceName = keyof SourceKeys;

export function keysOf(settings: NodeJS.ProcessEnv): SourceKeys {
  const { TMDB_TOKEN, TRAKT_CLIENT_ID, TRAKT_CLIENT_SECRET, OPENSUBTITLES_KEY, SPORTSDB_KEY } = settings;
  return {
    ...(TMDB_TOKEN && { titles: { url: 'https://api.themoviedb.org/3', key: TMDB_TOKEN } }),
    ...(TRAKT_CLIENT_ID && {
      trakt: {
        url: 'https://api.trakt.tv',
        signInUrl: 'https://auth.trakt.tv',
        clientId: TRAKT_CLIENT_ID,
        redirectUri: settings.TRAKT_REDIRECT_URI || 'urn:ietf:wg:oauth:2.0:oob',
        ...(TRAKT_CLIENT_SECRET && { clientSecret: TRAKT_CLIENT_SECRET }),
      },
    }),
    ...(OPENSUBTITLES_KEY && {
      subtitles: { url: 'https://api.opensubtitles.com/api/v1', key: OPENSUBTITLES_KEY },
    }),
    ...(SPORTSDB_KEY && { sports: { url: 'https://www.thesportsdb.com/api', key: SPORTSDB_KEY } }),
  };
}

/** TheSportsDB's free key is the same for everybody. */
export const isFreeSportsKey = (key: string) => key === '123';
