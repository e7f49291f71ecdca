import { createContext } from 'react';

/** The programmes that have a reminder, by their `epgRefOf`; for all parts of the guide. */
export const Reminded = createContext<ReadonlySet<string>>(new Set());
