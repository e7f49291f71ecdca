/*
 * Serves the endpoints by which devices get sessions and people register, sign in, change
 * passwords, link devices and delete accounts. A device starts as a guest at `/auth/device`.
 * Registration, login, reset and deletion end in startSession, which revokes the device's former
 * session and answers with a new token, while a claimed link code leaves the waiting device its
 * token. Passwords and codes are checked inside `limited`, under a name for the account, and
 * `letters` spaces out the mails. Steps that must hold together share a transaction, with slow
 * hashing done before it.
 */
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
import { hashSecret, isSecret } from '../passwords';
import { noteLocale } from '../preferences';
import { withReserve } from '../reserve';
import { ownerOf, type Routes, type Service, type Session } from '../service';
import { createLimit, limitTries } from '../tries';
import { deleteBelongings } from './belongings';
import { forgetAway } from './forgetAway';
import { codeInvalid, mailCode, useMailedCode } from './mailedCodes';
import {
  claimLinkCode,
  describeSession,
  linkedDevices,
  MAX_DEVICES,
  makeRoomFor,
  noteDevice,
  revokeSessions,
  sessionOf,
  startSession,
  triesFor,
} from './sessions';

const LINK_CODE_MS = 10 * 60_000;
/** Without letters and digits that look alike on a television. */
const LINK_LETTERS = 'ABCDEFGHJKMNPQRSTUVWXYZ23456789';

/**
 * `password` is a hash, or null for an account that has none.
 */
type User = { id: string; email: string; password: string | null };

export const routes: Routes = (app, service) => {
  const { db, now } = service;
  // Clears out at once, then daily until the service closes.
  forgetAway(service);
  const limited = limitTries(now);
  // One letter a minute for each name. A count and its clear must use the same name, or the wait
  // stays after the code was used.
  const letters = createLimit(now, { max: 1, windowMs: 60_000, messageKey: 'errors.letter_sent' });
  const findUser = (email: string) =>
    db.prepare<[string], User>('select * from users where email = ?').get(email);
  // A guest's `userId` is null, which equals no id in SQL, so guests end in the 403 as well.
  const userOf = ({ session }: FastifyRequest) => {
    const user = db.prepare<[string | null], User>('select * from users where id = ?').get(session.userId);
    if (!user) throw new Failure(403, 'login_required', 'errors.login_required');
    return user;
  };
  const setPassword = (user: User, hash: string) =>
    db.prepare('update users set password = ? where id = ?').run(hash, user.id);

  app.post('/auth/device', { config: { isPublic: true } }, (request) => {
    const device = check(DeviceRegisterReq, request.body);
    const token = tokenOf(request);
    const session = token && sessionOf(service, token);
    // A token whose device was away longer than LIFE_MS finds no session, and the device goes on
    // below like one without a token.
    if (session) {
      if (session.revoked) throw sessionRevoked();
      noteLocale(service, ownerOf(session), device.locale);
      return describeSession(service, token, session);
    }
    // The device is found by its `deviceKey`, so an installation that lost its token keeps its id,
    // but comes back as a guest.
    const { deviceId, isNew } = noteDevice(service, device);
    noteLocale(service, `device:${deviceId}`, device.locale);
    const started = startSession(service, { deviceId, userId: null });
    if (isNew) service.onNewDevice?.(`device:${deviceId}`);
    return started;
  });

  app.get('/auth/session', (request) => describeSession(service, tokenOf(request)!, request.session));

  app.post('/auth/email/exists', (request) => {
    const { email } = check(PasswordForgotReq, request.body);
    return { exists: findUser(email) !== undefined };
  });

  // No user is made yet: the password's hash waits in the letter until the code comes back from
  // the same device.
  app.post('/auth/register/start', async ({ body, session }): Promise<RegisterStartRes> => {
    const { email, password } = check(RegisterStartReq, body);
    if (findUser(email)) throw new Failure(409, 'email_taken', 'errors.email_taken');
    letters.count(email);
    const letter = { email, purpose: 'register', deviceId: session.deviceId } as const;
    const expiresAt = mailCode(service, letter, await hashSecret(password, 'last'));
    return { ok: true, expiresAt: new Date(expiresAt).toISOString() };
  });

  app.post('/auth/register/verify', ({ body, session }) => {
    const { email, code } = check(RegisterVerifyReq, body);
    const letter = { email, purpose: 'register', deviceId: session.deviceId } as const;
    // When createUser or startSession throws, the rollback also restores the letter, so the code
    // isn't used up by a failed registration.
    const register = db.transaction(() => {
      const passwordHash = useMailedCode(service, letter, code);
      letters.clear(email);
      return startSession(service, { ...session, userId: createUser(service, email, passwordHash) });
    });
    return limited(`code:${email}`, register);
  });

  app.post('/auth/login', async ({ body, session }) => {
    const { email, password } = check(LoginReq, body);
    // An unknown address and a wrong password give the same answer. Starting the session stays
    // outside, so a refusal for too many devices doesn't pass through `limited`.
    const user = await limited(`login:${triesFor(service, email, session.deviceId)}`, async () => {
      const found = findUser(email);
      if (found && (await isSecret(password, found.password))) return found;
      throw new Failure(401, 'invalid_credentials', 'errors.invalid_credentials');
    });
    return startSession(service, { ...session, userId: user.id });
  });

  app.post('/auth/google', ({ body }) => {
    check(GoogleSignInReq, body);
    // Its tokens can only be checked with keys from outside, which a service on one machine doesn't fetch.
    throw new Failure(503, 'integration_unavailable', 'errors.integration_unavailable');
  });

  // The answer is 204 with or without an account, and the letter is counted before the user is
  // looked up, so the limit doesn't tell either.
  app.post('/auth/password/forgot', ({ body, session }, reply) => {
    const { email } = check(PasswordForgotReq, body);
    const { deviceId } = session;
    letters.count(triesFor(service, email, deviceId));
    if (findUser(email)) mailCode(service, { email, purpose: 'reset', deviceId });
    return reply.code(204).send();
  });

  app.post('/auth/password/reset', async ({ body, session }) => {
    const { email, code, newPassword } = check(PasswordResetReq, body);
    const { deviceId } = session;
    const name = triesFor(service, email, deviceId);
    // The code is used up here, ahead of the transaction, because hashing is awaited and a
    // transaction can't wait for it.
    await limited(`code:${name}`, () => useMailedCode(service, { email, purpose: 'reset', deviceId }, code));
    letters.clear(name);
    const passwordHash = await hashSecret(newPassword);
    return db.transaction(() => {
      const user = findUser(email);
      if (!user) throw codeInvalid(); // deleted since the letter
      setPassword(user, passwordHash);
      // Has to come before startSession, which refuses a sixth device. With five others signed in,
      // the one away longest is signed out, and the four left make room for this one.
      makeRoomFor(service, { deviceId, userId: user.id });
      return startSession(service, { deviceId, userId: user.id });
    })();
  });

  app.post('/auth/password/change', async (request, reply) => {
    const { currentPassword, newPassword } = check(PasswordChangeReq, request.body);
    const user = userOf(request);
    await checkPassword(user, currentPassword, request.session);
    setPassword(user, await hashSecret(newPassword));
    return reply.code(204).send();
  });

  app.post('/auth/account/delete', async (request) => {
    const { password } = check(AccountDeleteReq, request.body);
    const user = userOf(request);
    await checkPassword(user, password, request.session);
    const remove = db.transaction(() => {
      deleteBelongings(service, [`user:${user.id}`]);
      // Finds the sessions by `userId`, so it must run before the next statement clears that.
      revokeSessions(service, user.id);
      // The sessions themselves stay, or the other devices wouldn't be told.
      db.prepare('update sessions set userId = null where userId = ?').run(user.id);
      // Deleting a user cascades to sessions that name them. By now none does, so the revoked ones
      // survive.
      db.prepare('delete from users where id = ?').run(user.id);
      // With a null `userId` there is neither a device limit nor anything to move: this device
      // simply goes on as a guest.
      return startSession(service, { ...request.session, userId: null });
    });
    return withReserve(service.dataDir, remove);
  });

  // Both dates belong to the device, not to its session, and `used` leaves out devices that have
  // been away longer than LIFE_MS.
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
    return { devices, used: devices.length, max: MAX_DEVICES };
  });

  app.post<{ Params: { deviceId: string } }>('/auth/devices/:deviceId/unlink', (request, reply) => {
    // Only sessions of this user match, so somebody else's device gives the same 404 as one that
    // is already signed out.
    if (!revokeSessions(service, userOf(request).id, request.params.deviceId))
      throw new Failure(404, 'device_unknown', 'errors.device_unknown');
    return reply.code(204).send();
  });

  app.post('/auth/link-code', (request): LinkCodeRes => {
    // randomInt leaves out its upper bound, so the index runs from 0 to 30 over the 31 characters:
    // 31^6, or about 887 million codes.
    const code = Array.from({ length: 6 }, () => LINK_LETTERS[randomInt(LINK_LETTERS.length)]).join('');
    const expiresAt = now() + LINK_CODE_MS;
    const tokenHash = hashOf(tokenOf(request)!);
    // A token has one code at a time, so asking again ends the one shown before. Expired codes of
    // other devices go too.
    db.prepare('delete from linkCodes where tokenHash = ? or expiresAt < ?').run(tokenHash, now());
    db.prepare('insert into linkCodes (code, tokenHash, expiresAt) values (?, ?, ?)').run(
      code,
      tokenHash,
      expiresAt,
    );
    return {
      code,
      expiresAt: new Date(expiresAt).toISOString(),
      url: `${service.publicUrl}/account?code=${code}`,
    };
  });

  // Called by the device that is signed in already. The code is stored in capitals, so a typed
  // "abc234" is found as "ABC234".
  app.post('/auth/link/claim', async (request, reply) => {
    const { code } = check(LinkClaimReq, request.body);
    const { id } = userOf(request);
    await limited(`link:${id}`, () => claimLinkCode(service, code.toUpperCase(), id));
    return reply.code(204).send();
  });

  /** An account without a password has none to ask for. */
  const checkPassword = ({ email, password }: User, given: string, { deviceId }: Session) =>
    limited(`login:${triesFor(service, email, deviceId)}`, async () => {
      if (password !== null && !(await isSecret(given, password)))
        throw new Failure(403, 'invalid_credentials', 'errors.invalid_credentials');
    });
};

/**
 * "Bearer abc" gives "abc"; a missing header or another scheme gives undefined.
 */
export const tokenOf = ({ headers }: FastifyRequest) =>
  /^Bearer (.+)$/.exec(headers.authorization ?? '')?.[1];

export const sessionRevoked = () => new Failure(401, 'session_revoked', 'errors.session_revoked');

/**
 * The address may have been taken since the letter went out. `or ignore` then inserts nothing, and
 * zero changes become the same 409 as at the start.
 */
function createUser({ db, now }: Service, email: string, passwordHash: string | null): string {
  const id = newId();
  const { changes } = db
    .prepare('insert or ignore into users (id, email, password, createdAt) values (?, ?, ?, ?)')
    .run(id, email, passwordHash, now());
  if (changes === 0) throw new Failure(409, 'email_taken', 'errors.email_taken');
  return id;
}
