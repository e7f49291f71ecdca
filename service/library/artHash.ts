import { hash } from 'node:crypto';

/** Small enough to keep for every picture of a large catalog, large enough that no two meet. */
export const artHash = (url: string) => hash('sha256', url, 'buffer').readBigInt64LE();
