import { type ReactNode, useState } from 'react';
import { PullToRefresh } from '@/native/touch/PullToRefresh';
import { colors } from '@/phone/ui/theme';
import { showFailure } from './Message';

type RefreshableProps = {
  /** Fails when there is nothing new to be had: then the page stays as it is. */
  refresh: () => Promise<unknown>;
  children: ReactNode;
};

/** Around a page's list: a pull asks for news. What comes by itself shows no sign. */
export function Refreshable({ refresh, children }: RefreshableProps) {
  const [isRefreshing, setRefreshing] = useState(false);
  const pull = () => {
    setRefreshing(true);
    refresh()
      .catch(showFailure)
      .finally(() => setRefreshing(false));
  };
  return (
    <PullToRefresh isRefreshing={isRefreshing} onRefresh={pull} color={colors.accent}>
      {children}
    </PullToRefresh>
  );
}
