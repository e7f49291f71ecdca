import { hashKey, type QueryKey } from '@tanstack/react-query';
import { queryOwnerScope } from './ownerScope';
import { queryClient } from './queryClient';
import { useAuthStore } from './session';

export type Edit<Data> = {
  /** Gets what is cached, or `empty`. */
  change: (data: Data) => Data;
  empty: Data;
  send: () => Promise<unknown>;
  thenRefetch?: readonly QueryKey[];
};

/**
 * Shows an edit at once and sends it. One that fails is taken back alone: others still under way stay on
 * the screen. The failure reaches the caller. Once the owner has changed, nothing of theirs is touched.
 */
export async function editAtOnce<Data>(queryKey: QueryKey, edit: Edit<Data>): Promise<void> {
  const { change, empty, send, thenRefetch = [] } = edit;
  const owner = currentOwner();
  const name = `${owner} ${hashKey(queryKey)}`;
  void queryClient.cancelQueries({ queryKey }); // an answer on its way doesn't know of the edit
  const cached = queryClient.getQueryData<Data>(queryKey);
  const pending = (underWay.get(name) ?? { saved: cached, changes: [] }) as Pending<Data>;
  underWay.set(name, pending as Pending<unknown>);
  pending.changes.push(change);
  queryClient.setQueryData(queryKey, change(cached ?? empty));
  const end = () => {
    pending.changes = pending.changes.filter((other) => other !== change);
    if (pending.changes.length === 0) underWay.delete(name);
    return currentOwner() === owner;
  };
  try {
    await send();
  } catch (error) {
    if (end()) show(queryKey, pending, empty);
    throw error;
  }
  pending.saved = change(pending.saved ?? empty);
  if (!end()) return;
  const settled = pending.changes.length === 0 ? [queryKey] : [];
  for (const key of [...settled, ...thenRefetch]) void queryClient.invalidateQueries({ queryKey: key });
}

/** What the service has, as far as we know, and the edits that it hasn't answered yet. */
type Pending<Data> = { saved: Data | undefined; changes: ((data: Data) => Data)[] };

const underWay = new Map<string, Pending<unknown>>();

const currentOwner = () => queryOwnerScope(useAuthStore.getState().session);

function show<Data>(queryKey: QueryKey, { saved, changes }: Pending<Data>, empty: Data) {
  if (saved === undefined && changes.length === 0) {
    // The cache ignores "set to nothing", and a removed entry would stay on the screens that show it.
    void queryClient.resetQueries({ queryKey, exact: true });
  } else {
    queryClient.setQueryData(
      queryKey,
      changes.reduce((data, change) => change(data), saved ?? empty),
    );
  }
}
