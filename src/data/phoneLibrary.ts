/*
 * Builds a phone's lookup library from its list and keeps it per list object, first as a promise,
 * then also as the finished value.
 */
import { buildIndexes, type Library } from './catalog/catalogIndexes';
import type { PhoneList } from './phoneLists';

/** Made once for each list: 50,000 channels take a while. */
export function libraryOf(list: PhoneList): Promise<Library> {
  const library = libraries.get(list) ?? makeLibrary(list);
  // Kept before it is done, so callers that come meanwhile share one build.
  libraries.set(list, library);
  return library;
}

/** The same for who can't wait. */
export const readyLibraryOf = (list: PhoneList): Library | undefined => ready.get(list);

/**
 * Weak keys let a library go together with its list.
 */
const libraries = new WeakMap<PhoneList, Promise<Library>>();
const ready = new WeakMap<PhoneList, Library>();

async function makeLibrary(list: PhoneList): Promise<Library> {
  const library = {
    playlistId: list.playlistId,
    indexes: await buildIndexes({ ...list, movies: [], series: [] }),
  };
  ready.set(list, library);
  return library;
}
