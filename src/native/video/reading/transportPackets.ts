const SIZE = 188;
const SYNC = 0x47;

export type TransportPacket = {
  pid: number;
  /** Something new begins with it. */
  isStart: boolean;
  isScrambled: boolean;
  /** Packets before it are missing. */
  isAfterLoss: boolean;
  payload: Uint8Array;
};

/** Cuts what comes over the line into packets, in whatever pieces it comes. */
export function createPacketCutter() {
  let rest = new Uint8Array();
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
    const bytes = new Uint8Array(rest.length + piece.length);
    bytes.set(rest);
    bytes.set(piece, rest.length);
    let at = 0;
    while (at + SIZE <= bytes.length) {
      const next = bytes[at + SIZE] ?? SYNC;
      if (bytes[at] !== SYNC || next !== SYNC) {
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
