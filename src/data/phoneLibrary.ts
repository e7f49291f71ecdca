import { buildIndexes, type Library } from './catalog/catalogIndexes';
import type { LiveData } from './phoneLists';

/** Made once for each list: 50,000 channels take a while. */
export function libraryOf(list: LiveData): Promise<Library> {
  const library = libraries.get(list) ?? makeLibrary(list);
  libraries.set(list, library);
  return library;
}

const libraries = new WeakMap<LiveData, Promise<Library>>();

async function makeLibrary({ playlistId, contentHash, categories, channels }: LiveData): Promise<Library> {
  const indexes = await buildIndexes({
    playlistId,
    version: contentHash ?? '',
    categories: categories.map(({ extId, ...category }) => ({ ...category, id: extId, kind: 'live' })),
    channels,
    movies: [],
    series: [],
  });
  return { playlistId, indexes };
}
