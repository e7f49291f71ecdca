import { createHash, randomBytes } from 'node:crypto';

/** Ids stand in lists joined by commas and in refs joined by colons, so they hold neither. */
export const newId = () => randomBytes(9).toString('base64url');

export const hashOf = (text: string) => createHash('sha256').update(text).digest('base64url');
