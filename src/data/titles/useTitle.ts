import { useMemo, useState } from 'react';
import type { MovieCardDto, SeriesCardDto } from '@/api/contracts/catalog';
import { namesOfTitle, tmdbRef } from '@/api/contracts/refs';
import type { SourceDto, TitleDetailDto, TitleKind } from '@/api/contracts/titles';
import { useAdultVisible } from '@/data/adult';
import { usePlaylists } from '@/data/playlists';
import { pickBestCopy } from '@/data/streams/quality';
import { copyOf, openCopies } from './openCopies';
import { useTitleQuery } from './titleDetails';
import { titleNameOf } from './titleName';
import type { TitleStub } from './titleStub';

export type OpenTitle = ReturnType<typeof useTitle>;

/** A film or a series that was opened: what its list says, what the service adds, and its copies. */
export function useTitle(kind: TitleKind, card: MovieCardDto | SeriesCardDto | TitleStub) {
  const listed = 'playlistId' in card ? card : null;
  const { tmdbId } = card;
  const answer = useTitleQuery(tmdbId === null ? null : { kind, tmdbId });
  const detail = answer.data;
  const { copies, own } = useCopies(detail, listed);
  const [picked, pick] = useState<SourceDto | null>(null);
  const name = 'name' in card ? titleNameOf(card) : card.title;
  const names = listed ? namesOfTitle(listed) : [tmdbRef(card.tmdbId!)];
  return {
    kind,
    card,
    listed,
    answer,
    detail,
    copies,
    /** The copy that it was opened with. */
    own,
    shown: picked ?? own ?? pickBestCopy(copies),
    pick,
    name,
    title: detail?.title ?? name,
    /** All that it may be saved as. Today it is the first. */
    names,
    savedAs: { entityType: kind, entityRef: names[0]!, names, label: name },
  };
}

/** All that may be seen. */
function useCopies(detail: TitleDetailDto | undefined, listed: MovieCardDto | SeriesCardDto | null) {
  const showsAdult = useAdultVisible();
  const { data: playlists } = usePlaylists();
  return useMemo(() => {
    const copies = openCopies(detail, showsAdult);
    const named = copies.find(({ itemId }) => itemId === listed?.id);
    const playlistName = playlists?.find(({ id }) => id === listed?.playlistId)?.name ?? '';
    return { copies, own: named ?? (listed && copyOf(listed, playlistName)) };
  }, [detail, listed, playlists, showsAdult]);
}
