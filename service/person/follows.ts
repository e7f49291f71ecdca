import type { ShelfItem } from '../../src/api/contracts/home';
import { FollowReq, type FollowRowDto, FollowTarget } from '../../src/api/contracts/userData';
import { check } from '../check';
import { newId } from '../ids';
import { channelCard, titleCard } from '../library/reading';
import { canonicalRef } from '../library/refs';
import type { Owner, Routes, Service } from '../service';
import { crestOf } from '../sports/sports';

type FollowEntry = Pick<FollowRowDto, 'id' | 'entityType' | 'entityRef' | 'label'> & { createdAt: number };

export const followsOf = ({ db }: Service, owner: Owner) =>
  db
    .prepare<[string], FollowEntry>('select * from follows where owner = ? order by createdAt desc')
    .all(owner);

/** What a saved title or channel looks like; null when no list of the owner has it any more. */
export function cardOfFollow(
  service: Service,
  owner: Owner,
  { entityType, entityRef }: FollowTarget,
): ShelfItem | null {
  if (entityType === 'channel') {
    const data = channelCard(service, owner, entityRef);
    return data && { type: 'channel', data };
  }
  return entityType === 'movie' || entityType === 'series'
    ? titleCard(service, owner, entityType, entityRef)
    : null;
}

export const routes: Routes = (app, service) => {
  const { db, now } = service;

  app.get('/follows', ({ owner }): { items: FollowRowDto[] } => ({
    items: followsOf(service, owner).map(({ id, entityType, entityRef, label, createdAt }) => ({
      id,
      entityType,
      entityRef,
      label,
      createdAt: new Date(createdAt).toISOString(),
      card: cardOfFollow(service, owner, { entityType, entityRef }),
      crestUrl: crestOf(service, entityType, entityRef),
    })),
  }));

  app.post('/follows', ({ owner, body }, reply) => {
    const { entityType, entityRef, label = null } = check(FollowReq, body);
    db.prepare(
      `insert into follows (id, owner, entityType, entityRef, canonical, label, createdAt) values (?, ?, ?, ?, ?, ?, ?)
       on conflict (owner, entityType, canonical) do update set entityRef = excluded.entityRef, label = excluded.label`,
    ).run(newId(), owner, entityType, entityRef, canonicalOf(service, entityType, entityRef), label, now());
    return reply.code(204).send();
  });

  app.delete('/follows', ({ owner, query }, reply) => {
    const { entityType, entityRef } = check(FollowTarget, query);
    // By its own name too: the other one can't be told any more once the title has left the playlist.
    db.prepare(
      'delete from follows where owner = ? and entityType = ? and (canonical = ? or entityRef = ?)',
    ).run(owner, entityType, canonicalOf(service, entityType, entityRef), entityRef);
    return reply.code(204).send();
  });
};

const canonicalOf = (service: Service, type: FollowTarget['entityType'], ref: string) =>
  canonicalRef(service, ref, type === 'series' ? 'series' : 'movie');
