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

/** Marks a title or an episode, by its canonical ref. */
export function setWatched({ db }: Service, owner: Owner, ref: string, watched: boolean) {
  db.prepare(
    watched
      ? 'insert or ignore into watched (owner, ref) values (?, ?)'
      : 'delete from watched where owner = ? and ref = ?',
  ).run(owner, ref);
}

/** What is called watched has nothing left to go on with, unless it was begun again since. */
export function markWatched(
  service: Service,
  owner: Owner,
  ref: string,
  watchedAt = Number.MAX_SAFE_INTEGER,
) {
  const { db } = service;
  db.prepare(
    `insert into watched (owner, ref, markedAt) values (?, ?, ?)
     on conflict do update set markedAt = excluded.markedAt`,
  ).run(owner, ref, Math.min(watchedAt, service.now()));
  db.prepare(
    'update progress set positionSec = durationSec where owner = ? and ref = ? and updatedAt <= ?',
  ).run(owner, ref, watchedAt);
}

/** Whether it has been marked after this time: a device without a network tells late where it was. */
export const isMarkedSince = ({ db, now }: Service, owner: Owner, ref: string, time: number) =>
  db
    .prepare('select 1 from watched where owner = ? and ref = ? and markedAt > ? and markedAt <= ?')
    .get(owner, ref, time, now()) !== undefined;

export const routes: Routes = (app, service) => {
  const { db } = service;

  const mark = (request: FastifyRequest, given: readonly string[], watched: boolean) => {
    const { owner } = request;
    const refs = given.map((ref) => canonicalRef(service, ref));
    db.transaction(() => {
      for (const ref of refs) {
        if (watched) markWatched(service, owner, ref);
        else setWatched(service, owner, ref, false);
      }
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
    mark(request, [ref], watched);
    return reply.code(204).send();
  });

  app.put('/watched/batch', (request, reply) => {
    const { items, watched } = check(WatchedSetManyReq, request.body);
    mark(
      request,
      items.map(({ canonicalRef: ref }) => ref),
      watched,
    );
    return reply.code(204).send();
  });
};
