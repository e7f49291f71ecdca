import { useFocusEffect } from '@react-navigation/native';
import { useIsRestoring } from '@tanstack/react-query';
import { useCallback } from 'react';

/** Asks again each time the user comes to the screen, unless that is being asked already. */
export function useScreenRefetch(refetch: (how: { cancelRefetch: boolean }) => unknown, enabled = true) {
  // Before that, what the device has stored would be loaded anew: 50,000 channels, for one.
  const isRestored = !useIsRestoring();
  useFocusEffect(
    useCallback(() => {
      if (enabled && isRestored) void refetch({ cancelRefetch: false });
    }, [refetch, enabled, isRestored]),
  );
}
