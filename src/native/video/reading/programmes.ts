/*
 * Routes packets by their number: those of a table go to a section collector, the others to the
 * channel streams. Table 0 leads to the tables of programmes, and those lead to streams, which
 * share one clock and one splice. A caller feeds `add`, asks `chosen` until it names a programme,
 * and can then call `keep` to drop the rest.
 */
import { type ChannelStream, createChannelStream } from './channelStream';
import type { Clock } from './clock';
import { createSections, isIntact } from './sections';
import { createSplice } from './splice';
import { isLater, readProgrammes, readTracks } from './tables';
import type { TransportPacket } from './transportPackets';

/** Tables also name what is never sent. */
const LATE_SOUND_SEC = 1;
/**
 * This limits the wait for a picture stream that hasn't sent anything; one that has sent something
 * is waited for beyond it.
 */
const LATE_PICTURE_SEC = 3;

export type Programme = { video: ChannelStream | null; sounds: readonly ChannelStream[] };

/** Sorts what comes over a line into programmes and their streams. */
export function createProgrammes(clock: Clock) {
  const tables = new Map([[0, createSections()]]);
  const programmes = new Map<number, Programme>();
  const lastTables = new Map<number, Uint8Array>();
  const splice = createSplice(repeat);
  let streams: ChannelStream[] = [];

  /** The viewer sees again what the provider sends again, but has no need to wait for it. */
  function repeat(sec: number) {
    const sent = streams.filter((stream) => stream.first());
    const leading = sent.find(({ track }) => track.kind === 'video') ?? sent[0];
    const laterSec = leading?.repeat(sec);
    if (!laterSec) return; // what one could begin with isn't kept any more
    // The other streams and the clock get what the leading stream answered, not `sec`, so that
    // they all shift by the same time.
    for (const stream of sent) if (stream !== leading) stream.repeat(laterSec);
    clock.delay(laterSec);
  }

  function readTable(pid: number, section: Uint8Array) {
    if (pid === 0) {
      for (const table of readProgrammes(section))
        if (!tables.has(table)) tables.set(table, createSections());
      return;
    }
    const last = lastTables.get(pid);
    // The first table of a programme is taken at once. A later one must differ from the last, be
    // in force and have a matching checksum.
    if (last && !(isLater(section, last) && isIntact(section))) return;
    lastTables.set(pid, section);
    const tracks = readTracks(section);
    const known = programmes.get(pid);
    if (known) {
      for (const stream of [known.video, ...known.sounds]) stream?.follow(tracks);
      return;
    }
    const found = tracks.map(
      (track) =>
        streams.find((stream) => stream.pid() === track.pid) ?? createChannelStream(track, clock, splice),
    );
    // Programmes can share a stream: the set keeps it once, so no packet is added to it twice.
    streams = [...new Set([...streams, ...found])];
    const video = found.find(({ track }) => track.kind === 'video') ?? null;
    programmes.set(pid, { video, sounds: found.filter(({ track }) => track.kind === 'audio') });
  }

  const canShow = ({ video }: Programme) =>
    video !== null && !video.obstacle() && (video.hasSent() || clock.passedSec() < LATE_PICTURE_SEC);

  const isKnown = (sound: ChannelStream) =>
    !!sound.first() || !!sound.obstacle() || clock.passedSec() > LATE_SOUND_SEC;

  return {
    rejoin() {
      splice.rejoin();
      for (const stream of streams) stream.rejoin();
    },
    forget(beforeSec: number) {
      for (const stream of streams) stream.forget(beforeSec);
    },
    add(packet: TransportPacket) {
      const section = tables.get(packet.pid)?.(packet);
      if (section) readTable(packet.pid, section);
      for (const stream of streams) if (stream.pid() === packet.pid) stream.add(packet);
    },
    /** The one whose picture comes first, or one with sound if there is no picture. Null while `isMore` may tell. */
    chosen(isMore: boolean): Programme | null {
      const all = [...programmes.values()];
      // Table 0 belongs to no programme, hence the minus one: with three tables, two programmes
      // must have been read, or a second have passed.
      const isWaiting = all.length < tables.size - 1 && clock.passedSec() < LATE_SOUND_SEC;
      const shown = all.find(({ video }) => video?.first());
      if (isMore && !shown && (isWaiting || all.some(canShow))) return null;
      const programme = shown ?? all.find(({ sounds }) => sounds.some((sound) => sound.first())) ?? all[0];
      // While more may come, each sound must have begun, met an obstacle or used up its second.
      // Once nothing more comes, the best one found is taken as it is.
      return programme && (!isMore || programme.sounds.every(isKnown)) ? programme : null;
    },
    /** Nothing else is read from now on. */
    keep(programme: Programme) {
      streams = streams.filter((stream) => stream === programme.video || programme.sounds.includes(stream));
      // Table 0 goes too, as no programme is stored under it. The table of the chosen one stays,
      // so that its streams can still follow changes.
      for (const pid of [...tables.keys()]) if (programmes.get(pid) !== programme) tables.delete(pid);
    },
  };
}
