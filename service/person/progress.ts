import type { ContinueWatchingRes, ResumeEntry } from '../../src/api/contracts/home';
import { ProgressUpsertReq } from '../../src/api/contracts/userData';
import { check } from '../check';
import { readAtOnce, readOn } from '../db';
import { canonicalRef } from '../library/refs';
import { describeWatched, nextEpisode, type Watched } from '../library/watchables';
import type { Owner, Routes, Service } from '../service';
import { tellOtherDevices } from '../tellOtherDevices';
import { addToHistory } from './history';
import { saidSince, setWatched, WATCHED_SHARE } from './watched';

/** Of channels and of titles each: zapping must not push out a film that was begun. */
const MAX_ROWS = 100;
/** How far back a series is looked for: finished episodes stay, and some people watch thousands. */
const MAX_ROWS_READ = 1000;

export type ProgressRow = Watched & { positionSec: number; durationSec: number; updatedAt: number };

const isOver = ({ positionSec, durationSec }: ProgressRow) => positionSec >= durationSec * WATCHED_SHARE;

/** The channels that were watched, newest first. */
export const channelRows = ({ db }: Service, owner: Owner) =>
  readOn(
    db.prepare<unknown[], ProgressRow>(
      `select * from progress where owner = ? and kind = 'live' order by updatedAt desc, ref limit ? offset ?`,
    ),
    [owner],
    MAX_ROWS,
  );

/** What was begun and not finished, newest first. A series whose latest episode is over goes on with the next. */
export function* titleRows(service: Service, owner: Owner): Generator<ProgressRow> {
  const rows = readOn(
    service.db.prepare<unknown[], ProgressRow>(
      `select * from progress where owner = ? and (kind = 'episode' or kind = 'movie' and positionSec < durationSec * ?)
       order by updatedAt desc, ref limit ? offset ?`,
    ),
    [owner, WATCHED_SHARE],
    MAX_ROWS_READ,
  );
  const series = new Set<string>();
  const given = new Set<string>();
  for (const place of rows) {
    const row = placeNow(service, owner, place);
    if (!row) continue;
    const isLatest = !series.has(seriesOf(row.ref));
    series.add(seriesOf(row.ref));
    const going = isOver(row) ? isLatest && following(service, owner, row) : row;
    if (!going || given.has(going.ref)) continue;
    given.add(going.ref);
    yield going;
    if (given.size === MAX_ROWS) return;
  }
}

/** What was called watched since is over, and what was begun anew since is forgotten. */
function placeNow(service: Service, owner: Owner, place: ProgressRow): ProgressRow | null {
  const said = saidSince(service, owner, place.ref, place.updatedAt);
  if (said === 'anew') return null;
  return said === 'watched' ? { ...place, positionSec: place.durationSec } : place;
}

/** The episode after a finished one, where it was left if it was begun before. */
function following(service: Service, owner: Owner, finished: ProgressRow): ProgressRow | null {
  const { db } = service;
  const mark = db.prepare('select 1 from watched where owner = ? and ref = ?');
  const next = nextEpisode(service, owner, finished, (ref) => mark.get(owner, ref) !== undefined);
  if (!next) return null;
  const place = db
    .prepare<[string, string], ProgressRow>('select * from progress where owner = ? and ref = ?')
    .get(owner, next.ref);
  const begun = place && placeNow(service, owner, place);
  const { updatedAt } = finished;
  return begun && !isOver(begun)
    ? { ...begun, updatedAt }
    : { ...next, positionSec: 0, durationSec: 0, updatedAt };
}

/** The same for all episodes of a series. */
export const seriesOf = (ref: string) => ref.replace(/:\d+:\d+$/, '');

/** As it is shown; null when no list of the owner has it any more. */
export function resumeEntry(service: Service, owner: Owner, row: ProgressRow): ResumeEntry | null {
  const watchable = describeWatched(service, owner, row);
  if (!watchable) return null;
  const { ref, kind, positionSec, durationSec } = row;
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
}

type Place = Omit<ProgressRow, 'ref'>;

/**
 * Where somebody is in a title, by its canonical ref; near the end it is watched. An older place that
 * arrives late doesn't take the user back: then the answer is false.
 */
export function savePlace(service: Service, owner: Owner, ref: string, place: Place): boolean {
  const { kind, positionSec, durationSec, updatedAt, itemId = null } = place;
  const now = service.now();
  // A clock that runs ahead, or has run ahead here, doesn't keep all others from being heard.
  const watchedAt = Math.min(updatedAt, now);
  const { changes } = service.db
    .prepare(
      `insert into progress (owner, ref, kind, positionSec, durationSec, updatedAt, itemId) values (?, ?, ?, ?, ?, ?, ?)
       on conflict (owner, ref) do update set
         positionSec = excluded.positionSec, durationSec = excluded.durationSec, updatedAt = excluded.updatedAt,
         itemId = coalesce(excluded.itemId, itemId)
       where excluded.updatedAt >= updatedAt or updatedAt > ?`,
    )
    .run(owner, ref, kind, positionSec, durationSec, watchedAt, itemId, now);
  if (kind !== 'live' && durationSec > 0 && positionSec >= durationSec * WATCHED_SHARE) {
    setWatched(service, owner, ref, watchedAt);
    addToHistory(service, owner, { kind, ref, itemId, watchedAt });
  }
  return changes > 0;
}

export const routes: Routes = (app, service) => {
  const latest = (owner: Owner) =>
    service.db
      .prepare<[number, string], string>(
        `select ref || ' ' || (positionSec >= durationSec * ?) from progress where owner = ?
         order by updatedAt desc, ref limit 1`,
      )
      .pluck()
      .get(WATCHED_SHARE, owner);

  app.post('/progress', (request, reply) => {
    const { owner, body } = request;
    const { items } = check(ProgressUpsertReq, body);
    const before = latest(owner);
    service.db.transaction(() => {
      for (const { canonicalRef: given, updatedAt, ...place } of items)
        savePlace(service, owner, canonicalRef(service, given), {
          ...place,
          updatedAt: Date.parse(updatedAt),
        });
    })();
    // Nobody is told how far it is: a device asks for that when it goes on.
    if (latest(owner) !== before) tellOtherDevices(service, request, 'watched');
    return reply.code(204).send();
  });

  app.get(
    '/continue-watching',
    ({ owner }): ContinueWatchingRes =>
      readAtOnce(service, () => ({
        items: [...channelRows(service, owner), ...titleRows(service, owner)]
          .sort((a, b) => b.updatedAt - a.updatedAt)
          .flatMap((row) => resumeEntry(service, owner, row) ?? [])
          .map((data) => ({ type: 'resume', data })),
      })),
  );
};
