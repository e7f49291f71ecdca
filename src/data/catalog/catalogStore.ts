import { create } from 'zustand';
import { useShallow } from 'zustand/react/shallow';
import { type CatalogIndexes, type CatalogSnapshot, EMPTY_INDEXES, type Library } from './catalogIndexes';

export type CatalogPrepareProgress = { step: 'download' | 'parse' | 'index'; pct: number };

/**
 * The active playlist's catalog on a TV. A phone reads its lists through queries and leaves this empty.
 * While another playlist is prepared, `playlistId` names that one and everything else is still the old.
 */
export type CatalogState = {
  status: 'empty' | 'hydrating' | 'preparing' | 'ready';
  playlistId: string | null;
  version: string | null;
  categories: CatalogSnapshot['categories'];
  channels: CatalogSnapshot['channels'];
  movies: CatalogSnapshot['movies'];
  series: CatalogSnapshot['series'];
  /** Screens select from these as from any other field: `useCatalogStore((s) => s.indexes.sortedChannels)`. */
  indexes: CatalogIndexes;
  prepareProgress: CatalogPrepareProgress | null;
  /** A text key: why the last preparation failed. */
  error: string | null;
};

export const NO_CATALOG: CatalogState = {
  status: 'empty',
  playlistId: null,
  version: null,
  categories: [],
  channels: [],
  movies: [],
  series: [],
  indexes: EMPTY_INDEXES,
  prepareProgress: null,
  error: null,
};

export const useCatalogStore = create<CatalogState>(() => NO_CATALOG);

/** The loaded catalog. Empty on a phone, which has `usePhoneLibrary`. */
export const useLibrary = (): Library =>
  useCatalogStore(useShallow(({ playlistId, indexes }) => ({ playlistId, indexes })));
