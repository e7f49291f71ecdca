import { useEffect, useRef } from 'react';
import { useTodayIso } from './clocks';
import { refetchMarked } from './queryClient';

/** At midnight, or back in front on another day, asks again for what depends on the date. */
export function DayRolloverRefresh() {
  const today = useTodayIso();
  const seen = useRef(today);
  useEffect(() => {
    if (seen.current === today) return;
    seen.current = today;
    void refetchMarked('isOfToday', 'all');
  }, [today]);
  return null;
}
