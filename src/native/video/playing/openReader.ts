import { openStream } from '../openStream';
import type { Reader } from '../packets';
import { openChannel } from '../reading/channelReader';
import type { Passing } from '../reading/film';
import type { OpenOrder } from './messages';

/** What an address holds: to be read here, or to be left to the page. */
type Opened = { kind: 'own'; reader: Promise<Reader> | Reader } | { kind: 'hls' | 'file'; url: string };

export async function openReader(
  { url, isLive, isHls }: OpenOrder,
  closing: AbortSignal,
  passing: Passing,
): Promise<Opened> {
  if (isHls) {
    const { openHls } = await import('../reading/hlsReader');
    return { kind: 'own', reader: openHls(url) };
  }
  const opened = await openStream(url, isLive ? null : 0, closing);
  if (opened.kind === 'ts') return { kind: 'own', reader: openChannel(opened.body) };
  if (opened.kind === 'film' && !isLive) {
    const { openFilm } = await import('../reading/film');
    const openFrom = (byte: number) => openStream(url, byte, closing);
    const reader = await openFilm(opened, openFrom, passing).catch(() => null); // the browser may know better
    if (reader) return { kind: 'own', reader };
  }
  opened.close();
  return { kind: opened.kind === 'hls' ? 'hls' : 'file', url: opened.url };
}
