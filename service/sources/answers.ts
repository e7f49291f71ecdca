import type Database from 'better-sqlite3';
import { oneAtATime } from '../oneAtATime';
import { troubleThere } from './failures';

/** What public sources have answered. Nothing in it is missed for long when the file is lost. */
export const answersSchema = `
  create table if not exists answers (
    key text primary key,
    json text not null,
    at integer not null
  ) strict;
  create index if not exists answersByAge on answers (at);
`;

/** As long as an answer may be kept at all. */
const MOST_MS = 180 * 86_400_000;
/** The app keeps what it gets for minutes, so half a page would stay half; much longer nobody waits. */
export const PATIENCE_MS = 3000;

export type Answers = {
  /**
   * What is known is answered at once, and renewed behind it when it is older than `freshMs`. What isn't
   * known yet is waited for, but not for long: it may be there at the next question. Undefined isn't kept.
   * What is older than `goodMs` is given only if nothing newer comes.
   */
  keep: <Answer>(
    key: string,
    freshMs: number,
    load: () => Promise<Answer>,
    goodMs?: number,
  ) => Promise<Answer>;
  /** What was answered last, however old. Asks nobody. */
  known: <Answer>(key: string) => Answer | undefined;
  /** Keeps what was learnt from another answer. */
  note: (key: string, answer: unknown) => void;
};

export function createAnswers(db: Database.Database, now: () => number): Answers {
  const forget = db.prepare('delete from answers where at < ?');
  forget.run(now() - MOST_MS);
  const find = db.prepare<[string, number], { json: string; at: number }>(
    'select json, at from answers where key = ? and at > ?',
  );
  const save = db.prepare('insert or replace into answers (key, json, at) values (?, ?, ?)');
  const once = oneAtATime<string, unknown>();

  function note(key: string, answer: unknown) {
    try {
      save.run(key, JSON.stringify(answer), now());
      forget.run(now() - MOST_MS);
    } catch {
      // On a full disk, or at the end, it is of use all the same.
    }
  }

  function loadOnce<Answer>(key: string, load: () => Promise<Answer>): Promise<Answer> {
    const loaded = once(key, async () => {
      const answer = await load();
      if (answer !== undefined) note(key, answer);
      return answer;
    }) as Promise<Answer>;
    loaded.catch(() => {}); // whoever waits for it hears of it
    return loaded;
  }

  return {
    keep: async (key, freshMs, load, goodMs = MOST_MS) => {
      const known = find.get(key, now() - MOST_MS);
      if (!known) return soon(loadOnce(key, load));
      const ageMs = now() - known.at;
      const loaded = ageMs >= freshMs ? loadOnce(key, load) : undefined;
      const newer = loaded && ageMs >= goodMs ? await soon(loaded).catch(() => undefined) : undefined;
      return newer === undefined ? JSON.parse(known.json) : newer;
    },
    known: (key) => {
      const known = find.get(key, now() - MOST_MS);
      return known && JSON.parse(known.json);
    },
    note,
  };
}

/** For what is waited for one after the other: together it takes no longer than one thing may. */
export function patience() {
  const until = performance.now() + PATIENCE_MS;
  return <Answer>(loaded: Promise<Answer>) => soon(loaded, Math.max(0, until - performance.now()));
}

/** Fails when it takes too long. What was asked for still comes. */
export function soon<Answer>(loaded: Answer | Promise<Answer>, patienceMs = PATIENCE_MS): Promise<Answer> {
  let timer: NodeJS.Timeout;
  const tooLate = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(troubleThere()), patienceMs);
  });
  return Promise.race([loaded, tooLate]).finally(() => clearTimeout(timer));
}
