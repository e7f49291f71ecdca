import { create } from 'zustand';
import { createTimer } from '@/app/timer';
import type { HeroModel } from './heroModel';

const MIN_INTERVAL_MS = 140;

/** What the focused card tells the billboard. */
export const usePreviewed = create<{ model: HeroModel | null }>(() => ({ model: null }));

/** While the focus runs along a rail, the billboard hears of it seven times a second, and of the last one. */
export function showPreview(model: HeroModel) {
  latest = model;
  const waitMs = lastShownAt + MIN_INTERVAL_MS - Date.now();
  if (waitMs > 0) return timer.start(waitMs, () => commit(model));
  timer.stop();
  commit(model);
}

export function clearPreview() {
  timer.stop();
  latest = null;
  usePreviewed.setState({ model: null });
}

/** Also what the billboard is still to hear of. */
export const latestPreview = () => latest;

const timer = createTimer();
let latest: HeroModel | null = null;
let lastShownAt = Number.NEGATIVE_INFINITY;

function commit(model: HeroModel) {
  lastShownAt = Date.now();
  usePreviewed.setState({ model });
}
