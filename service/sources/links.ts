import type { Owner, Service } from '../service';

/** Accounts elsewhere that a person has linked, with what is kept of them. */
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

export function linkOf<Facts>({ db }: Service, owner: Owner, account: LinkedAccount): Facts | null {
  const json = db
    .prepare<[string, string], string>('select json from links where owner = ? and account = ?')
    .pluck()
    .get(owner, account);
  return json ? JSON.parse(json) : null;
}

export function saveLink({ db }: Service, owner: Owner, account: LinkedAccount, facts: object) {
  db.prepare('insert or replace into links (owner, account, json) values (?, ?, ?)').run(
    owner,
    account,
    JSON.stringify(facts),
  );
}

export function removeLink({ db }: Service, owner: Owner, account: LinkedAccount) {
  db.prepare('delete from links where owner = ? and account = ?').run(owner, account);
}
