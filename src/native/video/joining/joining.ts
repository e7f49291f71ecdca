import type { Format, Packet } from '../packets';
import { H264, parametersOf, typeOf } from '../reading/h264';
import { escapeUnit, joinUnits, unescapeUnit, unitsOf } from '../reading/units';
import { learnPicture, learnSequence, noParameterSets, readSliceHead, type SliceHead } from './sliceHead';
import { asBeginning, asRepeat, dropForgets, repeatParameters, setBits } from './slices';

/** How much earlier the first picture is put than those that were sent after it. */
const ORDER_GAP = 64;

/** What later pictures are counted from. `count` is how many have come since, where their numbers run over. */
type Beginning = { number: number; order: number; sec: number; count: number };

/**
 * Makes a beginning for H.264 that has none. Most broadcasts start anew nowhere: one gets in at a picture that needs
 * no other, but those after it tell the decoder to forget older ones, or copy from them. Who has just joined never had
 * these, and browsers give up. So that picture becomes the first of all, and the others, until a real start comes, are
 * adapted to it. Null for a picture that has to be left out.
 *
 * A picture comes in slices, and an interlaced one as two fields, each of every second line. Its `number` counts those
 * that others copy from, and its `order` tells when it is shown: some are sent after one that is shown later.
 */
export function createJoining(): (packet: Packet) => Packet | null {
  const sets = noParameterSets();
  let beginning: Beginning | null = null;
  let joins = 0; // two beginnings in a row must differ in their id
  let format: Format | null = null;

  function begin(packet: Packet, units: readonly Uint8Array[]): Uint8Array[] {
    joins += 1;
    const first = units.find(isSlice);
    const head = first && readSliceHead(unescapeUnit(first), sets);
    if (!head) return [...units];
    const { number, order, isField } = head;
    beginning = { number, order, sec: packet.timeSec, count: 0 };
    let isSecondField = false;
    return units.map((unit) => {
      const plain = isSlice(unit) ? unescapeUnit(unit) : unit;
      const slice = isSlice(unit) ? readSliceHead(plain, sets) : null;
      if (!slice) return unit;
      isSecondField ||= isField && slice.order !== order;
      const newOrder = wrapped(slice.order - order, slice.parameters.sequence.orderBits);
      if (!isSecondField) return escapeUnit(asBeginning(plain, slice, newOrder, joins & 1));
      adapt(plain, slice, order);
      return escapeUnit(plain);
    });
  }

  /** Counts it from the beginning. The numbers have a fixed length, so nothing moves. */
  function adapt(plain: Uint8Array, head: SliceHead, orderFrom: number) {
    const { frameNumberBits, orderBits } = head.parameters.sequence;
    const from = beginning!;
    const number = wrapped(head.number - from.number, frameNumberBits);
    from.count += wrapped(number - from.count, frameNumberBits);
    setBits(plain, head.numberAt, frameNumberBits, number);
    setBits(plain, head.orderAt, orderBits, wrapped(head.order - orderFrom, orderBits));
    const own = head.isField ? 2 * from.count + 1 : from.count;
    dropForgets(plain, head, (back) => own < back);
  }

  /** What is shown before the beginning copies from what never came: it repeats the last picture, or is left out. */
  function follow(units: readonly Uint8Array[], isBefore: boolean): Uint8Array[] {
    const done: Uint8Array[] = [];
    const repeated = new Set<number>();
    for (const unit of units) {
      const plain = isSlice(unit) ? unescapeUnit(unit) : unit;
      const head = isSlice(unit) ? readSliceHead(plain, sets) : null;
      if (!head) {
        if (!isBefore) done.push(unit);
        continue;
      }
      const { orderBits } = head.parameters.sequence;
      adapt(plain, head, beginning!.order - Math.min(ORDER_GAP, 2 ** orderBits / 4));
      if (!isBefore) done.push(escapeUnit(plain));
      else if ((unit[0]! & 0x60) !== 0 && !repeated.has(head.order)) {
        if (repeated.size === 0) done.push(repeatParameters(head));
        repeated.add(head.order); // its other slices
        done.push(escapeUnit(asRepeat(plain, head)));
      }
    }
    return done;
  }

  return (packet) => {
    const units = unitsOf(packet.data);
    const isNew = packet.format !== format;
    format = packet.format;
    for (const unit of isNew ? [...parametersOf(format), ...units] : units) {
      if (typeOf(unit) === H264.sequence) learnSequence(sets, unit);
      if (typeOf(unit) === H264.picture) learnPicture(sets, unit);
    }
    const isStart = units.some((unit) => typeOf(unit) === H264.idr);
    if (isStart) beginning = null;
    if (isStart || (!beginning && !packet.isAfterGap)) return packet;
    const mended = packet.isAfterGap ? begin(packet, units) : follow(units, packet.timeSec < beginning!.sec);
    return mended.length > 0 ? { ...packet, data: joinUnits(mended) } : null;
  };
}

const isSlice = (unit: Uint8Array) => typeOf(unit) === H264.slice;

const wrapped = (value: number, bits: number) => ((value % 2 ** bits) + 2 ** bits) % 2 ** bits;
