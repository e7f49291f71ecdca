import type { ReactNode } from 'react';
import { Freeze as SuspendedTree } from 'react-freeze';

/**
 * A frozen page keeps its state, its views and its place, and is neither shown nor updated. React's own
 * component for hidden pages would end their effects, and with them their Back handlers.
 */
export function Freeze({ freeze, children }: { freeze: boolean; children: ReactNode }) {
  return <SuspendedTree freeze={freeze}>{children}</SuspendedTree>;
}
