import { create } from 'zustand';
import { createTimer } from '@/app/timer';

const MIN_INTERVAL_MS = 140;

/** What the focused card of a page tells its billboard. Each page that has one makes its own. */
export function createHeroPreview<Model>() {
  const store = create<{ model: Model | null }>(() => ({ model: null }));
  const timer = createTimer();
  let lastShownAt = Number.NEGATIVE_INFINITY;
  const commit = (model: Model) => {
    lastShownAt = Date.now();
    store.setState({ model });
  };
  return {
    useModel: () => store(({ model }) => model),
    isEmpty: () => store.getState().model === null,

    /** While the focus runs along a rail, the billboard hears of it seven times a second, and of the last one. */
    show(model: Model) {
      const waitMs = lastShownAt + MIN_INTERVAL_MS - Date.now();
      if (waitMs > 0) return timer.start(waitMs, () => commit(model));
      timer.stop();
      commit(model);
    },

    clear() {
      timer.stop();
      store.setState({ model: null });
    },
  };
}
