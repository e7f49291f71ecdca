import { nextTurn } from '@/native/turns';
import { fold } from './relevance';

const NAMES_PER_TURN = 5000;

const known = new WeakMap<readonly { name: string }[], Promise<string[]>>();

/** The names of a list as they are searched. Made once for each list, and in steps: typing goes on meanwhile. */
export function foldedNames(items: readonly { name: string }[]): Promise<string[]> {
  const names = known.get(items) ?? foldInTurns(items);
  known.set(items, names);
  return names;
}

async function foldInTurns(items: readonly { name: string }[]): Promise<string[]> {
  const names: string[] = [];
  for (const { name } of items) {
    if (names.push(fold(name)) % NAMES_PER_TURN === 0) await nextTurn();
  }
  return names;
}
