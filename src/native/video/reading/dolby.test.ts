/*
 * Sends a recorded channel through the real reader and compares the record made from each codec's
 * first packet.
 */
import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { openChannel } from './channelReader';
import { dolbyRecord } from './dolby';

test.each([
  { codec: 'ac3', record: '103d40' },
  { codec: 'eac3', record: '0300200400' },
])('$codec is told as MP4 has it, for browsers that decode it themselves', async ({ codec, record }) => {
  // The whole recording comes as one piece.
  async function* send() {
    yield new Uint8Array(readFileSync('e2e/streams/channel.mpegts'));
  }
  const reader = await openChannel(send());
  const track = reader.tracks.find((other) => other.codec === codec)!;
  const { value: first } = await reader.packets(track, 0)[Symbol.asyncIterator]().next();
  // `103d40` stands for layout 7 with a low channel at 192 kbit/s.
  expect(Buffer.from(dolbyRecord(first.data)).toString('hex')).toBe(record);
});
