/** It broke off, its provider refuses it, or another player has taken the connection. */
export type FailureReason = 'broken' | 'refused' | 'replaced';

/** Why a stream can't be opened. */
export class StreamFailure extends Error {
  constructor(readonly reason: FailureReason) {
    super(`The stream is ${reason}`);
  }
}

export const reasonOf = (error: unknown): FailureReason =>
  error instanceof StreamFailure ? error.reason : 'broken';

/** What isn't there now may come back; who isn't let in should ask no more, or the account gets locked. */
export const reasonFor = (status = 0): FailureReason =>
  status >= 400 && status < 500 && status !== 404 ? 'refused' : 'broken';
