import type { Packet, Reader, SourceTrack } from '../packets';
import { createLane, type Lane } from './lane';
import { playablePictures } from './picture';
import { playableSound } from './sound';

const AHEAD_SEC = 30;
const APART_SEC = 2;
/** Another language starts so soon after what is heard now. */
const SWITCH_SEC = 0.15;

export type Engine = ReturnType<typeof startEngine>;

type Chosen = { video: SourceTrack | undefined; audio: SourceTrack | undefined };

/**
 * Carries the packets of a reader into the player, the picture in one lane and the sound in another. `onEnd` hears
 * an error, if there was one.
 */
export function startEngine(
  source: MediaSource,
  reader: Reader,
  { video, audio }: Chosen,
  onEnd: (error?: unknown) => void,
) {
  let viewerSec = 0;
  let waiting: (() => void)[] = [];
  // Both before the first piece: later ones are refused.
  const pictures = video && createLane(source, 'video');
  const sounds = audio && createLane(source, 'audio');
  const running = new Set<Lane>();

  function wake() {
    const woken = waiting;
    waiting = [];
    for (const goOn of woken) goOn();
  }

  function hasRoom(lane: Lane, sec: number): boolean {
    const others = [...running].filter((other) => other !== lane);
    return sec < viewerSec + AHEAD_SEC && others.every((other) => sec < other.endSec() + APART_SEC);
  }

  async function fill(lane: Lane, packets: AsyncIterable<Packet>, signal: AbortSignal) {
    for await (const packet of packets) {
      while (!signal.aborted && !hasRoom(lane, packet.timeSec))
        await new Promise<void>((goOn) => waiting.push(goOn));
      if (signal.aborted) return;
      await lane.add(packet);
      wake();
    }
    await lane.flush();
    running.delete(lane);
    wake();
    if (running.size === 0) onEnd();
  }

  /** Returns its end. */
  function start(lane: Lane, packets: AsyncIterable<Packet>): () => Promise<void> {
    const stopping = new AbortController();
    running.add(lane);
    const filled = fill(lane, packets, stopping.signal).catch((error: unknown) => {
      if (!stopping.signal.aborted) onEnd(error);
    });
    return () => {
      stopping.abort();
      wake();
      return filled;
    };
  }

  const soundFrom = (track: SourceTrack, sec: number) => playableSound(reader.packets(track, sec), sec);

  const endPictures = pictures && start(pictures, playablePictures(reader.packets(video!, 0), 0));
  let endSounds = sounds && start(sounds, soundFrom(audio!, 0));
  let switching = Promise.resolve();

  return {
    setViewer(sec: number) {
      viewerSec = sec;
      for (const lane of [pictures, sounds]) lane?.setViewer(sec);
      wake();
    },
    selectAudio(track: SourceTrack, nowSec: number) {
      if (!sounds) return;
      const fromSec = nowSec === 0 ? 0 : nowSec + SWITCH_SEC; // nothing is heard yet
      switching = switching.then(async () => {
        await endSounds?.();
        await sounds.restart(fromSec);
        endSounds = start(sounds, soundFrom(track, fromSec));
      });
    },
    close() {
      void endPictures?.();
      void endSounds?.();
    },
  };
}
