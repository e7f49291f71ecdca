/**
 * Reads the tables of MPEG-TS from whole sections. `readProgrammes` gives the numbers under which
 * the programmes' tables come, `readTracks` lists what such a table names, and `isLater` compares
 * two of them. Lengths within the section lead from one entry to the next, and reading stops
 * before the checksum. Nothing is kept between calls.
 */
export type TableTrack = {
  pid: number;
  kind: 'video' | 'audio';
  codec: string;
  language: string | null;
  isForDisabled: boolean;
};

/**
 * Of these, only h264 and hevc are keys of `CODECS` in pictures.ts, so `canRead` is false for the
 * others.
 */
const VIDEO: Record<number, string> = {
  1: 'MPEG-1',
  2: 'MPEG-2',
  16: 'MPEG-4 ASP',
  27: 'h264',
  36: 'hevc',
  51: 'VVC',
  66: 'AVS',
  234: 'VC-1',
};
const AUDIO: Record<number, string> = {
  3: 'mpeg',
  4: 'mpeg',
  15: 'aac',
  17: 'latm',
  129: 'dolby',
  130: 'DTS',
  135: 'dolby',
  138: 'DTS',
};
/** What a stream of private data is, by a descriptor of its own. */
const DESCRIBED: Record<number, string> = { 106: 'dolby', 122: 'dolby', 123: 'DTS' };
const PRIVATE = 6;

const LANGUAGE = 0x0a;
const EXTENSION = 0x7f;
const SUPPLEMENTARY_AUDIO = 6;

/** Which tables hold the programmes. */
export function readProgrammes(section: Uint8Array): number[] {
  const pids = [];
  // Eight bytes of head, then four for each entry: the number of the programme and that of its
  // table. Programme 0 is none, but points to the network's table.
  for (let at = 8; at + 4 <= endOf(section); at += 4) {
    const programme = wordAt(section, at);
    if (programme !== 0) pids.push(wordAt(section, at + 2) & 0x1fff);
  }
  return pids;
}

/** The pictures and sounds of a programme. Subtitles that are pictures, and teletext, are left out. */
export function readTracks(section: Uint8Array): TableTrack[] {
  const tracks: TableTrack[] = [];
  const end = endOf(section);
  // Descriptors of the programme as a whole come first and are skipped. Without any, the streams
  // begin at byte 12.
  let at = 12 + (wordAt(section, 10) & 0xfff);
  while (at + 5 <= end) {
    const type = section[at]!;
    const pid = wordAt(section, at + 1) & 0x1fff;
    const length = wordAt(section, at + 3) & 0xfff;
    const descriptors = descriptorsOf(section.subarray(at + 5, Math.min(at + 5 + length, end)));
    at += 5 + length;
    const video = VIDEO[type];
    const described = descriptors.map(({ tag }) => DESCRIBED[tag]).find(Boolean);
    // For private data the type alone says nothing: without a descriptor that is known, the stream
    // is left out.
    const audio = AUDIO[type] ?? (type === PRIVATE ? described : undefined);
    const codec = video ?? audio;
    if (codec) tracks.push({ pid, kind: video ? 'video' : 'audio', codec, ...audience(descriptors) });
  }
  return tracks;
}

/** Whether it takes the place of another one. Some encoders don't count their versions. */
export function isLater(section: Uint8Array, before: Uint8Array): boolean {
  const isOfSame = [0, 3, 4].every((at) => section[at] === before[at]); // a table, and its programme
  // Zero marks a table that is sent ahead of its time.
  const isInForce = (section[5]! & 1) === 1;
  return isOfSame && isInForce && section.some((byte, at) => byte !== before[at]);
}

type Descriptor = { tag: number; data: Uint8Array };

function descriptorsOf(bytes: Uint8Array): Descriptor[] {
  const found = [];
  for (let at = 0; at + 2 <= bytes.length; at += 2 + bytes[at + 1]!)
    found.push({ tag: bytes[at]!, data: bytes.subarray(at + 2, at + 2 + bytes[at + 1]!) });
  return found;
}

function audience(descriptors: readonly Descriptor[]): Pick<TableTrack, 'language' | 'isForDisabled'> {
  const named = descriptors.find(({ tag }) => tag === LANGUAGE)?.data;
  const extra = descriptors.find(
    ({ tag, data }) => tag === EXTENSION && data[0] === SUPPLEMENTARY_AUDIO,
  )?.data;
  // The extension holds a language only if its lowest bit says so. That one is then preferred to
  // the language descriptor's.
  const hasLanguage = extra && extra.length >= 5 && (extra[1]! & 1) === 1;
  const language = String.fromCharCode(...(hasLanguage ? extra.subarray(2, 5) : (named ?? []).slice(0, 3)));
  const isDescribed = !!extra && ((extra[1]! >> 2) & 31) === 1;
  return {
    language: language.trim() || null,
    isForDisabled: isDescribed || named?.[3] === 2 || named?.[3] === 3,
  };
}

/**
 * Bit operations take a missing byte as 0, so reading past the end gives no NaN.
 */
const wordAt = (bytes: Uint8Array, at: number) => (bytes[at]! << 8) | bytes[at + 1]!;

/** Without its checksum. */
const endOf = (section: Uint8Array) => Math.min(section.length, 3 + (wordAt(section, 1) & 0xfff)) - 4;
