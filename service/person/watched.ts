import {
  WatchedSetManyReq,
  WatchedSetReq,
  type WatchedStatusDto,
  WatchedStatusReq,
} from '../../src/api/contracts/integrations';
import { check } from '../check';
import { canonicalRef } from '../library/refs';
import type { Owner, Routes, Service } from '../service';

/** Marks a title or an episode, by its canonical ref. */
export function setWatched({ db }: Service, owner: Owner, ref: string, watched: boolean) {
  db.prepare(
    watched
      ? 'insert or ignore into watched (owner, ref) values (?, ?)'
      : 'delete from watched where owner = ? and ref = ?',
  ).run(owner, ref);
}

export const routes: Routes = (app, service) => {
  const { db } = service;

  /** What the user calls watched has nothing left to go on with. */
  const mark = (owner: Owner, given: string, watched: boolean) => {
    const ref = canonicalRef(service, given);
    setWatched(service, owner, ref, watched);
    if (watched)
      db.prepare('update progress set positionSec = durationSec where owner = ? and ref = ?').run(owner, ref);
  };

  app.post('/watched/status', ({ owner, body }): WatchedStatusDto => {
    const { refs } = check(WatchedStatusReq, body);
    const find = db.prepare('select 1 from watched where owner = ? and ref = ?');
    return { watchedRefs: refs.filter((ref) => find.get(owner, canonicalRef(service, ref)) !== undefined) };
  });

  app.put('/watched', ({ owner, body }, reply) => {
    const { canonicalRef: ref, watched } = check(WatchedSetReq, body);
    db.transaction(() => mark(owner, ref, watched))();
    return reply.code(204).send();
  });

  app.put('/watched/batch', ({ owner, body }, reply) => {
    const { items, watched } = check(WatchedSetManyReq, body);
    db.transaction(() => {
      for (const { canonicalRef: ref } of items) mark(owner, ref, watched);
    })();
    return reply.code(204).send();
  });
};
