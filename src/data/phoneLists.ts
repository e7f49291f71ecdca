import { useQuery } from '@tanstack/react-query';
import { useEffect, useState } from 'react';
import { api } from '@/api/api';
import type { CategoryDto, ChannelDto } from '@/api/contracts/catalog';
import { useActivePlaylistId } from '@/app/activePlaylist';
import { queryClient } from '@/app/queryClient';
import { keys } from '@/app/queryKeys';
import { EMPTY_INDEXES, type Library } from '@/data/catalog/catalogIndexes';
import { warmRawImages } from '@/data/images/imageWarming';
import { useStreamAccess } from '@/data/streams/streamAccess';
import { libraryOf } from './phoneLibrary';
import { activePlaylistOf } from './playlists';
import { useScreenRefetch } from './useScreenRefetch';

/**
 * The lists of a phone, which never holds a whole catalog. They are stored on the device, so they don't
 * hold what the stream addresses are made of: the hooks add that from its own query.
 */
export type LiveData = {
  playlistId: string;
  contentHash: string | null;
  categories: { extId: string; name: string; count: number; adult: boolean }[];
  channels: ChannelDto[];
};

export type VodBrowseData = {
  playlistId: string;
  contentHash: string | null;
  categories: Required<Omit<CategoryDto, 'kind'>>[];
};

export function useLiveData() {
  const activeId = useActivePlaylistId();
  return usePhoneList(keys.liveData(activeId), () => loadLiveData(activeId));
}

export function useVodBrowse(kind: 'movies' | 'series') {
  const activeId = useActivePlaylistId();
  return usePhoneList(keys.vodBrowse(kind, activeId), () => loadVodBrowse(kind, activeId));
}

/**
 * Where a phone looks channels up: for what was watched, what a match names, and what is adult. Empty until the
 * list is there and has been gone through.
 */
export function usePhoneLibrary(): Library {
  const list = useLiveData().data ?? null;
  const [library, setLibrary] = useState(NO_LIBRARY);
  useEffect(() => {
    let isCurrent = true;
    if (list) void libraryOf(list).then((made) => isCurrent && setLibrary(made));
    return () => {
      isCurrent = false;
    };
  }, [list]);
  return library.playlistId === list?.playlistId ? library : NO_LIBRARY;
}

const NO_LIBRARY: Library = { playlistId: null, indexes: EMPTY_INDEXES };

const LOGOS_WARMED = 40;

const loadLiveData = (activeId: string | null): Promise<LiveData | null> =>
  loadCatalog(activeId, keys.liveData(activeId), ({ categories, channels }) => {
    const counts = new Map<string, number>();
    for (const { categoryExtId } of channels) {
      if (categoryExtId) counts.set(categoryExtId, (counts.get(categoryExtId) ?? 0) + 1);
    }
    warmRawImages(channels.slice(0, LOGOS_WARMED).map(({ logoUrl }) => logoUrl));
    return {
      categories: categories
        .filter(({ kind }) => kind === 'live')
        .map(({ id, name, adult }) => ({ extId: id, name, count: counts.get(id) ?? 0, adult })),
      channels,
    };
  });

const loadVodBrowse = (kind: 'movies' | 'series', activeId: string | null): Promise<VodBrowseData | null> =>
  loadCatalog(activeId, keys.vodBrowse(kind, activeId), ({ categories }) => ({
    categories: categories
      .filter((category) => category.kind === (kind === 'movies' ? 'vod' : 'series'))
      .map(({ id, name, adult, count = 0, sortOrder }, i) => ({
        id,
        name,
        adult,
        count,
        sortOrder: sortOrder ?? i,
      }))
      .sort((a, b) => a.sortOrder - b.sortOrder),
  }));

type OfPlaylist = { playlistId: string; contentHash: string | null };
type Catalog = Awaited<ReturnType<typeof api.catalog.sync>>;

/** The playlists say whether the catalog has changed; if not, the former list itself comes back. */
async function loadCatalog<Data>(
  activeId: string | null,
  queryKey: readonly unknown[],
  read: (catalog: Catalog) => Data,
): Promise<(Data & OfPlaylist) | null> {
  const playlist = activePlaylistOf(await api.playlists.list(), activeId);
  if (!playlist) return null;
  const { id: playlistId, contentHash = null } = playlist;
  const former = queryClient.getQueryData<Data & OfPlaylist>(queryKey);
  if (contentHash && former?.playlistId === playlistId && former.contentHash === contentHash) return former;
  return { ...read(await api.catalog.sync(playlistId)), playlistId, contentHash };
}

function usePhoneList<Data extends OfPlaylist>(
  queryKey: readonly unknown[],
  queryFn: () => Promise<Data | null>,
) {
  // Comparing 50,000 channels with their former selves would take longer than drawing them.
  const query = useQuery({
    queryKey,
    queryFn,
    staleTime: 60_000,
    structuralSharing: false,
    meta: { isStored: true },
  });
  useScreenRefetch(query.refetch);
  const { data: streamAccess = null } = useStreamAccess(query.data?.playlistId ?? null);
  return { ...query, streamAccess };
}
