/*
 * Chooses how a film that is already open gets read. If the provider sends parts and the size is
 * known, a file line lets the reader jump anywhere; otherwise the body is read once from front to
 * back. Either way `feed` shows the passing bytes to both subtitle readers, which report their
 * cues through `onCue`.
 */
import { CustomSource, ReadableStreamSource } from 'mediabunny';
import type { Cue } from '../cueLists';
import type { OpenedStream } from '../openStream';
import type { Reader } from '../packets';
import { createFileLine, type Line } from './fileLine';
import { openFile } from './fileReader';
import { createMatroskaTexts } from './matroskaTexts';
import { isIndexLast, nameOf } from './mp4Boxes';
import { createMp4Texts } from './mp4Texts';
import { readPieces } from './pieces';

const KEPT_BYTES = 64_000_000;

/** The subtitles of a film are heard as they pass. */
export type OnCue = (track: number, cue: Cue) => void;

/** Goes on reading what is open. Null for a film that the browser plays better by itself. */
export async function openFilm(
  { size, hasParts, body, close }: Pick<OpenedStream, 'size' | 'hasParts' | 'body' | 'close'>,
  openFrom: (byte: number) => Promise<Line>,
  onCue: OnCue,
): Promise<Reader | null> {
  const texts = [createMatroskaTexts(onCue), createMp4Texts(onCue)];
  const feed = (at: number, bytes: Uint8Array) => {
    for (const reader of texts) reader.feed(at, bytes);
  };
  // A function, since the subtitle tracks are found only as bytes pass; `openFile` asks after it
  // has read the tracks.
  const tracks = () => texts.flatMap((reader) => reader.tracks);
  // The first piece is taken out to look at its boxes, and `startingWith` puts it back in front.
  const { value: start } = await body.next();
  const whole = startingWith(start, body);
  if (hasParts && size) {
    const line = createFileLine({ body: whole, close }, openFrom, feed);
    const source = new CustomSource({ getSize: () => size, read: line.read, dispose: line.close });
    return openFile(source, tracks, async (reader, input, zeroSec) =>
      nameOf(start) === 'ftyp' ? readPieces({ size, read: line.read }, reader, input, zeroSec) : reader,
    );
  }
  // A film this short fits into the cache whole, so an index at its end does no harm.
  const isShort = size !== null && size <= KEPT_BYTES;
  if (isIndexLast(start) && !isShort) return ONLY_WHOLE;
  return openFile(new ReadableStreamSource(streamOf(whole, feed), { maxCacheSize: KEPT_BYTES }), tracks);
}

async function* startingWith(start: Uint8Array, rest: AsyncGenerator<Uint8Array>) {
  yield start;
  yield* rest;
}

/** The end of such a film is needed first, and by then its beginning has passed. */
const ONLY_WHOLE: Reader = {
  ...{ tracks: [], texts: [], durationSec: null, unshown: 'onlyWhole', unheard: null },
  async *packets() {},
  close() {},
};

function streamOf(body: AsyncIterator<Uint8Array>, feed: (at: number, bytes: Uint8Array) => void) {
  let at = 0;
  const pull = async (controller: ReadableStreamDefaultController<Uint8Array>) => {
    const { value, done } = await body.next();
    if (done) return controller.close();
    // `at` is still the place of this piece's first byte here.
    feed(at, value);
    at += value.length;
    controller.enqueue(value);
  };
  // With a mark of 0 nothing is pulled before the reader asks for it.
  return new ReadableStream<Uint8Array>({ pull }, { highWaterMark: 0 });
}
