import { useTranslation } from 'react-i18next';
import type { GroupId } from './liveGroups';

/** A category goes by its own name, a group that every library has by one in the app's language. */
export function useGroupName() {
  const { t } = useTranslation();
  return (id: GroupId, categoryName: string | undefined) =>
    categoryName ?? t(FIXED_NAMES[id] ?? 'livetv.allChannels');
}

/** An Arabic or Hebrew name would take the number behind it to its other side, but for these marks. */
export const besideNumber = (name: string) => (/[\u0590-\u08ff]/.test(name) ? `\u200e${name}\u200e` : name);

/** Says that a group has no channels, as a text key. */
export const emptyGroupKey = (id: GroupId) => EMPTY_TEXTS[id] ?? 'tv.live.noChannels';

const FIXED_NAMES: Record<GroupId, string> = { favorites: 'livetv.favorites', history: 'livetv.history' };

const EMPTY_TEXTS: Record<GroupId, string> = {
  favorites: 'tv.live.favoritesEmpty',
  history: 'tv.live.historyEmpty',
};
