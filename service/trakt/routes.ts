/*
 * Puts linking, syncing and scrobbling on HTTP paths, and keeps a timer that sends what is still
 * waiting. Most handlers let `traktSite` pick who answers for the owner, then call it with the
 * same service and owner.
 */
import { TraktScrobbleReq } from '../../src/api/contracts/integrations';
import { check } from '../check';
import { Failure } from '../failure';
import type { Routes } from '../service';
import { soon } from '../sources/answers';
import { syncWhatWaits } from './sync';
import { traktSite, traktStatus, traktWatchlist } from './trakt';

const TRY_AGAIN_MS = 60_000;
/** After many questions, the next turn can be minutes away. */
const PATIENCE_MS = 20_000;

export const routes: Routes = (app, service) => {
  app.get('/integrations/trakt/status', ({ owner }) => traktStatus(service, owner));

  app.get('/integrations/trakt/watchlist', ({ owner }) => traktWatchlist(service, owner));

  app.post('/integrations/trakt/device-code', ({ owner, session }) => {
    // A guest has an owner but no user id, and gets no code.
    if (!session.userId) throw new Failure(403, 'account_required', 'errors.account_required');
    return soon(traktSite(service, owner).startLinking(service, owner), PATIENCE_MS);
  });

  app.post<{ Params: { id: string } }>('/integrations/trakt/device-code/:id/poll', ({ owner, params }) =>
    traktSite(service, owner).pollLinking(service, owner, params.id),
  );

  app.delete('/integrations/trakt', ({ owner }, reply) => {
    traktSite(service, owner).disconnect(service, owner);
    return reply.code(204).send();
  });

  app.post('/integrations/trakt/sync', ({ owner }) => traktSite(service, owner).sync(service, owner));

  app.post('/integrations/trakt/scrobble', ({ owner, body }, reply) => {
    // The body is checked before it is handed on. The 204 says that it was accepted, not that
    // Trakt has heard of it.
    traktSite(service, owner).scrobble(service, owner, check(TraktScrobbleReq, body));
    return reply.code(204).send();
  });

  // One timer serves all owners. Left running after the service closes, it would go on using the
  // service and keep the process alive.
  const timer = setInterval(() => syncWhatWaits(service), TRY_AGAIN_MS);
  service.onClose(() => clearInterval(timer));
};
