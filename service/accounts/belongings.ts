import type { Owner, Service } from '../service';

/** Every table whose rows belong to an owner. */
const OWNED = [
  'playlists',
  'preferences',
  'pins',
  'follows',
  'reminders',
  'progress',
  'history',
  'watched',
  'links',
];

/** What both have already, like their preferences, stays the new owner's. */
export function moveBelongings({ db }: Service, from: Owner, to: Owner) {
  for (const table of OWNED) {
    db.prepare(`update or ignore ${table} set owner = ? where owner = ?`).run(to, from);
    db.prepare(`delete from ${table} where owner = ?`).run(from);
  }
}

export function deleteBelongings({ db }: Service, owner: Owner) {
  for (const table of OWNED) db.prepare(`delete from ${table} where owner = ?`).run(owner);
}
