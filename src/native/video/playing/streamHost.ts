import type { Cue } from '../cueLists';
import { openStream } from '../openStream';
import type { Reader, SourceTrack, TextTrack } from '../packets';
import { openChannel } from '../reading/channelReader';
import { shortLanguage } from '../stream';
import type { MediaTrack } from '../types';
import { type Engine, startEngine } from './engine';
import { mimeOf } from './lane';
import type { Order, Report } from './messages';

type Tell = (report: Report, transfer?: Transferable[]) => void;

type Opened = { closing: AbortController; engine: Engine | null; tracks: readonly SourceTrack[] };

/** Opens streams and plays them into the page's `<video>`, which it never sees. Returns what takes the orders. */
export function serveStreams(tell: Tell): (order: Order) => void {
  const streams = new Map<number, Opened>();
  return (order) => {
    const opened = streams.get(order.stream);
    switch (order.type) {
      case 'open': {
        const mine: Opened = { closing: new AbortController(), engine: null, tracks: [] };
        streams.set(order.stream, mine);
        return void open(order, mine, tell);
      }
      case 'watch':
        return opened?.engine?.setViewer(order.sec);
      case 'audio': {
        const track = opened?.tracks[order.index];
        return track && opened?.engine?.selectAudio(track, order.sec);
      }
      case 'jump': {
        const { stream, sec } = order;
        return opened?.engine?.jump(sec, () => tell({ stream, type: 'ready', sec }));
      }
      case 'close':
        opened?.closing.abort();
        opened?.engine?.close();
        streams.delete(order.stream);
    }
  };
}

type OpenOrder = Extract<Order, { type: 'open' }>;

async function open(order: OpenOrder, mine: Opened, tell: Tell) {
  const { stream, url, isLive, isHls } = order;
  const { signal } = mine.closing;
  try {
    if (isHls) {
      const { openHls } = await import('../reading/hlsReader');
      return await play(order, openHls(url), mine, tell);
    }
    const opened = await openStream(url, isLive ? null : 0, signal);
    const { kind, body } = opened;
    if (kind === 'ts') return await play(order, openChannel(body), mine, tell);
    const openFrom = (byte: number) => openStream(url, byte, signal);
    const onCue = (track: number, cue: Cue) => tell({ stream, type: 'cue', track, cue });
    const { openFilm } = await import('../reading/film');
    const film = kind === 'film' && !isLive && (await openFilm(opened, openFrom, onCue));
    if (film) return await play(order, film, mine, tell);
    opened.close();
    tell({ stream, type: 'opened', kind: kind === 'hls' ? kind : 'file', url: opened.url });
  } catch {
    tell({ stream, type: 'broken' });
  }
}

async function play(
  { stream, startSec }: OpenOrder,
  opening: Promise<Reader> | Reader,
  mine: Opened,
  tell: Tell,
) {
  const source: MediaSource & { handle?: MediaSourceHandle } = new MediaSource();
  const isOpen = new Promise((resolve) => source.addEventListener('sourceopen', resolve, { once: true }));
  if (source.handle) tell({ stream, type: 'source', source: source.handle }, [source.handle]);
  else tell({ stream, type: 'source', source: URL.createObjectURL(source) });
  const [reader] = await Promise.all([opening, isOpen]);
  if (mine.closing.signal.aborted) return reader.close();
  const { durationSec } = reader;
  if (durationSec !== null) source.duration = durationSec;
  const playable = reader.tracks.filter(canPlay);
  const video = playable.find(({ kind }) => kind === 'video');
  mine.tracks = playable.filter(({ kind }) => kind === 'audio');
  const audio = mine.tracks.find(({ isForDisabled }) => !isForDisabled) ?? mine.tracks[0];
  const isUnknown = !video && reader.tracks.some(({ kind }) => kind === 'video');
  const missing = { picture: isUnknown ? 'HEVC' : reader.unshown, sound: reader.unheard };
  if (missing.picture || missing.sound) tell({ stream, type: 'missing', missing });
  if (!video && !audio) return tell({ stream, type: 'broken' });
  const tracks = mine.tracks.map(({ channels, ...track }, index) => ({ ...asTrack(track, index), channels }));
  const texts = reader.texts.map(asTrack);
  const selected = audio ? mine.tracks.indexOf(audio) : null;
  const sec = durationSec === null ? 0 : Math.min(startSec, Math.max(0, durationSec - 1));
  tell({ stream, type: 'started', startSec: sec, canJump: durationSec !== null, tracks, selected, texts });
  mine.engine = startEngine(source, reader, { video, audio, sec }, (error) => {
    if (error) tell({ stream, type: 'broken' });
    else source.endOfStream(); // what has come still plays
  });
}

const asTrack = ({ language, title }: TextTrack, index: number): MediaTrack => ({
  ...{ index, language: shortLanguage(language), title },
});

const canPlay = ({ kind, codec }: SourceTrack) =>
  ['ac3', 'eac3'].includes(codec) || MediaSource.isTypeSupported(mimeOf({ kind, codec }));
