/**
 * The names of watchable things in progress, history, watched marks and follows:
 *
 *     tmdb:7                                       a film or series that TMDB knows
 *     item:<item id>                               one of a playlist
 *     item:<playlist>:<ext id>, movie:<same>       the same, by the provider's own number
 *     tmdbep:7:2:4, item:<series item id>:2:4      an episode
 *     channel:<playlist>:<ext id>
 */
export type ParsedRef =
  | { type: 'title'; title: TitleName }
  | { type: 'episode'; series: TitleName; season: number; episode: number }
  | { type: 'channel'; playlistId: string; extId: string };

export type TitleName = { tmdbId: number } | { itemId: string } | { playlistId: string; extId: string };

export function parseRef(ref: string): ParsedRef | null {
  const [scheme, ...parts] = ref.split(':');
  const [first, second, third] = parts;
  if (!first || parts.includes('')) return null;
  if (scheme === 'tmdb') return parts.length === 1 ? titleOf(tmdbName(first)) : null;
  if (scheme === 'tmdbep') return parts.length === 3 ? episodeOf(tmdbName(first), second!, third!) : null;
  if (scheme === 'item' && parts.length === 3) return episodeOf({ itemId: first }, second!, third!);
  if (scheme === 'item' && parts.length === 1) return titleOf({ itemId: first });
  if (!second || parts.length > 2) return null;
  const place = { playlistId: first, extId: second };
  if (scheme === 'channel') return { type: 'channel', ...place };
  return scheme === 'item' || scheme === 'movie' ? titleOf(place) : null;
}

/** A title goes by TMDB's number wherever it has one, so that all its copies are one. */
export const filmRef = (film: { tmdbId: number | null; playlistId: string; extId: string }) =>
  film.tmdbId === null ? `movie:${film.playlistId}:${film.extId}` : tmdbRef(film.tmdbId);

export const episodeRef = (
  series: { tmdbId: number | null; itemId: string },
  { season, episode }: { season: number; episode: number },
) =>
  series.tmdbId === null
    ? `item:${series.itemId}:${season}:${episode}`
    : `tmdbep:${series.tmdbId}:${season}:${episode}`;

export const channelWatchRef = ({ playlistId, extId }: { playlistId: string; extId: string }) =>
  `channel:${playlistId}:${extId}`;

export const tmdbRef = (tmdbId: number) => `tmdb:${tmdbId}`;

/** The name of a film or a series out of a parsed reference. */
export function titleRef(title: TitleName): string {
  if ('tmdbId' in title) return tmdbRef(title.tmdbId);
  return 'itemId' in title ? `item:${title.itemId}` : `item:${title.playlistId}:${title.extId}`;
}

/** The bare id of a followed league or team: some references name their kind or source before it. */
export const followedId = (ref: string) => ref.replace(/^(?:tsdb|team|league):/i, '').trim();

const isNumber = (text: string) => /^\d+$/.test(text);
const tmdbName = (id: string): TitleName | null => (isNumber(id) ? { tmdbId: Number(id) } : null);
const titleOf = (title: TitleName | null): ParsedRef | null => title && { type: 'title', title };

const episodeOf = (series: TitleName | null, season: string, episode: string): ParsedRef | null =>
  series && isNumber(season) && isNumber(episode)
    ? { type: 'episode', series, season: Number(season), episode: Number(episode) }
    : null;

type ListedTitle = { id: string; playlistId: string; extId: string; tmdbId: number | null };

/** All names that a title may have been saved under, here or on another device; the best one first. */
export const namesOfTitle = ({ id, playlistId, extId, tmdbId }: ListedTitle): string[] => [
  ...(tmdbId === null ? [] : [tmdbRef(tmdbId)]),
  `item:${id}`,
  `item:${playlistId}:${extId}`,
  `movie:${playlistId}:${extId}`,
];
