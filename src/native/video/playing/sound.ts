import type { Format, Packet } from '../packets';
import { dolbyRecord } from '../reading/dolby';
import { DOLBY_NAMES, type DolbyCodec, dolbyDecoder, playsDolby } from './dolbyDecoder';
import { flacFormat, flacFrame, silence } from './flac';
import { mixToStereo } from './stereo';

/** Shorter holes are rounding, and close by themselves. */
const HOLE_SEC = 0.05;

/** Sound that the browser can play, without a hole: the picture would wait in it. */
export async function* playableSound(
  packets: AsyncIterable<Packet>,
  fromSec: number,
): AsyncGenerator<Packet> {
  let endSec = fromSec;
  for await (const packet of packets) {
    const { timeSec, durationSec, data, format } = packet;
    if (timeSec - endSec < -durationSec / 2) continue; // heard already
    const silentToSec = data.length === 0 ? timeSec + durationSec : timeSec;
    if (silentToSec - endSec > HOLE_SEC) {
      yield* silence(endSec, silentToSec, stereo(format.rate!));
      endSec = silentToSec;
    }
    if (data.length === 0) continue;
    const playable = await decoded(packet);
    if (playable) yield { ...playable, timeSec: endSec };
    if (playable) endSec += durationSec;
  }
}

/** Null for a broken frame. */
async function decoded(packet: Packet): Promise<Packet | null> {
  const { codec, rate } = packet.format;
  if (codec !== 'ac3' && codec !== 'eac3') return packet;
  if (playsDolby(codec)) return { ...packet, format: asTheyAre(packet) };
  const decode = await dolbyDecoder(codec);
  const channels = await decode(packet.data).catch(() => []);
  if (!channels[0]?.length) return null;
  return { ...packet, data: flacFrame(mixToStereo(channels), rate!), format: stereo(rate!) };
}

const dolbyFormats = new WeakMap<Format, Format>();

/** For browsers that decode it themselves, as those of many televisions do. */
function asTheyAre({ format, data }: Packet): Format {
  const known = dolbyFormats.get(format) ?? {
    ...format,
    codec: DOLBY_NAMES[format.codec as DolbyCodec],
    setup: dolbyRecord(data),
  };
  dolbyFormats.set(format, known);
  return known;
}

const stereos = new Map<number, ReturnType<typeof flacFormat>>();

/** One for each rate, since another format starts the player's decoder anew. */
function stereo(rate: number) {
  const format = stereos.get(rate) ?? flacFormat(2, rate);
  stereos.set(rate, format);
  return format;
}
