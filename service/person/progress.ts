import type { ContinueWatchingRes, ResumeEntry } from '../../src/api/contracts/home';
import { ProgressUpsertReq } from '../../src/api/contracts/userData';
import { check } from '../check';
import { canonicalRef } from '../library/refs';
import { describeRef } from '../library/watchables';
import type { Owner, Routes, Service } from '../service';
import { addToHistory } from './history';
import { setWatched } from './watched';

const WATCHED_SHARE = 0.9;
/** Of channels and of titles each: zapping must not push out a film that was begun. */
const MAX_ROWS = 100;

type ProgressRow = { ref: string; kind: ResumeEntry['kind']; positionSec: number; durationSec: number };

/** What was begun and not finished, newest first; what no list of the owner can play any more is left out. */
export function resumeEntries(service: Service, owner: Owner): ResumeEntry[] {
  return service.db
    .prepare<object, ProgressRow>(
      `select * from (
         select * from progress where owner = @owner and kind = 'live' order by updatedAt desc limit @most
       ) union all select * from (
         select * from progress where owner = @owner and kind <> 'live' and positionSec < durationSec * @share
         order by updatedAt desc limit @most
       ) order by updatedAt desc`,
    )
    .all({ owner, share: WATCHED_SHARE, most: MAX_ROWS })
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

type Place = Omit<ProgressRow, 'ref'> & { updatedAt: number };

/**
 * Where somebody is in a title, by its canonical ref; near the end it is watched. An older place that
 * arrives late doesn't take the user back: then the answer is false.
 */
export function savePlace(service: Service, owner: Owner, ref: string, place: Place): boolean {
  const { kind, positionSec, durationSec, updatedAt } = place;
  const now = service.now();
  const { changes } = service.db
    .prepare(
      `insert into progress (owner, ref, kind, positionSec, durationSec, updatedAt) values (?, ?, ?, ?, ?, ?)
       on conflict (owner, ref) do update set
         positionSec = excluded.positionSec, durationSec = excluded.durationSec, updatedAt = excluded.updatedAt
       where excluded.updatedAt >= updatedAt or updatedAt > ?`,
    )
    // A clock that runs ahead, or has run ahead here, doesn't keep all others from being heard.
    .run(owner, ref, kind, positionSec, durationSec, Math.min(updatedAt, now), now);
  if (kind !== 'live' && durationSec > 0 && positionSec >= durationSec * WATCHED_SHARE) {
    setWatched(service, owner, ref, true);
    addToHistory(service, owner, kind, ref);
  }
  return changes > 0;
}

export const routes: Routes = (app, service) => {
  app.post('/progress', ({ owner, body }, reply) => {
    const { items } = check(ProgressUpsertReq, body);
    service.db.transaction(() => {
      for (const { canonicalRef: given, updatedAt, ...place } of items)
        savePlace(service, owner, canonicalRef(service, given), {
          ...place,
          updatedAt: Date.parse(updatedAt),
        });
    })();
    return reply.code(204).send();
  });

  app.get(
    '/continue-watching',
    ({ owner }): ContinueWatchingRes => ({
      items: resumeEntries(service, owner).map((data) => ({ type: 'resume', data })),
    }),
  );
};
