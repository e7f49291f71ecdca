import type { Format, Packet } from '../packets';
import { concat } from '../reading/parcels';
import { decodingTimes, mp4Head, mp4Piece } from './mp4';

/** What is needed now comes in small pieces; many of them would hold the player up. */
const PIECE_SEC = 0.1;
const LATER_PIECE_SEC = 1;
const NOW_SEC = 2;
const ROUNDING_SEC = 0.005;
const KEPT_SEC = 20;
const FULL_MS = 300;

export type Lane = ReturnType<typeof createLane>;

/** What goes into one buffer of the player: its pictures or its sound. */
export function createLane(source: MediaSource, track: Coded, startSec: number) {
  let type = mimeOf(track);
  let buffer = source.addSourceBuffer(type);
  let format: Format | null = null;
  let piece: Packet[] = [];
  let endSec = startSec;
  /** In units of MP4; null where nothing is before. */
  let endOfLast: number | null = null;
  let viewerSec = startSec;

  const settled = async () => {
    if (buffer.updating)
      await new Promise((resolve) => buffer.addEventListener('updateend', resolve, { once: true }));
  };

  async function remove(fromSec: number, toSec: number) {
    await settled();
    const { buffered } = buffer;
    const lastSec = buffered.length > 0 ? buffered.end(buffered.length - 1) : 0;
    if (Math.min(toSec, lastSec) <= fromSec) return; // nothing is there, which would be an error
    buffer.remove(fromSec, toSec);
    await settled();
  }

  async function append(bytes: Uint8Array) {
    await settled();
    for (;;) {
      try {
        buffer.appendBuffer(bytes as BufferSource);
        await settled();
        const { buffered } = buffer;
        if (buffered.length > 0 && buffered.start(0) < viewerSec - 2 * KEPT_SEC)
          await remove(0, viewerSec - KEPT_SEC);
        return;
      } catch (error) {
        if (!(error instanceof DOMException && error.name === 'QuotaExceededError')) throw error;
        await remove(0, viewerSec - 1);
        await new Promise((resolve) => setTimeout(resolve, FULL_MS));
      }
    }
  }

  async function flush() {
    if (!format || piece.length === 0) return;
    const packets = piece;
    piece = [];
    if (format.codec === 'mp3') return append(concat(packets.map(({ data }) => data)));
    const times = decodingTimes(packets, endOfLast);
    endOfLast = times.at(-1)!;
    await append(mp4Piece(packets, times));
  }

  /** WebKit on Linux can't change one, but takes another. */
  function changeType(next: string) {
    if (next === type) return;
    type = next;
    if ('changeType' in buffer) return buffer.changeType(next);
    source.removeSourceBuffer(buffer);
    buffer = source.addSourceBuffer(next);
  }

  async function begin(next: Format, timeSec: number) {
    await flush();
    await settled();
    format = next;
    changeType(mimeOf(next));
    if (next.codec === 'mp3') {
      buffer.timestampOffset = timeSec; // its frames have no time of their own
      return;
    }
    buffer.mode = 'segments';
    buffer.timestampOffset = 0;
    await append(mp4Head(next));
  }

  return {
    endSec: () => endSec,
    async add(packet: Packet) {
      const { timeSec, durationSec } = packet;
      if (packet.format !== format) await begin(packet.format, timeSec);
      const pieceSec = timeSec < viewerSec + NOW_SEC ? PIECE_SEC : LATER_PIECE_SEC;
      // Cut only where all that is shown before has come.
      const isDue = piece.length > 0 && timeSec - piece[0]!.timeSec >= pieceSec;
      if (isDue && timeSec > endSec - ROUNDING_SEC) await flush();
      piece.push(packet);
      endSec = Math.max(endSec, timeSec + durationSec);
    },
    flush,
    /** Forgets what lies behind a place, and goes on from there with something else. */
    async restart(fromSec: number, forgottenFromSec = fromSec) {
      piece = [];
      await remove(forgottenFromSec, Number.POSITIVE_INFINITY);
      format = null;
      endOfLast = null;
      endSec = fromSec;
    },
    /** What was seen long ago makes room. */
    setViewer(sec: number) {
      viewerSec = sec;
    },
  };
}

type Coded = Pick<Format, 'kind' | 'codec'>;

/** What a player is given of it: Dolby comes decoded. */
export function mimeOf({ kind, codec }: Coded): string {
  if (codec === 'ac3' || codec === 'eac3') return mimeOf({ kind, codec: 'flac' });
  return codec === 'mp3' ? 'audio/mpeg' : `${kind}/mp4; codecs="${codec}"`;
}
