import type { AudioSample, CustomAudioDecoder } from 'mediabunny';
import { PlayerSource } from './playerSource';

/** Decodes one frame after the other, into a channel each. */
export type DolbyDecoder = (frame: Uint8Array) => Promise<Float32Array[]>;

export type DolbyCodec = 'ac3' | 'eac3';
/** As browsers call them. */
export const DOLBY_NAMES = { ac3: 'ac-3', eac3: 'ec-3' } as const;

/** Browsers of many televisions decode it themselves. */
export const playsDolby = (codec: DolbyCodec) =>
  PlayerSource.isTypeSupported(`audio/mp4; codecs="${DOLBY_NAMES[codec]}"`);

/** The least code with SIMD, which the decoder is made of. Chrome knows it since 91. */
const SIMD = Uint8Array.of(
  ...[0, 97, 115, 109, 1, 0, 0, 0, 1, 5, 1, 96, 0, 1, 123, 3, 2, 1, 0, 10, 10, 1, 8, 0],
  ...[65, 0, 253, 15, 253, 98, 11],
);
const canDecode = () => WebAssembly.validate(SIMD);

export const canPlayDolby = (codec: DolbyCodec) => playsDolby(codec) || canDecode();

/** Starts them before they are needed. */
export async function preloadDolby() {
  if (!canDecode()) return;
  for (const codec of ['ac3', 'eac3'] as const) if (!playsDolby(codec)) await dolbyDecoder(codec);
}

/** Starting one takes most of a second, so each is used again for the next channel. */
const decoders = new Map<DolbyCodec, Promise<DolbyDecoder>>();

export function dolbyDecoder(codec: DolbyCodec): Promise<DolbyDecoder> {
  const known = decoders.get(codec) ?? startDecoder(codec);
  decoders.set(codec, known);
  known.catch(() => decoders.delete(codec)); // the next channel tries again
  return known;
}

async function startDecoder(codec: DolbyCodec): Promise<DolbyDecoder> {
  const { EncodedPacket } = await import('mediabunny');
  classes ??= catchClass();
  const Decoder = await classes;
  let found: Float32Array[] = [];
  const onSample = (sample: AudioSample) => {
    found = Array.from({ length: sample.numberOfChannels }, (_, planeIndex) => {
      const channel = new Float32Array(sample.numberOfFrames);
      sample.copyTo(channel, { planeIndex, format: 'f32-planar' });
      return channel;
    });
    sample.close();
  };
  const config = { codec, sampleRate: 48_000, numberOfChannels: 6 };
  const decoder = Object.assign(new Decoder(), { codec, config, onSample });
  await decoder.init();
  let last: Promise<unknown> = Promise.resolve();
  return (frame) => {
    const decoded = last.then(async () => {
      found = [];
      await decoder.decode(new EncodedPacket(frame, 'key', 0, 0));
      return found;
    });
    last = decoded.catch(() => {});
    return decoded;
  };
}

type DecoderClass = new () => CustomAudioDecoder;

let classes: Promise<DecoderClass> | null = null; // it registers once

/** The package only registers its decoder, to be used with files. We catch it there: a channel has frames, no file. */
async function catchClass(): Promise<DecoderClass> {
  const [{ CustomAudioDecoder: Base }, { registerAc3Decoder }] = await Promise.all([
    import('mediabunny'),
    import('@mediabunny/ac3'),
  ]);
  let caught: DecoderClass | null = null;
  Object.defineProperty(Base, Symbol.hasInstance, {
    configurable: true,
    value: (prototype: CustomAudioDecoder) => {
      caught = prototype.constructor as DecoderClass;
      return true;
    },
  });
  registerAc3Decoder();
  Reflect.deleteProperty(Base, Symbol.hasInstance);
  if (!caught) throw new Error('The decoder registers itself in another way');
  return caught;
}
