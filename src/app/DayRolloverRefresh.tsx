import { useEffect, useRef } from 'react';
import { useTodayIso } from './clocks';
import { queryClient } from './queryClient';

const DATED = ['home', 'fixtures', 'sports-live', 'mdSportLive', 'mdLeagueSchedule', 'team', 'reminders'];

/** At midnight, or back in front on another day, asks again for what depends on the date. */
export function DayRolloverRefresh() {
  const today = useTodayIso();
  const seen = useRef(today);
  useEffect(() => {
    if (seen.current === today) return;
    seen.current = today;
    for (const root of DATED) void queryClient.invalidateQueries({ queryKey: [root], refetchType: 'all' });
  }, [today]);
  return null;
}
