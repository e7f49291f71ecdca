import { playlistsOf } from '../library/playlists';
import type { Owner, Service } from '../service';
import type { SourceName } from './keys';

/**
 * Who answers what isn't bound to an id: the real source once there is a key for it; else the invented one,
 * but only for somebody who is just trying the app out; else nobody.
 */
export function whoAnswers(service: Service, owner: Owner, name: SourceName): 'source' | 'sample' | null {
  if (service.sources[name]) return 'source';
  const playlists = playlistsOf(service, owner);
  return playlists.length > 0 && playlists.every(({ isSample }) => isSample === 1) ? 'sample' : null;
}
