/*
 * Hands a stream to mpegts.js and turns the player's events into reports. For a channel, a loader
 * of its own feeds the player from the body that is already open; for a film, the player fetches
 * the address itself. Closing destroys the player, and the choices of sound and text do nothing
 * here.
 */
import type { OpenedStream } from './openStream';
import type { Stream, StreamReports } from './stream';

/**
 * Plays MPEG-TS. A channel comes over the connection that is open already: a second one would cost time, and
 * many accounts allow only one.
 */
export async function playTs(
  element: HTMLVideoElement,
  opened: OpenedStream,
  isLive: boolean,
  reports: StreamReports,
): Promise<Stream> {
  const { default: mpegts } = await import('mpegts.js');
  mpegts.LoggingControl.enableAll = false; // it would write addresses, and these hold passwords

  class OpenedLoader extends mpegts.BaseLoader {
    private isOver = false;
    constructor() {
      super('opened-stream');
    }
    override open() {
      this._status = mpegts.LoaderStatus.kConnecting;
      void this.read();
    }
    override abort() {
      // The loop in read sees this only when its next piece comes; from then on nothing is passed
      // on, and no failure or completion is told.
      this.isOver = true;
      this._status = mpegts.LoaderStatus.kComplete;
    }
    override destroy() {
      this.abort();
      super.destroy();
    }
    private async read() {
      let received = 0;
      try {
        for await (const piece of opened.body) {
          if (this.isOver) return;
          this._status = mpegts.LoaderStatus.kBuffering;
          const from = received;
          received += piece.length;
          // The copy gives a buffer with just this piece, even if it was a view into a larger one.
          // Pieces of 1000 and 500 bytes are told as 0, 1000 and 1000, 1500.
          this.onDataArrival(piece.slice().buffer, from, received);
        }
      } catch {
        if (!this.isOver) reports.onBroken();
        return;
      }
      if (this.isOver) return;
      this._status = mpegts.LoaderStatus.kComplete;
      // The place of the last byte, not the count: 1499 after 1500 bytes.
      this.onComplete(0, received - 1);
    }
  }

  const player = mpegts.createPlayer(
    { type: 'mpegts', isLive, url: opened.url },
    {
      ...(isLive && { customLoader: OpenedLoader as never }),
      enableStashBuffer: !isLive,
      lazyLoadMaxDuration: 60,
      autoCleanupSourceBuffer: true,
      autoCleanupMaxBackwardDuration: 60,
      autoCleanupMinBackwardDuration: 30,
    },
  );
  player.on(mpegts.Events.MEDIA_INFO, ({ fps, audioChannelCount }) => {
    if (fps) reports.onPicture({ frameRate: fps });
    const channels = audioChannelCount ?? null;
    reports.onAudio([{ index: 0, language: null, title: null, channels }], 0);
  });
  const onBroken = () => queueMicrotask(reports.onBroken); // it can't be closed while it tells something
  player.on(mpegts.Events.ERROR, onBroken);
  // A channel has no end, so a finished connection counts as broken; a film may well be loaded to
  // its end.
  if (isLive) player.on(mpegts.Events.LOADING_COMPLETE, onBroken);
  player.attachMediaElement(element);
  player.load();
  return { selectAudio: () => {}, selectText: () => {}, close: () => player.destroy() };
}
