import { concat } from './parcels';
import type { TransportPacket } from './transportPackets';

/** Puts the tables together that come under one number. They come again all the time: a broken one is no loss. */
export function createSections() {
  let section: Uint8Array | null = null;
  return ({ isStart, isAfterLoss, payload }: TransportPacket): Uint8Array | null => {
    if (isStart) section = payload.subarray(1 + payload[0]!);
    else if (section && !isAfterLoss) section = concat([section, payload]);
    else section = null;
    if (!section || section.length < 3) return null;
    const length = 3 + (((section[1]! & 15) << 8) | section[2]!);
    if (section.length < length) return null;
    const whole = section.subarray(0, length);
    section = null;
    return whole;
  };
}

/** Its last four bytes are chosen so that nothing remains. */
export function isIntact(section: Uint8Array): boolean {
  let sum = -1;
  for (const byte of section) {
    sum ^= byte << 24;
    for (let bit = 0; bit < 8; bit++) sum = sum < 0 ? (sum << 1) ^ 0x04c11db7 : sum << 1;
  }
  return sum === 0;
}
