import type { Packet, Reader, SourceTrack } from '../packets';
import { createLane, type Lane } from './lane';
import { playablePictures } from './picture';
import { playableSound } from './sound';

const AHEAD_SEC = 30;
const APART_SEC = 2;
/** Another language starts so soon after what is heard now. */
const SWITCH_SEC = 0.15;
const JUMP_SEC = 2;

export type Engine = ReturnType<typeof startEngine>;

type Start = {
  video: SourceTrack | null;
  sounds: readonly SourceTrack[];
  selected: number | null;
  startSec: number;
};

/**
 * Carries the packets of a reader into the player, the picture in one lane and the sound in another. `onEnd` hears
 * an error, if there was one.
 */
export function startEngine(
  source: MediaSource,
  reader: Reader,
  { video, sounds: tracks, selected, startSec }: Start,
  onEnd: (error?: unknown) => void,
) {
  let viewerSec = startSec;
  let heard = selected === null ? undefined : tracks[selected];
  let waiting: (() => void)[] = [];
  // Both before the first piece: later ones are refused.
  const pictures = video && createLane(source, video, startSec);
  const sounds = heard && createLane(source, heard, startSec);
  const running = new Set<Lane>();
  let endPictures = async () => {};
  let endSounds = async () => {};
  let changing = Promise.resolve();
  let jumps = 0;
  let isJumping = startSec > 0;
  let isClosed = false;

  function wake() {
    const woken = waiting;
    waiting = [];
    for (const goOn of woken) goOn();
  }

  function hasRoom(lane: Lane, sec: number): boolean {
    const others = [...running].filter((other) => other !== lane);
    return sec < viewerSec + AHEAD_SEC && others.every((other) => sec < other.endSec() + APART_SEC);
  }

  async function fill(lane: Lane, packets: AsyncIterator<Packet>, signal: AbortSignal) {
    for (;;) {
      const next = await nextOf(packets, signal);
      while (next && !next.done && !signal.aborted && !hasRoom(lane, next.value.timeSec))
        await new Promise<void>((goOn) => waiting.push(goOn));
      if (!next || signal.aborted) return void packets.return?.();
      if (next.done) break;
      await lane.add(next.value);
      wake();
    }
    await lane.flush();
    running.delete(lane);
    wake();
    if (running.size === 0) onEnd();
  }

  /** Returns its end. */
  function start(lane: Lane, packets: AsyncIterator<Packet>): () => Promise<void> {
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

  /** One change after the other. */
  function change(step: () => Promise<void>) {
    changing = changing.then(() => (isClosed ? undefined : step())).catch(onEnd);
  }

  function startPictures(sec: number) {
    const packets = video && reader.packets(video, sec);
    if (pictures && packets) endPictures = start(pictures, playablePictures(packets, sec > 0 ? null : sec));
  }

  function startSounds(sec: number) {
    if (sounds && heard) endSounds = start(sounds, playableSound(reader.packets(heard, sec), sec));
  }

  startPictures(startSec);
  startSounds(startSec);
  return {
    heard: () => heard,
    setViewer(sec: number) {
      if (isJumping && Math.abs(sec - viewerSec) > JUMP_SEC) return; // said before the jump
      isJumping = false;
      viewerSec = sec;
      for (const lane of [pictures, sounds]) lane?.setViewer(sec);
      wake();
    },
    selectAudio(index: number, nowSec: number) {
      heard = tracks[index];
      const fromSec = nowSec === 0 ? 0 : nowSec + SWITCH_SEC; // nothing is heard yet
      change(async () => {
        await endSounds();
        await sounds?.restart(fromSec);
        startSounds(fromSec);
      });
    },
    /** `onReady` hears when the player may go there: it must not decode what lies there now. */
    jump(sec: number, onReady: () => void) {
      jumps += 1;
      const mine = jumps;
      change(async () => {
        if (mine !== jumps) return;
        await Promise.all([endPictures(), endSounds()]);
        await Promise.all([pictures?.restart(sec, 0), sounds?.restart(sec, 0)]);
        isJumping = true;
        viewerSec = sec;
        for (const lane of [pictures, sounds]) lane?.setViewer(sec);
        onReady();
        startPictures(sec);
        startSounds(sec);
      });
    },
    close() {
      isClosed = true;
      void endPictures();
      void endSounds();
    },
  };
}

/** Null as soon as it isn't wanted any more: whoever changes the language doesn't wait for a silent line. */
const nextOf = (packets: AsyncIterator<Packet>, signal: AbortSignal) =>
  new Promise<IteratorResult<Packet> | null>((resolve, reject) => {
    const stop = () => resolve(null);
    if (signal.aborted) return stop();
    signal.addEventListener('abort', stop);
    packets
      .next()
      .finally(() => signal.removeEventListener('abort', stop))
      .then(resolve, reject);
  });
