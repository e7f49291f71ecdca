import { z } from 'zod';
import type { TraktDeviceCodeDto, TraktPollDto } from '../../src/api/contracts/integrations';
import { newId } from '../ids';
import type { Owner, Service } from '../service';
import { link, unlink, updateAccount } from './account';
import { askSignIn, askTrakt, traktOf } from './askTrakt';
import { syncOnce } from './sync';

/** A code that a person is to enter at Trakt. What is exchanged for it in the end never leaves the service. */
type Attempt = {
  owner: Owner;
  deviceCode: string;
  intervalSec: number;
  askAgainAt: number;
  expiresAt: number;
};

const attempts = new Map<string, Attempt>();

export async function startLinking(service: Service, owner: Owner): Promise<TraktDeviceCodeDto> {
  const { now } = service;
  const answer = await askSignIn(service, '/device/code', {});
  const { status, body } = answer;
  if (status === 401 || status === 403) throw traktOf(service).refused();
  const { data } = DeviceCode.safeParse(body);
  if (status !== 200 || !data) throw traktOf(service).trouble(answer);
  for (const [id, attempt] of attempts) if (attempt.expiresAt < now()) attempts.delete(id);
  const attemptId = newId();
  const { device_code: deviceCode, interval: intervalSec } = data;
  const expiresAt = now() + data.expires_in * 1000;
  attempts.set(attemptId, { owner, deviceCode, intervalSec, askAgainAt: 0, expiresAt });
  return {
    attemptId,
    userCode: data.user_code,
    verificationUrl: data.verification_url,
    expiresAt: new Date(expiresAt).toISOString(),
    intervalSec,
  };
}

/** Whether the code has been entered. */
export async function pollLinking(service: Service, owner: Owner, id: string): Promise<TraktPollDto> {
  const { now } = service;
  const attempt = attempts.get(id);
  if (attempt?.owner !== owner) return { status: 'expired' };
  // Too soon, or while another question is on its way: a code can be exchanged only once.
  if (now() < attempt.askAgainAt) return { status: 'pending', retryAfterSec: attempt.intervalSec };
  attempt.askAgainAt = now() + attempt.intervalSec * 1000;
  const answer = await askSignIn(service, '/device/token', { code: attempt.deviceCode });
  const { status, body } = answer;
  if (status === 400) return { status: 'pending' };
  if (status === 429) {
    attempt.intervalSec += 5;
    return { status: 'pending', retryAfterSec: attempt.intervalSec };
  }
  const token = status === 200 ? link(service, owner, body) : null;
  if (!token && ![404, 409, 410, 418].includes(status)) throw traktOf(service).trouble(answer);
  attempts.delete(id);
  if (token) return welcome(service, owner, token);
  return { status: status === 418 ? 'denied' : 'expired' };
}

async function welcome(service: Service, owner: Owner, token: string): Promise<TraktPollDto> {
  const settings = await askTrakt(service, '/users/settings', { token }).catch(() => null);
  // A key of one's own serves only those who have been invited to it.
  if (settings?.status === 403) {
    unlink(service, owner);
    return { status: 'denied' };
  }
  const username = Settings.safeParse(settings?.body).data?.user.username ?? null;
  updateAccount(service, owner, { username });
  syncOnce(service, owner).catch(() => {}); // the next question for the status tries again
  return { status: 'connected', username };
}

const DeviceCode = z.object({
  device_code: z.string().min(1),
  user_code: z.string().min(1),
  verification_url: z.url({ protocol: /^https?$/ }),
  expires_in: z.number().positive(),
  interval: z.number().positive().catch(5),
});

const Settings = z.object({ user: z.object({ username: z.string() }) });
