import { Readable } from 'node:stream';
import { createGunzip } from 'node:zlib';
import { SaxesParser, type SaxesTagPlain } from 'saxes';

export type Programme = {
  guideId: string;
  startMs: number;
  stopMs: number;
  title: string;
  description: string | null;
};

/** Reads a guide as it arrives, packed or not, and hands over the programmes of the channels asked for. */
export async function readXmltv(
  source: AsyncIterable<Uint8Array>,
  isWanted: (guideId: string) => boolean,
  onProgramme: (programme: Programme) => void,
): Promise<void> {
  const parser = new SaxesParser();
  let current: Programme | null = null;
  let field: 'title' | 'description' | null = null;
  let text = '';
  parser.on('opentag', ({ name, attributes }: SaxesTagPlain) => {
    if (name === 'programme') current = startOf(attributes, isWanted);
    field = !current ? null : name === 'title' ? 'title' : name === 'desc' ? 'description' : null;
    text = '';
  });
  parser.on('text', (part) => {
    if (field) text += part;
  });
  parser.on('closetag', ({ name }) => {
    // Of several languages the first counts.
    if (current && field && !current[field]) current[field] = text.trim();
    field = null;
    if (name !== 'programme' || !current) return;
    if (current.title && current.stopMs > current.startMs) onProgramme(current);
    current = null;
  });
  parser.on('error', (error) => {
    throw error;
  });
  const decoder = new TextDecoder();
  for await (const piece of await unpacked(source)) parser.write(decoder.decode(piece, { stream: true }));
  parser.close();
}

function startOf(
  attributes: Record<string, string>,
  isWanted: (guideId: string) => boolean,
): Programme | null {
  const guideId = (attributes.channel ?? '').toLowerCase();
  if (!isWanted(guideId)) return null;
  const [startMs, stopMs] = [timeOf(attributes.start), timeOf(attributes.stop)];
  return { guideId, startMs, stopMs, title: '', description: null };
}

/** `20260131233000 +0100`; without a zone it is UTC. */
export function timeOf(text = ''): number {
  const [, year, month, day, hour, minute, second = '00', zone] =
    /^(\d{4})(\d\d)(\d\d)(\d\d)(\d\d)(\d\d)?\s*([+-]\d{4})?/.exec(text) ?? [];
  const offset = zone ? `${zone.slice(0, 3)}:${zone.slice(3)}` : 'Z';
  return Date.parse(`${year}-${month}-${day}T${hour}:${minute}:${second}${offset}`);
}

/** Guides are packed without saying so: the first bytes tell. */
async function unpacked(source: AsyncIterable<Uint8Array>): Promise<AsyncIterable<Uint8Array>> {
  const pieces = source[Symbol.asyncIterator]();
  const first = await pieces.next();
  async function* all() {
    if (!first.done) yield first.value;
    yield* { [Symbol.asyncIterator]: () => pieces };
  }
  const isPacked = !first.done && first.value[0] === 0x1f && first.value[1] === 0x8b;
  if (!isPacked) return all();
  const packed = Readable.from(all());
  const plain = createGunzip();
  packed.on('error', (error) => plain.destroy(error));
  return packed.pipe(plain);
}
