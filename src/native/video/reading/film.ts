import { CustomSource, ReadableStreamSource } from 'mediabunny';
import type { OpenedStream } from '../openStream';
import type { Reader } from '../packets';
import { createFileLine, type Line } from './fileLine';
import { openFile } from './fileReader';

const KEPT_BYTES = 64_000_000;

/** Goes on reading what is open. Null for a film that the browser plays better by itself. */
export function openFilm(
  opened: OpenedStream,
  openFrom: (byte: number) => Promise<Line>,
): Promise<Reader | null> {
  const { size, hasParts, body } = opened;
  if (!hasParts || !size)
    return openFile(new ReadableStreamSource(streamOf(body), { maxCacheSize: KEPT_BYTES }));
  const { read, close } = createFileLine(opened, openFrom);
  return openFile(new CustomSource({ getSize: () => size, read, dispose: close }));
}

const streamOf = (body: AsyncIterator<Uint8Array>) =>
  new ReadableStream<Uint8Array>(
    {
      async pull(controller) {
        const { value, done } = await body.next();
        if (done) controller.close();
        else controller.enqueue(value);
      },
    },
    { highWaterMark: 0 },
  );
