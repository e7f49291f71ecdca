import { createJoining } from '../joining/joining';
import type { Packet } from '../packets';

/** Keeps a picture that overlaps the first one behind it. */
const NEXT_SEC = 0.001;

/** Pictures that any decoder takes, without a hole. The first one stands from `fromSec`, or from its own time. */
export async function* playablePictures(
  packets: AsyncIterable<Packet>,
  fromSec: number | null,
): AsyncGenerator<Packet> {
  const join = createJoining();
  let endSec = fromSec ?? Number.NEGATIVE_INFINITY;
  let earliestSec = 0;
  for await (const packet of packets) {
    const mended = packet.format.codec.startsWith('avc1') ? join(packet) : packet;
    if (!mended) continue;
    // The first one after something missing stands from where the last one ended: so the sound goes on.
    const firstSec = Number.isFinite(endSec) ? endSec : packet.timeSec;
    const timeSec = packet.isAfterGap ? firstSec : Math.max(packet.timeSec, earliestSec);
    if (packet.isAfterGap) earliestSec = firstSec + NEXT_SEC;
    endSec = Math.max(endSec + NEXT_SEC, packet.timeSec + packet.durationSec);
    const durationSec = packet.isAfterGap ? endSec - timeSec : packet.durationSec;
    yield { ...mended, timeSec, durationSec };
  }
}
