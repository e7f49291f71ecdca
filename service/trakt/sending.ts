import type { TraktScrobbleReq } from '../../src/api/contracts/integrations';
import { canonicalRef } from '../library/refs';
import type { Owner, Service } from '../service';
import { accountOf, askAs, needAccount } from './account';
import { historyOf, playedOf } from './names';

/** Trakt counts as watched what was stopped after so much of it. */
const WATCHED_PERCENT = 80;
const MARKS_AT_ONCE = 500;
/** What is being played tells of itself when it stops. */
const PLAYED_LATELY_MS = 3 * 3_600_000;

type Scrobble = { action: TraktScrobbleReq['action']; ref: string; progress: number };

/** The app says once what is played, so it is kept until Trakt has heard of it. */
export function tellPlayed(service: Service, owner: Owner, played: TraktScrobbleReq) {
  const { action, positionSec, durationSec } = played;
  const ref = canonicalRef(service, played.canonicalRef);
  if (durationSec <= 0 || !playedOf(ref)) return;
  const progress = Math.min(100, Math.round((10_000 * positionSec) / durationSec) / 100);
  service.db
    .prepare('insert into traktScrobbles (owner, json) values (?, ?)')
    .run(owner, JSON.stringify({ action, ref, progress } satisfies Scrobble));
  sendSoon(service, owner);
}

/** What a person marks or unmarks here, by canonical refs, is done there as well. */
export function tellMarks(service: Service, owner: Owner, refs: readonly string[], watched: boolean) {
  if (!service.sources.trakt || !accountOf(service, owner)) return;
  const note = service.db.prepare(
    watched
      ? `insert into traktMarks (owner, ref, state) values (?, ?, 'add')
         on conflict do update set state = 'both' where state = 'remove'`
      : `insert into traktMarks (owner, ref, state) values (?, ?, 'remove')
         on conflict do update set state = 'remove'`,
  );
  for (const ref of refs) if (playedOf(ref)) note.run(owner, ref);
  sendSoon(service, owner);
}

/** Marks that were made before the link, or before their titles were matched. */
export function noteMissingMarks({ db, now }: Service, owner: Owner) {
  const missing = db
    .prepare<object, string>(
      `select ref from watched where owner = @owner and ref like 'tmdb%'
         and not exists (select 1 from traktMarks where owner = @owner and ref = watched.ref)
         and not exists (select 1 from progress where owner = @owner and ref = watched.ref and updatedAt > @lately)`,
    )
    .pluck()
    .all({ owner, lately: now() - PLAYED_LATELY_MS });
  const note = db.prepare(`insert into traktMarks (owner, ref, state) values (?, ?, 'add')`);
  db.transaction(() => {
    for (const ref of missing) if (playedOf(ref)) note.run(owner, ref);
  })();
}

const turns = new Map<Owner, Promise<unknown>>();

/** All that is exchanged for a person goes one after the other, so that nothing overtakes what it undoes. */
export function inTurn<Result>(owner: Owner, exchange: () => Promise<Result>): Promise<Result> {
  const turn = (turns.get(owner) ?? Promise.resolve()).catch(() => {}).then(exchange);
  turns.set(owner, turn);
  return turn.finally(() => {
    if (turns.get(owner) === turn) turns.delete(owner);
  });
}

/** Behind what the person is doing. What fails stays for `syncWhatWaits`. */
function sendSoon(service: Service, owner: Owner) {
  inTurn(owner, async () => {
    await sendScrobbles(service, owner);
    await sendMarks(service, owner, 'remove');
    // Until the first sync nobody knows what is watched there already, and each mark adds another play.
    if (needAccount(service, owner).lastSyncedAt !== null) await sendMarks(service, owner, 'add');
  }).catch(() => {});
}

export async function sendScrobbles(service: Service, owner: Owner) {
  const { db } = service;
  const oldest = db.prepare<[string], { id: number; json: string }>(
    'select id, json from traktScrobbles where owner = ? order by id limit 1',
  );
  for (let row = oldest.get(owner); row; row = oldest.get(owner)) {
    const { action, ref, progress }: Scrobble = JSON.parse(row.json);
    const body = { ...playedOf(ref), progress };
    const { status } = await askAs(service, owner, `/scrobble/${action}`, { method: 'POST', body });
    const isWatched = action === 'stop' && progress > WATCHED_PERCENT && (status < 300 || status === 409);
    db.transaction(() => {
      const { changes } = db.prepare('delete from traktScrobbles where id = ?').run(row!.id);
      if (isWatched && changes > 0)
        db.prepare(
          `insert into traktMarks (owner, ref, state) values (?, ?, 'both')
           on conflict do update set state = 'both' where state = 'add'`,
        ).run(owner, ref);
    })();
  }
}

export async function sendMarks(service: Service, owner: Owner, state: 'add' | 'remove') {
  const { db } = service;
  const waiting = db.prepare<object, { ref: string; watchedAt: number | null }>(
    `select ref, watchedAt from traktMarks left join history using (owner, ref)
     where owner = @owner and state = @state limit @most`,
  );
  const path = state === 'add' ? '/sync/history' : '/sync/history/remove';
  for (;;) {
    const marks = waiting.all({ owner, state, most: MARKS_AT_ONCE });
    if (marks.length === 0) return;
    await askAs(service, owner, path, { method: 'POST', body: historyOf(marks) });
    db.transaction(() => {
      for (const { ref } of marks) for (const settle of SETTLE[state]) db.prepare(settle).run(owner, ref);
    })();
  }
}

/** Also for marks that have been changed again while they were on their way. */
const SETTLE = {
  add: [`update traktMarks set state = 'both' where owner = ? and ref = ? and state = 'add'`],
  remove: [
    `delete from traktMarks where owner = ? and ref = ? and state = 'remove'`,
    `update traktMarks set state = 'add' where owner = ? and ref = ? and state = 'both'`,
  ],
};
