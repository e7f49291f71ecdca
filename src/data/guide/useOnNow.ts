import { useEffect } from 'react';
import { useCoarseNow } from '@/app/clocks';
import type { ChannelName } from '@/data/channels';
import { ensureWindow, type GuideOwner, setEpgRepollWindow } from './epgNow';

/** Which channels show can change with each letter typed. */
const SETTLE_MS = 200;

/** Keeps at hand what is on, for the few channels of a page. Answers that are fresh aren't asked for again. */
export function useOnNow(owner: GuideOwner, channels: readonly ChannelName[]) {
  const now = useCoarseNow();
  // biome-ignore lint/correctness/useExhaustiveDependencies: programmes end while nobody moves
  useEffect(() => {
    const asked = setTimeout(ensureWindow, SETTLE_MS, channels);
    return () => clearTimeout(asked);
  }, [channels, now]);
  useEffect(() => {
    setEpgRepollWindow(owner, () => channels);
    return () => setEpgRepollWindow(owner, null);
  }, [owner, channels]);
}
