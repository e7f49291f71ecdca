import { create } from 'zustand';
import type { FocusGuideRef } from '@/native/focus/types';

/** The side rail is wide while it has the focus, and lies over the pages. */
export const useRailStore = create(() => ({ expanded: false }));

export const isRailFocused = () => useRailStore.getState().expanded;

/** False while something has taken the rail away. */
export function focusRail(): boolean {
  rail?.requestTVFocus();
  return rail !== null;
}

/** The rail hands itself over while it is drawn. */
export function holdRail(ref: FocusGuideRef | null) {
  rail = ref;
}

let rail: FocusGuideRef | null = null;
