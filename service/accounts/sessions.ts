import { randomBytes } from 'node:crypto';
import type { AuthSession, DeviceRegisterReq, LinkedDeviceDto } from '../../src/api/contracts/auth';
import { Failure } from '../failure';
import { hashOf, newId } from '../ids';
import { endStreams } from '../library/relay';
import type { Service, Session } from '../service';
import { moveBelongings } from './belongings';

export const MAX_DEVICES = 5;

/** A device that has been away for longer starts anew, and no longer counts among its user's. */
const LIFE_MS = 365 * 86_400_000;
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
  const { id: deviceId } = db
    .prepare<object, { id: string }>(
      `insert into devices (id, deviceKey, platform, model, name, createdAt, lastSeenAt)
       values (@id, @deviceKey, @platform, @model, @name, @now, @now)
       on conflict (deviceKey) do update set
         platform = excluded.platform, model = excluded.model, name = excluded.name, lastSeenAt = excluded.lastSeenAt
       returning id`,
    )
    .get({ model: null, name: null, ...device, id, now: now() })!;
  return { deviceId, isNew: deviceId === id };
}

/**
 * Ends the device's former session, and another tab that still has it is told. Signing in takes along what the
 * device had as a guest.
 */
export function startSession(service: Service, { deviceId, userId }: Session): AuthSession {
  const { db, now } = service;
  const token = randomBytes(32).toString('base64url');
  db.transaction(() => {
    if (userId) refuseTooManyDevices(service, userId, deviceId);
    db.prepare('update sessions set revoked = 1, userId = null where deviceId = ?').run(deviceId);
    db.prepare('insert into sessions (tokenHash, deviceId, userId, createdAt) values (?, ?, ?, ?)').run(
      hashOf(token),
      deviceId,
      userId,
      now(),
    );
    if (userId) moveBelongings(service, `device:${deviceId}`, `user:${userId}`);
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
    db.prepare('delete from linkCodes where code = ?').run(code);
    db.prepare('update sessions set userId = ? where tokenHash = ?').run(userId, shown.tokenHash);
    moveBelongings(service, `device:${shown.deviceId}`, `user:${userId}`);
    return shown;
  });
  // Its socket is still the guest's, and comes back as the user's.
  service.disconnect({ deviceId: claim().deviceId });
}

/** Signs the user out everywhere, or on one device, which is told so at its next request. */
export function revokeSessions({ db, disconnect }: Service, userId: string, deviceId?: string): boolean {
  const { changes } = db
    .prepare(
      'update sessions set revoked = 1, userId = null where userId = ? and deviceId = coalesce(?, deviceId)',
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

type DeviceRow = Pick<LinkedDeviceDto, 'id' | 'platform' | 'model' | 'name'> & {
  createdAt: number;
  lastSeenAt: number;
};

/** The one used last comes first. */
export const linkedDevices = ({ db, now }: Service, userId: string) =>
  db
    .prepare<[string, number], DeviceRow>(
      `select devices.* from devices join sessions on deviceId = devices.id
       where userId = ? and lastSeenAt >= ? order by lastSeenAt desc`,
    )
    .all(userId, now() - LIFE_MS);

function refuseTooManyDevices(service: Service, userId: string, deviceId: string) {
  const others = linkedDevices(service, userId).filter(({ id }) => id !== deviceId);
  if (others.length >= MAX_DEVICES) throw new Failure(403, 'device_limit', 'errors.device_limit');
}
