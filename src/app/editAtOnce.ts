import { hashKey, type QueryKey } from '@tanstack/react-query';
import { queryOwnerScope } from './ownerScope';
import { queryClient } from './queryClient';
import { storeNow } from './queryPersister';
import { useAuthStore } from './session';

export type Edit<Data> = {
  /** Gets what is cached, or `empty`. */
  change: (data: Data) => Data;
  empty: Data;
  /** Gets the changed data, without other edits that may still fail. */
  send: (changed: Data) => Promise<unknown>;
  thenRefetch?: readonly QueryKey[];
};

/**
 * Shows an edit at once and sends it when the service has answered the earlier ones. One that fails is
 * taken back alone; who calls may hear of it or not. Once the owner has changed, nothing is sent or touched.
 */
export function editAtOnce<Data>(queryKey: QueryKey, edit: Edit<Data>): Promise<void> {
  const { change, empty, send, thenRefetch = [] } = edit;
  const owner = currentOwner();
  const name = `${owner} ${hashKey(queryKey)}`;
  void queryClient.cancelQueries({ queryKey }); // an answer on its way doesn't know of the edit
  const cached = queryClient.getQueryData<Data>(queryKey);
  const line = (lines.get(name) ?? { saved: cached, changes: [], last: Promise.resolve() }) as Line<Data>;
  lines.set(name, line as Line<unknown>);
  line.changes.push(change);
  queryClient.setQueryData(queryKey, change(cached ?? empty));
  storeNow();

  /** Says whether the cache is still the one that was edited. */
  const leaveLine = () => {
    line.changes.shift();
    if (line.changes.length === 0) lines.delete(name);
    return currentOwner() === owner;
  };
  const done = line.last.then(async () => {
    try {
      if (currentOwner() !== owner) throw new Error('the owner has changed');
      const changed = change(line.saved ?? empty);
      await send(changed);
      line.saved = changed;
    } catch (error) {
      if (leaveLine()) show(queryKey, line, empty);
      throw error;
    }
    if (!leaveLine()) return;
    const settled = line.changes.length === 0 ? [queryKey] : [];
    for (const key of [...settled, ...thenRefetch]) void queryClient.invalidateQueries({ queryKey: key });
  });
  line.last = done.catch(() => {}); // the next one is sent all the same
  return done;
}

/** The edits of one answer that the service hasn't taken yet, oldest first, and what it has without them. */
type Line<Data> = {
  saved: Data | undefined;
  changes: ((data: Data) => Data)[];
  last: Promise<void>;
};

const lines = new Map<string, Line<unknown>>();

const currentOwner = () => queryOwnerScope(useAuthStore.getState().session);

function show<Data>(queryKey: QueryKey, { saved, changes }: Line<Data>, empty: Data) {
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
