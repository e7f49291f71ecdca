/*
 * Takes the digits from the outbox file whose name sorts last, and throws when there is none.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';

/** For tests, which have no mailbox. */
export function lastMailedCode(dataDir: string): string {
  const outbox = join(dataDir, 'outbox');
  const letter = readFileSync(join(outbox, readdirSync(outbox).sort().at(-1)!), 'utf8');
  return /code is (\d+)/.exec(letter)![1]!;
}
