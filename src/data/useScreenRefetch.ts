import { useFocusEffect } from '@react-navigation/native';
import { useCallback } from 'react';

/** Asks again each time the user comes to the screen. */
export function useScreenRefetch(refetch: () => unknown, enabled = true) {
  useFocusEffect(
    useCallback(() => {
      if (enabled) void refetch();
    }, [refetch, enabled]),
  );
}
