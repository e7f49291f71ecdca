import { randomInt } from 'node:crypto';
import {
  type TraktDeviceCodeDto,
  type TraktPollDto,
  TraktScrobbleReq,
  type TraktStatusDto,
  type TraktSyncRes,
  type TraktWatchlistDto,
} from '../../src/api/contracts/integrations';
import { check } from '../check';
import { Failure } from '../failure';
import { newId } from '../ids';
import { titleCard } from '../library/reading';
import type { Owner, Routes, Service } from '../service';
import { linkOf, removeLink, saveLink } from '../sources/links';
import { titleIdOf, titleOf } from './titleFacts';

type TraktLink = { username: string; since: number; lastSyncedAt: number };

const WATCHLIST_SIZE = 18;
/** The pretend person at the other end types the code in after so long. */
const CONFIRMED_AFTER_MS = 8000;
const CODE_MS = 600_000;

export function traktWatchlist(service: Service, owner: Owner): TraktWatchlistDto {
  const link = linkOf<TraktLink>(service, owner, 'trakt');
  if (!link) return { connected: false, snapshotAt: null, total: 0, items: [] };
  const items = Array.from({ length: WATCHLIST_SIZE }, (_, i): TraktWatchlistDto['items'][number] => {
    const kind = i % 3 === 2 ? 'series' : 'movie';
    const number = (i * 37) % 700;
    const { title, year } = titleOf(kind, number);
    const tmdbId = titleIdOf(kind, number);
    const card = titleCard(service, owner, kind, `tmdb:${tmdbId}`);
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
  return {
    connected: true,
    snapshotAt: new Date(link.lastSyncedAt).toISOString(),
    total: items.length,
    items,
  };
}

export const routes: Routes = (app, service) => {
  const { now } = service;
  const attempts = new Map<string, { owner: Owner; startedAt: number }>();

  app.get('/integrations/trakt/status', ({ owner }): TraktStatusDto => {
    const link = linkOf<TraktLink>(service, owner, 'trakt');
    const lastSyncedAt = link && new Date(link.lastSyncedAt).toISOString();
    return {
      available: true,
      connected: !!link,
      username: link?.username ?? null,
      initialSyncComplete: !!link,
      lastSyncedAt,
    };
  });

  app.get('/integrations/trakt/watchlist', ({ owner }) => traktWatchlist(service, owner));

  app.post('/integrations/trakt/device-code', ({ owner, session }): TraktDeviceCodeDto => {
    if (!session.userId) throw new Failure(403, 'account_required', 'errors.account_required');
    const attemptId = newId();
    attempts.set(attemptId, { owner, startedAt: now() });
    const userCode = `${randomInt(10 ** 7, 10 ** 8)}`;
    const expiresAt = new Date(now() + CODE_MS).toISOString();
    return {
      attemptId,
      userCode,
      verificationUrl: `${service.publicUrl}/provider/link`,
      expiresAt,
      intervalSec: 3,
    };
  });

  app.post<{ Params: { id: string } }>(
    '/integrations/trakt/device-code/:id/poll',
    ({ owner, params }): TraktPollDto => {
      const attempt = attempts.get(params.id);
      if (attempt?.owner !== owner || now() - attempt.startedAt > CODE_MS) return { status: 'expired' };
      if (now() - attempt.startedAt < CONFIRMED_AFTER_MS) return { status: 'pending' };
      attempts.delete(params.id);
      saveLink(service, owner, 'trakt', {
        username: 'sample-viewer',
        since: now(),
        lastSyncedAt: now(),
      } satisfies TraktLink);
      return { status: 'connected', username: 'sample-viewer' };
    },
  );

  app.delete('/integrations/trakt', ({ owner }, reply) => {
    removeLink(service, owner, 'trakt');
    return reply.code(204).send();
  });

  const linked = (owner: Owner): TraktLink => {
    const link = linkOf<TraktLink>(service, owner, 'trakt');
    if (!link) throw new Failure(409, 'integration_not_connected', 'errors.integration_not_connected');
    return link;
  };

  app.post('/integrations/trakt/sync', ({ owner }): TraktSyncRes => {
    saveLink(service, owner, 'trakt', { ...linked(owner), lastSyncedAt: now() });
    return { lastSyncedAt: new Date(now()).toISOString(), watchedImported: 0, progressImported: 0 };
  });

  app.post('/integrations/trakt/scrobble', ({ owner, body }, reply) => {
    check(TraktScrobbleReq, body);
    linked(owner);
    return reply.code(204).send();
  });
};
