import { type OpenedStream, openStream } from '../openStream';
import type { SourceTrack } from '../packets';
import { openChannel } from '../reading/channelReader';
import { shortLanguage } from '../stream';
import { type Engine, startEngine } from './engine';
import { mimeOf } from './lane';
import type { Order, Report } from './messages';

type Tell = (report: Report, transfer?: Transferable[]) => void;

type Opened = { connection: AbortController; engine: Engine | null; tracks: readonly SourceTrack[] };

/** Opens streams and plays them into the page's `<video>`, which it never sees. Returns what takes the orders. */
export function serveStreams(tell: Tell): (order: Order) => void {
  const streams = new Map<number, Opened>();
  return (order) => {
    const opened = streams.get(order.stream);
    switch (order.type) {
      case 'open': {
        const mine: Opened = { connection: new AbortController(), engine: null, tracks: [] };
        streams.set(order.stream, mine);
        return void open(order, mine, tell);
      }
      case 'watch':
        return opened?.engine?.setViewer(order.sec);
      case 'audio': {
        const track = opened?.tracks[order.index];
        return track && opened?.engine?.selectAudio(track, order.sec);
      }
      case 'close':
        opened?.connection.abort();
        opened?.engine?.close();
        streams.delete(order.stream);
    }
  };
}

async function open({ stream, url, isLive }: Extract<Order, { type: 'open' }>, mine: Opened, tell: Tell) {
  const { connection } = mine;
  let opened: OpenedStream;
  try {
    opened = await openStream(url, isLive, connection);
  } catch {
    return tell({ stream, type: 'refused' });
  }
  const { kind } = opened;
  if (kind !== 'ts') {
    connection.abort();
    return tell({ stream, type: 'opened', kind, url: opened.url });
  }
  try {
    if (!isLive) opened = await openStream(url, true, connection); // only its start was asked for
    await play(stream, opened, mine, tell);
  } catch {
    tell({ stream, type: 'broken' });
  }
}

async function play(stream: number, { body }: OpenedStream, mine: Opened, tell: Tell) {
  const source: MediaSource & { handle?: MediaSourceHandle } = new MediaSource();
  const isOpen = new Promise((resolve) => source.addEventListener('sourceopen', resolve, { once: true }));
  if (source.handle) tell({ stream, type: 'source', source: source.handle }, [source.handle]);
  else tell({ stream, type: 'source', source: URL.createObjectURL(source) });
  const [reader] = await Promise.all([openChannel(body), isOpen]);
  if (mine.connection.signal.aborted) return;
  const playable = reader.tracks.filter(canPlay);
  const video = playable.find(({ kind }) => kind === 'video');
  mine.tracks = playable.filter(({ kind }) => kind === 'audio');
  const audio = mine.tracks.find(({ isForDisabled }) => !isForDisabled) ?? mine.tracks[0];
  const isUnknown = !video && reader.tracks.some(({ kind }) => kind === 'video');
  const missing = { picture: isUnknown ? 'HEVC' : reader.unshown, sound: reader.unheard };
  if (missing.picture || missing.sound) tell({ stream, type: 'missing', missing });
  if (!video && !audio) return tell({ stream, type: 'broken' });
  const tracks = mine.tracks.map(({ language, channels }, index) => ({
    ...{ index, language: shortLanguage(language), title: null, channels },
  }));
  const selected = audio ? mine.tracks.indexOf(audio) : null;
  tell({ stream, type: 'started', tracks, selected });
  mine.engine = startEngine(source, reader, { video, audio }, (error) => {
    if (error) tell({ stream, type: 'broken' });
    else source.endOfStream(); // what has come still plays
  });
}

const canPlay = ({ kind, codec }: SourceTrack) =>
  ['ac3', 'eac3'].includes(codec) || MediaSource.isTypeSupported(mimeOf({ kind, codec }));
