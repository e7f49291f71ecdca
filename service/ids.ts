import { hash, randomBytes } from 'node:crypto';

/** Ids stand in lists joined by commas and in refs joined by colons, so they hold neither. */
export const newId = () => randomBytes(9).toString('base64url');

export const hashOf = (text: string) => hash('sha256', text, 'base64url');
