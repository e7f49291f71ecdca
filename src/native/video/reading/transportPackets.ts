import { concat } from './parcels';

const SIZE = 188;
const SYNC = 0x47;
/** Films off a disc have the time before each packet. */
const LONG_SIZE = 192;

export type TransportPacket = {
  pid: number;
  /** Something new begins with it. */
  isStart: boolean;
  isScrambled: boolean;
  /** Packets before it are missing. */
  isAfterLoss: boolean;
  payload: Uint8Array;
};

/** Whether it is MPEG-TS, which may begin anywhere within a packet. */
export const hasPackets = (start: Uint8Array) =>
  [SIZE, LONG_SIZE].some((size) =>
    start.subarray(0, size).some((_, at) => [0, 1, 2].every((i) => start[at + i * size] === SYNC)),
  );

const isPacketAt = (bytes: Uint8Array, at: number) =>
  bytes[at] === SYNC && [SIZE, LONG_SIZE].some((size) => (bytes[at + size] ?? SYNC) === SYNC);

/** Cuts what comes over the line into packets, in whatever pieces it comes. */
export function createPacketCutter() {
  let rest: Uint8Array = new Uint8Array();
  const last = new Map<number, { counter: number; packet: Uint8Array }>();

  function read(packet: Uint8Array): TransportPacket | null {
    const pid = ((packet[1]! & 0x1f) << 8) | packet[2]!;
    const fields = packet[3]!;
    const hasExtra = (fields & 0x20) !== 0;
    const from = hasExtra ? 5 + packet[4]! : 4;
    const isBroken = (packet[1]! & 0x80) !== 0;
    if ((fields & 0x10) === 0 || from >= SIZE || isBroken) return null; // a broken one counts as lost
    const counter = fields & 15;
    const before = last.get(pid);
    if (before?.counter === counter && isSame(before.packet, packet)) return null; // sent twice
    last.set(pid, { counter, packet });
    return {
      pid,
      isStart: (packet[1]! & 0x40) !== 0,
      isScrambled: fields >> 6 !== 0,
      isAfterLoss: before !== undefined && counter !== ((before.counter + 1) & 15),
      payload: packet.subarray(from),
    };
  }

  return function* cut(piece: Uint8Array): Generator<TransportPacket> {
    const bytes = concat([rest, piece]);
    let at = 0;
    while (at + SIZE <= bytes.length) {
      if (!isPacketAt(bytes, at)) {
        at += 1;
        continue;
      }
      const packet = read(bytes.subarray(at, at + SIZE));
      if (packet) yield packet;
      at += SIZE;
    }
    rest = bytes.slice(at);
  };
}

/** By their ends: what differs in a packet of another time is there, not in its head. */
function isSame(one: Uint8Array, other: Uint8Array): boolean {
  for (let i = SIZE - 1; i >= 4; i--) if (one[i] !== other[i]) return false;
  return true;
}
