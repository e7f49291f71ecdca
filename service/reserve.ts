import { randomBytes } from 'node:crypto';
import { rmSync, statfsSync, statSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

/** Enough to remove the largest list in portions. */
const BYTES = 4_000_000;

/**
 * Does what has to work on a full disk too, with room that is held for it: removing things takes some, and so
 * does the start.
 */
export function withReserve<Result>(dataDir: string, work: () => Result): Result {
  const file = join(dataDir, 'reserve');
  if (bytesOf(file) > 0 && freeBytes(dataDir) < BYTES) rmSync(file);
  try {
    return work();
  } finally {
    if (bytesOf(file) < BYTES) hold(file);
  }
}

const bytesOf = (file: string) => statSync(file, { throwIfNoEntry: false })?.size ?? 0;

export function freeBytes(folder: string): number {
  const { bavail, bsize } = statfsSync(folder);
  return bavail * bsize;
}

function hold(file: string) {
  try {
    writeFileSync(file, randomBytes(BYTES)); // zeros would take no room on some disks
  } catch {
    // What there was room for is held.
  }
}
