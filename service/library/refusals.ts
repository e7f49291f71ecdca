/*
 * Turns a provider's HTTP status into the failure that the app's own caller gets: 401 and 403
 * blame the login, 429 the rate limit, and whatever else isn't ok counts as unreachable.
 */
import { Failure } from '../failure';

/** Says why a provider didn't give what it was asked for. */
export function refuseFailed({ ok, status }: { ok: boolean; status: number }) {
  if (ok) return;
  if (status === 401 || status === 403) throw loginRefused();
  if (status === 429) throw new Failure(503, 'provider_limit', 'errors.provider_limit');
  throw unreachable();
}

export const loginRefused = () => new Failure(422, 'playlist_auth_failed', 'errors.playlist_auth_failed');

export const tooLarge = () => new Failure(413, 'payload_too_large', 'errors.playlist_too_large');

export const unreachable = () => new Failure(502, 'playlist_unreachable', 'errors.playlist_unreachable');
