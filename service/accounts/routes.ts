import { randomInt } from 'node:crypto';
import type { FastifyRequest } from 'fastify';
import {
  AccountDeleteReq,
  DeviceRegisterReq,
  GoogleSignInReq,
  LinkClaimReq,
  type LinkCodeRes,
  type LinkedDevicesRes,
  LoginReq,
  PasswordChangeReq,
  PasswordForgotReq,
  PasswordResetReq,
  RegisterStartReq,
  type RegisterStartRes,
  RegisterVerifyReq,
} from '../../src/api/contracts/auth';
import { check } from '../check';
import { Failure } from '../failure';
import { hashOf, newId } from '../ids';
import type { Routes, Service } from '../service';
import { deleteBelongings } from './belongings';
import { mailCode, useMailedCode } from './mailedCodes';
import { hashSecret, isSecret } from './passwords';
import {
  describeSession,
  deviceLimit,
  linkedDevices,
  noteDevice,
  sessionOf,
  signInElsewhere,
  startSession,
} from './sessions';
import { createTries } from './tries';

const LINK_CODE_MS = 10 * 60_000;
/** Without letters and digits that look alike on a television. */
const LINK_LETTERS = 'ABCDEFGHJKMNPQRSTUVWXYZ23456789';

type User = { id: string; email: string; password: string | null };

export const routes: Routes = (app, service) => {
  const { db, now } = service;
  const tries = createTries(now);
  const findUser = (email: string) =>
    db.prepare<[string], User>('select * from users where email = ?').get(email);
  const userOf = ({ session }: FastifyRequest) => {
    const user = db.prepare<[string | null], User>('select * from users where id = ?').get(session.userId);
    if (!user) throw new Failure(401, 'login_required', 'errors.login_required');
    return user;
  };

  /** Runs a check that could be guessed; wrong answers count against its name. */
  const guarded = async <Result>(name: string, attempt: () => Promise<Result> | Result): Promise<Result> => {
    tries.refuseTooMany(name);
    try {
      const result = await attempt();
      tries.forget(name);
      return result;
    } catch (error) {
      tries.noteFailure(name);
      throw error;
    }
  };

  app.post('/auth/device', { config: { isPublic: true } }, (request) => {
    const device = check(DeviceRegisterReq, request.body);
    const token = tokenOf(request);
    const known = token ? sessionOf(service, token) : undefined;
    if (known?.revoked) throw sessionRevoked();
    const { deviceId, isNew } = noteDevice(service, device);
    if (token && known) return describeSession(service, token, known);
    const session = startSession(service, { deviceId, userId: null });
    if (isNew) service.onNewDevice?.(`device:${deviceId}`);
    return session;
  });

  app.get('/auth/session', (request) => describeSession(service, tokenOf(request)!, request.session));

  app.post('/auth/email/exists', (request) => {
    const { email } = check(PasswordForgotReq, request.body);
    return { exists: findUser(email) !== undefined };
  });

  app.post('/auth/register/start', async (request): Promise<RegisterStartRes> => {
    const { email, password } = check(RegisterStartReq, request.body);
    if (findUser(email)) throw new Failure(409, 'email_taken', 'errors.email_taken');
    const expiresAt = mailCode(service, email, 'register', await hashSecret(password));
    return { ok: true, expiresAt: new Date(expiresAt).toISOString() };
  });

  app.post('/auth/register/verify', async (request) => {
    const { email, code } = check(RegisterVerifyReq, request.body);
    const password = await guarded(`code:${email}`, () => useMailedCode(service, email, 'register', code));
    return startSession(service, { ...request.session, userId: createUser(service, email, password) });
  });

  app.post('/auth/login', async (request) => {
    const { email, password } = check(LoginReq, request.body);
    const user = await guarded(`login:${email}`, async () => {
      const found = findUser(email);
      if (found && (await isSecret(password, found.password))) return found;
      throw new Failure(401, 'invalid_credentials', 'errors.invalid_credentials');
    });
    return startSession(service, { ...request.session, userId: user.id });
  });

  app.post('/auth/google', (request) => {
    check(GoogleSignInReq, request.body);
    // Its tokens can only be checked with keys from outside, which a service on one machine doesn't fetch.
    throw new Failure(503, 'integration_unavailable', 'errors.integration_unavailable');
  });

  app.post('/auth/password/forgot', (request, reply) => {
    const { email } = check(PasswordForgotReq, request.body);
    if (findUser(email)) mailCode(service, email, 'reset');
    return reply.code(204).send();
  });

  app.post('/auth/password/reset', async (request) => {
    const { email, code, newPassword } = check(PasswordResetReq, request.body);
    await guarded(`code:${email}`, () => useMailedCode(service, email, 'reset', code));
    const user = findUser(email)!;
    db.prepare('update users set password = ? where id = ?').run(await hashSecret(newPassword), user.id);
    return startSession(service, { ...request.session, userId: user.id });
  });

  app.post('/auth/password/change', async (request, reply) => {
    const { currentPassword, newPassword } = check(PasswordChangeReq, request.body);
    const user = userOf(request);
    await checkPassword(user, currentPassword);
    db.prepare('update users set password = ? where id = ?').run(await hashSecret(newPassword), user.id);
    return reply.code(204).send();
  });

  app.post('/auth/account/delete', async (request) => {
    const { password } = check(AccountDeleteReq, request.body);
    const user = userOf(request);
    await checkPassword(user, password);
    db.transaction(() => {
      deleteBelongings(service, `user:${user.id}`);
      db.prepare('delete from users where id = ?').run(user.id);
    })();
    service.disconnect({ userId: user.id });
    return startSession(service, { deviceId: request.session.deviceId, userId: null });
  });

  app.get('/auth/devices', (request): LinkedDevicesRes => {
    const devices = linkedDevices(service, userOf(request).id).map(
      ({ id, platform, model, name, createdAt, lastSeenAt }) => ({
        id,
        platform,
        model,
        name,
        createdAt: new Date(createdAt).toISOString(),
        lastSeenAt: new Date(lastSeenAt).toISOString(),
        current: id === request.session.deviceId,
      }),
    );
    return { devices, used: devices.length, max: deviceLimit };
  });

  app.post<{ Params: { deviceId: string } }>('/auth/devices/:deviceId/unlink', (request, reply) => {
    const { deviceId } = request.params;
    const { changes } = db
      .prepare('update sessions set revoked = 1 where deviceId = ? and userId = ?')
      .run(deviceId, userOf(request).id);
    if (changes === 0) throw new Failure(404, 'device_unknown', 'errors.device_unknown');
    service.disconnect({ deviceId });
    return reply.code(204).send();
  });

  app.post('/auth/link-code', (request): LinkCodeRes => {
    const code = Array.from({ length: 6 }, () => LINK_LETTERS[randomInt(LINK_LETTERS.length)]).join('');
    const expiresAt = now() + LINK_CODE_MS;
    const tokenHash = hashOf(tokenOf(request)!);
    db.prepare('delete from linkCodes where tokenHash = ? or expiresAt < ?').run(tokenHash, now());
    db.prepare('insert into linkCodes (code, tokenHash, expiresAt) values (?, ?, ?)').run(
      code,
      tokenHash,
      expiresAt,
    );
    return { code, expiresAt: new Date(expiresAt).toISOString(), url: `${service.publicUrl}/#phone` };
  });

  app.post('/auth/link/claim', async (request, reply) => {
    const { code } = check(LinkClaimReq, request.body);
    const user = userOf(request);
    await guarded(`link:${user.id}`, () => {
      const link = db
        .prepare<[string, number], { tokenHash: string }>(
          'delete from linkCodes where code = ? and expiresAt >= ? returning *',
        )
        .get(code.toUpperCase(), now());
      signInElsewhere(service, link?.tokenHash ?? '', user.id);
    });
    return reply.code(204).send();
  });

  const checkPassword = (user: User, password: string) =>
    guarded(`login:${user.email}`, async () => {
      if (user.password !== null && !(await isSecret(password, user.password))) {
        throw new Failure(403, 'invalid_credentials', 'errors.invalid_credentials');
      }
    });
};

export const tokenOf = ({ headers }: FastifyRequest) =>
  /^Bearer (.+)$/.exec(headers.authorization ?? '')?.[1];

export const sessionRevoked = () => new Failure(401, 'session_revoked', 'errors.session_revoked');

function createUser({ db, now }: Service, email: string, password: string | null): string {
  const id = newId();
  const { changes } = db
    .prepare('insert or ignore into users (id, email, password, createdAt) values (?, ?, ?, ?)')
    .run(id, email, password, now());
  if (changes === 0) throw new Failure(409, 'email_taken', 'errors.email_taken');
  return id;
}
