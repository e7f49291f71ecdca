import { useEffect, useRef, useState } from 'react';
import type { Trailer } from '@/data/titles/trailers';
import type { FocusViewRef } from '@/native/focus/types';

/** The copies or a trailer over a title's page. Closed, it leaves the focus to the page's first button. */
export function useTitlePanel() {
  const [panel, setPanel] = useState<'sources' | Trailer | null>(null);
  const [closings, setClosings] = useState(0);
  const firstButton = useRef<FocusViewRef>(null);
  useEffect(() => {
    if (closings > 0) firstButton.current?.focus();
  }, [closings]);
  const closePanel = () => {
    setPanel(null);
    setClosings((count) => count + 1);
  };
  return { panel, setPanel, closePanel, firstButton };
}
