/** An answer other than success. `messageKey` is a key of the app's `errors` texts. */
export class Failure extends Error {
  constructor(
    readonly status: number,
    readonly code: string,
    readonly messageKey: `errors.${string}`,
    readonly details?: unknown,
  ) {
    super(`${status} ${code}`);
  }
}

export const notFound = () => new Failure(404, 'not_found', 'errors.not_found');
