/*
 * Opens an address and decides who plays it. HLS that is to be played here gets its reader without
 * a connection being opened first; otherwise the kind of the opened stream decides between
 * recording, channel, film and the page. A stream left to the page is closed before its address is
 * returned.
 */
import { openStream } from '../openStream';
import type { Reader } from '../packets';
import { openChannel } from '../reading/channelReader';
import type { OnCue } from '../reading/film';
import { openRecording } from '../reading/recording';
import { createReopening } from '../reading/reopening';
import type { OpenOrder, Report } from './messages';

/** What an address holds: to be read here, or to be left to the page. */
type Opened =
  { kind: 'own'; reader: Promise<Reader> | Reader } | Omit<Extract<Report, { type: 'opened' }>, 'type'>;

export async function openReader(
  { url, isLive, isHls }: OpenOrder,
  closing: AbortSignal,
  onCue: OnCue,
  onBytes: () => void,
): Promise<Opened> {
  if (isHls) {
    const { openHls } = await import('../reading/hlsReader');
    // The viewer may have left while the import was loading.
    closing.throwIfAborted();
    return { kind: 'own', reader: openHls(url, closing) };
  }
  const openFrom = (byte: number | null) => openStream(url, byte, closing, onBytes);
  const opened = await openFrom(isLive ? null : 0);
  if (opened.kind === 'ts') {
    const { size, hasParts, body } = opened;
    // Jumping needs a known size and access to parts; a stream without them is read from front to
    // back like a channel.
    const isRecording = !isLive && hasParts && size !== null;
    if (isRecording) return { kind: 'own', reader: openRecording({ ...opened, size }, openFrom) };
    const openNext = async () => {
      const next = await openFrom(null);
      if (next.kind === 'ts') return next;
      next.close();
      throw new Error('Something else has taken its place');
    };
    const reopen = isLive ? createReopening(opened, openNext, closing) : undefined;
    return { kind: 'own', reader: openChannel(body, { reopen }) };
  }
  if (opened.kind === 'film' && !isLive) {
    const { openFilm } = await import('../reading/film');
    // A film that can't be opened here becomes null and falls through to the page.
    const reader = await openFilm(opened, openFrom, onCue).catch(() => null); // the browser may know better
    if (reader) return { kind: 'own', reader };
  }
  opened.close();
  const { url: address, format } = opened;
  return { kind: opened.kind === 'hls' ? 'hls' : 'file', url: address, format };
}
