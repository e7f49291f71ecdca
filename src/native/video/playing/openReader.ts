import { openStream } from '../openStream';
import type { Reader } from '../packets';
import { openChannel } from '../reading/channelReader';
import type { OnCue } from '../reading/film';
import { openRecording } from '../reading/recording';
import type { OpenOrder } from './messages';

/** What an address holds: to be read here, or to be left to the page. */
type Opened = { kind: 'own'; reader: Promise<Reader> | Reader } | { kind: 'hls' | 'file'; url: string };

export async function openReader(
  { url, isLive, isHls }: OpenOrder,
  closing: AbortSignal,
  onCue: OnCue,
  onBytes: () => void,
): Promise<Opened> {
  if (isHls) {
    const { openHls } = await import('../reading/hlsReader');
    closing.throwIfAborted();
    return { kind: 'own', reader: openHls(url, closing) };
  }
  const openFrom = (byte: number | null) => openStream(url, byte, closing, onBytes);
  const opened = await openFrom(isLive ? null : 0);
  if (opened.kind === 'ts') {
    const { size, hasParts, body } = opened;
    const isRecording = !isLive && hasParts && size !== null;
    const reader = isRecording ? openRecording({ ...opened, size }, openFrom) : openChannel(body);
    return { kind: 'own', reader };
  }
  if (opened.kind === 'film' && !isLive) {
    const { openFilm } = await import('../reading/film');
    const reader = await openFilm(opened, openFrom, onCue).catch(() => null); // the browser may know better
    if (reader) return { kind: 'own', reader };
  }
  opened.close();
  return { kind: opened.kind === 'hls' ? 'hls' : 'file', url: opened.url };
}
