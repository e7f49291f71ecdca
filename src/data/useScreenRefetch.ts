import { useFocusEffect } from '@react-navigation/native';
import { useCallback } from 'react';

/** Asks again each time the user comes to the screen, unless that is being asked already. */
export function useScreenRefetch(refetch: (how: { cancelRefetch: boolean }) => unknown, enabled = true) {
  useFocusEffect(
    useCallback(() => {
      if (enabled) void refetch({ cancelRefetch: false });
    }, [refetch, enabled]),
  );
}
