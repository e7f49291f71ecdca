/*
 * Keeps the open list and the focus within it, for films and series apart, in a store outside the
 * components.
 */
import { create } from 'zustand';
import type { TitleKind } from '@/api/contracts/titles';
import { CONTINUE, type ListId } from '@/data/browse/titleLists';
import { beginPaint } from '@/data/perfStore';
import type { ListFocus } from '@/native/list/listFocus';

type Browsing = { listId: ListId; focus: ListFocus };

const AT_THE_START: ListFocus = { id: null, index: 0 };

/** Which titles show, and the one that the billboard is about. Outlives the screens. */
export const useBrowsing = create<Record<TitleKind, Browsing>>(() => ({
  movie: { listId: CONTINUE, focus: AT_THE_START },
  series: { listId: CONTINUE, focus: AT_THE_START },
}));

export function openList(kind: TitleKind, listId: ListId) {
  // Opening the same list again must not send the focus back to the start.
  if (useBrowsing.getState()[kind].listId === listId) return;
  if (kind === 'movie') beginPaint('groupCommit');
  useBrowsing.setState({ [kind]: { listId, focus: AT_THE_START } });
}

/**
 * The store merges only its top level, so the kind's `listId` has to be copied along.
 */
export const focusTitle = (kind: TitleKind, focus: ListFocus) =>
  useBrowsing.setState((state) => ({ [kind]: { ...state[kind], focus } }));
