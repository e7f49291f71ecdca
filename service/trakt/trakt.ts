import type {
  TraktDeviceCodeDto,
  TraktPollDto,
  TraktScrobbleReq,
  TraktStatusDto,
  TraktSyncRes,
  TraktWatchlistDto,
} from '../../src/api/contracts/integrations';
import { sampleTrakt } from '../sample/trakt';
import type { Owner, Service } from '../service';
import { notAvailable } from '../sources/failures';
import { whoAnswers } from '../sources/whoAnswers';
import { traktTv } from './traktTv';

/** What an account there is for, the real one and the invented one alike. */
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

const SITES: Record<'source' | 'sample', TraktSite> = { source: traktTv, sample: sampleTrakt };

function siteFor(service: Service, owner: Owner): TraktSite | null {
  const who = whoAnswers(service, owner, 'trakt');
  return who && SITES[who];
}

export function traktSite(service: Service, owner: Owner): TraktSite {
  const site = siteFor(service, owner);
  if (site) return site;
  throw notAvailable();
}

export const traktStatus = (service: Service, owner: Owner): TraktStatusDto =>
  siteFor(service, owner)?.status(service, owner) ?? NONE;

/** What somebody wants to see, in their own order. */
export const traktWatchlist = (service: Service, owner: Owner): TraktWatchlistDto =>
  siteFor(service, owner)?.watchlist(service, owner) ?? NO_WATCHLIST;

const NONE: TraktStatusDto = {
  available: false,
  connected: false,
  username: null,
  initialSyncComplete: false,
  lastSyncedAt: null,
};

const NO_WATCHLIST: TraktWatchlistDto = { connected: false, snapshotAt: null, total: 0, items: [] };
