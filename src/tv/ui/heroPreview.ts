import { create } from 'zustand';

const MIN_INTERVAL_MS = 140;

/** What the focused item of a page tells its billboard. One record, since one page shows at a time. */
const usePreviewStore = create<{ page: string | null; payload: unknown }>(() => ({
  page: null,
  payload: null,
}));

export const usePreview = <Payload>(page: string) =>
  usePreviewStore((state) => (state.page === page ? (state.payload as Payload) : null));

export const hasPreview = (page: string) => usePreviewStore.getState().page === page;

/** While the focus runs along a rail, the billboard hears of it seven times a second, and of the last one. */
export function setPreviewCoalesced(page: string, payload: unknown) {
  pending = { page, payload };
  const waitMs = lastCommitAt + MIN_INTERVAL_MS - Date.now();
  if (waitMs <= 0) commit();
  else timer ??= setTimeout(commit, waitMs);
}

export function clearPreview(page: string) {
  clearTimeout(timer);
  timer = undefined;
  pending = null;
  if (hasPreview(page)) usePreviewStore.setState({ page: null, payload: null });
}

let pending: { page: string; payload: unknown } | null = null;
let timer: ReturnType<typeof setTimeout> | undefined;
let lastCommitAt = Number.NEGATIVE_INFINITY;

function commit() {
  clearTimeout(timer);
  timer = undefined;
  if (!pending) return;
  lastCommitAt = Date.now();
  usePreviewStore.setState(pending);
  pending = null;
}
