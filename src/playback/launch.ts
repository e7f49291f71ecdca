import type { PlaybackRequest } from './request';

/** What the interface on this device adds. */
type Stage = {
  /** Where the user is: another value once they have gone elsewhere. */
  place: () => unknown;
  play: (request: PlaybackRequest) => void;
};

/** Each interface says this once, before anything can be chosen in it. */
export function setStage(ours: Stage) {
  stage = ours;
}

let stage: Stage;

export const startPlayback = (request: PlaybackRequest) => stage.play(request);

/**
 * Runs what choosing a card begins. It may have to wait for an answer: another card takes its place, and if the
 * user has gone elsewhere meanwhile, what comes late is dropped.
 */
export async function launch<Answer>(
  prepare: () => Promise<Answer>,
  open: (answer: Answer) => void,
): Promise<void> {
  const place = stage.place();
  const ours = ++latest;
  pending = ours;
  const answer = await prepare();
  if (pending === ours) pending = null;
  if (ours === latest && stage.place() === place) open(answer);
}

/** Back while the answer is awaited. False when nothing is. */
export function cancelLaunch(): boolean {
  if (pending === null) return false;
  pending = null;
  latest += 1;
  return true;
}

let latest = 0;
let pending: number | null = null;
