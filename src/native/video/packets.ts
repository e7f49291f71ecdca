import type { MissingSound } from './types';

/** What a decoder has to know first. It stays the same object while nothing changes. */
export type Format = {
  kind: 'video' | 'audio';
  /** As `MediaSource.isTypeSupported` wants it, or the plain name of what only we can decode. */
  codec: string;
  /** The codec's own record: avcC, hvcC, AudioSpecificConfig, STREAMINFO. */
  setup: Uint8Array;
  width?: number;
  height?: number;
  /** How wide and how high a pixel is: those of old channels aren't square. */
  pixel?: readonly [number, number];
  channels?: number;
  rate?: number;
};

/** One picture or frame of sound, in the order of decoding. */
export type Packet = {
  /** When it is shown. */
  timeSec: number;
  durationSec: number;
  isKey: boolean;
  /** Empty where a channel has sent no sound for a while. */
  data: Uint8Array;
  format: Format;
  /** Something before it is missing. */
  isAfterGap?: boolean;
};

export type SourceTrack = {
  id: number;
  kind: 'video' | 'audio';
  codec: string;
  language: string | null;
  /** For viewers who don't see or hear well; never the first choice. */
  isForDisabled: boolean;
  title: string | null;
  channels: number | null;
};

export type TextTrack = { language: string | null; title: string | null };

/** The first packets are those of 0 s. */
export type Reader = {
  tracks: readonly SourceTrack[];
  /** Their lines come as they pass. */
  texts: readonly TextTrack[];
  /** Null for a channel, and where it isn't known. */
  durationSec: number | null;
  /** Why there is no picture: `scrambled`, or what it is coded in. */
  unshown: string | null;
  /** A sound that can't be played, if no other one has its language. */
  unheard: MissingSound | null;
  /** From the key packet before; goes on with a channel. Nothing is read that nobody asks for. */
  packets(track: SourceTrack, fromSec: number): AsyncIterable<Packet>;
  close(): void;
};
