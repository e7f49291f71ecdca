import { CustomSource, ReadableStreamSource } from 'mediabunny';
import type { Cue } from '../cueLists';
import type { OpenedStream } from '../openStream';
import type { Reader } from '../packets';
import { createFileLine, type Line } from './fileLine';
import { openFile } from './fileReader';
import { createMatroskaTexts } from './matroskaTexts';
import { createMp4Texts } from './mp4Texts';

const KEPT_BYTES = 64_000_000;

/** What is seen of a film on its way. */
export type Passing = { onCue(track: number, cue: Cue): void; onBytes(): void };

/** Goes on reading what is open. Null for a film that the browser plays better by itself. */
export function openFilm(
  opened: OpenedStream,
  openFrom: (byte: number) => Promise<Line>,
  { onCue, onBytes }: Passing,
): Promise<Reader | null> {
  const { size, hasParts, body } = opened;
  const texts = [createMatroskaTexts(onCue), createMp4Texts(onCue)];
  const feed = (at: number, bytes: Uint8Array) => {
    onBytes();
    for (const reader of texts) reader.feed(at, bytes);
  };
  const tracks = () => texts.flatMap((reader) => reader.tracks);
  if (!hasParts || !size)
    return openFile(new ReadableStreamSource(streamOf(body, feed), { maxCacheSize: KEPT_BYTES }), tracks);
  const { read, close } = createFileLine(opened, openFrom, feed);
  return openFile(new CustomSource({ getSize: () => size, read, dispose: close }), tracks);
}

function streamOf(body: AsyncIterator<Uint8Array>, feed: (at: number, bytes: Uint8Array) => void) {
  let at = 0;
  const pull = async (controller: ReadableStreamDefaultController<Uint8Array>) => {
    const { value, done } = await body.next();
    if (done) return controller.close();
    feed(at, value);
    at += value.length;
    controller.enqueue(value);
  };
  return new ReadableStream<Uint8Array>({ pull }, { highWaterMark: 0 });
}
