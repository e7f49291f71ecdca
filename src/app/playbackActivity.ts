let running = 0;

/** Held by a player while it is open; background work that would disturb it waits. Returns its end. */
export function beginPlaybackActivity(): () => void {
  let ended = false;
  running += 1;
  return () => {
    if (!ended) running -= 1;
    ended = true;
  };
}

export const isPlaybackActive = () => running > 0;
