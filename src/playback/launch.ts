import { ApiRequestError } from '@/api/http';
import { messageKeyOf } from '@/app/messageKeyOf';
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

/** In place of what is still being prepared. */
export function startPlayback(request: PlaybackRequest) {
  cancelLaunch();
  stage.play(request);
}

/**
 * Runs what choosing a card begins. It may have to wait for an answer: another card takes its place, and if the
 * user has gone elsewhere meanwhile, what comes late is dropped. Over as soon as nobody waits any more.
 */
export const launch = <Answer>(
  prepare: () => Promise<Answer>,
  open: (answer: Answer) => void,
): Promise<void> =>
  new Promise((end, fail) => {
    cancelLaunch();
    pending = end;
    const place = stage.place();
    prepare()
      .then((answer) => {
        if (pending !== end) return;
        pending = null;
        if (stage.place() === place) open(answer);
        end();
      })
      .catch(fail);
  });

/** Plays what is being prepared. `onFailure` gets a text key that says why nothing does. */
export const launchPlayback = (
  prepare: () => Promise<PlaybackRequest | null>,
  onFailure: (reasonKey: string) => void,
) =>
  launch(
    () => prepare().then((playback) => playback ?? 'tv.detail.noSource', failureKey),
    (found) => (typeof found === 'string' ? onFailure(found) : startPlayback(found)),
  );

/** A list that the user no longer has plays nothing, however often it is tried. */
const failureKey = (error: unknown) =>
  error instanceof ApiRequestError && error.status === 404 ? 'tv.detail.noSource' : messageKeyOf(error);

/** Back while the answer is awaited. False when nothing is. */
export function cancelLaunch(): boolean {
  const isWaiting = pending !== null;
  pending?.();
  pending = null;
  return isWaiting;
}

/** Ends the launch whose answer is awaited. */
let pending: (() => void) | null = null;
