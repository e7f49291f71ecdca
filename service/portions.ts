import { Readable } from 'node:stream';
import type { FastifyReply } from 'fastify';

/** What is long is worked through in portions, and others are answered between them. */
export const PORTION = 100;

export function* portionsOf<Item>(items: readonly Item[], size = PORTION): Generator<Item[]> {
  for (let from = 0; from < items.length; from += size) yield items.slice(from, from + size);
}

/** A list as JSON. */
export async function* listText(portions: Iterable<readonly unknown[]>): AsyncGenerator<string> {
  let comma = '';
  yield '[';
  for (const portion of portions) {
    if (portion.length === 0) continue;
    yield comma + JSON.stringify(portion).slice(1, -1);
    comma = ',';
    await new Promise(setImmediate);
  }
  yield ']';
}

/** Sends `{<name>: [...]}` as it is read. */
export function sendPortions(reply: FastifyReply, name: string, portions: Iterable<readonly unknown[]>) {
  async function* text() {
    yield `{"${name}":`;
    yield* listText(portions);
    yield '}';
  }
  return reply.type('application/json').send(Readable.from(text()));
}
