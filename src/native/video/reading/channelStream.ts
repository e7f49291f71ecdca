import type { Packet } from '../packets';
import type { Clock } from './clock';
import { createParcels, type Parcel } from './parcels';
import { canRead, createPictures } from './pictures';
import { createSounds } from './sounds';
import type { TableTrack } from './tables';
import type { TransportPacket } from './transportPackets';

const SCRAMBLED_PACKETS = 300;

export type ChannelStream = ReturnType<typeof createChannelStream>;

/** The last packets of one picture or sound of a channel. */
export function createChannelStream(track: TableTrack, clock: Clock) {
  const parcelsOf = createParcels(track.kind);
  const packetsOf = readerFor(track, (stamp) => clock.timeOf(track.pid, stamp));
  let packets: Packet[] = [];
  let dropped = 0;
  let scrambled = 0;
  let hasSent = false;
  return {
    track,
    hasSent: () => hasSent,
    first: (): Packet | undefined => packets[0],
    /** Why it can't be seen or heard. Some streams are free after a few scrambled packets. */
    obstacle(patience = SCRAMBLED_PACKETS): string | null {
      if (packets.length > 0) return null;
      if (scrambled > patience) return 'scrambled';
      return isReadable(track) ? null : track.codec;
    },
    add(packet: TransportPacket) {
      if (packet.isScrambled) scrambled += 1;
      else hasSent = true;
      if (!packet.isScrambled) for (const parcel of parcelsOf(packet)) packets.push(...packetsOf(parcel));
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
    forget(beforeSec: number) {
      const kept = packets.findIndex(({ timeSec }) => timeSec >= beforeSec);
      if (kept <= 0) return;
      packets = packets.slice(kept);
      dropped += kept;
    },
  };
}

const isReadable = ({ kind, codec }: TableTrack) => (kind === 'audio' ? codec !== 'DTS' : canRead(codec));

function readerFor(track: TableTrack, timeOf: (stamp: number) => number) {
  if (track.kind === 'audio') return createSounds(timeOf);
  if (canRead(track.codec)) return createPictures(track.codec, timeOf);
  return ({ decodedAt }: Parcel): Packet[] => {
    if (decodedAt !== null) timeOf(decodedAt); // time passes all the same
    return [];
  };
}
