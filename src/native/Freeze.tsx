import { type ReactNode, useEffect } from 'react';
import { Freeze as SuspendedTree } from 'react-freeze';
import { settleSoon } from './focus/screenFocus';

/**
 * A frozen page keeps its state, its views and its place, and is neither shown nor updated. React's own
 * component for hidden pages would end their effects, and with them their Back handlers.
 */
export function Freeze({ freeze, children }: { freeze: boolean; children: ReactNode }) {
  // biome-ignore lint/correctness/useExhaustiveDependencies: a focus request may wait for the page
  useEffect(settleSoon, [freeze]);
  return <SuspendedTree freeze={freeze}>{children}</SuspendedTree>;
}
