import { playlistsOf } from '../library/playlists';
import type { Owner, Service, Sites } from '../service';
import type { SourceName } from './keys';

/**
 * Who answers what isn't bound to an id: the real source once there is a key for it; else the sample, but only
 * for somebody who is just trying the app out; else nobody.
 */
export function whoAnswers<Name extends SourceName>(
  service: Service,
  owner: Owner,
  name: Name,
  real: Sites[Name],
): Sites[Name] | null {
  if (service.sources[name]) return real;
  const playlists = playlistsOf(service, owner);
  return playlists.length > 0 && playlists.every(({ isSample }) => isSample === 1)
    ? service.sample[name]
    : null;
}
