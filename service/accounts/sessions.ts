import { randomBytes } from 'node:crypto';
import type { AuthSession, DeviceRegisterReq, LinkedDeviceDto } from '../../src/api/contracts/auth';
import { Failure } from '../failure';
import { hashOf, newId } from '../ids';
import { endStreams } from '../library/relay';
import type { Service, Session } from '../service';
import { moveBelongings } from './belongings';

export const MAX_DEVICES = 5;

/** A device that has been away for longer starts anew, and no longer counts among its user's. */
export const LIFE_MS = 365 * 86_400_000;
const NOTE_SEEN_EVERY_MS = 60_000;

type SessionRow = Session & { revoked: 0 | 1; lastSeenAt: number };

/** The session of a token, whose device is seen by this. */
export function sessionOf({ db, now }: Service, token: string): SessionRow | undefined {
  const session = db
    .prepare<[string, number], SessionRow>(
      `select deviceId, userId, revoked, lastSeenAt from sessions join devices on devices.id = deviceId
       where tokenHash = ? and lastSeenAt >= ?`,
    )
    .get(hashOf(token), now() - LIFE_MS);
  if (session && now() - session.lastSeenAt >= NOTE_SEEN_EVERY_MS) {
    try {
      db.prepare('update devices set lastSeenAt = ? where id = ?').run(now(), session.deviceId);
    } catch {
      // A full disk must not keep anybody from what can still be read.
    }
  }
  return session;
}

/** The record of an installation, made or brought up to date. */
export function noteDevice({ db, now }: Service, device: DeviceRegisterReq) {
  const id = newId();
  // All rows, though there is one: `get` stops before the end, and takes a full disk for success.
  const [row] = db
    .prepare<object, { id: string }>(
      `insert into devices (id, deviceKey, platform, model, name, createdAt, lastSeenAt)
       values (@id, @deviceKey, @platform, @model, @name, @now, @now)
       on conflict (deviceKey) do update set
         platform = excluded.platform, model = excluded.model, name = excluded.name, lastSeenAt = excluded.lastSeenAt
       returning id`,
    )
    .all({ model: null, name: null, ...device, id, now: now() });
  return { deviceId: row!.id, isNew: row!.id === id };
}

/**
 * Ends the device's former session, and another tab that still has it is told. Signing in takes along what the
 * device had as a guest.
 */
export function startSession(service: Service, { deviceId, userId }: Session): AuthSession {
  const { db, now } = service;
  const token = randomBytes(32).toString('base64url');
  db.transaction(() => {
    if (userId) {
      refuseTooManyDevices(service, userId, deviceId);
      moveBelongings(service, { deviceId, userId });
    }
    db.prepare('update sessions set revoked = 1 where deviceId = ?').run(deviceId);
    db.prepare('insert into sessions (tokenHash, deviceId, userId, createdAt) values (?, ?, ?, ?)').run(
      hashOf(token),
      deviceId,
      userId,
      now(),
    );
  })();
  service.disconnect({ deviceId });
  return describeSession(service, token, { deviceId, userId });
}

/** Signs in the device that shows a link code. It keeps its token, by which it learns of its user. */
export function claimLinkCode(service: Service, code: string, userId: string) {
  const { db, now } = service;
  const claim = db.transaction(() => {
    const shown = db
      .prepare<[string, number], { tokenHash: string; deviceId: string }>(
        `select tokenHash, deviceId from linkCodes join sessions using (tokenHash)
         where code = ? and expiresAt >= ? and not revoked`,
      )
      .get(code, now());
    if (!shown) throw new Failure(400, 'link_code_invalid', 'errors.link_code_invalid');
    refuseTooManyDevices(service, userId, shown.deviceId);
    moveBelongings(service, { deviceId: shown.deviceId, userId });
    db.prepare('delete from linkCodes where code = ?').run(code);
    db.prepare('update sessions set userId = ? where tokenHash = ?').run(userId, shown.tokenHash);
    return shown;
  });
  // Its socket is still the guest's, and comes back as the user's.
  service.disconnect({ deviceId: claim().deviceId });
}

/** Signs the user out everywhere, or on one device, which is told so at its next request. */
export function revokeSessions({ db, disconnect }: Service, userId: string, deviceId?: string): boolean {
  const { changes } = db
    .prepare(
      'update sessions set revoked = 1 where userId = ? and deviceId = coalesce(?, deviceId) and not revoked',
    )
    .run(userId, deviceId ?? null);
  disconnect({ userId, ...(deviceId && { deviceId }) });
  endStreams(userId, deviceId);
  return changes > 0;
}

export function describeSession({ db }: Service, token: string, { deviceId, userId }: Session): AuthSession {
  const user = db
    .prepare<[string | null], { email: string; password: string | null }>('select * from users where id = ?')
    .get(userId);
  return {
    token,
    deviceId,
    userId,
    email: user?.email ?? null,
    ...(user && { hasPassword: user.password !== null }),
  };
}

/**
 * The name under which tries for an account count. Strangers share one, since devices cost nothing; one that its
 * user has signed in on before has its own, or any guest could lock them out.
 */
export function triesFor({ db }: Service, email: string, deviceId: string): string {
  const isKnown = db
    .prepare('select 1 from sessions join users on users.id = userId where email = ? and deviceId = ?')
    .get(email, deviceId);
  return isKnown ? `${email} ${deviceId}` : email;
}

type DeviceRow = Pick<LinkedDeviceDto, 'id' | 'platform' | 'model' | 'name'> & {
  createdAt: number;
  lastSeenAt: number;
};

/** The one used last comes first. */
export const linkedDevices = ({ db, now }: Service, userId: string) =>
  db
    .prepare<[string, number], DeviceRow>(
      `select devices.* from devices join sessions on deviceId = devices.id
       where userId = ? and not revoked and lastSeenAt >= ? order by lastSeenAt desc`,
    )
    .all(userId, now() - LIFE_MS);

const otherDevices = (service: Service, userId: string, deviceId: string) =>
  linkedDevices(service, userId).filter(({ id }) => id !== deviceId);

function refuseTooManyDevices(service: Service, userId: string, deviceId: string) {
  if (otherDevices(service, userId, deviceId).length >= MAX_DEVICES)
    throw new Failure(403, 'device_limit', 'errors.device_limit');
}

/** Lets a device in by signing out what was away longest: there may be none left to do it from. */
export function makeRoomFor(service: Service, { deviceId, userId }: Session & { userId: string }) {
  for (const { id } of otherDevices(service, userId, deviceId).slice(MAX_DEVICES - 1))
    revokeSessions(service, userId, id);
}
