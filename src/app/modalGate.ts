import { create } from 'zustand';

/** How many windows of the app itself, like an offered update, lie over the interface. */
export const useModalGateStore = create<{ count: number }>(() => ({ count: 0 }));

/** Returns what takes it away again. */
export function openRootModal(): () => void {
  useModalGateStore.setState(({ count }) => ({ count: count + 1 }));
  return () => useModalGateStore.setState(({ count }) => ({ count: count - 1 }));
}
