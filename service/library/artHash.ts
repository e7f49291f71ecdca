import { createHash } from 'node:crypto';

/** Small enough to keep for every picture of a large catalog, large enough that no two meet. */
export const artHash = (url: string) => createHash('sha256').update(url).digest().readBigInt64LE();
