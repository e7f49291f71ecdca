import { playHls } from './hlsStream';
import { type OpenedStream, openStream } from './openStream';
import type { Stream, StreamReports } from './stream';
import { playTs } from './tsStream';
import type { VideoSource } from './types';

/** What a source plays through. There is one connection at a time: many accounts allow no more. */
export function createConnection(
  element: HTMLVideoElement,
  { url: address, isLive }: VideoSource,
  openUrl: (url: string) => Promise<string>,
  reports: StreamReports,
) {
  let request = new AbortController();
  let kind: OpenedStream['kind'] | null = null;
  let stream: Stream | null = null;

  function close() {
    request.abort();
    stream?.close();
    stream = null;
  }

  /** Ends what was open before. False when something else took its place meanwhile. */
  async function open(startSec: number): Promise<boolean> {
    close();
    const mine = new AbortController();
    request = mine;
    const isOver = () => request !== mine;
    try {
      const url = await openUrl(address);
      if (isOver()) return false;
      const opened = await openStream(url, isLive, mine);
      kind = opened.kind;
      if (kind !== 'ts' || !isLive) mine.abort(); // these are fetched piece by piece
      const next = await play(opened, startSec);
      if (isOver()) next.close();
      else stream = next;
    } catch (error) {
      if (!isOver()) throw error;
    }
    return !isOver();
  }

  const play = (opened: OpenedStream, startSec: number): Promise<Stream> | Stream => {
    switch (opened.kind) {
      case 'hls':
        return playHls(element, opened.url, startSec, reports);
      case 'ts':
        return playTs(element, opened, isLive, reports);
      case 'file':
        return playFile(element, opened.url, startSec);
    }
  };

  return {
    open,
    close() {
      close();
      request = new AbortController(); // what still opens is over
    },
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
  return { selectAudio: () => {}, selectText: () => {}, close };
}
