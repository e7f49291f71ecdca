/*
 * Takes the page's orders for any number of streams and keeps the state of each under its number.
 * Opening runs on by itself: it gets a reader and a media source side by side, starts the engine
 * with both, and leaves it where later orders find it. One abort signal for each stream ends the
 * waiting, the reader and the engine.
 */
import { reasonOf } from '../failure';
import type { Reader, SourceTrack } from '../packets';
import type { OnCue } from '../reading/film';
import { preloadDolby } from './dolbyDecoder';
import type { Engine } from './engine';
import type { FromWorker, OpenOrder, Report, ToWorker } from './messages';
import { openReader } from './openReader';
import { PlayerSource } from './playerSource';
import { nameOf, startPlaying } from './startPlaying';

const ALIVE_MS = 1000;

type Tell = (report: Report, transfer?: Transferable[]) => void;
type Playing = {
  closing: AbortController;
  engine: Engine | null;
  /** Goes on after the player has refused its sound. */
  mend(sec: number, isAgain: boolean): void;
};

/** Opens streams and plays them into the page's `<video>`, which it never sees. Returns what takes the orders. */
export function serveStreams(
  send: (message: FromWorker, transfer?: Transferable[]) => void,
): (message: ToWorker) => void {
  const streams = new Map<number, Playing>();
  return ({ stream, order }) => {
    const tell: Tell = (report, transfer) => send({ stream, report }, transfer);
    const playing = streams.get(stream);
    switch (order.type) {
      case 'open': {
        // In the map before anything is opened, so that a close order can abort it meanwhile.
        // Until the engine is there, orders to watch, jump or mend do nothing.
        const mine: Playing = { closing: new AbortController(), engine: null, mend() {} };
        streams.set(stream, mine);
        return void open(order, mine, tell).catch((error) =>
          tell({ type: 'broken', reason: reasonOf(error) }),
        );
      }
      case 'prepare':
        return void preloadDolby().catch(() => {}); // the first channel that needs it tries again
      case 'watch':
        return playing?.engine?.setViewer(order.sec);
      case 'audio':
        return playing?.engine?.selectAudio(order.index, order.sec);
      case 'refused':
        return playing?.mend(order.sec, order.isAgain);
      case 'jump':
        return playing?.engine?.jump(order.sec, () => tell({ type: 'ready', sec: order.sec }));
      case 'close':
        playing?.closing.abort();
        streams.delete(stream);
    }
  };
}

async function open(order: OpenOrder, mine: Playing, tell: Tell) {
  const { signal } = mine.closing;
  // Reports of life are at least a second apart; the first goes out at once, as nothing was told
  // before.
  let toldAt = 0;
  const onCue: OnCue = (track, cue) => tell({ type: 'cue', track, cue });
  const opened = await openReader(order, signal, onCue, () => {
    if (Date.now() - toldAt < ALIVE_MS) return;
    toldAt = Date.now();
    tell({ type: 'alive' });
  });
  if (opened.kind !== 'own') return tell({ type: 'opened', ...opened });
  const attach = () => (signal.aborted ? null : attachSource(tell, signal));
  // The page gets its source while the reader is still opening, so neither waits for the other.
  const [reader, source] = await Promise.all([opened.reader, attach()]);
  // Closed while waiting: a listener added after the abort would never be called, so the reader is
  // closed by hand.
  if (!source || signal.aborted) return reader.close();
  signal.addEventListener('abort', reader.close);
  // Looks the engine up only when it aborts, and so closes the one that mending has put in place
  // of the first.
  signal.addEventListener('abort', () => mine.engine?.close());
  mine.engine = startPlaying(source, reader, order, tell);

  // Outlives each mending, so that a sound once refused stays out when another one is refused
  // later.
  let left = reader;
  mine.mend = async (startSec, isAgain) => {
    const heard = mine.engine?.heard();
    mine.engine?.close();
    // The first refusal tries the same sound again with a new source; only a repeated one takes it
    // away.
    if (isAgain && heard) left = withoutSound(left, heard);
    const next = await attach();
    if (next && !signal.aborted) mine.engine = startPlaying(next, left, { ...order, startSec }, tell);
  };
}

/**
 * Compares the objects themselves, so it has to be given the very track that the reader lists. The
 * new reason reaches the page when playing starts again.
 */
const withoutSound = (reader: Reader, refused: SourceTrack): Reader => ({
  ...reader,
  tracks: reader.tracks.filter((track) => track !== refused),
  unheard: { reason: nameOf(refused), language: refused.language },
});

/** Gives the page something to play, and waits until it does, or has closed it. */
async function attachSource(tell: Tell, closing: AbortSignal): Promise<MediaSource> {
  const source: MediaSource & { handle?: MediaSourceHandle } = new PlayerSource();
  const { handle } = source;
  const address = handle ? '' : URL.createObjectURL(source);
  // An abort ends the wait too, or closing a stream that the page never attached would leave it
  // hanging. The caller has to look at the signal afterwards.
  const isOpen = new Promise((resolve) => {
    source.addEventListener('sourceopen', resolve, { once: true });
    closing.addEventListener('abort', resolve, { once: true });
  });
  // A handle can't be copied to the page, only transferred, hence the list.
  if (handle) tell({ type: 'source', source: handle }, [handle]);
  else tell({ type: 'source', source: address });
  await isOpen;
  if (address) URL.revokeObjectURL(address);
  return source;
}
