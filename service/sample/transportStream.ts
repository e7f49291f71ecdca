import { Readable } from 'node:stream';
import { setTimeout as wait } from 'node:timers/promises';

const PACKET = 188;
const TICKS_PER_SEC = 90_000;
const AHEAD_SEC = 6;

/**
 * Sends a short MPEG-TS clip for ever, at the speed at which it plays. Its clocks go on from loop to loop,
 * since players take a step back in time for the end.
 */
export function loopTransportStream(clipOf: (loop: number) => Promise<Buffer>, clipSec: number): Readable {
  async function* loops() {
    const startedAt = Date.now();
    const counters = new Map<number, number>();
    for (let loop = 0; ; loop++) {
      const bytes = shifted(await clipOf(loop), loop * clipSec * TICKS_PER_SEC, counters);
      const portions = clipSec * 2;
      const size = Math.ceil(bytes.length / PACKET / portions) * PACKET;
      for (let i = 0; i < portions; i++) {
        const dueSec = loop * clipSec + i / 2 - AHEAD_SEC;
        await wait(Math.max(0, startedAt + dueSec * 1000 - Date.now()));
        yield bytes.subarray(i * size, (i + 1) * size);
      }
    }
  }
  return Readable.from(loops(), { objectMode: false });
}

/** Moves all time stamps by some ticks and lets the packet counters go on. */
function shifted(out: Buffer, ticks: number, counters: Map<number, number>): Buffer {
  for (let at = 0; at + PACKET <= out.length; at += PACKET) {
    const packet = out.subarray(at, at + PACKET);
    const pid = packet.readUInt16BE(1) & 0x1fff;
    const flags = packet[3]!;
    const [hasAdaptation, hasPayload] = [(flags & 0x20) !== 0, (flags & 0x10) !== 0];
    if (hasPayload) {
      const counter = ((counters.get(pid) ?? -1) + 1) & 0x0f;
      counters.set(pid, counter);
      packet[3] = (flags & 0xf0) | counter;
    }
    if (hasAdaptation && packet[4]! > 0 && (packet[5]! & 0x10) !== 0) movePcr(packet, 6, ticks);
    const payload = hasAdaptation ? 5 + packet[4]! : 4;
    const startsUnit = (packet[1]! & 0x40) !== 0;
    if (!hasPayload || !startsUnit || payload + 19 > PACKET || packet.readUIntBE(payload, 3) !== 1) continue;
    const stamps = packet[payload + 7]! >> 6;
    if (stamps & 2) moveStamp(packet, payload + 9, ticks);
    if (stamps === 3) moveStamp(packet, payload + 14, ticks);
  }
  return out;
}

const WRAP = 2 ** 33;

function movePcr(packet: Buffer, at: number, ticks: number) {
  const low = packet[at + 4]!;
  const base = (packet.readUInt32BE(at) * 2 + (low >> 7) + ticks) % WRAP;
  packet.writeUInt32BE(Math.floor(base / 2), at);
  packet[at + 4] = (low & 0x7f) | ((base % 2) << 7);
}

/** 33 bits spread over five bytes, with marks between them. */
function moveStamp(packet: Buffer, at: number, ticks: number) {
  const high = (packet[at]! >> 1) & 0x07;
  const middle = packet.readUInt16BE(at + 1) >> 1;
  const low = packet.readUInt16BE(at + 3) >> 1;
  const stamp = (high * 2 ** 30 + middle * 2 ** 15 + low + ticks) % WRAP;
  packet[at] = (packet[at]! & 0xf1) | (Math.floor(stamp / 2 ** 30) << 1);
  packet.writeUInt16BE(((Math.floor(stamp / 2 ** 15) & 0x7fff) << 1) | 1, at + 1);
  packet.writeUInt16BE(((stamp & 0x7fff) << 1) | 1, at + 3);
}
