import { z } from 'zod';
import type { ContinueWatchingRes, ResumeEntry } from '../../src/api/contracts/home';
import {
  WatchedSetManyReq,
  WatchedSetReq,
  type WatchedStatusDto,
  WatchedStatusReq,
} from '../../src/api/contracts/integrations';
import {
  type HistoryItemDto,
  type HistoryListRes,
  ProgressUpsertReq,
} from '../../src/api/contracts/userData';
import { check } from '../check';
import { newId } from '../ids';
import { canonicalRef } from '../library/refs';
import { describeRef } from '../library/watchables';
import type { Owner, Routes, Service } from '../service';

const WATCHED_SHARE = 0.9;
const MAX_ROWS = 100;

type ProgressRow = {
  ref: string;
  kind: ResumeEntry['kind'];
  seriesRef: string | null;
  positionSec: number;
  durationSec: number;
};
type HistoryRow = { id: string; ref: string; kind: 'movie' | 'episode'; watchedAt: number; source: string };

/** What was begun and not finished, newest first; what no list of the owner can play any more is left out. */
export function resumeEntries(service: Service, owner: Owner): ResumeEntry[] {
  return service.db
    .prepare<[string, number, number], ProgressRow>(
      `select * from progress where owner = ? and (kind = 'live' or positionSec < durationSec * ?)
       order by updatedAt desc limit ?`,
    )
    .all(owner, WATCHED_SHARE, MAX_ROWS)
    .flatMap(({ ref, kind, positionSec, durationSec }) => {
      const watchable = describeRef(service, owner, kind, ref);
      if (!watchable) return [];
      const { title, subtitle, imageUrl, playRef, adult } = watchable;
      const percent = durationSec > 0 ? Math.min(100, (100 * positionSec) / durationSec) : 0;
      return {
        canonicalRef: ref,
        kind,
        title,
        subtitle,
        imageUrl,
        positionSec,
        durationSec,
        percent,
        playRef,
        adult,
      };
    });
}

export const routes: Routes = (app, service) => {
  const { db, now } = service;
  const setWatched = (owner: Owner, ref: string, watched: boolean) =>
    db
      .prepare(
        watched
          ? 'insert or ignore into watched (owner, ref) values (?, ?)'
          : 'delete from watched where owner = ? and ref = ?',
      )
      .run(owner, canonicalRef(service, ref));

  app.post('/progress', ({ owner, body }, reply) => {
    const { items } = check(ProgressUpsertReq, body);
    db.transaction(() => {
      for (const {
        canonicalRef: given,
        seriesRef = null,
        seasonNum = null,
        episodeNum = null,
        ...item
      } of items) {
        const ref = canonicalRef(service, given);
        // An older report that arrives late doesn't take the user back.
        db.prepare(
          `insert into progress values (@owner, @ref, @kind, @seriesRef, @seasonNum, @episodeNum, @positionSec, @durationSec, @updatedAt)
           on conflict (owner, ref) do update set
             positionSec = excluded.positionSec, durationSec = excluded.durationSec, updatedAt = excluded.updatedAt
           where excluded.updatedAt >= updatedAt`,
        ).run({
          ...item,
          owner,
          ref,
          seriesRef,
          seasonNum,
          episodeNum,
          updatedAt: Date.parse(item.updatedAt),
        });
        const isFinished = item.durationSec > 0 && item.positionSec >= item.durationSec * WATCHED_SHARE;
        if (item.kind === 'live' || !isFinished) continue;
        setWatched(owner, ref, true);
        db.prepare(
          `insert into history (id, owner, ref, kind, seriesRef, watchedAt, source) values (?, ?, ?, ?, ?, ?, 'app')
           on conflict (owner, ref) do update set watchedAt = excluded.watchedAt`,
        ).run(newId(), owner, ref, item.kind, seriesRef, now());
      }
    })();
    return reply.code(204).send();
  });

  app.get(
    '/continue-watching',
    ({ owner }): ContinueWatchingRes => ({
      items: resumeEntries(service, owner).map((data) => ({ type: 'resume', data })),
    }),
  );

  app.get('/history', ({ owner, query }): HistoryListRes => {
    const { cursor, limit } = check(HistoryQuery, query);
    const rows = db
      .prepare<[string, number, number], HistoryRow>(
        'select * from history where owner = ? and watchedAt < ? order by watchedAt desc limit ?',
      )
      .all(owner, cursor, limit);
    const items = rows.flatMap(({ id, ref, kind, watchedAt, source }): HistoryItemDto[] => {
      const watchable = describeRef(service, owner, kind, ref);
      if (!watchable) return [];
      const { title, subtitle, posterUrl, tmdbId, playRef } = watchable;
      return [
        {
          id,
          kind,
          canonicalRef: ref,
          title,
          subtitle,
          posterUrl,
          tmdbId,
          watchedAt: new Date(watchedAt).toISOString(),
          source,
          playlistId: playRef.playlistId,
          itemId: playRef.seriesItemId ?? playRef.itemId,
        },
      ];
    });
    return { items, nextCursor: rows.length === limit ? `${rows.at(-1)!.watchedAt}` : null };
  });

  app.post('/history/remove', ({ owner, body }, reply) => {
    const { ids } = check(z.object({ ids: z.array(z.string()).max(1000) }), body);
    const remove = db.prepare('delete from history where owner = ? and id = ?');
    db.transaction(() => {
      for (const id of ids) remove.run(owner, id);
    })();
    return reply.code(204).send();
  });

  app.post('/watched/status', ({ owner, body }): WatchedStatusDto => {
    const { refs } = check(WatchedStatusReq, body);
    const find = db.prepare('select 1 from watched where owner = ? and ref = ?');
    return { watchedRefs: refs.filter((ref) => find.get(owner, canonicalRef(service, ref)) !== undefined) };
  });

  app.put('/watched', ({ owner, body }, reply) => {
    const { canonicalRef: ref, watched } = check(WatchedSetReq, body);
    setWatched(owner, ref, watched);
    return reply.code(204).send();
  });

  app.put('/watched/batch', ({ owner, body }, reply) => {
    const { items, watched } = check(WatchedSetManyReq, body);
    db.transaction(() => {
      for (const { canonicalRef: ref } of items) setWatched(owner, ref, watched);
    })();
    return reply.code(204).send();
  });
};

const HistoryQuery = z.object({
  cursor: z.coerce.number().default(Number.MAX_SAFE_INTEGER),
  limit: z.coerce.number().int().min(1).max(200).default(50),
});
