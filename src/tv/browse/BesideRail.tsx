import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useRailStore } from '@/tv/shell/rail';
import { tvMetrics } from '@/tv/ui/theme';

type BesideRailProps = { isActive: boolean; children: ReactNode };

/**
 * Makes room for the side rail while it is open, or it would lie over the categories. Not for a user who
 * has only just come from there: the page would jump under them.
 */
export function BesideRail({ isActive, children }: BesideRailProps) {
  const isRailOpen = useRailStore(({ expanded }) => expanded);
  const [hasSeenItClosed, setSeenClosed] = useState(false);
  const seen = isActive && (hasSeenItClosed || !isRailOpen);
  if (seen !== hasSeenItClosed) setSeenClosed(seen);
  return <View style={[StyleSheet.absoluteFill, seen && isRailOpen && styles.aside]}>{children}</View>;
}

const styles = StyleSheet.create({
  aside: { transform: [{ translateX: tvMetrics.navExpandedWidth - tvMetrics.navCollapsedWidth }] },
});
