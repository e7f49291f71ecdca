import type { EpisodeDto } from '../../src/api/contracts/catalog';
import type { TitleKind } from '../../src/api/contracts/titles';
import { Failure } from '../failure';
import type { Service } from '../service';
import { whenFree } from './library';
import { catalogRow, type PlaylistRow } from './playlists';
import { accountOf } from './secrets';
import { addArt } from './store';
import { renewEpisodes, storedEpisodes } from './storedEpisodes';
import { filmOfXtream, seriesOfXtream } from './xtream';
import type { ProviderFacts } from './xtreamAnswers';

const DAY_MS = 86_400_000;
const BETWEEN_CALLS_MS = 1000;
const SAME_PAGE_MS = 10_000;

/**
 * What an Xtream provider tells of one of its titles. Asked when somebody looks at this one, and never for
 * whole lists: accounts are locked for that.
 */
export function factsFromProvider(
  service: Service,
  playlist: PlaylistRow,
  kind: TitleKind,
  extId: string,
): Promise<ProviderFacts> {
  // A new catalog forgets the pictures that were noted here, so the facts are kept no longer than it.
  const version = catalogRow(service, playlist.id)?.version;
  return service.answers.keep(`provider ${playlist.id} ${version} ${kind} ${extId}`, DAY_MS, async () => {
    await latestTurn(service, playlist.id);
    const facts =
      kind === 'movie'
        ? await filmOfXtream(accountOf(service.dataDir, playlist), extId)
        : (await seriesOnce(service, playlist, extId)).facts;
    const { library } = service;
    await whenFree(library, () =>
      addArt(library, playlist.id, new Set([facts.posterUrl, facts.backdropUrl])),
    );
    return facts;
  });
}

type Turn = { nextAt: number; giveWay: () => void };

/** By playlist. */
const turns = new Map<string, Turn>();

/**
 * Each title that the focus passes on a screen is asked for, and the app can't tell which one somebody will
 * open. So there is one call at a time, for the latest; those before it do without.
 */
async function latestTurn({ now }: Service, playlistId: string): Promise<void> {
  const turn = turns.get(playlistId) ?? { nextAt: 0, giveWay: () => {} };
  turns.set(playlistId, turn);
  turn.giveWay();
  await new Promise<void>((resolve, reject) => {
    const timer = setTimeout(resolve, turn.nextAt - now());
    turn.giveWay = () => {
      clearTimeout(timer);
      reject(new Failure(503, 'provider_limit', 'errors.provider_limit'));
    };
  });
  turn.nextAt = now() + BETWEEN_CALLS_MS;
}

export async function episodesOf(
  service: Service,
  playlist: PlaylistRow,
  extId: string,
): Promise<EpisodeDto[]> {
  const { library } = service;
  const known = await storedEpisodes(library, playlist.id, extId);
  if (playlist.type !== 'xtream') return known;
  try {
    const { episodes } = await seriesOnce(service, playlist, extId);
    return await renewEpisodes(library, playlist.id, extId, { before: known, now: episodes });
  } catch (error) {
    if (known.length > 0) return known; // better than none
    throw error instanceof Failure
      ? error
      : new Failure(502, 'playlist_unreachable', 'errors.playlist_unreachable');
  }
}

type SeriesAnswer = ReturnType<typeof seriesOfXtream>;

/** By playlist and series. */
const justAsked = new Map<string, SeriesAnswer>();

/** The page of a series asks for its facts and its episodes, one shortly after the other. */
function seriesOnce({ dataDir }: Service, playlist: PlaylistRow, extId: string): SeriesAnswer {
  const key = `${playlist.id} ${extId}`;
  const known = justAsked.get(key);
  if (known) return known;
  const answer = seriesOfXtream(accountOf(dataDir, playlist), extId);
  justAsked.set(key, answer);
  const forget = () => justAsked.delete(key);
  answer.then(() => setTimeout(forget, SAME_PAGE_MS).unref(), forget);
  return answer;
}
