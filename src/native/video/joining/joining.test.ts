/*
 * Cuts into a recorded channel, sends its packets through one joining and reads the slice heads
 * that come out. Parameter sets are learned on the way, so the packets must stay in the order
 * sent. Only heads are checked; no picture is decoded.
 */
import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import type { Packet } from '../packets';
import { openChannel } from '../reading/channelReader';
import { typeOf } from '../reading/h264';
import { unescapeUnit, unitsOf } from '../reading/units';
import { createJoining } from './joining';
import { learnPicture, learnSequence, noParameterSets, readSliceHead } from './sliceHead';

const PACKET = 188;

/** Tunes in after 40 % of it: no picture starts anew there. */
async function joinLate(): Promise<Packet[]> {
  const channel = new Uint8Array(readFileSync('e2e/streams/channel.mpegts'));
  // The cut falls on a multiple of 188, so no packet is split: of 10 packets, the first 4 go,
  // which is 752 bytes.
  const from = Math.round((channel.length / PACKET) * 0.4) * PACKET;
  async function* send() {
    yield channel.subarray(from);
  }
  const reader = await openChannel(send());
  const join = createJoining();
  const joined = [];
  for await (const packet of reader.packets(reader.tracks[0]!, 0)) joined.push(join(packet));
  return joined.filter((packet) => packet !== null);
}

/** What a decoder makes of the pictures' heads. */
function readHeads(packets: readonly Packet[]) {
  const sets = noParameterSets();
  return packets.flatMap(({ data }) =>
    unitsOf(data).flatMap((unit) => {
      const type = typeOf(unit);
      if (type === 7) learnSequence(sets, unit);
      if (type === 8) learnPicture(sets, unit);
      if (type !== 1 && type !== 5) return [];
      return { type, isReference: (unit[0]! & 0x60) !== 0, ...readSliceHead(unescapeUnit(unit), sets)! };
    }),
  );
}

test('who joins late gets a beginning, and nothing after it needs what was before', async () => {
  const heads = readHeads(await joinLate());
  expect(heads.length).toBeGreaterThan(30);
  expect(heads[0]).toMatchObject({ type: 5, number: 0, order: 0 });
  expect(heads.slice(1).every(({ type }) => type === 1)).toBe(true);

  const range = 2 ** heads[0]!.parameters.sequence.frameNumberBits;
  let references = 0;
  // Expects one slice per picture, as a second slice of a reference would count twice. With 4 bits
  // the range is 16, so after 17 references the number must be 1.
  for (const [i, { number, isReference, forgets }] of heads.entries()) {
    expect(number, `picture ${i} counts on`).toBe(references % range);
    // A mark that `dropForgets` has changed is read as another operation and isn't listed here.
    expect(forgets.every(({ back }) => back <= references)).toBe(true);
    if (isReference) references += 1;
  }
});

test('pictures that were sent after the first but belong before it are shown after it', async () => {
  const heads = readHeads(await joinLate());
  // Orders are unsigned: with a gap of 64, a picture that belongs 4 before the first gets 60, not
  // a negative one.
  const [, ...next] = heads.slice(0, 8);
  expect(next.every(({ order }) => order > 0)).toBe(true);
});
