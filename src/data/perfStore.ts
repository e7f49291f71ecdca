import { create } from 'zustand';
import { keyValueStore } from '@/native/keyValueStore';

export type PerfMetric = { ms: number; at: number; extra?: string };

export type PerfState = {
  enabled: boolean;
  /** The latest value of each name. */
  metrics: Record<string, PerfMetric>;
  cacheHit: number;
  cacheMiss: number;
};

/** A timed image prefetch faster than this came from the cache. */
export const CACHE_HIT_MS = 25;

/** Timings for the performance overlay. While it is off, measuring costs next to nothing. */
export const usePerfStore = create<PerfState>(() => ({
  enabled: false,
  metrics: {},
  cacheHit: 0,
  cacheMiss: 0,
}));

export function setPerfEnabled(enabled: boolean) {
  usePerfStore.setState({ enabled });
  keyValueStore.set(ENABLED_KEY, enabled ? '1' : '0').catch(() => {}); // a switch for developers
}

export const isPerfEnabled = () => usePerfStore.getState().enabled;

export const markPerf = (name: string) => void marks.set(name, performance.now());

/** The time since the mark of that name, stored and returned; null without a mark or while off. */
export function measurePerf(name: string, extra?: string): number | null {
  const start = marks.get(name);
  marks.delete(name);
  if (start === undefined || !isPerfEnabled()) return null;
  const ms = performance.now() - start;
  recordPerf(name, ms, extra);
  return ms;
}

/** Measures until the change made now has been painted. */
export function beginPaint(name: string, extra?: string) {
  if (!isPerfEnabled()) return;
  markPerf(name);
  requestAnimationFrame(() => requestAnimationFrame(() => measurePerf(name, extra)));
}

export function recordPerf(name: string, ms: number, extra?: string) {
  if (!isPerfEnabled()) return;
  usePerfStore.setState(({ metrics }) => ({
    metrics: { ...metrics, [name]: { ms, at: Date.now(), extra } },
  }));
}

export function bumpCacheBy(hits: number, misses: number) {
  if (!isPerfEnabled() || hits + misses === 0) return;
  usePerfStore.setState(({ cacheHit, cacheMiss }) => ({
    cacheHit: cacheHit + hits,
    cacheMiss: cacheMiss + misses,
  }));
}

const ENABLED_KEY = 'tesk.tv.perfHud';
const marks = new Map<string, number>();

keyValueStore.get(ENABLED_KEY).then(
  (stored) => stored === '1' && usePerfStore.setState({ enabled: true }),
  () => {}, // stays off
);
