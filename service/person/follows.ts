/*
 * Keeps what somebody has saved and answers with a card for each. A row holds the ref as it was
 * sent and a canonical one, and by the latter two names of one title become one row. Cards come
 * from the owner's lists first, then from what is known of TMDB titles. What is missing there is
 * fetched after the rows are read, so it shows in a later answer.
 */
import type { ShelfItem } from '../../src/api/contracts/home';
import { parseRef } from '../../src/api/contracts/refs';
import { FollowReq, type FollowRowDto, FollowTarget } from '../../src/api/contracts/userData';
import { check } from '../check';
import { readAtOnce } from '../db';
import { newId } from '../ids';
import { channelCard, findTitle, titleCard } from '../library/reading';
import { canonicalRef } from '../library/refs';
import { oneAtATime } from '../oneAtATime';
import { portionsOf, sendPortions } from '../portions';
import { preferencesOf } from '../preferences';
import type { Owner, Routes, Service } from '../service';
import { crestOf } from '../sports/sports';
import { tellOtherDevices } from '../tellOtherDevices';
import type { Asking } from '../titles/titles';
import { fetchCards, knownCard } from '../titles/tmdbTitles';

/**
 * `entityRef` goes back to the device as it came, while `canonical` is what cards are looked up by
 * and what has to be unique for an owner and type.
 */
type FollowEntry = Pick<FollowRowDto, 'id' | 'entityType' | 'entityRef' | 'label'> & {
  canonical: string;
  createdAt: number;
  isAdult: 0 | 1;
};

/** Those of some types or all, the latest first. */
export const followsOf = ({ db }: Service, owner: Owner, types = FollowTarget.shape.entityType.options) =>
  db
    .prepare<[string, string], FollowEntry>(
      `select * from follows where owner = ? and entityType in (select value from json_each(?)) order by createdAt desc`,
    )
    .all(owner, JSON.stringify(types));

/**
 * What a saved title or channel looks like. Titles can outlive the lists that had them, and there are some that
 * none ever had: of those it is what is known by now, unless it was one for adults.
 */
export function cardOfFollow(
  service: Service,
  { owner, locale }: Asking,
  follow: FollowEntry,
): ShelfItem | null {
  const { entityType, canonical, isAdult } = follow;
  if (entityType === 'channel') {
    const data = channelCard(service, owner, canonical);
    return data && { type: 'channel', data };
  }
  const title = titleOf(follow);
  if (!title) return null;
  const own = titleCard(service, owner, title.kind, canonical);
  // A title marked as one for adults gets a card from the owner's own lists or none at all, so it
  // never reaches what is known from TMDB.
  return own || isAdult ? own : knownCard(service, locale, title);
}

/**
 * Null for whatever is neither film nor series. `tmdbId` is null when the canonical ref names a
 * title in some other way, such as by its item in a list.
 */
function titleOf({ entityType, canonical }: Pick<FollowEntry, 'entityType' | 'canonical'>) {
  if (entityType !== 'movie' && entityType !== 'series') return null;
  const ref = parseRef(canonical);
  const tmdbId = ref?.type === 'title' && 'tmdbId' in ref.title ? ref.title.tmdbId : null;
  return { kind: entityType, tmdbId };
}

/**
 * The key is the owner alone: while one fetch runs, a second request joins it and its own titles
 * are not added. They get their turn with the next request that finds them still without a card
 * from a list.
 */
const fetching = oneAtATime<Owner, void>();

export const routes: Routes = (app, service) => {
  const { db, now } = service;

  app.get('/follows', ({ owner }, reply) => {
    const { locale } = preferencesOf(service, owner);
    const inNoList: FollowEntry[] = [];
    const rowOf = (follow: FollowEntry): FollowRowDto => {
      const { id, entityType, entityRef, label, createdAt } = follow;
      const card = cardOfFollow(service, { owner, locale }, follow);
      // A card from a list has the type of the row itself, as in `movie`; one from TMDB says
      // `tmdbMovie`, and a missing one has none. The last two end up here, also for channels,
      // which titleOf drops later. Titles for adults are left out, so TMDB isn't asked about them.
      if (card?.type !== entityType && !follow.isAdult) inNoList.push(follow);
      return {
        id,
        entityType,
        entityRef,
        label,
        createdAt: new Date(createdAt).toISOString(),
        card,
        crestUrl: crestOf(service, entityType, entityRef),
      };
    };
    // `inNoList` fills up as the portions are mapped, so the titles can be gathered only after the
    // last of them.
    function* portions() {
      const follows = followsOf(service, owner);
      for (const portion of portionsOf(follows)) yield readAtOnce(service, () => portion.map(rowOf));
      const titles = inNoList.flatMap((follow) => titleOf(follow) ?? []);
      void fetching(owner, () => fetchCards(service, locale, titles)); // there the next time
    }
    return sendPortions(reply, 'items', portions());
  });

  app.post('/follows', (request, reply) => {
    const { owner, body } = request;
    const { entityType, entityRef, label = null } = check(FollowReq, body);
    const canonical = canonicalOf(service, entityType, entityRef);
    const title = titleOf({ entityType, canonical });
    // Only the owner's lists can tell this, and only now: with no list that has the title it is 0.
    const isAdult = title && findTitle(service, owner, title.kind, canonical)?.adult ? 1 : 0;
    // Saving again keeps the id and `createdAt`, so the row stays at its place in the order. The
    // mark can only rise: max(1, 0) stays 1 when the list that told it is gone.
    db.prepare(
      `insert into follows (id, owner, entityType, entityRef, canonical, label, createdAt, isAdult) values (?, ?, ?, ?, ?, ?, ?, ?)
       on conflict (owner, entityType, canonical) do update
         set entityRef = excluded.entityRef, label = excluded.label, isAdult = max(isAdult, excluded.isAdult)`,
    ).run(newId(), owner, entityType, entityRef, canonical, label, now(), isAdult);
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

/**
 * All types but series go in as `movie`, channels too. Saving and deleting both come through here,
 * so they arrive at the same name.
 */
const canonicalOf = (service: Service, type: FollowTarget['entityType'], ref: string) =>
  canonicalRef(service, ref, type === 'series' ? 'series' : 'movie');
