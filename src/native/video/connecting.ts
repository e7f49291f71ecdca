import { playHls } from './hlsStream';
import type { Stream, StreamReports } from './stream';
import type { VideoSource } from './types';
import { playInWorker, type StreamKind } from './workerStream';

/**
 * Turns a provider's address into one that the browser may read. What is opened `again` doesn't take the
 * connection from another player.
 */
export type OpenUrl = (url: string, again: boolean) => Promise<string>;

/** What a source plays through. There is one connection at a time: many accounts allow no more. */
export function createConnection(
  element: HTMLVideoElement,
  { url: address, isLive, isRetry = false }: VideoSource,
  openUrl: OpenUrl,
  reports: StreamReports,
  openAgain: () => void,
) {
  let turn = 0;
  let isAgain = isRetry;
  /** Its HLS has sound that only our own decoder plays. */
  let isSilent = false;
  let kind: StreamKind | null = null;
  let stream: Stream | null = null;

  function close() {
    turn += 1;
    stream?.close();
    stream = null;
    element.currentTime = 0; // or the next one begins at a place that this one hasn't reached
  }

  const playHere = (url: string, startSec: number, isHls: boolean) => {
    const inWorker = playInWorker(element, { url, isLive, startSec, isHls }, reports);
    stream = inWorker;
    return inWorker.opened;
  };

  /** Ends what was open before. False when something else took its place meanwhile. */
  async function open(startSec: number): Promise<boolean> {
    close();
    const mine = turn;
    const isOver = () => turn !== mine;
    try {
      const url = await openUrl(address, isAgain);
      isAgain = true;
      if (isOver()) return false;
      let opened = await playHere(url, startSec, false);
      if (opened.kind !== 'own') stream?.close(); // it comes over a connection of its own
      if (opened.kind === 'hls' && isSilent) opened = await playHere(opened.url, startSec, true);
      kind = opened.kind;
      if (opened.kind === 'own') return true;
      stream = null;
      const next =
        opened.kind === 'hls'
          ? await playHls(element, opened.url, startSec, reports, () => {
              isSilent = true;
              openAgain();
            })
          : playFile(element, opened.url, startSec);
      if (isOver()) next.close();
      else stream = next;
    } catch (error) {
      if (!isOver()) throw error;
    }
    return !isOver();
  }

  return {
    open,
    close,
    kind: () => kind,
    stream: () => stream,
  };
}

function playFile(element: HTMLVideoElement, url: string, startSec: number): Stream {
  element.src = url;
  if (startSec > 0) element.currentTime = startSec;
  const close = () => {
    element.removeAttribute('src');
    element.load();
  };
  const seek = (positionSec: number) => {
    element.currentTime = positionSec;
  };
  return { selectAudio: () => {}, selectText: () => {}, seek, close };
}
