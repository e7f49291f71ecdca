/**
 * Live clips carry a black bar at the top, where the service writes a channel's number and the time. For
 * that, the bar of each key frame is stored as plain pixels, which can be replaced byte by byte, and all
 * frames after it only repeat it. The encoder has to put those macroblocks into a slice of their own and to
 * code without arithmetic.
 */
const BLOCKS = 80;
export const ENCODER_SETTINGS = `slice-max-mbs=${BLOCKS}:cabac=0:bframes=0:ref=1:weightp=0:keyint=25:min-keyint=25:scenecut=0:threads=1`;

/** Bright enough to be found again, and never a byte that an H.264 stream would have to escape. */
const PIXELS = Buffer.concat([Buffer.alloc(256, 0x50), Buffer.alloc(128, 0x80)]);
const PLAIN_BLOCK = '000011010';
const REPEATED_BLOCKS = '0000001010001'; // all 80

const [FRAME, KEY_FRAME, SETTINGS] = [1, 5, 7];
const START = Buffer.from([0, 0, 0, 1]);

/** Takes and gives a bare H.264 stream. */
export function withPlainBar(stream: Buffer): Buffer {
  const units = unitsOf(stream);
  const settings = bitsOf(units.find((unit) => typeOf(unit) === SETTINGS)!);
  settings.take(8 + 24);
  settings.number();
  const frameNumberBits = settings.number() + 4;
  return Buffer.concat(
    units.flatMap((unit) => {
      const head = headOfBar(unit, frameNumberBits);
      if (head === null) return [START, unit];
      return [START, typeOf(unit) === KEY_FRAME ? plainSlice(head) : bytesOf(`${head}${REPEATED_BLOCKS}1`)];
    }),
  );
}

/** What stands before the blocks in a frame's first slice; null for everything else. */
function headOfBar(unit: Buffer, frameNumberBits: number): string | null {
  const isKey = typeOf(unit) === KEY_FRAME;
  if (!isKey && typeOf(unit) !== FRAME) return null;
  const head = bitsOf(unit);
  head.take(8);
  if (head.number() !== 0) return null;
  head.number(); // the kind of slice
  head.number(); // the picture's settings
  head.take(frameNumberBits);
  if (isKey) head.number();
  else if (head.take(1) === 1) head.number(); // how many frames it looks back to
  head.take(2); // nothing out of the ordinary with those frames
  head.number(); // the quantizer
  const isSmoothed = head.number() !== 1;
  if (isSmoothed) [head.number(), head.number()];
  return head.sofar();
}

function plainSlice(head: string): Buffer {
  const again = Buffer.from([0x0d, 0x00]); // the same mark, from the start of a byte
  const others = Array.from({ length: BLOCKS - 1 }, () => [again, PIXELS]).flat();
  return Buffer.concat([bytesOf(head + PLAIN_BLOCK), PIXELS, ...others, Buffer.from([0x80])]);
}

const typeOf = (unit: Buffer) => unit[0]! & 31;

function unitsOf(stream: Buffer): Buffer[] {
  const mark = START.subarray(1);
  const units: Buffer[] = [];
  for (let from = stream.indexOf(mark) + 3; from > 2; ) {
    const next = stream.indexOf(mark, from);
    const end = next < 0 ? stream.length : next - (stream[next - 1] === 0 ? 1 : 0);
    units.push(stream.subarray(from, end));
    from = next + 3;
  }
  return units;
}

const bytesOf = (bits: string) =>
  Buffer.from(bits.match(/.{1,8}/g)!.map((byte) => Number.parseInt(byte.padEnd(8, '0'), 2)));

/** Reads the first bits of a unit, where nothing has been escaped yet. */
function bitsOf(unit: Buffer) {
  const bits = [...unit.subarray(0, 32)].map((byte) => byte.toString(2).padStart(8, '0')).join('');
  let at = 0;
  const take = (count: number) => {
    at += count;
    return Number.parseInt(bits.slice(at - count, at), 2);
  };
  return {
    take,
    /** As many zeros as digits follow the leading one. */
    number: () => {
      const zeros = bits.indexOf('1', at) - at;
      take(zeros);
      return take(zeros + 1) - 1;
    },
    sofar: () => bits.slice(0, at),
  };
}
