import { create } from 'zustand';

type PageState = {
  showsControls: boolean;
  /** Grows with each touch of a control: they stay for a while from then on. */
  touches: number;
  isLocked: boolean;
  sheet: 'audio' | 'text' | null;
  /** Over the full picture. */
  panel: 'channels' | 'guide' | null;
  /** Whose channels stand below the docked picture; null for all. */
  groupId: string | null;
  isChoosingGroup: boolean;
  /** Where the finger is on the bar; null while none is. */
  scrubSec: number | null;
};

const FRESH: PageState = {
  showsControls: true,
  touches: 0,
  isLocked: false,
  sheet: null,
  panel: null,
  groupId: null,
  isChoosingGroup: false,
  scrubSec: null,
};

/** What is open on the player's page. */
export const usePageState = create<PageState>(() => FRESH);

/** For another playback. */
export const freshPage = (groupId: string | null) => usePageState.setState({ ...FRESH, groupId });

export const touchControls = () =>
  usePageState.setState(({ touches }) => ({ showsControls: true, touches: touches + 1 }));

export const toggleControls = () =>
  usePageState.setState(({ showsControls }) => ({ showsControls: !showsControls }));

export function setLocked(isLocked: boolean) {
  usePageState.setState({ isLocked });
  touchControls();
}

export function openSheet(sheet: 'audio' | 'text') {
  usePageState.setState({ sheet });
  touchControls();
}

export const closeSheet = () => usePageState.setState({ sheet: null });

export const openPanel = (panel: 'channels' | 'guide') => usePageState.setState({ panel });
export const closePanel = () => usePageState.setState({ panel: null });

export const chooseGroup = (isChoosingGroup: boolean) => usePageState.setState({ isChoosingGroup });
export const showGroup = (groupId: string) => usePageState.setState({ groupId, isChoosingGroup: false });

export const scrub = (scrubSec: number | null) => usePageState.setState({ scrubSec });
