import type { TransportPacket } from './transportPackets';

/** A picture, or some frames of sound. The times are the provider's. */
export type Parcel = {
  /** Sound may go on without one. */
  shownAt: number | null;
  decodedAt: number | null;
  data: Uint8Array;
  isAfterLoss: boolean;
  /** Its last picture goes on in the next one. */
  isCut: boolean;
};

/**
 * Puts the parcels of one stream together. Those of pictures end where the next begins, since their length is often
 * left out or wrong; a parcel of sound, whose length is right, needn't wait for that.
 */
export function createParcels(kind: 'video' | 'audio') {
  let pieces: Uint8Array[] = [];
  let length = 0;
  let expected = Number.POSITIVE_INFINITY;
  let isOpen = false;
  let isAfterLoss = false;

  function* close(isCut = false) {
    if (isOpen) yield { ...readParcel(concat(pieces)), isAfterLoss, isCut };
    if (isOpen) isAfterLoss = false;
    isOpen = false;
    pieces = [];
    length = 0;
  }

  return function* add(packet: TransportPacket): Generator<Parcel> {
    let { payload } = packet;
    if (packet.isAfterLoss) {
      if (kind === 'audio') yield* close(); // its first frames are whole
      isAfterLoss = true;
      isOpen = false;
    }
    if (packet.isStart) {
      if (isOpen && kind === 'video' && !hasTime(payload))
        payload = payload.subarray(9 + payload[8]!); // goes on
      else {
        yield* close(kind === 'video' && !isUnitStart(payload.subarray(9 + payload[8]!)));
        isOpen = isHead(payload);
        const said = (payload[4]! << 8) | payload[5]!;
        expected = kind === 'audio' && said > 0 ? 6 + said : Number.POSITIVE_INFINITY;
      }
    }
    if (!isOpen) return;
    pieces.push(payload);
    length += payload.length;
    if (length >= expected) yield* close();
  };
}

const isHead = (bytes: Uint8Array) => bytes.length >= 9 && bytes[0] === 0 && bytes[1] === 0 && bytes[2] === 1;

const isUnitStart = ([first, second, third]: Uint8Array) => first === 0 && second === 0 && third! <= 1;

const hasTime = (bytes: Uint8Array) => bytes[7]! >> 6 !== 0;

function readParcel(bytes: Uint8Array): Omit<Parcel, 'isAfterLoss' | 'isCut'> {
  const shownAt = hasTime(bytes) ? stampAt(bytes, 9) : null;
  const decodedAt = bytes[7]! >> 6 === 3 ? stampAt(bytes, 14) : shownAt;
  return { shownAt, decodedAt, data: bytes.subarray(9 + bytes[8]!) };
}

const stampAt = (bytes: Uint8Array, at: number) =>
  ((bytes[at]! >> 1) & 7) * 2 ** 30 +
  ((bytes[at + 1]! << 7) | (bytes[at + 2]! >> 1)) * 2 ** 15 +
  ((bytes[at + 3]! << 7) | (bytes[at + 4]! >> 1));

export function concat(pieces: readonly Uint8Array[]): Uint8Array {
  const whole = new Uint8Array(pieces.reduce((sum, { length }) => sum + length, 0));
  let at = 0;
  for (const piece of pieces) {
    whole.set(piece, at);
    at += piece.length;
  }
  return whole;
}
