/*
 * Routes Trakt questions to the site that whoAnswers gives for an owner. Without one, the status
 * and the watchlist fall back to fixed empty answers, while traktSite throws, so its callers
 * always hold a site.
 */
import type { TraktStatusDto, TraktWatchlistDto } from '../../src/api/contracts/integrations';
import type { Owner, Service } from '../service';
import { notAvailable } from '../sources/failures';
import { whoAnswers } from '../sources/whoAnswers';
import type { TraktSite } from './site';
import { traktTv } from './traktTv';

const siteFor = (service: Service, owner: Owner) => whoAnswers(service, owner, 'trakt', traktTv);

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

/**
 * Read when a question comes, after the module has loaded, so it may stand below the functions
 * that name it.
 */
const NONE: TraktStatusDto = {
  available: false,
  connected: false,
  username: null,
  initialSyncComplete: false,
  lastSyncedAt: null,
};

const NO_WATCHLIST: TraktWatchlistDto = { connected: false, snapshotAt: null, total: 0, items: [] };
