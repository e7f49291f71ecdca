import { useQuery } from '@tanstack/react-query';
import { useEffect, useState } from 'react';
import { api } from '@/api/api';
import type { CategoryDto, ChannelDto } from '@/api/contracts/catalog';
import { activePlaylistOf, getActivePlaylistId, useActivePlaylistId } from '@/app/activePlaylist';
import { queryClient } from '@/app/queryClient';
import { keys } from '@/app/queryKeys';
import { EMPTY_INDEXES, type Library } from '@/data/catalog/catalogIndexes';
import { renewTitleRails } from './browse/titlePages';
import { channelByRef } from './channels';
import { LIST_LOGO_WIDTH } from './images/images';
import { warmLogos } from './images/imageWarming';
import { libraryOf, readyLibraryOf } from './phoneLibrary';
import { useScreenRefetch } from './useScreenRefetch';

/** What a phone holds of a playlist. Films and series are so many that it asks for them as they are shown. */
export type PhoneList = {
  playlistId: string;
  version: string;
  /** Those of films and series, too. */
  categories: CategoryDto[];
  channels: ChannelDto[];
};

/**
 * The active playlist's, or another one's; null when the user has none. All pages share it, so it is downloaded
 * once.
 */
export function usePhoneList(otherId?: string) {
  const activeId = useActivePlaylistId();
  const listId = otherId ?? activeId;
  // Comparing 50,000 channels with their former selves would take longer than drawing them.
  const query = useQuery({
    queryKey: keys.phoneList(listId),
    queryFn: () => loadList(listId),
    staleTime: 60_000,
    structuralSharing: false,
    meta: { isStored: true },
  });
  useScreenRefetch(query.refetch);
  return query;
}

/**
 * Where a phone looks channels and categories up: what is in a group, what was watched, what a match names, and
 * what is adult. Empty until the list is there and has been gone through.
 */
export function usePhoneLibrary(otherId?: string): Library {
  const list = usePhoneList(otherId).data ?? null;
  const [former, setFormer] = useState(NO_LIBRARY);
  useEffect(() => {
    let isCurrent = true;
    if (list) void libraryOf(list).then((made) => isCurrent && setFormer(made));
    return () => {
      isCurrent = false;
    };
  }, [list]);
  const library = (list && readyLibraryOf(list)) ?? former;
  return library.playlistId === list?.playlistId ? library : NO_LIBRARY;
}

/** The same for code that runs outside drawing. */
export function phoneLibraryNow(): Library {
  const list = queryClient.getQueryData<PhoneList | null>(keys.phoneList(getActivePlaylistId()));
  return (list && readyLibraryOf(list)) ?? NO_LIBRARY;
}

/** By `<playlistId>:<extId>`, in whichever list is at hand. */
export function phoneChannelName(ref: string): string | null {
  const lists = queryClient.getQueriesData<PhoneList>({ queryKey: keys.phoneLists });
  const list = lists.find(([, known]) => known && ref.startsWith(`${known.playlistId}:`))?.[1];
  return (list && channelByRef(list.channels, ref)?.name) ?? null;
}

/** Those of the group that a first visit opens. */
function firstLogos({ categories, channels }: PhoneList) {
  const first = categories.find(({ kind, adult }) => kind === 'live' && !adult)?.id ?? null;
  const shown = channels.filter(({ categoryExtId }) => categoryExtId === first);
  return shown.slice(0, WARMED).map(({ logoUrl }) => logoUrl);
}

const WARMED = 40;

const NO_LIBRARY: Library = { playlistId: null, indexes: EMPTY_INDEXES };

/** The playlists say whether there is a newer version; if not, the list at hand comes back as it is. */
async function loadList(listId: string | null): Promise<PhoneList | null> {
  const playlist = activePlaylistOf(await api.playlists.list(), listId);
  if (!playlist) return null;
  const known = queryClient
    .getQueriesData<PhoneList>({ queryKey: keys.phoneLists })
    .find(([, list]) => list?.playlistId === playlist.id && list.version === playlist.contentHash);
  if (known) return known[1]!;
  const { version, categories, channels } = await api.catalog.sync(playlist.id);
  const list = { playlistId: playlist.id, version, categories, channels };
  warmLogos(firstLogos(list), LIST_LOGO_WIDTH);
  void renewTitleRails();
  return list;
}
