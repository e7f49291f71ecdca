import { Parser } from 'htmlparser2';
import { limited, unpacked } from './bytes';

/** Unpacked: a few megabytes on their way can be a full disk here. */
export const MAX_GUIDE_BYTES = 400_000_000;
const MAX_TEXT = { title: 300, description: 2000 };
/** Each tag takes the parser longer the deeper it lies, and all other guides wait meanwhile. */
const MAX_DEPTH = 100;

export type Programme = {
  guideId: string;
  startMs: number;
  /** Null where the guide leaves it to the next programme's start. */
  stopMs: number | null;
  title: string;
  description: string | null;
};

/**
 * Reads a guide as it comes, packed or not, and hands over the programmes of the channels asked for.
 * Many guides are not quite XML, and a stray `&` must not cost a week of television.
 */
export async function readXmltv(
  source: AsyncIterable<Uint8Array>,
  isWanted: (guideId: string) => boolean,
  onProgramme: (programme: Programme) => void,
): Promise<void> {
  let current: Programme | null = null;
  let field: 'title' | 'description' | null = null;
  let text = '';
  let depth = 0;
  const parser = new Parser(
    {
      onopentag(name, attributes) {
        if (++depth > MAX_DEPTH) throw new Error('Nested too deeply for a guide');
        if (name === 'programme') current = startOf(attributes, isWanted);
        field = !current ? null : name === 'title' ? 'title' : name === 'desc' ? 'description' : null;
        text = '';
      },
      ontext(part) {
        if (field && text.length < MAX_TEXT[field]) text += part;
      },
      onclosetag(name) {
        depth--;
        // Of several languages the first counts.
        if (current && field && text.trim()) current[field] ||= text.trim().slice(0, MAX_TEXT[field]);
        field = null;
        if (name !== 'programme') return;
        if (current?.title) onProgramme(current);
        current = null;
      },
    },
    { xmlMode: true },
  );
  let decoder: TextDecoder | undefined;
  for await (const piece of limited(await unpacked(source), MAX_GUIDE_BYTES)) {
    decoder ??= decoderFor(piece);
    parser.write(decoder.decode(piece, { stream: true }));
  }
  parser.end();
}

function startOf(
  attributes: Record<string, string>,
  isWanted: (guideId: string) => boolean,
): Programme | null {
  const guideId = (attributes.channel ?? '').toLowerCase();
  const startMs = isWanted(guideId) ? timeOf(attributes.start) : null;
  if (startMs === null) return null;
  const stopMs = timeOf(attributes.stop);
  return {
    guideId,
    startMs,
    stopMs: stopMs && stopMs > startMs ? stopMs : null,
    title: '',
    description: null,
  };
}

/** `20260131233000 +0100`, also with a colon in the zone; without one it is UTC. */
function timeOf(text = ''): number | null {
  const [, year, month, day, hour, minute, second = '00', zoneHours, zoneMinutes] =
    /^(\d{4})(\d\d)(\d\d)(\d\d)(\d\d)(\d\d)?\s*(?:([+-]\d\d):?(\d\d))?/.exec(text) ?? [];
  const offset = zoneHours ? `${zoneHours}:${zoneMinutes}` : 'Z';
  return Date.parse(`${year}-${month}-${day}T${hour}:${minute}:${second}${offset}`) || null;
}

/** The first line names the encoding, where it isn't UTF-8. */
function decoderFor(start: Uint8Array): TextDecoder {
  const line = Buffer.from(start.subarray(0, 200)).toString('latin1');
  const encoding = /^\s*<\?xml[^>]*encoding=["']([\w-]+)/.exec(line)?.[1] ?? 'utf-8';
  try {
    return new TextDecoder(encoding);
  } catch {
    return new TextDecoder(); // it names one that nobody knows
  }
}
