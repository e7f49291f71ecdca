import type { FastifyRequest } from 'fastify';
import {
  WatchedSetManyReq,
  WatchedSetReq,
  type WatchedStatusDto,
  WatchedStatusReq,
} from '../../src/api/contracts/integrations';
import { check } from '../check';
import { canonicalRef } from '../library/refs';
import type { Owner, Routes, Service } from '../service';
import { tellOtherDevices } from '../tellOtherDevices';
import { tellMarks } from '../trakt/sending';

/** From here on, a film or an episode counts as watched. */
export const WATCHED_SHARE = 0.9;

/** It was watched to its end. A device can tell that late, so a mark that was taken back since then stays away. */
export function setWatched({ db, now }: Service, owner: Owner, ref: string, watchedAt: number) {
  db.prepare(
    `insert or ignore into watched (owner, ref) select @owner, @ref where not exists
       (select 1 from takenBack where owner = @owner and ref = @ref and takenBackAt between @watchedAt and @now)`,
  ).run({ owner, ref, watchedAt, now: now() });
}

/** Somebody calls it watched, here or elsewhere. */
export function markWatched({ db, now }: Service, owner: Owner, ref: string, watchedAt = now()) {
  db.prepare(
    `insert into watched (owner, ref, markedAt) values (?, ?, ?)
     on conflict do update set markedAt = excluded.markedAt`,
  ).run(owner, ref, Math.min(watchedAt, now()));
}

/** Takes marks back. A whole series or season begins anew with that, but for the episode that its viewer is in. */
function takeBack({ db, now }: Service, owner: Owner, refs: readonly string[], isWhole: boolean) {
  const unmark = db.prepare('delete from watched where owner = ? and ref = ?');
  const note = db.prepare(
    `insert into takenBack (owner, ref, takenBackAt, anewAt) values (@owner, @ref, @at, @anewAt)
     on conflict do update set takenBackAt = @at, anewAt = max(anewAt, @anewAt)`,
  );
  const isGoingOn = db.prepare(
    `select 1 from progress as place where owner = @owner and ref = @ref and positionSec < durationSec * @share
       and not exists (select 1 from progress where owner = @owner
         and ref > @series and ref < @series || ':' and updatedAt > place.updatedAt)`,
  );
  const at = now();
  for (const ref of refs) {
    const series = /^.+:(?=\d+:\d+$)/.exec(ref)?.[0];
    const beginsAnew = isWhole && series && !isGoingOn.get({ owner, ref, series, share: WATCHED_SHARE });
    unmark.run(owner, ref);
    note.run({ owner, ref, at, anewAt: beginsAnew ? at : 0 });
  }
}

/** What was said of it after somebody was at a place in it. The place itself stays: a mark can be a mistake. */
export function saidSince({ db, now }: Service, owner: Owner, ref: string, time: number) {
  const until = now();
  const since = time > until ? 1 : time; // noted by a clock that ran ahead: whatever was ever said comes after it
  const isSaid = (table: string, column: string) =>
    db
      .prepare(`select 1 from ${table} where owner = ? and ref = ? and ${column} between ? and ?`)
      .get(owner, ref, since, until) !== undefined;
  if (isSaid('takenBack', 'anewAt')) return 'anew';
  return isSaid('watched', 'markedAt') ? 'watched' : null;
}

export const routes: Routes = (app, service) => {
  const { db } = service;

  const mark = (request: FastifyRequest, given: readonly string[], watched: boolean, isWhole: boolean) => {
    const { owner } = request;
    const refs = given.map((ref) => canonicalRef(service, ref));
    db.transaction(() => {
      if (watched) for (const ref of refs) markWatched(service, owner, ref);
      else takeBack(service, owner, refs, isWhole);
      tellMarks(service, owner, refs, watched);
    })();
    tellOtherDevices(service, request, 'watched');
  };

  app.post('/watched/status', ({ owner, body }): WatchedStatusDto => {
    const { refs } = check(WatchedStatusReq, body);
    const find = db.prepare('select 1 from watched where owner = ? and ref = ?');
    return { watchedRefs: refs.filter((ref) => find.get(owner, canonicalRef(service, ref)) !== undefined) };
  });

  app.put('/watched', (request, reply) => {
    const { canonicalRef: ref, watched } = check(WatchedSetReq, request.body);
    mark(request, [ref], watched, false);
    return reply.code(204).send();
  });

  /** A series or a season, of which the last request can hold a single episode. */
  app.put('/watched/batch', (request, reply) => {
    const { items, watched } = check(WatchedSetManyReq, request.body);
    mark(
      request,
      items.map(({ canonicalRef: ref }) => ref),
      watched,
      true,
    );
    return reply.code(204).send();
  });
};
