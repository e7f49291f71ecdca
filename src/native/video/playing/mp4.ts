/*
 * Writes a single track as fragmented MP4: a head that describes the format but holds no samples,
 * then pieces that carry them. The decoding times of a piece are worked out first and passed in
 * with its packets. Their last entry is the end of the piece, and has to be handed in as the start
 * of the next one, so that the pieces adjoin.
 */
import type { Format, Packet } from '../packets';
import { concat } from '../reading/parcels';

/** One track in a file of its own, with a piece at a time. */
export const MP4_SCALE = 90_000;

type Content = number | Uint8Array | readonly number[];

const word = (value: number) => [(value >> 8) & 255, value & 255];
/**
 * Keeps the low 32 bits. A negative value comes out in two's complement, which the offsets in a
 * piece rely on.
 */
const long = (value: number) => [...word(value >>> 16), ...word(value)];
const text = (value: string) => Array.from(value, (letter) => letter.charCodeAt(0));

/**
 * A number takes four bytes, a list one byte for each entry, and a Uint8Array goes in as it is.
 * The length counts the eight bytes of length and name too.
 */
function box(name: string, ...content: readonly Content[]): Uint8Array {
  const parts = content.map((part) =>
    part instanceof Uint8Array ? part : Uint8Array.from(typeof part === 'number' ? long(part) : part),
  );
  const length = 8 + parts.reduce((sum, part) => sum + part.length, 0);
  return concat([Uint8Array.from([...long(length), ...text(name)]), ...parts]);
}

const MATRIX = [0x10000, 0, 0, 0, 0x10000, 0, 0, 0, 0x40000000].flatMap(long);

/** What comes first, and again whenever the format changes. */
export function mp4Head(format: Format): Uint8Array {
  const isVideo = format.kind === 'video';
  const { width = 0, height = 0, pixel = [1, 1] } = format;
  // Square pixels are assumed by the track's size: 720 wide with pixels of 16:11 is shown 1047
  // wide.
  const shownWidth = Math.round((width * pixel[0]) / pixel[1]);
  // These stay empty, because the samples are listed in the pieces.
  const tables = ['stts', 'stsc', 'stco'].map((name) => box(name, 0, 0));
  const media = box(
    'minf',
    isVideo ? box('vmhd', 1, 0, 0) : box('smhd', 0, 0),
    box('dinf', box('dref', 0, 1, box('url ', 1))),
    box('stbl', box('stsd', 0, 1, entry(format)), ...tables, box('stsz', 0, 0, 0)),
  );
  const handler = [...text(isVideo ? 'vide' : 'soun'), ...Array(13).fill(0)];
  const track = box(
    'trak',
    box('tkhd', 3, 0, 0, 1, 0, 0, 0, 0, 0, isVideo ? 0 : 0x01000000, MATRIX, shownWidth << 16, height << 16),
    box('mdia', box('mdhd', 0, 0, 0, MP4_SCALE, 0, 0x55c40000), box('hdlr', 0, 0, handler), media),
  );
  // The mvex box announces that pieces follow; without it a player would expect all samples in the
  // empty tables.
  return concat([
    box('ftyp', text('iso5'), 512, text('iso5iso6mp41')),
    box(
      'moov',
      box('mvhd', 0, 0, 0, MP4_SCALE, 0, 0x10000, 0x01000000, 0, 0, MATRIX, 0, 0, 0, 0, 0, 0, 2),
      track,
      box('mvex', box('trex', 0, 1, 1, 0, 0, 0)),
    ),
  ]);
}

const RECORDS: Record<string, string> = { avc1: 'avcC', av01: 'av1C', vp09: 'vpcC' };

function entry({ kind, codec, setup, width = 0, height = 0, pixel = [1, 1], ...sound }: Format): Uint8Array {
  const head = [0, 0, 0, 0, 0, 0, 0, 1];
  if (kind === 'video') {
    const name = codec.slice(0, 4);
    const size = [...word(width), ...word(height)];
    const rest = [...Array(4).fill(0), 0, 1, ...Array(32).fill(0), 0, 24, 255, 255];
    const shape = box('pasp', pixel[0], pixel[1]);
    const resolution = [0x480000, 0x480000].flatMap(long);
    const record = box(RECORDS[name] ?? 'hvcC', setup);
    return box(name, head, Array(16).fill(0), size, resolution, rest, record, shape);
  }
  const { channels = 2, rate = 48_000 } = sound;
  // Reads the sample size from the FLAC setup, where it stands less one across two bytes: 02 f0
  // gives 15 + 1 = 16.
  const bits = codec === 'flac' ? (((setup[16]! & 1) << 4) | (setup[17]! >> 4)) + 1 : 16;
  const zeros = (count: number) => Array(count).fill(0);
  const common = [...head, ...zeros(8), ...word(channels), 0, bits, ...zeros(4), ...word(rate), 0, 0];
  if (codec === 'flac') return box('fLaC', common, box('dfLa', 0, setup));
  if (codec === 'ac-3') return box('ac-3', common, box('dac3', setup));
  if (codec === 'ec-3') return box('ec-3', common, box('dec3', setup));
  if (codec === 'opus') return box('Opus', common, box('dOps', opusRecord(setup)));
  // The lengths in here are single bytes of which seven bits count, so the setup has to stay
  // short. One of 2 bytes makes this 17 long and the stream 25.
  const decoder = [0x40, 0x15, 0, 0, 0, ...long(0), ...long(0), 5, setup.length, ...setup];
  const stream = [0, 1, 0, 4, decoder.length, ...decoder, 6, 1, 2];
  return box('mp4a', common, box('esds', 0, [3, stream.length, ...stream]));
}

/** Other files write its numbers the other way round, after a name. */
function opusRecord(head: Uint8Array): Uint8Array {
  // The slice is a copy, so turning the numbers round in place leaves the setup of the format as
  // it was.
  const record = head.slice(8);
  record[0] = 0;
  for (const [from, to] of [
    [2, 4],
    [4, 8],
    [8, 10],
  ])
    record.subarray(from, to).reverse();
  return record;
}

/** When each packet of a piece is decoded: the times of showing in their order, from where the last piece ended. */
export function decodingTimes(packets: readonly Packet[], endOfLast: number | null): number[] {
  // Packets come in decoding order but are shown in another. Shown at 0, 0.08 and 0.04 s for 0.04
  // s each, they are decoded at 0, 3600 and 7200, and the end is 10800. There must be at least one
  // packet.
  const times = packets.map(({ timeSec }) => Math.round(timeSec * MP4_SCALE)).sort((a, b) => a - b);
  const last = packets.reduce((one, other) => (other.timeSec > one.timeSec ? other : one));
  times.push(times.at(-1)! + Math.max(1, Math.round(last.durationSec * MP4_SCALE)));
  // The piece starts exactly where the last one ended, even if its first picture is shown earlier
  // or later. The next line then keeps the times rising by at least one unit.
  if (endOfLast !== null) times[0] = endOfLast;
  for (let i = 1; i < times.length; i++) times[i] = Math.max(times[i]!, times[i - 1]! + 1);
  return times;
}

const IS_KEY = 0x02000000;
const NEEDS_OTHERS = 0x01010000;

/** `times` has one more than there are packets: the end. */
export function mp4Piece(packets: readonly Packet[], times: readonly number[]): Uint8Array {
  // Duration, size, flags and the distance from decoding to showing, in the order that trun lists
  // them. The distance may be negative: a picture shown at 3600 but decoded at 7200 gets -3600.
  const samples = packets.flatMap(({ timeSec, isKey, data }, i) => [
    ...long(times[i + 1]! - times[i]!),
    ...long(data.length),
    ...long(isKey ? IS_KEY : NEEDS_OTHERS),
    ...long(Math.round(timeSec * MP4_SCALE) - times[i]!),
  ]);
  // Split by division, as bit operators see just 32 bits, which 90,000 units a second fill in
  // about 13 hours.
  const start = [...long(Math.floor(times[0]! / 2 ** 32)), ...long(times[0]! >>> 0)];
  const piece = (dataAt: number) =>
    box(
      'moof',
      box('mfhd', 0, 1),
      box(
        'traf',
        box('tfhd', 0x020000, 1),
        box('tfdt', 0x01000000, start),
        box('trun', 0x01000f01, packets.length, dataAt, samples),
      ),
    );
  // Built twice: the first run gives the length, which doesn't depend on the number put in. The 8
  // skips the head of mdat.
  const head = piece(piece(0).length + 8);
  return concat([head, box('mdat', ...packets.map(({ data }) => data))]);
}
