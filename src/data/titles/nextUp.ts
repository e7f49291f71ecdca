/** From here on, an episode or a film counts as watched. */
export const WATCHED_PERCENT = 90;

const REWIND_SEC = 8;

/** A little before the place where it was left. */
export const resumeFrom = (positionSec: number) => Math.max(0, Math.round(positionSec) - REWIND_SEC);

type Episode = { extId: string; season: number };
type Progress = { percent: number };

/** A series doesn't begin with its specials, though they are numbered before all else. */
export const firstSeason = (seasons: readonly number[]): number | undefined =>
  seasons.find((season) => season > 0) ?? seasons[0];

/**
 * The episode to go on with, in viewing order: the latest that was begun, else the first that wasn't
 * watched, else the first of all.
 */
export function nextUp<Ep extends Episode, Resume extends Progress>(
  episodes: readonly Ep[],
  resumes: ReadonlyMap<string, Resume>,
  watched: ReadonlySet<string> = new Set(),
): { episode: Ep; resume: Resume | null } | null {
  const isBegun = ({ extId }: Ep) => (resumes.get(extId)?.percent ?? WATCHED_PERCENT) < WATCHED_PERCENT;
  const isOpen = (episode: Ep) =>
    !watched.has(episode.extId) && (!resumes.has(episode.extId) || isBegun(episode));
  const begun = episodes.findLast((episode) => isBegun(episode) && !watched.has(episode.extId));
  const specialsLast = [
    ...episodes.filter(({ season }) => season > 0),
    ...episodes.filter(({ season }) => season === 0),
  ];
  const episode = begun ?? specialsLast.find(isOpen) ?? specialsLast[0];
  return episode ? { episode, resume: (begun && resumes.get(begun.extId)) ?? null } : null;
}
