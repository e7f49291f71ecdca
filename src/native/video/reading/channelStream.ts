import type { Packet } from '../packets';
import type { Clock } from './clock';
import { createParcels, type Parcel } from './parcels';
import { canRead, createPictures } from './pictures';
import { createSounds } from './sounds';
import type { Splice } from './splice';
import type { TableTrack } from './tables';
import type { TransportPacket } from './transportPackets';

const SCRAMBLED_PACKETS = 300;

export type ChannelStream = ReturnType<typeof createChannelStream>;

/** The last packets of one picture or sound of a channel. */
export function createChannelStream(track: TableTrack, clock: Clock, splice: Splice) {
  /** Where it comes from now. */
  let source = track;
  let parcelsOf = createParcels(source.kind);
  let packetsOf = readerFor(source, clock);
  let packets: Packet[] = [];
  let dropped = 0;
  let scrambled = 0;
  let hasSent = false;
  return {
    track,
    pid: () => source.pid,
    /** Goes on with what has taken its place, if anything has. */
    follow(tracks: readonly TableTrack[]) {
      const next = heirOf(source.pid, track, tracks);
      if (!next || (next.pid === source.pid && next.codec === source.codec)) return;
      source = next;
      parcelsOf = createParcels(source.kind);
      packetsOf = readerFor(source, clock);
    },
    /** Another connection begins anywhere. */
    rejoin() {
      parcelsOf = createParcels(source.kind);
    },
    hasSent: () => hasSent,
    first: (): Packet | undefined => packets[0],
    /** Why it can't be seen or heard. Some streams are free after a few scrambled packets. */
    obstacle(patience = SCRAMBLED_PACKETS): string | null {
      if (packets.length > 0) return null;
      if (scrambled > patience) return 'scrambled';
      return isReadable(source) ? null : source.codec;
    },
    add(packet: TransportPacket) {
      if (packet.isScrambled) scrambled += 1;
      else hasSent = true;
      if (packet.isScrambled) return;
      for (const parcel of parcelsOf(packet)) {
        const next = splice.take(track.pid, parcel);
        if (next) packets.push(...packetsOf(next));
      }
    },
    /** Packets are counted from the first that ever came. */
    at: (index: number): Packet | undefined => packets[index - dropped],
    indexAt(sec: number): number {
      const isBegun = ({ timeSec, durationSec, isKey }: Packet) =>
        isKey && (track.kind === 'video' ? timeSec <= sec : timeSec + durationSec <= sec);
      const last = packets.findLastIndex(isBegun);
      return dropped + (track.kind === 'video' ? Math.max(0, last) : last + 1);
    },
    oldest: () => dropped,
    /** Puts its last seconds behind themselves once more, from where one can begin. Returns how many these are. */
    repeat(sec: number): number {
      const endSec = Math.max(...packets.map(({ timeSec, durationSec }) => timeSec + durationSec));
      const first = packets.findLastIndex(({ timeSec, isKey }) => isKey && timeSec <= endSec - sec);
      if (first < 0) return 0;
      const laterSec = endSec - packets[first]!.timeSec;
      const again = packets.slice(first).map((packet) => ({ ...packet, timeSec: packet.timeSec + laterSec }));
      packets.push({ ...again[0]!, isAfterGap: true }, ...again.slice(1));
      return laterSec;
    },
    forget(beforeSec: number) {
      const kept = packets.findIndex(({ timeSec }) => timeSec >= beforeSec);
      if (kept <= 0) return;
      packets = packets.slice(kept);
      dropped += kept;
    },
  };
}

const isReadable = ({ kind, codec }: TableTrack) => (kind === 'audio' ? codec !== 'DTS' : canRead(codec));

/** In the same language and for the same viewers, if there is such, and where it came from before. */
function heirOf(pid: number, track: TableTrack, tracks: readonly TableTrack[]): TableTrack | undefined {
  const likeness = (other: TableTrack) =>
    (other.language === track.language ? 4 : 0) +
    (other.isForDisabled === track.isForDisabled ? 2 : 0) +
    (other.pid === pid ? 1 : 0);
  const [heir] = tracks
    .filter(({ kind }) => kind === track.kind)
    .sort((one, other) => likeness(other) - likeness(one));
  return heir;
}

function readerFor(track: TableTrack, clock: Clock) {
  const timeOf = (stamp: number) => clock.timeOf(track.pid, stamp);
  if (track.kind === 'audio') return createSounds(timeOf);
  if (canRead(track.codec)) return createPictures(track.codec, timeOf);
  return ({ decodedAt }: Parcel): Packet[] => {
    if (decodedAt !== null) timeOf(decodedAt); // time passes all the same
    return [];
  };
}
