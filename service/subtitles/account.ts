/*
 * Links a user's account at the subtitle site and asks questions in its name. `logIn` saves the
 * password, token and numbers as one link; `askAs` takes the token from there and, after a 401,
 * signs in again and repeats the question once. `statusOf` answers from the link at once and
 * refreshes old numbers behind it. Two things are shared by all users in memory: the renewals that
 * are running, by owner, and the refused passwords.
 */
import { z } from 'zod';
import type { OpenSubtitlesLoginReq, OpenSubtitlesStatusDto } from '../../src/api/contracts/integrations';
import { Failure } from '../failure';
import { hashOf, newId } from '../ids';
import { createRestList } from '../library/restList';
import { oneAtATime } from '../oneAtATime';
import { preferencesOf } from '../preferences';
import type { Owner, Service } from '../service';
import { soon } from '../sources/answers';
import { linkOf, needLink, removeLink, saveLink, updateLink } from '../sources/links';
import type { SourceAnswer } from '../sources/source';
import { askOpenSubtitles, openSubtitlesOf } from './askOpenSubtitles';

const SITE = 'opensubtitles.com';
const DAY_MS = 86_400_000;
/** Numbers that are older are asked for again, since the account can be used elsewhere too. */
const NUMBERS_FRESH_MS = 60_000;
/** Too many wrong passwords shut out everybody here, so a refused one isn't tried again for so long. */
const REFUSED_MS = 3_600_000;

type Numbers = {
  level: string | null;
  vip: boolean | null;
  allowed: number | null;
  used: number;
  /**
   * In milliseconds. Zero means that they were never read, which makes them old at once.
   */
  numbersAt: number;
};

/**
 * Without a `host`, questions go to the usual address.
 */
type Access = { token: string; host: string | null };

/** The password stays, since the site forgets who has signed in after about a day. */
type Account = OpenSubtitlesLoginReq & Access & Numbers & { languages: string[] };

/**
 * For callers that can't go on without an account. Where having none is fine, `linkOf` is used and
 * its null is handled.
 */
export const accountOf = (service: Service, owner: Owner) => needLink<Account>(service, owner, SITE);

export const setLanguages = (service: Service, owner: Owner, languages: string[]) =>
  saveLink(service, owner, SITE, { ...accountOf(service, owner), languages });

export function statusOf(service: Service, owner: Owner): OpenSubtitlesStatusDto {
  const account = linkOf<Account>(service, owner, SITE);
  // Nobody waits for this, so the present answer still shows the old numbers and a later one the
  // new.
  if (account && service.now() - account.numbersAt >= NUMBERS_FRESH_MS)
    readNumbers(service, owner).catch(() => {}); // the last ones do
  // They are counted anew each day, by UTC.
  const isToday = Math.floor(service.now() / DAY_MS) === Math.floor((account?.numbersAt ?? 0) / DAY_MS);
  const allowed = account?.allowed ?? null;
  // Numbers from an earlier day count as none used: with 7 used at 23:50 UTC, this says 0 at
  // 00:10, before the site is asked.
  const used = account && (isToday ? account.used : 0);
  // What remains is worked out here: 20 allowed and 7 used leave 13, and it never falls below 0.
  // It stays null while the allowance is unknown.
  return {
    available: true,
    connected: account !== null,
    username: account?.username ?? null,
    userLevel: account?.level ?? null,
    vip: account?.vip ?? null,
    allowedDownloads: allowed,
    downloadsCount: used,
    remainingDownloads: allowed && Math.max(0, allowed - used!),
    preferredLanguages: account?.languages ?? [],
  };
}

export async function logIn(service: Service, owner: Owner, given: OpenSubtitlesLoginReq) {
  // A failed sign-in throws here, before anything is saved, so an earlier link stays as it was.
  const { access, user } = await signIn(service, given);
  // Signing in again keeps the languages chosen before, even an empty list. Only a first link
  // starts with the user's own.
  const languages = linkOf<Account>(service, owner, SITE)?.languages ?? [
    preferencesOf(service, owner).locale.toLowerCase(),
  ];
  const numbers: Numbers = {
    level: user.level,
    vip: user.vip,
    allowed: user.allowed_downloads,
    used: 0,
    numbersAt: 0,
  };
  // Saved before the numbers are read, because `askAs` takes its token from the link.
  saveLink(service, owner, SITE, { ...given, ...access, ...numbers, languages } satisfies Account);
  await soon(readNumbers(service, owner)).catch(() => {}); // those of the sign-in do
}

export function logOut(service: Service, owner: Owner) {
  // Read before the link goes, since the site needs the token to end the session.
  const account = linkOf<Account>(service, owner, SITE);
  removeLink(service, owner, SITE);
  if (account) askOpenSubtitles(service, '/logout', { ...account, method: 'DELETE' }).catch(() => {}); // it ends by itself
}

/** What the site says after a download, or when there are none left. */
export function noteRemaining(service: Service, owner: Owner, remaining: number) {
  const { allowed } = accountOf(service, owner);
  if (allowed === null) return;
  // The site tells what is left, but the link keeps what is used: 20 allowed and 13 left make 7.
  // More left than allowed counts as 0.
  const used = Math.max(0, allowed - remaining);
  updateLink<Account>(service, owner, SITE, { used, numbersAt: service.now() });
}

/** Asks in the name of the linked account, signed in again where that has ended. */
export async function askAs(
  service: Service,
  owner: Owner,
  path: string,
  question: { method?: 'POST'; body?: object } = {},
): Promise<SourceAnswer> {
  const { token, host } = accountOf(service, owner);
  const answer = await askOpenSubtitles(service, path, { ...question, token, host });
  if (answer.status !== 401) return answer;
  // The refused token goes along to show whether another question has renewed it meanwhile. There
  // is only one more try, and a second 401 goes back to the caller.
  const renewed = await renewOnce(service, owner, token);
  return askOpenSubtitles(service, path, { ...question, ...renewed });
}

const renewing = oneAtATime<Owner, Access>();

function renewOnce(service: Service, owner: Owner, refusedToken: string): Promise<Access> {
  const account = accountOf(service, owner);
  // Two questions may both fail with token A. If the first has already put B in the link, the
  // second takes B without signing in again.
  if (account.token !== refusedToken) return Promise.resolve(account);
  return renewing(owner, () => renew(service, owner, account));
}

async function renew(service: Service, owner: Owner, account: Account): Promise<Access> {
  try {
    const { access } = await signIn(service, account);
    // Only the token and the host change; languages and numbers stay.
    updateLink<Account>(service, owner, SITE, access);
    return access;
  } catch (error) {
    // The password was changed there: only its owner knows the new one.
    const isWrong = error instanceof Failure && error.code === WRONG;
    // The user may have signed in with a new password while this ran. Then the link holds another
    // one than was refused, and has to stay.
    if (isWrong && linkOf<Account>(service, owner, SITE)?.password === account.password)
      removeLink(service, owner, SITE);
    throw error;
  }
}

const WRONG = 'opensubtitles_credentials_invalid';
const wrongPassword = () => new Failure(422, WRONG, `errors.${WRONG}`);

/**
 * Made anew at each start, like the list of refused pairs, which holds hashes instead of
 * passwords.
 */
const SALT = newId();
const refused = createRestList();

async function signIn(service: Service, { username, password }: OpenSubtitlesLoginReq) {
  const { now } = service;
  // The line break keeps the two apart: "ab" with "c" is another pair than "a" with "bc".
  const pair = hashOf(`${SALT}${username}\n${password}`);
  if (refused.isResting(pair, now())) throw wrongPassword();
  const answer = await askOpenSubtitles(service, '/login', {
    method: 'POST',
    body: { username, password },
  });
  const { status, body } = answer;
  if (status === 400 || status === 401) {
    // Only this pair rests. A corrected password has another hash and is tried at once.
    refused.rest(pair, now() + REFUSED_MS);
    throw wrongPassword();
  }
  const { data } = SignedIn.safeParse(body);
  if (status !== 200 || !data) throw openSubtitlesOf(service).trouble(answer);
  const access: Access = { token: data.token, host: data.base_url };
  return { access, user: data.user };
}

async function readNumbers(service: Service, owner: Owner) {
  const answer = await askAs(service, owner, '/infos/user');
  const { data } = z.object({ data: User }).safeParse(answer.body);
  if (answer.status !== 200 || !data) throw openSubtitlesOf(service).trouble(answer);
  const { level, vip, allowed_downloads: allowed, downloads_count: used } = data.data;
  // Without a readable allowance the old numbers stay and only their time moves on, so that the
  // site isn't asked again at every look.
  updateLink<Account>(service, owner, SITE, {
    ...(allowed !== null && { level, vip, allowed, used: used ?? 0 }),
    numbersAt: service.now(),
  });
}

/**
 * A count that is negative or no whole number becomes null, and doesn't spoil the rest of the
 * answer.
 */
const Count = z.int().min(0).nullable().catch(null);

const User = z.object({
  level: z.string().nullable().catch(null),
  vip: z.boolean().nullable().catch(null),
  allowed_downloads: Count,
  downloads_count: Count,
});

/**
 * Only the token is a must; everything else falls back to null.
 */
const SignedIn = z.object({
  token: z.string().min(1),
  base_url: z.string().nullable().catch(null),
  user: User.catch({ level: null, vip: null, allowed_downloads: null, downloads_count: null }),
});
