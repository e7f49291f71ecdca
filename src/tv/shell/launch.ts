import { useTvShell } from './shell';

/**
 * Runs what OK on a card begins. It may have to wait for an answer: OK on another card takes its place,
 * and if the user has gone elsewhere meanwhile, what comes late is dropped.
 */
export async function launch<Answer>(
  prepare: () => Promise<Answer>,
  open: (answer: Answer) => void,
): Promise<void> {
  const { route, overlays, playback } = useTvShell.getState();
  const ours = ++latest;
  pending = ours;
  const answer = await prepare();
  if (pending === ours) pending = null;
  const now = useTvShell.getState();
  const isStillHere = now.route === route && now.overlays === overlays && now.playback === playback;
  if (ours === latest && isStillHere) open(answer);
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
