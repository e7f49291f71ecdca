import type { EpisodeDto } from '../../src/api/contracts/catalog';
import type { PlaylistRow } from '../library/playlists';
import { episodesOf } from '../library/providerTitles';
import { itemCard } from '../library/reading';
import type { Service } from '../service';
import { soon } from '../sources/answers';
import { isSampleTitle } from '../sources/sampleIds';
import { OTHERS_PATIENCE_MS } from './ownFacts';
import { seasonOfTmdb } from './tmdbTitles';

/** The provider's episodes of a series. What it doesn't tell of them is filled in. */
export async function completeEpisodes(
  service: Service,
  playlist: PlaylistRow,
  extId: string,
  locale: string,
): Promise<EpisodeDto[]> {
  const episodes = await episodesOf(service, playlist, extId);
  const series = itemCard(service, playlist.id, 's', extId);
  const tmdbId = series?.tmdbId;
  if (!tmdbId || series.adult || !service.sources.titles || isSampleTitle(tmdbId)) return episodes;
  // Plain lists show the series' own picture for each of them.
  const own = episodes.map((episode) =>
    episode.stillUrl === series.posterUrl ? { ...episode, stillUrl: null } : episode,
  );
  const seasons = new Set(own.filter(hasGaps).map(({ season }) => season));
  const known = new Map(
    await Promise.all(
      [...seasons].map(async (season) => {
        const facts = seasonOfTmdb(service, locale, tmdbId, season);
        return [season, await soon(facts, OTHERS_PATIENCE_MS).catch(() => [])] as const;
      }),
    ),
  );
  return own.map((episode, i) => {
    const facts = known.get(episode.season)?.find((each) => each.episode === episode.episode);
    return {
      ...episode,
      title: episode.title ?? facts?.title ?? null,
      overview: episode.overview ?? facts?.overview ?? null,
      stillUrl: episode.stillUrl ?? facts?.stillUrl ?? episodes[i]!.stillUrl,
      airDate: episode.airDate ?? facts?.airDate ?? null,
    };
  });
}

/** Dates are filled in as well, but are shown nowhere and not worth a question. */
const hasGaps = ({ title, overview, stillUrl }: EpisodeDto) => !(title && overview && stillUrl);
