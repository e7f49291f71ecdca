import { useMemo } from 'react';
import type { MovieCardDto, SeriesCardDto } from '@/api/contracts/catalog';
import type { TitleDetailDto } from '@/api/contracts/titles';
import { useAdultVisible } from '@/data/adult';
import { usePlaylists } from '@/data/playlists';
import { copyOf, openCopies } from '@/data/titles/openCopies';

/** All copies of a title that may be seen, and the one that the page was opened with. */
export function useCopies(detail: TitleDetailDto | undefined, listed: MovieCardDto | SeriesCardDto | null) {
  const showsAdult = useAdultVisible();
  const { data: playlists } = usePlaylists();
  return useMemo(() => {
    const copies = openCopies(detail, showsAdult);
    const named = copies.find(({ itemId }) => itemId === listed?.id);
    const playlistName = playlists?.find(({ id }) => id === listed?.playlistId)?.name ?? '';
    return { copies, own: named ?? (listed && copyOf(listed, playlistName)) };
  }, [detail, listed, playlists, showsAdult]);
}
