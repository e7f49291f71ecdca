import { randomBytes } from 'node:crypto';
import type { z } from 'zod';
import type { AuthSession, DeviceRegisterReq } from '../../src/api/contracts/auth';
import { Failure } from '../failure';
import { hashOf, newId } from '../ids';
import { ownerOf, type Service, type Session } from '../service';
import { moveBelongings } from './belongings';

const MAX_DEVICES = 5;

export type SessionRow = Session & { tokenHash: string; revoked: 0 | 1 };

export const sessionOf = ({ db }: Service, token: string) =>
  db.prepare<[string], SessionRow>('select * from sessions where tokenHash = ?').get(hashOf(token));

/** The device's record, made or brought up to date. */
export function noteDevice(service: Service, device: z.infer<typeof DeviceRegisterReq>) {
  const id = newId();
  const { id: deviceId } = service.db
    .prepare<object, { id: string }>(
      `insert into devices (id, deviceKey, platform, model, name, createdAt, lastSeenAt)
       values (@id, @deviceKey, @platform, @model, @name, @now, @now)
       on conflict (deviceKey) do update set
         platform = excluded.platform, model = excluded.model, name = excluded.name, lastSeenAt = excluded.lastSeenAt
       returning id`,
    )
    .get({ model: null, name: null, ...device, id, now: service.now() })!;
  return { deviceId, isNew: deviceId === id };
}

/** Starts a session; signing in takes along what the device had as a guest. */
export function startSession(service: Service, { deviceId, userId }: Session): AuthSession {
  const token = randomBytes(32).toString('base64url');
  service.db.transaction(() => {
    if (userId) refuseTooManyDevices(service, userId, deviceId);
    service.db.prepare('delete from sessions where deviceId = ?').run(deviceId);
    service.db
      .prepare('insert into sessions (tokenHash, deviceId, userId, createdAt) values (?, ?, ?, ?)')
      .run(hashOf(token), deviceId, userId, service.now());
    if (userId) moveBelongings(service, `device:${deviceId}`, `user:${userId}`);
  })();
  return describeSession(service, token, { deviceId, userId });
}

/** Signs in a device that shows a code, under the token that it has. */
export function signInElsewhere(service: Service, tokenHash: string, userId: string) {
  service.db.transaction(() => {
    const session = service.db
      .prepare<[string], SessionRow>('select * from sessions where tokenHash = ? and revoked = 0')
      .get(tokenHash);
    if (!session) throw new Failure(400, 'link_code_invalid', 'errors.link_code_invalid');
    refuseTooManyDevices(service, userId, session.deviceId);
    service.db.prepare('update sessions set userId = ? where tokenHash = ?').run(userId, tokenHash);
    moveBelongings(service, ownerOf(session), `user:${userId}`);
  })();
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

export function linkedDevices({ db }: Service, userId: string) {
  return db
    .prepare<
      [string],
      {
        id: string;
        platform: string;
        model: string | null;
        name: string | null;
        createdAt: number;
        lastSeenAt: number;
      }
    >(
      `select devices.* from devices join sessions on sessions.deviceId = devices.id
       where sessions.userId = ? and not revoked group by devices.id order by lastSeenAt desc`,
    )
    .all(userId);
}

export const deviceLimit = MAX_DEVICES;

function refuseTooManyDevices(service: Service, userId: string, deviceId: string) {
  const others = linkedDevices(service, userId).filter(({ id }) => id !== deviceId);
  if (others.length >= MAX_DEVICES) throw new Failure(403, 'device_limit', 'errors.device_limit');
}
