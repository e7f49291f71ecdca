/*
 * Gathers the index box of an MP4 from the passing bytes, works out from its tables where each
 * subtitle line lies and when it shows, and then cuts those lines out of later bytes. Feeding
 * drives everything: until the index is whole, each piece goes to the search for it, and from then
 * on each is checked against the known lines. A short tail of earlier bytes joins lines that are
 * split between pieces.
 */
import type { Cue } from '../cueLists';
import type { TextTrack } from '../packets';
import { wholeOf } from './ebml';
import { boxAt, boxesOf, nameOf, sizeOf } from './mp4Boxes';
import { concat } from './parcels';

/** No line of text is longer. */
const MOST_BYTES = 4096;

/**
 * `at` counts from the beginning of the file, and `track` is the place in `tracks`.
 */
type Line = { track: number; at: number; size: number; startSec: number; endSec: number };

/** Picks the subtitles of an MP4 out of its bytes as they pass. Its index tells where each line lies. */
export function createMp4Texts(onCue: (track: number, cue: Cue) => void) {
  const tracks: TextTrack[] = [];
  const lines: Line[] = [];
  /** Where the next box of the file begins, until its index has come. */
  let next = 0;
  let index: Uint8Array[] = [];
  // Bytes of the index still to come; zero while it hasn't been found.
  let missing = 0;
  let tail: Uint8Array = new Uint8Array();
  let passed = 0;

  function readIndex(movie: Uint8Array) {
    for (const trak of boxesOf(movie).filter(({ name }) => name === 'trak')) {
      const found = linesOf(trak.data, tracks.length);
      if (!found) continue;
      tracks.push(found.track);
      lines.push(...found.lines);
    }
  }

  function findIndex(at: number, bytes: Uint8Array) {
    let rest = bytes;
    if (missing === 0) {
      // Sixteen bytes are needed because a long size stands in bytes 8 to 16.
      while (next >= at && next + 16 <= at + bytes.length) {
        const head = bytes.subarray(next - at);
        const size = sizeOf(head);
        if (size < 8) return;
        if (nameOf(head) === 'moov') {
          missing = size;
          rest = head;
          break;
        }
        // Boxes are stepped over by size alone, so `next` may lie far beyond this piece.
        next += size;
      }
    }
    if (missing === 0) return;
    const part = rest.slice(0, missing);
    index.push(part);
    missing -= part.length;
    if (missing > 0) return;
    // Ends the search for good, so the tracks are added only once.
    next = Number.POSITIVE_INFINITY;
    readIndex(concat(index).subarray(8));
    index = [];
  }

  return {
    tracks: tracks as readonly TextTrack[],
    feed(at: number, bytes: Uint8Array) {
      // After a jump, neither the tail nor a half-gathered index adjoins the new bytes. `next`
      // still points at the index, so it can be gathered afresh.
      if (at !== passed) {
        tail = new Uint8Array();
        index = [];
        missing = 0;
      }
      passed = at + bytes.length;
      if (next < Number.POSITIVE_INFINITY) findIndex(at, bytes);
      if (lines.length === 0) return;
      // With a full tail of 4096 bytes and 1000 new ones at 10,000, the window starts at 5904. A
      // line of 30 bytes at 9990 ends at 10,020, within the new bytes, and is read now.
      const window = concat([tail, bytes]);
      const start = passed - window.length;
      tail = window.slice(-MOST_BYTES);
      // Those that ended within the tail have been read.
      for (const { track, at: lineAt, size, ...times } of lines)
        if (lineAt >= start && lineAt + size > at && lineAt + size <= passed) {
          const text = textOf(window.subarray(lineAt - start, lineAt - start + size));
          // Empty samples fill the gaps between lines and give no cue.
          if (text) onCue(track, { ...times, text });
        }
    },
  };
}

/** A table of numbers, after a head. */
function rowsOf(box: Uint8Array | undefined, from: number, width: number, digits = 4): number[][] {
  // A missing box gives no rows, and an incomplete last row is left out.
  const rows = [];
  for (let at = from; box && at + width * digits <= box.length; at += width * digits)
    rows.push(
      Array.from({ length: width }, (_, i) => wholeOf(box.subarray(at + i * digits, at + (i + 1) * digits))),
    );
  return rows;
}

function linesOf(trak: Uint8Array, track: number): { track: TextTrack; lines: Line[] } | null {
  const tables = boxAt(trak, 'mdia', 'minf', 'stbl');
  const header = boxAt(trak, 'mdia', 'mdhd');
  const format = tables && boxAt(tables, 'stsd')?.subarray(12, 16);
  if (!tables || !header || !format || String.fromCharCode(...format) !== 'tx3g') return null;
  // Version 1 has 64-bit times, which move the fields after them.
  const isLong = header[0] === 1;
  const scale = wholeOf(header.subarray(isLong ? 20 : 12, isLong ? 24 : 16));
  const letters = wholeOf(header.subarray(isLong ? 32 : 20, isLong ? 34 : 22));
  // Three letters of five bits each, counted from 1 for `a`: 5, 14, 7 make `eng`.
  const language = [10, 5, 0].map((shift) => String.fromCharCode(((letters >> shift) & 31) + 0x60)).join('');

  const sizes = boxAt(tables, 'stsz');
  // Zero means that each sample has its own size in the table.
  const sameSize = sizes ? wholeOf(sizes.subarray(4, 8)) : 0;
  const durations = rowsOf(boxAt(tables, 'stts'), 8, 2).flatMap(([count, duration]) =>
    Array(count).fill(duration),
  );
  const chunks = [...rowsOf(boxAt(tables, 'stco'), 8, 1), ...rowsOf(boxAt(tables, 'co64'), 8, 1, 8)];
  const runs = rowsOf(boxAt(tables, 'stsc'), 8, 3);
  const sizeRows = rowsOf(sizes, 12, 1);
  const lines: Line[] = [];
  let time = 0;
  for (const [i, [chunkAt]] of chunks.entries()) {
    // A run holds until the next one begins: with runs [1, 1] and [3, 2], chunks 1 and 2 have one
    // sample and chunk 3 has two. Chunks count from 1.
    const count = runs.findLast(([first]) => first! <= i + 1)?.[1] ?? 0;
    let at = chunkAt!;
    for (let n = 0; n < count && lines.length < durations.length; n++) {
      // `lines.length` doubles as the number of the current sample across all chunks, so exactly
      // one line must be added per turn.
      const size = sameSize || sizeRows[lines.length]![0]!;
      const end = time + durations[lines.length]!;
      lines.push({ track, at, size, startSec: time / scale, endSec: end / scale });
      at += size;
      time = end;
    }
  }
  return { track: { language, title: null }, lines };
}

/** Its length, its letters, and then how they look. */
function textOf(sample: Uint8Array): string {
  // The length counts bytes, not letters.
  const letters = sample.subarray(2, 2 + wholeOf(sample.subarray(0, 2)));
  const isWide = letters[0] === 0xfe && letters[1] === 0xff;
  return new TextDecoder(isWide ? 'utf-16be' : 'utf-8').decode(letters).trim();
}
