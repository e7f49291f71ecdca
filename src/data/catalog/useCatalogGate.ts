import { useEffect } from 'react';
import { hydrateCatalog } from './catalogFlows';
import { type CatalogPrepareProgress, useCatalogStore } from './catalogStore';

export type CatalogGateState = {
  phase: 'splash' | 'prepare' | 'ready';
  progress: CatalogPrepareProgress | null;
};

/** Starts the catalog with the first screen that asks, and says what that screen should show. */
export function useCatalogGate(): CatalogGateState {
  useEffect(hydrateCatalog, []);
  const status = useCatalogStore((state) => state.status);
  const progress = useCatalogStore((state) => state.prepareProgress);
  return { phase: PHASES[status], progress };
}

const PHASES = { empty: 'splash', hydrating: 'splash', preparing: 'prepare', ready: 'ready' } as const;
