/*
 * Describes what can be asked of Trakt for an owner, and makes it known to the service's types
 * under the name `trakt`. Results that may come as a promise let one site answer at once and
 * another ask over the network first.
 */
import type {
  TraktDeviceCodeDto,
  TraktPollDto,
  TraktScrobbleReq,
  TraktStatusDto,
  TraktSyncRes,
  TraktWatchlistDto,
} from '../../src/api/contracts/integrations';
import type { Owner, Service } from '../service';

/** What an account there is for. */
export type TraktSite = {
  status: (service: Service, owner: Owner) => TraktStatusDto;
  /** Null without an account. */
  watchlist: (service: Service, owner: Owner) => TraktWatchlistDto | null;
  startLinking: (service: Service, owner: Owner) => TraktDeviceCodeDto | Promise<TraktDeviceCodeDto>;
  pollLinking: (service: Service, owner: Owner, attemptId: string) => TraktPollDto | Promise<TraktPollDto>;
  disconnect: (service: Service, owner: Owner) => void;
  sync: (service: Service, owner: Owner) => TraktSyncRes | Promise<TraktSyncRes>;
  scrobble: (service: Service, owner: Owner, played: TraktScrobbleReq) => void;
};

/**
 * Merges into the interface declared there; it adds a type and nothing at run time.
 */
declare module '../service' {
  interface Sites {
    trakt: TraktSite;
  }
}
