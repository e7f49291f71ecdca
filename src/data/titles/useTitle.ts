import { useMemo, useState } from 'react';
import type { MovieCardDto, SeriesCardDto } from '@/api/contracts/catalog';
import type { ShelfItem } from '@/api/contracts/home';
import { pickBestCopy } from '@/api/contracts/quality';
import { namesOfTitle, tmdbRef } from '@/api/contracts/refs';
import type { SourceDto, TitleDetailDto, TitleKind } from '@/api/contracts/titles';
import { ApiRequestError } from '@/api/http';
import { isAdult, useAdultVisible } from '@/data/adult';
import type { Library } from '@/data/catalog/catalogIndexes';
import { usePlaylistOf } from '@/data/playlists';
import { copyOf, openCopies } from './openCopies';
import { useTitleQuery } from './titleDetails';
import { titleNameOf } from './titleName';
import type { TitleStub } from './titleStub';

export type OpenTitle = ReturnType<typeof useTitle>;

/** A film or a series that was opened: what its list says, what the service adds, and its copies. */
export function useTitle(kind: TitleKind, card: MovieCardDto | SeriesCardDto | TitleStub, library: Library) {
  const listed = 'playlistId' in card ? card : null;
  const { tmdbId } = card;
  const answer = useTitleQuery(tmdbId === null ? null : { kind, tmdbId });
  const detail = answer.data;
  const { copies, own } = useCopies(detail, listed, library);
  const [picked, pick] = useState<SourceDto | null>(null);
  // As it is now: its list may have come with new addresses since.
  const isPicked = ({ playlistId, itemId }: SourceDto) =>
    playlistId === picked?.playlistId && itemId === picked?.itemId;
  const chosen = copies.find(isPicked) ?? picked;
  const shown = chosen ?? own ?? pickBestCopy(copies);
  const name = 'name' in card ? titleNameOf(card) : card.title;
  const names = listed ? namesOfTitle(listed) : [tmdbRef(card.tmdbId!)];
  return {
    kind,
    card,
    listed,
    answer,
    /** Nothing is known yet of what the service adds. */
    isAwaited: tmdbId !== null && !detail && !answer.isFetchedAfterMount,
    detail,
    copies,
    /** The copy that it was opened with. */
    own,
    shown,
    pick,
    /** No list has it, or none has it any more. */
    isMissing: !shown && (!!detail || tmdbId === null || isUnknown(answer.error)),
    name,
    title: detail?.title ?? name,
    /** All that it may be saved as. Today it is the first. */
    names,
    savedAs: {
      entityType: kind,
      entityRef: names[0]!,
      names,
      label: name,
      card: listed ? ({ type: kind, data: listed } as ShelfItem) : undefined,
    },
  };
}

/** The service tells of each title that a list has. */
const isUnknown = (error: unknown) => error instanceof ApiRequestError && error.status === 404;

/** All that may be seen. */
function useCopies(
  detail: TitleDetailDto | undefined,
  listed: MovieCardDto | SeriesCardDto | null,
  library: Library,
) {
  const showsAdult = useAdultVisible();
  const { playlist, isGone } = usePlaylistOf(listed?.playlistId);
  const playlistName = playlist?.name ?? '';
  return useMemo(() => {
    const copies = openCopies(detail, showsAdult);
    const named = copies.find(({ itemId }) => itemId === listed?.id);
    const own = listed && !isGone ? copyOf(listed, playlistName, isAdult(listed, library)) : null;
    return { copies, own: named ?? own };
  }, [detail, listed, playlistName, isGone, showsAdult, library]);
}
