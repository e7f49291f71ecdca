/** From here on, an episode or a film counts as watched. */
export const WATCHED_PERCENT = 90;

const REWIND_SEC = 8;

/** A little before the place where it was left. */
export const resumeFrom = (positionSec: number) => Math.max(0, Math.round(positionSec) - REWIND_SEC);

type Episode = { extId: string };
type Progress = { percent: number };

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
  const episode = begun ?? episodes.find(isOpen) ?? episodes[0];
  return episode ? { episode, resume: (begun && resumes.get(begun.extId)) ?? null } : null;
}
