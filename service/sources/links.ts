import { Failure } from '../failure';
import { seal, unseal } from '../library/secrets';
import type { Owner, Service } from '../service';

/** Accounts elsewhere that a person has linked, with what is kept of them: sealed, for it opens them. */
export const linksSchema = `
  create table if not exists links (
    owner text not null,
    account text not null,
    json text not null,
    primary key (owner, account)
  ) strict;
`;

/** The first two are the invented ones, and none to the real ones. */
export type LinkedAccount = 'trakt' | 'subtitles' | 'trakt.tv' | 'opensubtitles.com';

export function linkOf<Facts>({ db, dataDir }: Service, owner: Owner, account: LinkedAccount): Facts | null {
  const stored = db
    .prepare<[string, string], string>('select json from links where owner = ? and account = ?')
    .pluck()
    .get(owner, account);
  // Former versions knew only the invented accounts, and left them open.
  const json = stored?.startsWith('{') ? stored : stored && unseal(dataDir, stored);
  return json ? JSON.parse(json) : null;
}

export function needLink<Facts>(service: Service, owner: Owner, account: LinkedAccount): Facts {
  const link = linkOf<Facts>(service, owner, account);
  if (link) return link;
  throw new Failure(409, 'integration_not_connected', 'errors.integration_not_connected');
}

export function saveLink({ db, dataDir }: Service, owner: Owner, account: LinkedAccount, facts: object) {
  db.prepare('insert or replace into links (owner, account, json) values (?, ?, ?)').run(
    owner,
    account,
    seal(dataDir, JSON.stringify(facts)),
  );
}

/** Changes some of what is kept, unless the link is gone by now. */
export function updateLink<Facts extends object>(
  service: Service,
  owner: Owner,
  account: LinkedAccount,
  changes: Partial<Facts>,
) {
  const link = linkOf<Facts>(service, owner, account);
  if (link) saveLink(service, owner, account, { ...link, ...changes });
}

export function removeLink({ db }: Service, owner: Owner, account: LinkedAccount) {
  db.prepare('delete from links where owner = ? and account = ?').run(owner, account);
}
