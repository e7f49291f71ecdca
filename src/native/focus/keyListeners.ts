import { useContext, useEffect, useLayoutEffect, useState } from 'react';
import type { GuideNode } from './focusEngine';
import { GuideContext } from './GuideContext';
import { focusEngine } from './screenFocus';

type Entry<Listener> = { listener: Listener; modal: GuideNode | null };

/** Those that stand in the newest modal hear the keys, or those on the pages while there is none. */
export function createKeyListeners<Listener>() {
  const entries = new Set<Entry<Listener>>();
  return {
    /** Listens for as long as the component is shown. */
    useListener(listener: Listener) {
      const modal = useModal();
      const [entry] = useState<Entry<Listener>>(() => ({ listener, modal }));
      useLayoutEffect(() => void Object.assign(entry, { listener, modal }));
      useEffect(() => {
        entries.add(entry);
        return () => void entries.delete(entry);
      }, [entry, entries]);
    },

    /** The oldest first. */
    inFront: () => {
      const top = focusEngine.topModal();
      return [...entries].filter(({ modal }) => modal === top);
    },

    isThere: (entry: Entry<Listener>) => entries.has(entry),
  };
}

/** The modal around a component; null on the pages. */
function useModal(): GuideNode | null {
  let guide = useContext(GuideContext);
  while (guide && !guide.close) guide = guide.parent;
  return guide;
}
