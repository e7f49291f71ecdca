import { useCallback, useEffect, useRef } from 'react';
import type { ChannelDto } from '@/api/contracts/catalog';
import { useCoarseNow } from '@/app/clocks';
import { createTimer } from '@/app/timer';
import { ensureWindow, partitionEpgWindow, setEpgRepollWindow } from '@/data/guide/epgNow';
import { waitForWorkIdle } from '@/data/workIdle';

const SETTLE_MS = 200;
/** Rows before and after the one where the user is whose programmes are asked for. */
const GUIDE_ROWS = 14;

/** Keeps what is on at hand for the rows in sight of a list. Returns what tells it where the user is. */
export function useGuideWindow(owner: 'live' | 'panel', channels: readonly ChannelDto[], active: boolean) {
  const focusedIndex = useRef(0);
  const settle = useRef(createTimer()).current;
  const around = useCallback(() => {
    const at = focusedIndex.current;
    return channels.slice(Math.max(0, at - GUIDE_ROWS), at + GUIDE_ROWS);
  }, [channels]);
  const fetchSoon = useCallback(() => settle.start(SETTLE_MS, () => fetchGuide(around())), [settle, around]);
  useEffect(() => {
    if (!active) return;
    setEpgRepollWindow(owner, around);
    fetchSoon();
    return () => {
      settle.stop();
      setEpgRepollWindow(owner, null);
    };
  }, [owner, active, around, fetchSoon, settle]);
  const now = useCoarseNow(active);
  // biome-ignore lint/correctness/useExhaustiveDependencies: programmes end while nobody moves
  useEffect(() => {
    if (active) fetchSoon();
  }, [now]);
  return useCallback(
    (index: number) => {
      focusedIndex.current = index;
      fetchSoon();
    },
    [fetchSoon],
  );
}

function fetchGuide(channels: readonly ChannelDto[]) {
  const { missing, stale } = partitionEpgWindow(channels);
  ensureWindow(missing);
  if (stale.length > 0) void waitForWorkIdle().then(() => ensureWindow(stale));
}
