/*
 * Plays a Trakt account that can be linked, read and synced without contacting anyone. Linking
 * starts with startLinking, which notes the attempt, and goes on with repeated calls of
 * pollLinking until enough time has passed and the link is saved. Status, watchlist and sync then
 * work from that saved link.
 */
import { randomInt } from 'node:crypto';
import type { TraktWatchlistItemDto } from '../../src/api/contracts/integrations';
import { newId } from '../ids';
import { titleCard } from '../library/reading';
import type { Owner } from '../service';
import { linkOf, needLink, removeLink, saveLink } from '../sources/links';
import type { TraktSite } from '../trakt/site';
import { titleIdOf, titleOf } from './titleFacts';

/**
 * Both times are in milliseconds. since is the moment of linking and dates the watchlist; only
 * lastSyncedAt moves with a sync.
 */
type TraktLink = { username: string; since: number; lastSyncedAt: number };

const WATCHLIST_SIZE = 18;
/** The pretend person at the other end types the code in after so long. */
const CONFIRMED_AFTER_MS = 8000;
const CODE_MS = 600_000;

/**
 * Held in memory only: after a restart, a code still waiting is reported as expired.
 */
const attempts = new Map<string, { owner: Owner; startedAt: number }>();

/** A pretend Trakt, where everybody has the same list. */
export const sampleTrakt: TraktSite = {
  status(service, owner) {
    const link = linkOf<TraktLink>(service, owner, 'trakt');
    return {
      available: true,
      connected: !!link,
      username: link?.username ?? null,
      initialSyncComplete: !!link,
      lastSyncedAt: link && new Date(link.lastSyncedAt).toISOString(),
    };
  },

  watchlist(service, owner) {
    const link = linkOf<TraktLink>(service, owner, 'trakt');
    // Null means no account is linked, as opposed to an empty list.
    if (!link) return null;
    const items = Array.from({ length: WATCHLIST_SIZE }, (_, i): TraktWatchlistItemDto => {
      // Every third entry is a series: i = 2, 5, 8 and so on.
      const kind = i % 3 === 2 ? 'series' : 'movie';
      // Steps of 37 spread the list over the titles. The last is 17 * 37 = 629, still below 700,
      // so no number repeats.
      const number = (i * 37) % 700;
      const { title, year } = titleOf(kind, number);
      const tmdbId = titleIdOf(kind, number);
      // The card decides whether an entry is playable: null means it isn't.
      const card = titleCard(service, owner, kind, `tmdb:${tmdbId}`);
      // Each entry was listed a day before the one above it. Counting from since keeps these dates
      // the same after a sync.
      const listedAt = new Date(link.since - i * 86_400_000).toISOString();
      return {
        id: `${tmdbId}`,
        rank: i + 1,
        listedAt,
        kind,
        title,
        year,
        tmdbId,
        traktId: tmdbId,
        imdbId: null,
        playable: card !== null,
        card,
      };
    });
    const snapshotAt = new Date(link.lastSyncedAt).toISOString();
    return { connected: true, snapshotAt, total: items.length, items };
  },

  startLinking({ now, publicUrl }, owner) {
    const attemptId = newId();
    attempts.set(attemptId, { owner, startedAt: now() });
    // The code has eight digits and never a leading zero, as the upper bound is excluded. It isn't
    // kept, since time alone confirms the attempt.
    return {
      attemptId,
      userCode: `${randomInt(10 ** 7, 10 ** 8)}`,
      verificationUrl: `${publicUrl}/provider/link`,
      expiresAt: new Date(now() + CODE_MS).toISOString(),
      intervalSec: 3,
    };
  },

  pollLinking(service, owner, attemptId) {
    const { now } = service;
    const attempt = attempts.get(attemptId);
    // An unknown id, another owner's attempt and one older than ten minutes get the same answer.
    if (attempt?.owner !== owner || now() - attempt.startedAt > CODE_MS) return { status: 'expired' };
    // Polling every 3 seconds finds it pending at 3 and 6 and connected at 9.
    if (now() - attempt.startedAt < CONFIRMED_AFTER_MS) return { status: 'pending' };
    // An attempt works once; polling it again gives expired.
    attempts.delete(attemptId);
    const link: TraktLink = { username: 'sample-viewer', since: now(), lastSyncedAt: now() };
    saveLink(service, owner, 'trakt', link);
    return { status: 'connected', username: link.username };
  },

  disconnect: (service, owner) => removeLink(service, owner, 'trakt'),

  sync(service, owner) {
    const link = needLink<TraktLink>(service, owner, 'trakt');
    const lastSyncedAt = service.now();
    // A sync moves only the time, and so reports nothing imported.
    saveLink(service, owner, 'trakt', { ...link, lastSyncedAt });
    return { lastSyncedAt: new Date(lastSyncedAt).toISOString(), watchedImported: 0, progressImported: 0 };
  },

  // Nothing is recorded; void drops the link that needLink returns.
  scrobble: (service, owner) => void needLink(service, owner, 'trakt'),
};
