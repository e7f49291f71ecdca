import type { Cue } from '../cueLists';
import type { TextTrack } from '../packets';
import { elementAt, elementsOf, headAt, numberAt, wholeOf } from './ebml';
import { concat } from './parcels';
import { plainText } from './plainText';

/** Of MKV's elements, only these are looked into. */
const SEGMENT = 0x18538067;
const CLUSTER = 0x1f43b675;
const INFO = 0x1549a966;
const TRACKS = 0x1654ae6b;
const CLUSTER_TIME = 0xe7;
const GROUP = 0xa0;
const READ = [INFO, TRACKS, CLUSTER_TIME, GROUP];
/** No line of text is longer; a picture is. */
const MOST_BYTES = 65_536;
const HEAD_BYTES = 12;
const SUBTITLES = 17;

type Track = TextTrack & { number: number; codec: string; unpack: (data: Uint8Array) => Promise<Uint8Array> };

/** Picks the subtitles of an MKV out of its bytes as they pass, so that nothing is read twice. */
export function createMatroskaTexts(onCue: (track: number, cue: Cue) => void) {
  const tracks: Track[] = [];
  let rest: Uint8Array = new Uint8Array();
  let passed = 0;
  /** Where the next element begins; null while it has to be found. */
  let next: number | null = 0;
  let clusterTime = 0;
  /** Where reading was left for another place, to go on there: a player looks at a film's end first. */
  const left = new Map<number, { rest: Uint8Array; next: number | null; clusterTime: number }>();
  let unitSec = 0.001;

  async function readGroup(group: Uint8Array, startTime: number) {
    const block = elementAt(group, 0xa1);
    const duration = elementAt(group, 0x9b);
    const number = block && numberAt(block, 0);
    const index = tracks.findIndex((track) => track.number === number?.value);
    if (!number || !duration || index < 0) return;
    const { codec, unpack } = tracks[index]!;
    const time = startTime + new DataView(block.buffer, block.byteOffset).getInt16(number.length);
    const line = new TextDecoder().decode(await unpack(block.subarray(number.length + 3)));
    const [startSec, endSec] = [time * unitSec, (time + wholeOf(duration)) * unitSec];
    onCue(index, { startSec, endSec, text: plainText(codec, line) });
  }

  function read(id: number, data: Uint8Array) {
    if (id === CLUSTER_TIME) clusterTime = wholeOf(data);
    if (id === GROUP) void readGroup(data, clusterTime).catch(() => {}); // a broken line of text
    if (id === INFO) unitSec = wholeOf(elementAt(data, 0x2ad7b1) ?? Uint8Array.of(15, 66, 64)) / 1e9;
    if (id === TRACKS && tracks.length === 0)
      tracks.push(
        ...elementsOf(data).flatMap((element) => (element.id === 0xae ? trackOf(element.data) : [])),
      );
  }

  /** Takes what it can from the bytes at hand. */
  function readRest() {
    while (next !== null) {
      const skipped = next - (passed - rest.length);
      rest = rest.subarray(Math.min(skipped, rest.length));
      const head = next < passed ? headAt(rest) : null;
      if (!head) {
        if (rest.length > HEAD_BYTES) next = null; // this is no element
        return;
      }
      const { id, length, size } = head;
      const isWanted = READ.includes(id) && size < MOST_BYTES;
      if (isWanted && rest.length < length + size) return;
      if (isWanted) read(id, rest.slice(length, length + size));
      next += id === SEGMENT || id === CLUSTER ? length : length + size;
    }
  }

  return {
    tracks: tracks as readonly TextTrack[],
    feed(at: number, bytes: Uint8Array) {
      if (at !== passed) {
        left.set(passed, { rest, next, clusterTime });
        ({ rest, next, clusterTime } = left.get(at) ?? { rest: new Uint8Array(), next: null, clusterTime });
        left.delete(at);
      }
      rest = concat([rest, bytes]);
      passed = at + bytes.length;
      const cluster = next === null ? findCluster(rest) : 0;
      if (cluster < 0) rest = rest.slice(-3);
      else next ??= passed - rest.length + cluster;
      readRest();
    },
  };
}

function findCluster(bytes: Uint8Array): number {
  for (let at = bytes.indexOf(CLUSTER >>> 24); at >= 0; at = bytes.indexOf(CLUSTER >>> 24, at + 1))
    if (at + 4 <= bytes.length && wholeOf(bytes.subarray(at, at + 4)) === CLUSTER) return at;
  return -1;
}

function trackOf(entry: Uint8Array): Track[] {
  const text = (id: number) => new TextDecoder().decode(elementAt(entry, id)).replace(/\0/g, '');
  const codec = text(0x86);
  if (wholeOf(elementAt(entry, 0x83) ?? new Uint8Array()) !== SUBTITLES || !codec.startsWith('S_TEXT'))
    return [];
  const packing = elementAt(entry, 0x6d80, 0x6240, 0x5034);
  return [
    {
      number: wholeOf(elementAt(entry, 0xd7)!),
      language: text(0x22b59d) || text(0x22b59c) || 'eng',
      title: text(0x536e) || null,
      codec,
      unpack: packing ? unpackerOf(packing) : async (data) => data,
    },
  ];
}

/** Either the whole text is packed, or the bytes that all lines begin with are left out. */
function unpackerOf(packing: Uint8Array): Track['unpack'] {
  const start = elementAt(packing, 0x4255) ?? new Uint8Array();
  const isPacked = wholeOf(elementAt(packing, 0x4254) ?? new Uint8Array()) === 0;
  return async (data) => {
    if (!isPacked) return concat([start, data]);
    const unpacked = new Blob([data as BlobPart]).stream().pipeThrough(new DecompressionStream('deflate'));
    return new Uint8Array(await new Response(unpacked).arrayBuffer());
  };
}
