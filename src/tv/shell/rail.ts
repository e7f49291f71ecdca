import { create } from 'zustand';
import type { FocusGuideRef } from '@/native/focus/types';

/** The side rail is wide while it has the focus, and lies over the pages. */
export const useRailStore = create(() => ({ expanded: false }));

export const isRailFocused = () => useRailStore.getState().expanded;

/** Just after an overlay has gone, the rail isn't back yet, and takes the focus as soon as it is. */
export function focusRail() {
  isAwaited = rail === null;
  rail?.requestTVFocus();
}

/** The rail hands itself over while it is drawn. */
export function holdRail(ref: FocusGuideRef | null) {
  rail = ref;
  if (isAwaited) ref?.requestTVFocus();
  isAwaited = false;
}

let rail: FocusGuideRef | null = null;
let isAwaited = false;
