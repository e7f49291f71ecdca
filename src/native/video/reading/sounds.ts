import type { Format, Packet } from '../packets';
import { CLOCK } from './clock';
import type { Parcel } from './parcels';
import type { SoundFrame } from './soundFrame';
import { createFrameReader } from './soundFrames';

/** Turns the parcels of a stream into frames of sound, each with its time. */
export function createSounds(timeOf: (stamp: number) => number) {
  const frames = createFrameReader();
  let format: Format | null = null;
  let nextSec: number | null = null;

  function formatOf({ codec, channels, rate, setup = new Uint8Array() }: SoundFrame): Format {
    const isKnown =
      format?.codec === codec &&
      format.channels === channels &&
      format.rate === rate &&
      `${format.setup}` === `${setup}`;
    if (!format || !isKnown) format = { kind: 'audio', codec, setup, channels, rate };
    return format;
  }

  return function* read({ shownAt, data, isAfterLoss }: Parcel): Generator<Packet> {
    if (isAfterLoss) frames.drop();
    let parcelSec = shownAt === null ? null : timeOf(shownAt) / CLOCK;
    for (const frame of frames.read(data)) {
      const durationSec = frame.samples / frame.rate;
      // A parcel's time is that of the first frame that begins in it; one may have begun before.
      if (parcelSec !== null && Math.abs(parcelSec - (nextSec ?? -1)) > 1.5 * durationSec)
        nextSec = parcelSec;
      parcelSec = null;
      if (nextSec === null) continue;
      yield { timeSec: nextSec, durationSec, isKey: true, data: frame.data, format: formatOf(frame) };
      nextSec += durationSec;
    }
  };
}
