/*
 * Opens a film with mediabunny and turns its tracks into the packets that the rest of the player
 * reads. `openFile` decides whether the film is one for this reader, and `readInput` sorts the
 * tracks into those that can be played and those that are only named as unshown or unheard.
 * Packets are then pulled track by track, timed from the film's own beginning, and go through an
 * unpacker where the file has no setup for the decoder. The reader owns the input: closing it
 * disposes of it.
 */
import {
  type EncodedPacket,
  EncodedPacketSink,
  Input,
  type InputAudioTrack,
  type InputTrack,
  type InputVideoTrack,
  MATROSKA,
  MP4,
  QTFF,
  type Source,
} from 'mediabunny';
import type { Format, Packet, Reader, SourceTrack, TextTrack } from '../packets';
import { CLOCK } from './clock';
import { createPictures } from './pictures';
import { createSounds } from './sounds';
import { unheardOf } from './unheard';
import { RECORDS } from './videoRecords';

/**
 * Stands in where a packet has no duration or one of 0.
 */
const USUAL_SEC = 0.04;

type FileTrack = { track: InputTrack; format: Format; source: SourceTrack };

/**
 * Reads a film in MKV or MP4. Null for one that the browser plays better by itself. `findLength` may know more of one
 * that says nowhere how long it is.
 */
export async function openFile(
  bytes: Source,
  texts: () => readonly TextTrack[],
  findLength = async (reader: Reader, _input: Input, _zeroSec: number) => reader,
): Promise<Reader | null> {
  const input = new Input({ formats: [MP4, QTFF, MATROSKA], source: bytes });
  const [[video], sounds] = await Promise.all([input.getVideoTracks(), input.getAudioTracks()]);
  const codec = (await video?.getCodec()) ?? null;
  // A picture of unknown codec is kept too, so that it can be named in `unshown`. Codecs other
  // than AVC and HEVC need both an entry in `RECORDS` and a sound that `hasOthers` finds.
  const isOurs = !codec || ['avc', 'hevc'].includes(codec) || (codec in RECORDS && (await hasOthers(sounds)));
  // No reader will own the input here, so it is disposed of at once.
  if (!video || !isOurs) {
    input.dispose();
    return null;
  }
  const zeroSec = await input.getFirstTimestamp();
  const reader = await readInput(input, { video, sounds }, zeroSec);
  const whole = { ...reader, texts: texts(), durationSec: await input.getDurationFromMetadata() };
  // `findLength` is asked only where the metadata has no duration.
  return whole.durationSec === null ? findLength(whole, input, zeroSec) : whole;
}

/** Whether some of them are none for a browser. */
async function hasOthers(sounds: readonly InputAudioTrack[]): Promise<boolean> {
  const codecs = await Promise.all(sounds.map((sound) => sound.getCodec()));
  return codecs.some((codec) => !codec || codec === 'ac3' || codec === 'eac3');
}

type Chosen = { video: InputVideoTrack | null; sounds: readonly InputAudioTrack[] };

/** `zeroSec` is where it begins by its own clock. */
export async function readInput(input: Input, { video, sounds }: Chosen, zeroSec: number): Promise<Reader> {
  // Without a codec this stays null, and the picture is named instead.
  const shown = (await video?.getCodec()) ? await videoTrack(video!) : null;
  const opened = await Promise.all(sounds.map(audioTrack));
  const heard = opened.filter((track) => track !== null);
  // `opened` has the order of `sounds`, so the same index means the same track.
  const others = sounds.filter((_, i) => opened[i] === null);
  const found = [...(shown ? [shown] : []), ...heard];

  async function* packets({ id }: SourceTrack, fromSec: number): AsyncGenerator<Packet> {
    const { track, format } = found.find(({ source }) => source.id === id)!;
    const sink = new EncodedPacketSink(track);
    // Pictures have to begin at a key packet, which may lie before the time asked for. Where
    // nothing lies at or before that time, the track's first packet is taken.
    const first =
      (await (format.kind === 'video'
        ? sink.getKeyPacket(zeroSec + fromSec)
        : sink.getPacket(zeroSec + fromSec))) ?? (await sink.getFirstPacket());
    if (!first) return;
    // Made anew for each call, so that two runs of packets don't share one.
    const unpack = unpackerOf(format);
    for await (const packet of sink.packets(first)) {
      const { timestamp, duration, type, data }: EncodedPacket = packet;
      // Only the packet that the run began with is marked as coming after a gap.
      yield* unpack({
        timeSec: timestamp - zeroSec,
        durationSec: duration || USUAL_SEC,
        isKey: type === 'key',
        data,
        format,
        ...(packet === first && { isAfterGap: true }),
      });
    }
  }

  return {
    tracks: found.map(({ source }) => source),
    texts: [],
    durationSec: null,
    unshown: video && !shown ? await nameOf(video) : null,
    unheard: unheardOf(
      heard.map(({ source }) => source),
      await Promise.all(
        others.map(async (track) => ({
          reason: await nameOf(track),
          language: await track.getLanguageCode(),
        })),
      ),
    ),
    packets,
    close: () => input.dispose(),
  };
}

/** Pictures and AAC that came in MPEG-TS say themselves what a decoder has to know. */
function unpackerOf({ codec, setup }: Format): (packet: Packet) => Iterable<Packet> {
  const name = codec.startsWith('avc') ? 'h264' : 'hevc';
  // With a setup, or with another codec, packets pass through as they are. An empty setup is what
  // sends AVC, HEVC and AAC through the readers for MPEG-TS.
  if (setup.length > 0 || !/^(avc|hev|hvc|mp4a)/.test(codec)) return (packet) => [packet];
  const read = codec.startsWith('mp4a')
    ? createSounds((stamp) => stamp)
    : createPictures(name, (stamp) => stamp);
  return function* unpack({ data, timeSec, durationSec }) {
    // Those readers count in ticks: 2.5 s become 225,000.
    const stamp = timeSec * CLOCK;
    // The packet has just one time here, so it serves as both.
    const parcel = { shownAt: stamp, decodedAt: stamp, data, isAfterLoss: false, isCut: false };
    // One packet may give several finds or none; each gets the duration of the packet that brought
    // it out.
    for (const found of read(parcel)) yield { ...found, durationSec }; // two fields make one picture
  };
}

/** Like `DTS` or `MPEG-4 ASP`. */
const nameOf = async (track: InputTrack) =>
  `${await track.getInternalCodecId()}`.replace(/^[AV]_/, '').replace('MPEG4/ISO/', 'MPEG-4 ');

async function videoTrack(track: InputVideoTrack): Promise<FileTrack> {
  const [name, config, pixel] = await Promise.all([
    track.getCodec(),
    track.getDecoderConfig(),
    track.getPixelAspectRatio(),
  ]);
  const { codec, codedWidth, codedHeight, description } = config!;
  // `setup` comes from `RECORDS` if it has one for the codec, else from the description, and is
  // empty without either, which `unpackerOf` goes by.
  return {
    track,
    format: {
      kind: 'video',
      codec,
      setup: RECORDS[name!]?.(codec) ?? bytesOf(description),
      width: codedWidth,
      height: codedHeight,
      pixel: [pixel.num, pixel.den],
    },
    source: { ...(await sourceOf(track)), kind: 'video', codec, channels: null },
  };
}

async function audioTrack(track: InputAudioTrack): Promise<FileTrack | null> {
  const [name, config] = await Promise.all([track.getCodec(), track.getDecoderConfig()]);
  if (!name || !config || !PLAYABLE.includes(name)) return null;
  // AAC keeps its full name, such as `mp4a.40.2`, since `unpackerOf` looks for that beginning.
  const codec = name === 'aac' ? config.codec : name;
  const { sampleRate: rate, numberOfChannels: channels, description } = config;
  const setup = bytesOf(description);
  // The description of FLAC begins with the four bytes `fLaC`, which are left out of the setup.
  return {
    track,
    format: { kind: 'audio', codec, setup: name === 'flac' ? setup.subarray(4) : setup, rate, channels },
    source: { ...(await sourceOf(track)), kind: 'audio', codec, channels },
  };
}

/**
 * A sound of any other codec makes `audioTrack` return null and ends up in `unheard`.
 */
const PLAYABLE = ['aac', 'mp3', 'ac3', 'eac3', 'opus', 'flac'];

async function sourceOf(track: InputTrack) {
  const [language, title, disposition] = await Promise.all([
    track.getLanguageCode(),
    track.getName(),
    track.getDisposition(),
  ]);
  const isForDisabled = disposition.hearingImpaired || disposition.visuallyImpaired || disposition.commentary;
  return { id: track.id, language, title, isForDisabled };
}

const bytesOf = (description?: AllowSharedBufferSource) => {
  if (!description) return new Uint8Array();
  // A view may cover only a part of its buffer, so its offset and length have to be carried over.
  return ArrayBuffer.isView(description)
    ? new Uint8Array(description.buffer, description.byteOffset, description.byteLength)
    : new Uint8Array(description);
};
