import type { ShelfItem } from '../../src/api/contracts/home';
import { FollowReq, type FollowRowDto, FollowTarget } from '../../src/api/contracts/userData';
import { check } from '../check';
import { readAtOnce } from '../db';
import { newId } from '../ids';
import { channelCard, titleCard } from '../library/reading';
import { canonicalRef } from '../library/refs';
import { portionsOf, sendPortions } from '../portions';
import type { Owner, Routes, Service } from '../service';
import { crestOf } from '../sports/sports';
import { tellOtherDevices } from '../tellOtherDevices';

type FollowEntry = Pick<FollowRowDto, 'id' | 'entityType' | 'entityRef' | 'label'> & {
  canonical: string;
  createdAt: number;
};

/** Those of some types or all, the latest first. */
export const followsOf = ({ db }: Service, owner: Owner, types = FollowTarget.shape.entityType.options) =>
  db
    .prepare<[string, string], FollowEntry>(
      `select * from follows where owner = ? and entityType in (select value from json_each(?)) order by createdAt desc`,
    )
    .all(owner, JSON.stringify(types));

/** What a saved title or channel looks like; null when no list of the owner has it any more. */
export function cardOfFollow(
  service: Service,
  owner: Owner,
  { entityType, canonical }: Pick<FollowEntry, 'entityType' | 'canonical'>,
): ShelfItem | null {
  if (entityType === 'channel') {
    const data = channelCard(service, owner, canonical);
    return data && { type: 'channel', data };
  }
  return entityType === 'movie' || entityType === 'series'
    ? titleCard(service, owner, entityType, canonical)
    : null;
}

export const routes: Routes = (app, service) => {
  const { db, now } = service;

  app.get('/follows', ({ owner }, reply) => {
    const rowOf = ({
      id,
      entityType,
      entityRef,
      canonical,
      label,
      createdAt,
    }: FollowEntry): FollowRowDto => ({
      id,
      entityType,
      entityRef,
      label,
      createdAt: new Date(createdAt).toISOString(),
      card: cardOfFollow(service, owner, { entityType, canonical }),
      crestUrl: crestOf(service, entityType, entityRef),
    });
    function* portions() {
      const follows = followsOf(service, owner);
      for (const portion of portionsOf(follows)) yield readAtOnce(service, () => portion.map(rowOf));
    }
    return sendPortions(reply, 'items', portions());
  });

  app.post('/follows', (request, reply) => {
    const { owner, body } = request;
    const { entityType, entityRef, label = null } = check(FollowReq, body);
    db.prepare(
      `insert into follows (id, owner, entityType, entityRef, canonical, label, createdAt) values (?, ?, ?, ?, ?, ?, ?)
       on conflict (owner, entityType, canonical) do update set entityRef = excluded.entityRef, label = excluded.label`,
    ).run(newId(), owner, entityType, entityRef, canonicalOf(service, entityType, entityRef), label, now());
    tellOtherDevices(service, request, 'follows');
    return reply.code(204).send();
  });

  app.delete('/follows', (request, reply) => {
    const { owner, query } = request;
    const { entityType, entityRef } = check(FollowTarget, query);
    // By its own name too: the other one can't be told any more once the title has left the playlist.
    db.prepare(
      'delete from follows where owner = ? and entityType = ? and (canonical = ? or entityRef = ?)',
    ).run(owner, entityType, canonicalOf(service, entityType, entityRef), entityRef);
    tellOtherDevices(service, request, 'follows');
    return reply.code(204).send();
  });
};

const canonicalOf = (service: Service, type: FollowTarget['entityType'], ref: string) =>
  canonicalRef(service, ref, type === 'series' ? 'series' : 'movie');
