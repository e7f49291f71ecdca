import { z } from 'zod';
import { oneAtATime } from '../oneAtATime';
import type { Owner, Service } from '../service';
import { linkOf, needLink, removeLink, saveLink, updateLink } from '../sources/links';
import type { SourceAnswer } from '../sources/source';
import { askSignIn, askTrakt, type TraktQuestion, traktOf } from './askTrakt';
import { TRAKT_TABLES } from './schema';

const SITE = 'trakt.tv';
/** A token that ends sooner is exchanged for the next before it is used. */
const LEFT_MS = 86_400_000;

type Tokens = { accessToken: string; refreshToken: string; expiresAt: number };

type Account = Tokens & {
  username: string | null;
  lastSyncedAt: number | null;
  /** When each kind of thing last changed there, as of the last sync. */
  activities: Record<string, string>;
};

export const accountOf = (service: Service, owner: Owner) => linkOf<Account>(service, owner, SITE);
export const needAccount = (service: Service, owner: Owner) => needLink<Account>(service, owner, SITE);
export const updateAccount = (service: Service, owner: Owner, changes: Partial<Account>) =>
  updateLink<Account>(service, owner, SITE, changes);

/** Null when it isn't what gives access. */
export function link(service: Service, owner: Owner, granted: unknown): string | null {
  const tokens = tokensOf(service, granted);
  if (!tokens) return null;
  forget(service, owner);
  const account: Account = { ...tokens, username: null, lastSyncedAt: null, activities: {} };
  saveLink(service, owner, SITE, account);
  return tokens.accessToken;
}

/** Gone here at once, and there as soon as it hears of it. */
export function unlink(service: Service, owner: Owner) {
  const account = accountOf(service, owner);
  forget(service, owner);
  if (account) void revoke(service, account);
}

/**
 * Asks in the name of the linked account. What it answers is about the question; all that is wrong with the
 * account or the site is a failure.
 */
export async function askAs(
  service: Service,
  owner: Owner,
  path: string,
  question: TraktQuestion = {},
): Promise<SourceAnswer> {
  const { accessToken, expiresAt } = needAccount(service, owner);
  const isEnding = expiresAt - service.now() < LEFT_MS;
  let token = isEnding ? await renewOnce(service, owner, accessToken) : accessToken;
  let answer = await askTrakt(service, path, { ...question, token });
  if (answer.status === 401) {
    token = await renewOnce(service, owner, token);
    answer = await askTrakt(service, path, { ...question, token });
  }
  // It takes one change a second; the next question waits for as long as it said.
  if (answer.status === 429) answer = await askTrakt(service, path, { ...question, token });
  if (answer.status === 403) throw traktOf(service).refused();
  if (answer.status < 300 || ABOUT_THE_QUESTION.includes(answer.status)) return answer;
  throw traktOf(service).trouble(answer);
}

const ABOUT_THE_QUESTION = [400, 404, 409, 422];

/** What renews a token works once, so that two at a time would throw the user out. */
const renewing = oneAtATime<Owner, string>();

function renewOnce(service: Service, owner: Owner, formerToken: string): Promise<string> {
  const account = needAccount(service, owner);
  if (account.accessToken !== formerToken) return Promise.resolve(account.accessToken);
  return renewing(owner, () => renew(service, owner, account));
}

async function renew(service: Service, owner: Owner, { refreshToken }: Account): Promise<string> {
  const answer = await askSignIn(service, '/token', {
    refresh_token: refreshToken,
    redirect_uri: traktOf(service).redirectUri,
    grant_type: 'refresh_token',
  });
  const { status, body } = answer;
  const isSame = () => accountOf(service, owner)?.refreshToken === refreshToken;
  const isOver = z.object({ error: z.literal('invalid_grant') }).safeParse(body).success;
  if (isOver && isSame()) forget(service, owner);
  const tokens = status === 200 ? tokensOf(service, body) : null;
  if (tokens && isSame()) updateAccount(service, owner, tokens);
  else if (tokens)
    void revoke(service, tokens); // unlinked meanwhile
  else if (!isOver) throw traktOf(service).trouble(answer);
  return needAccount(service, owner).accessToken;
}

async function revoke(service: Service, { accessToken }: Tokens) {
  await askSignIn(service, '/revoke', { token: accessToken }).catch(() => {}); // it ends within a week
}

function forget(service: Service, owner: Owner) {
  removeLink(service, owner, SITE);
  for (const table of TRAKT_TABLES) service.db.prepare(`delete from ${table} where owner = ?`).run(owner);
}

function tokensOf({ now }: Service, granted: unknown): Tokens | null {
  const { data } = Granted.safeParse(granted);
  if (!data) return null;
  const { access_token: accessToken, refresh_token: refreshToken, expires_in: lifeSec } = data;
  return { accessToken, refreshToken, expiresAt: now() + lifeSec * 1000 };
}

const Granted = z.object({
  access_token: z.string().min(1),
  refresh_token: z.string().min(1),
  expires_in: z.number().positive(),
});
