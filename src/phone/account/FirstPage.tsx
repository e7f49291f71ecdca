import { useEffect } from 'react';
import { navigate } from '@/app/navigation';
import { tvLink } from '@/data/account/tvLink';
import type { PageName } from '@/phone/shell/routes';

/** At first, what a television's code or link is for. */
let firstPage: PageName | null = tvLink && (tvLink.wantsSubtitles ? 'SettingsOnlineSubtitles' : 'Settings');

/** For where somebody signs in: the interface begins anew for them, and should do so there. */
export const beginAt = (page: PageName | null) => {
  firstPage = page;
};

/** Opens what the interface begins with, over the tabs. Draws nothing. */
export function FirstPage() {
  useEffect(() => {
    if (firstPage) navigate(firstPage);
    firstPage = null;
  }, []);
  return null;
}
