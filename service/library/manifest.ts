import { once } from 'node:events';
import type { Readable } from 'node:stream';
import { setImmediate as nextTurn } from 'node:timers/promises';

const MAX_LENGTH = 5_000_000;
/** More than the longest film has, and than a day of television in pieces of two seconds. */
export const MAX_NAMES = 100_000;
/** After so many names, others get their answers first. */
const PORTION = 20;

/** What stands in tags, and the lines that are names themselves. */
const NAMES = /(?<=URI=")[^"\r\n]+|^[ \t]*[^#\s].*$/gm;

/** Null for any other stream, which is told from its first bytes: names and types say little. */
export async function readManifest(body: Readable): Promise<string | null> {
  await once(body, 'readable');
  const start: Buffer | null = body.read();
  if (start) body.unshift(start);
  if (!start || !/^\s*#EXTM3U/.test(start.toString('utf8', 0, 32))) return null;
  let text = '';
  let names = 0;
  for await (const piece of body.setEncoding('utf8')) {
    text += piece;
    names += namesIn(piece); // one that is cut in two counts twice, but those are few
    if (text.length > MAX_LENGTH || names > MAX_NAMES) throw new Error('Too long for a manifest');
  }
  return text.replaceAll('\r\n', '\n');
}

const namesIn = (piece: string) => piece.match(/^[^#\r\n]|URI="/gm)?.length ?? 0;

/** The same with other names. */
export async function* renamed(manifest: string, rename: (name: string) => string): AsyncGenerator<string> {
  let portion = '';
  let at = 0;
  let names = 0;
  for (const { 0: name, index } of manifest.matchAll(NAMES)) {
    portion += manifest.slice(at, index) + rename(name.trim());
    at = index + name.length;
    names += 1;
    if (names % PORTION > 0) continue;
    yield portion;
    portion = '';
    await nextTurn();
  }
  yield portion + manifest.slice(at);
}
