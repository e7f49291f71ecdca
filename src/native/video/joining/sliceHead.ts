import { type BitReader, readBits } from '../reading/bits';
import { readSequence, type Sequence } from '../reading/h264';
import { unescapeUnit } from '../reading/units';

/** What a picture parameter set says, as far as a slice's head depends on it. */
type PictureParameters = {
  sequence: Sequence;
  isArithmetic: boolean;
  hasBottomOrder: boolean;
  /** How many earlier pictures a slice may copy from, in either direction. */
  references: readonly [number, number];
  isWeighted: boolean;
  isWeightedBothWays: boolean;
  hasFilterControl: boolean;
  hasRepeats: boolean;
};

export type ParameterSets = { sequences: Map<number, Sequence>; pictures: Map<number, PictureParameters> };

export const noParameterSets = (): ParameterSets => ({ sequences: new Map(), pictures: new Map() });

export function learnSequence({ sequences }: ParameterSets, unit: Uint8Array) {
  const sequence = readSequence(unit);
  sequences.set(sequence.id, sequence);
}

export function learnPicture({ sequences, pictures }: ParameterSets, unit: Uint8Array) {
  const bits = readBits(unescapeUnit(unit), 8);
  const id = bits.code();
  const sequence = sequences.get(bits.code());
  const isArithmetic = bits.flag();
  const hasBottomOrder = bits.flag();
  const isGrouped = bits.code() > 0; // no broadcaster scatters the blocks of a picture
  if (!sequence || isGrouped) return;
  const references = [bits.code() + 1, bits.code() + 1] as const;
  const isWeighted = bits.flag();
  const isWeightedBothWays = bits.number(2) === 1;
  for (let i = 0; i < 3; i++) bits.signed();
  const hasFilterControl = bits.flag();
  bits.skip(1);
  const hasRepeats = bits.flag();
  pictures.set(id, {
    sequence,
    isArithmetic,
    hasBottomOrder,
    references,
    isWeighted,
    isWeightedBothWays,
    hasFilterControl,
    hasRepeats,
  });
}

/** Where things stand in a slice, in bits. */
export type SliceHead = {
  parameters: PictureParameters;
  isField: boolean;
  numberAt: number;
  /** The fields of a picture count as two. */
  number: number;
  orderAt: number;
  order: number;
  /** After the order: what the bottom field adds, and the like. */
  orderEnd: number;
  /** What the decoder should do with earlier pictures. */
  marksAt: number;
  marksEnd: number;
  /** Each "forget the picture that came so many before". */
  forgets: readonly { at: number; back: number }[];
  dataAt: number;
};

const INTRA = [2, 4];
const BOTH_WAYS = 1;

/** `plain` is a unit of type 1 or 5 without its escapes. Null for one whose parameters never came. */
export function readSliceHead(plain: Uint8Array, { pictures }: ParameterSets): SliceHead | null {
  const isIdr = (plain[0]! & 31) === 5;
  const isReference = (plain[0]! & 0x60) !== 0;
  const bits = readBits(plain, 8);
  bits.code();
  const type = bits.code() % 5;
  const parameters = pictures.get(bits.code());
  if (!parameters) return null;
  const { sequence } = parameters;
  if (sequence.hasColourPlanes) bits.skip(2);
  const numberAt = bits.at();
  const number = bits.number(sequence.frameNumberBits);
  const isField = !sequence.isFramesOnly && bits.flag();
  if (isField) bits.skip(1);
  if (isIdr) bits.code();
  const orderAt = bits.at();
  const order = bits.number(sequence.orderBits);
  const hasChange = sequence.orderType === 0 || (sequence.orderType === 1 && !sequence.hasFixedOrder);
  if (hasChange && sequence.orderType === 1) bits.signed();
  if (hasChange && parameters.hasBottomOrder && !isField) bits.signed();
  const orderEnd = bits.at();
  if (parameters.hasRepeats) bits.code();
  const isIntra = INTRA.includes(type);
  if (!isIntra) skipReferences(bits, type, parameters);
  const marksAt = bits.at();
  const forgets = isReference ? readMarks(bits, isIdr) : [];
  const marksEnd = bits.at();
  if (parameters.isArithmetic && !isIntra) bits.code();
  bits.signed();
  if (parameters.hasFilterControl && bits.code() !== 1) {
    bits.signed();
    bits.signed();
  }
  return {
    parameters,
    isField,
    numberAt,
    number,
    orderAt,
    order,
    orderEnd,
    marksAt,
    marksEnd,
    forgets,
    dataAt: bits.at(),
  };
}

function skipReferences(bits: BitReader, type: number, parameters: PictureParameters) {
  const directions = type === BOTH_WAYS ? 2 : 1;
  let counts: readonly number[] = parameters.references;
  if (type === BOTH_WAYS) bits.skip(1);
  if (bits.flag()) counts = Array.from({ length: directions }, () => bits.code() + 1);
  for (let i = 0; i < directions; i++) if (bits.flag()) while (bits.code() !== 3) bits.code();
  const isWeighted = type === BOTH_WAYS ? parameters.isWeightedBothWays : parameters.isWeighted;
  if (!isWeighted) return;
  const hasColour = parameters.sequence.colour !== 0 && !parameters.sequence.hasColourPlanes;
  bits.code();
  if (hasColour) bits.code();
  for (const count of counts.slice(0, directions))
    for (let i = 0; i < count; i++) {
      if (bits.flag()) for (let n = 0; n < 2; n++) bits.signed();
      if (hasColour && bits.flag()) for (let n = 0; n < 4; n++) bits.signed();
    }
}

const FORGET = 1;
/** How many numbers follow each operation. */
const NUMBERS = [0, 1, 1, 2, 1, 0, 1];

function readMarks(bits: BitReader, isIdr: boolean): SliceHead['forgets'] {
  const forgets = [];
  if (isIdr) bits.skip(2);
  else if (bits.flag()) {
    for (;;) {
      const at = bits.at();
      const operation = bits.code();
      if (operation === 0 || operation >= NUMBERS.length) break;
      const first = NUMBERS[operation]! > 0 ? bits.code() : 0;
      if (operation === FORGET) forgets.push({ at, back: first + 1 });
      if (NUMBERS[operation] === 2) bits.code();
    }
  }
  return forgets;
}
