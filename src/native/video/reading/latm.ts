/*
 * Unpacks one AAC frame from each LATM packet and rebuilds the setup bytes its decoder needs. The
 * reader keeps the last description it met, because a packet may refer to the earlier one instead
 * of repeating it. Until a usable description has come, packets give null.
 */
import { AAC_RATES, aacName, channelCount } from './aac';
import { type BitReader, numberBits, packBits, readBits } from './bits';
import type { SoundFrame } from './soundFrame';

type Mux = Omit<SoundFrame, 'samples' | 'data'>;

/** AAC in LATM: frames that begin at any bit, and say now and then what they are. */
export function createLatmReader() {
  let mux: Mux | null = null; // said now and then
  return (whole: Uint8Array): SoundFrame | null => {
    // The first three bytes hold the sync word and the packet's length.
    const bits = readBits(whole, 24);
    // A cleared flag means a new description follows. One that can't be used also clears the old
    // one, so later packets aren't read with wrong settings.
    if (!bits.flag()) mux = readMux(bits);
    if (!mux) return null;
    let length = 0;
    let more: number;
    // Lengths add up for as long as a byte is 255: 255, 255, 10 make 520.
    do {
      more = bits.number(8);
      length += more;
    } while (more === 255);
    // A frame that claims more than the packet holds is dropped.
    if (bits.at() + length * 8 > whole.length * 8) return null;
    return { ...mux, samples: 1024, data: Uint8Array.from({ length }, () => bits.number(8)) };
  };
}

/**
 * Two bits tell how many bytes follow, less one: 01 means 16 bits.
 */
const longNumber = (bits: BitReader) => bits.number((bits.number(2) + 1) * 8);

/** Null for what channels don't send: several programmes or layers in one. */
function readMux(bits: BitReader): Mux | null {
  const isNewer = bits.flag();
  if (isNewer && bits.flag()) return null;
  if (isNewer) longNumber(bits);
  bits.skip(1);
  if (bits.number(13) !== 0) return null;
  const length = isNewer ? longNumber(bits) : 0;
  const from = bits.at();
  const config = readConfig(bits);
  if (!config) return null;
  // The stated length leads past whatever of the configuration wasn't read.
  if (length > 0) bits.skip(from + length - bits.at());
  if (bits.number(3) !== 0) return null;
  bits.skip(8);
  if (bits.flag()) {
    if (isNewer) longNumber(bits);
    else while (bits.number(9) >= 256);
  }
  if (bits.flag()) bits.skip(8);
  return config;
}

const LOW_COMPLEXITY = 2;
const WITH_UPPER_HALF = [5, 29];

/**
 * For types 5 and 29, a second rate and the core's type follow the channels. Type 2, rate index 3
 * and two channels pack into 0x11 0x90 when the last three bits are zero.
 */
function readConfig(bits: BitReader): Mux | null {
  const type = bits.number(5);
  const rateIndex = bits.number(4);
  const channels = bits.number(4);
  const hasUpperHalf = WITH_UPPER_HALF.includes(type);
  const upperRateIndex = hasUpperHalf ? bits.number(4) : 0;
  const core = hasUpperHalf ? bits.number(5) : type;
  const rate = AAC_RATES[rateIndex];
  if (!rate || core !== LOW_COMPLEXITY || channels === 0 || upperRateIndex === 15) return null;
  const frame = bits.number(3);
  const head = numberBits(type, 5) + numberBits(rateIndex, 4) + numberBits(channels, 4);
  const upper = hasUpperHalf ? numberBits(upperRateIndex, 4) + numberBits(core, 5) : '';
  return {
    codec: hasUpperHalf ? `mp4a.40.${type}` : aacName(type, rate),
    channels: type === 29 ? 2 : channelCount(channels),
    rate,
    setup: packBits(head + upper + numberBits(frame, 3)),
  };
}
